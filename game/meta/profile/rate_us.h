// The question whether one likes the game. It comes once, and whatever the answer is, it is thanked.
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"

namespace game::RateUsUtility {

bool MayBeAsked(PlayerState& p = LivePlayer());
std::vector<Reward> TakeThanks(PlayerState& p); // RuleBroken for who had them, or is not asked yet

} // namespace game::RateUsUtility
