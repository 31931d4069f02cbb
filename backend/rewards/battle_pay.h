// What a match is worth: silver, gold, experience, trophies and a chest. The results are what the player's game said of
// itself, so nothing pays more than the mode, the time and the hangar allow.
#pragma once

#include "backend/functions/function.h"
#include "backend/player/battles.h"
#include "game/userdata/match/results.h"

namespace backend {

// Books everything and returns what the summary shows. Who took part to the end gets a line among his fights.
game::PUD_Redeem PayBattle(const Battle& i_Battle, std::vector<game::PUD_FightStatsItem>& o_Fights, Call& call);

} // namespace backend
