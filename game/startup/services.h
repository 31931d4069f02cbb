// The services of the game, started in the order in which they stand on each other: the player's options and texts, time and
// physics, the network of a match, the client of the backend, and what only a player has: cameras, screens and sounds.
// Client, server and tests begin with it, before they log in and load a scene. What runs already is left as it is.
#pragma once

#include "game/common/namespace.h"

namespace game {

enum class Program { Client, Server };
void StartServices(Program i_Program);

} // namespace game
