// What a player did in a match, in the words of tasks.
#pragma once

#include "backend/rewards/battle_pay.h"
#include "backend/tasks/tasks.h"

namespace backend {

Deeds DeedsOfMatch(const Battle& i_Battle, const Outcome& i_Outcome, Call& call);

} // namespace backend
