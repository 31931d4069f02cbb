// Later tiers bring heavier bombs. What stands on the ground grows with them, or their matches would be over in two minutes: for
// each tier there are the same units with more health, "fuel_3" beside "fuel", and the groups of them, "gt_dump_3".
#pragma once

#include "engine/json/json.h"

#include <string>

namespace backend {

using namespace engine;

std::string OfTier(const std::string& i_Id, int i_Tier); // a unit or a group; those of the first tier keep their name
void AddUnitsOfLaterTiers(Json& io_Units, Json& io_Groups);

} // namespace backend
