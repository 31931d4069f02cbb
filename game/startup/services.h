// The services of the game, started in the order in which they stand on each other: the player's options and texts, time and
// physics, the network of a match, and what only a player has: cameras, screens and sounds. Client, server and tests begin
// with it, before they log in (Login::Begin starts the backend's client) and load a scene. What runs already is left alone.
#pragma once

#include "game/common/namespace.h"

namespace game {

enum class Program { Client, Server };
void StartServices(Program i_Program);

} // namespace game
