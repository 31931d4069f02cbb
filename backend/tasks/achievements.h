// The achievements count from the first match on, whether they are open yet or not: then there is something to take when they are.
#pragma once

#include "game/economy/player_state.h"

namespace backend {

// Each that the player has no record of begins with what his figures tell.
void StartAchievements(game::PlayerState& io_Player);

} // namespace backend
