// The page of a pilot of the game. None of it is stored: it follows from who he is and from how much he has flown, so whoever looks
// again in a week finds the same person, who has got on.
#pragma once

#include "backend/population/population.h"
#include "game/results/profile/public_profile.h"

namespace backend {

game::GetPublicProfileResult DescribePilot(const Population& i_Population, int64_t i_Number, DateTime i_Now);

} // namespace backend
