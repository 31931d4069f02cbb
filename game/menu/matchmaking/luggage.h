// These functions describe what a player brings to a match besides his aircraft, as the backend wants to hear it.
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

namespace game::Luggage {

Json Consumables(); // which of them he has switched on
Json Latencies();   // how quickly each place with matches answers him

} // namespace game::Luggage
