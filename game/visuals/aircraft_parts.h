// Turns the description of an aircraft into what is drawn: its body, wings with their rudders, propellers, dials, and all of it
// once more in one piece, for those far away.
#pragma once

#include "game/common/namespace.h"

#include <vector>

namespace game {

struct AircraftPart;
class AircraftShape;

std::vector<AircraftPart> BuildParts(const AircraftShape& i_Shape);

} // namespace game
