// These rules send players home for their next matches. Who loses again and again flies there until he wins, and who
// let others wait in vain flies the next one there. Only for who looks for a match alone: friends go on together.
#pragma once

#include "game/economy/player_state.h"

namespace game::SafeMatchUtility {

bool IsEnabled(PlayerState& p = LivePlayer());
void Update(PlayerState& p); // after a match was counted

int32_t GetForcedOfflineBattles(PlayerState& p = LivePlayer());
void AddForcedOfflineBattles(int32_t i_Delta, PlayerState& p);

} // namespace game::SafeMatchUtility
