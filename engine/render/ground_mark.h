// Two rings and a fill that are painted on whatever lies around a place, seen from above: land, sea and roofs. There is one,
// for the player's bomb sight.
#pragma once

#include "engine/math/shapes.h"
#include "engine/math/vector.h"

namespace engine {

struct GroundMark {
    bool bShown = false;
    Vector3 place; // its height does not matter
    float innerRadius = 0, outerRadius = 0;
    Color inner, outer, fill; // alpha: how strong
    float filled = 1;         // part of the circle, clockwise from north

    static GroundMark& Current() {
        static GroundMark s_Mark;
        return s_Mark;
    }
};

} // namespace engine
