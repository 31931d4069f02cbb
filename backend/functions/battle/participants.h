// A player as a match sees him: what he flies, how far he has come, and how good the bots around him may be.
#pragma once

#include "backend/content/content.h"
#include "backend/player/player.h"
#include "game/results/match/matchmaking_players.h"

namespace backend {

// In place of those in his slots he may fly others that he owns.
game::MmHuman DescribePlayer(Player& io_Player, const Content& i_Content,
                             const std::vector<std::string>& i_Instead = {});

// Those that he switched on, {"wepActive": true}, and has.
std::vector<std::string> ConsumablesSwitchedOn(Player& io_Player, const Json& i_Flags);

} // namespace backend
