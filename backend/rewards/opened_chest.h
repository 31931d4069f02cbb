// The battle chest that was opened last: a film watched right after it brings more of what was in it, once, where the
// chest names a set of bonuses: as much as the set says of "Chest", or a quarter.
#pragma once

#include "backend/player/function.h"

namespace backend::OpenedChest {

void Remember(const std::string& i_ChestId, const Json& i_Granted, Call& call);
Json TakeBonus(Call& call); // what was granted; RuleBroken when there is nothing to add to

} // namespace backend::OpenedChest
