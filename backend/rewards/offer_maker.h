// Offers that fit the player: what his aircraft lack right now, for half of what it is worth.
#pragma once

#include "backend/player/function.h"

namespace backend {

void MakeOfferWhenDue(Call& call); // at most two at a time, and a new one 20 hours after the last

} // namespace backend
