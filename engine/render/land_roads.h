// The roads of a land, which follow from its towns: none is described.
#pragma once

#include "engine/math/vector.h"

#include <vector>

namespace engine {

class LandShape;

struct Road { // wanders a little
    Vector2 from, to;
    Vector2 At(float t) const;             // 0..1
    float Distance(Vector2 i_Place) const; // about
};
// Every town has a road to the nearest of those before it in the list, and so has a runway.
std::vector<Road> RoadsOf(const LandShape& i_Land);

} // namespace engine
