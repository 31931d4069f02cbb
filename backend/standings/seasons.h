// A player's season in the leagues: it begins and ends for him when his game asks, and counts his matches between.
//
// It is won by the trophies of victories; a defeat takes nothing off, so it pays to play and not to stop. Ranks and road ask for
// the most trophies held. The end takes half of what lies above 200 trophies, and a tenth of those of the five best aircraft,
// which becomes fame: so each season is a climb.
#pragma once

#include "backend/player/function.h"
#include "game/userdata/match/results.h"

namespace backend::Seasons {

// After its trophies were booked. It counts for the season in which it ended, however late it is paid.
void CountMatch(const game::PUD_Redeem& i_Redeem, DateTime i_Ended, Call& call);

void Start(const std::string& i_SeasonId, Call& call); // closes whatever older one is still open; again changes nothing
Json End(const std::string& i_SeasonId, Call& call);   // what was granted

} // namespace backend::Seasons
