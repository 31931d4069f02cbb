// The battle chest that was opened last: a film watched right after it brings a quarter more of what was in it, once.
#pragma once

#include "backend/player/function.h"

namespace backend::OpenedChest {

void Remember(const Json& i_Granted, Call& call);
Json TakeBonus(Call& call); // what was granted; RuleBroken when there is nothing to add to

} // namespace backend::OpenedChest
