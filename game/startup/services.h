// The services of the game, started by the steps in content/startup: the player's options and texts, time and physics, the
// network of a match, the client of the backend, and what only a player has: cameras, screens and sounds. The programs load a
// scene that does it (Client_Startup, Server_Startup). Tests and tools have no scene and call this, which returns when all of
// them run. What runs already is left as it is.
#pragma once

#include "game/common/namespace.h"

namespace game {

enum class Program { Client, Server };
void StartServices(Program i_Program);

} // namespace game
