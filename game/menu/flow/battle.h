// The way from the menu into a match against bots, and back.
#pragma once

#include "game/common/namespace.h"

namespace game {

void StartBattle();
bool IsFirstBattle(); // a new player sees the hangar after it
void StartFirstBattle();

} // namespace game
