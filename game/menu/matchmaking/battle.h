// The way from the menu into a match, once it is known where that is.
#pragma once

#include "game/common/namespace.h"

namespace game {

void LoadGame();
bool IsFirstBattle(); // a new player sees the hangar after it
void StartFirstBattle();
void ForgetFirstBattle(); // somebody begins anew on this machine

} // namespace game
