// Four wars are a season. Squadrons of one division compete in buckets: those with people first, and pilots of the game fill the rest.
// A squadron gets its bucket when anybody first looks at the ladder, and its next division when the first of its people asks after the end.
#pragma once

#include "backend/squadrons/squadrons.h"
#include "game/titledata/squadrons/wars.h"

namespace backend::Ladder {

std::shared_ptr<const game::PTD_SquadronWarSeason> Definition(const Occasion& i_Season, Call& call); // its divisions
game::SquadronWarSeasonLadder Of(const Squadron& i_Squadron, const Occasion& i_Season, Call& call);
int32_t OwnPoints(const Occasion& i_Season, int32_t i_Squadron, Call& call); // of the player, who fought for it
struct Outcome {
    int place = 0;
    std::string before, after; // divisions
};
Outcome Close(const Squadron& i_Squadron, const Occasion& i_Season, Call& call); // the same for all who ask

} // namespace backend::Ladder
