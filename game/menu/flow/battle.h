// The way from the menu into a match against bots, and back.
#pragma once

#include "game/common/namespace.h"

namespace game {

void StartBattle();

} // namespace game
