// PayBattle pays a match: silver, gold, experience, trophies and a chest. What is believed of it says flown_match.h.
#pragma once

#include "backend/player/battles.h"
#include "backend/player/function.h"
#include "game/userdata/match/results.h"

namespace backend {

// Books everything and returns what the summary shows. Who took part to the end gets a line among his fights.
game::PUD_Redeem PayBattle(const Battle& i_Battle, std::vector<game::PUD_FightStatsItem>& o_Fights, Call& call);

} // namespace backend
