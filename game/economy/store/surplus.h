// Who has no use for cards, blueprints or skill tokens gets something else for them. The backend pays by this, and pages that
// promise a reward show it from the beginning.
//
//   reward = Surplus::InsteadOf(reward, p);            // as it is, as long as any of his aircraft has a use for it
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"

namespace game::Surplus {

Reward ForCards(int i_Amount, PlayerState& p);
Reward ForBlueprints(int i_Amount, PlayerState& p);
Reward ForSkillTokens(int i_Amount, PlayerState& p);
Reward Converted(const Currency& i_Currency,
                 int32_t i_Amount);                        // is marked, so that the player is told why he gets this
Reward InSilver(int i_Amount, int i_Each, PlayerState& p); // which grows with his tier

Reward InsteadOf(const Reward& i_Drawn, PlayerState& p = LivePlayer()); // of what is shared among aircraft

} // namespace game::Surplus
