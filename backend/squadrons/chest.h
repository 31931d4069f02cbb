// The chest that a squadron fills from Wednesday to Monday, and empties until the next one begins. Whoever has given enough takes what
// its level brings. What he does not take comes by itself with
// his next login, whether he is still there or not.
#pragma once

#include "backend/squadrons/contributions.h"
#include "game/titledata/squadrons/squadrons.h"

namespace backend::SquadronChest {

std::optional<Occasion> Latest(Call& call); // the one that is being filled, or was last; none before the first
game::SquadronChestBasicInfo Basic(const Squadron& i_Squadron, Call& call); // as this player sees it
Json Claim(const Squadron& i_Squadron, Call& call);                         // what was granted

} // namespace backend::SquadronChest
