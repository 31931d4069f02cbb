// What this machine keeps for the game and can do without. The key to the account and, where the backend lives in the game,
// the account itself are no such thing: they stay.
#pragma once

#include "game/common/namespace.h"

namespace game::AppUtils {

void ClearData();          // title data and all settings
void ClearLocalUserData(); // choices that the backend has not confirmed, of all players

} // namespace game::AppUtils
