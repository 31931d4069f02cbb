// A number from one range as a number of another: how loud something is by how fast it turns, how faint by how far away.
//
//   constexpr ValueRemapper c_Loudness{{0, 600}, {0.2f, 1}};
//   Play(clip, c_Loudness.Evaluate(speed));
#pragma once

#include "engine/math/vector.h"
#include "framework/core/namespace.h"

namespace framework {

struct ValueRemapper {
    Vector2 inputRange, outputRange; // from, to; either may run downwards

    constexpr float Evaluate(float i_Value) const { // what lies outside the one counts as its end
        const float way = inputRange.y - inputRange.x;
        return Lerp(outputRange.x, outputRange.y, way != 0 ? Clamp01((i_Value - inputRange.x) / way) : 0);
    }
};

} // namespace framework
