// Local data are all that this machine keeps for the game and can do without. The key to the account and, where the
// backend lives in the game, the account itself are no such thing: they stay.
#pragma once

#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game::AppUtils {

void ClearData();          // title data and all settings
void ClearLocalUserData(); // choices that the backend has not confirmed, of all players

// The keys of the options that hold for whoever plays on this machine. The game begins with them at a new host, and with no other
// preference.
std::vector<std::string> OptionKeys();

} // namespace game::AppUtils
