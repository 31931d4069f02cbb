// One number for all that an aircraft can do. The backend computes it; here its numbers are kept and added up.
#pragma once

#include "game/economy/player_state.h"

namespace game::PowerScoreUtility {

bool IsEnabled(PlayerState& p = LivePlayer());
double GetPowerScore(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // 0: it has none
double GetTotalPowerScore(PlayerState& p = LivePlayer());                             // of all that the player owns

} // namespace game::PowerScoreUtility
