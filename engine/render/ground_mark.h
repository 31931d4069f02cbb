// Two rings and a fill that are painted on whatever lies around a place, seen from above: land, sea, roofs and ships. There is one,
// for the player's bomb sight.
#pragma once

#include "engine/math/shapes.h"
#include "engine/math/vector.h"

namespace engine {

struct GroundMark {
    Vector3 place;
    float ceiling = 0; // nothing above it is painted, such as whoever aims
    float innerRadius = 0, outerRadius = 0;
    Color inner, outer, fill; // alpha: how strong
    float filled = 1;         // part of the circle, clockwise from north

    static void Show(const GroundMark& i_Mark); // until it changes or goes
    static void Hide();
};

} // namespace engine
