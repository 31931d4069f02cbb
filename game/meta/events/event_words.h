// Parts that the counted events of many features share (game/common/analytics.h).
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::GAUtility {

std::string GetPlayerLevel(); // of the player here, at least 1, as the last part of what happens in the menu
std::string GetGameModeEventRoot(const std::string& i_GameModeId); // the first part of what happens in a match

} // namespace game::GAUtility
