// DeedsOfMatch says what a player did in a match, in the words of tasks.
#pragma once

#include "backend/player/flown_match.h"
#include "backend/tasks/tasks.h"

namespace backend {

Deeds DeedsOfMatch(const FlownMatch& i_Flown, game::PlayerState& p);

} // namespace backend
