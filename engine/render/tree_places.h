// These functions say where trees stand that grow alone or out of a wood, one in a cell of a grid at most: the ground's
// picture shows them from above, and Trees those near the eye.
#pragma once

#include "engine/math/noise.h"
#include "engine/math/vector.h"

namespace engine {

class LandShape;

constexpr float c_TreeGrid = 9;  // m from one tree to the next
constexpr float c_InWood = 0.7f; // how many of those in a wood stand above the others
inline Vector2 TreePlace(int i_X, int i_Z) {
    return Vector2(float(i_X) + HashPart(i_X, i_Z, 32), float(i_Z) + HashPart(i_X, i_Z, 33)) * c_TreeGrid;
}
inline float TreeRadius(int i_X, int i_Z) {
    return 2.6f + 2.6f * HashPart(i_X, i_Z, 34);
}
inline float TreeChance(int i_X, int i_Z) { // it stands where more than this part of the ground has trees
    return HashPart(i_X, i_Z, 31);
}

struct Growth {  // on level ground that is nothing else
    float grove; // how likely a tree stands there
    bool bHedge;
};
Growth GrowthAt(const LandShape& i_Land, Vector2 i_Place); // as the ground is painted

} // namespace engine
