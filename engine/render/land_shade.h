// These functions know where mountains throw their shadow: a low sun leaves valleys dark, and canyons but a bright rim.
#pragma once

#include "engine/math/vector.h"

#include <vector>

namespace engine {

class LandShape;

// For each corner of the land's cells, row by row along x: 0 in the shadow .. 1 in the sun.
std::vector<float> ShadeLand(const LandShape& i_Land, const Vector3& i_ToSun);

} // namespace engine
