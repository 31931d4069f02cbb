// Rewards that came without a click, as when something has ended. They ride on every answer until the game says that it has heard
// one of those, so no lost answer and no killed game keeps them from the player's eyes. Each has a number, by which the game knows
// what it has been told already.
#pragma once

#include "backend/player/player.h"

namespace backend::UntoldRewards {

void Add(const Json& i_Granted, Player& io_Player); // a list of them
// i_Heard: up to which of the player's changes his game knows all; none: it has not said.
void Tell(std::optional<int64_t> i_Heard, Player& io_Player, Json& io_Extra);

} // namespace backend::UntoldRewards
