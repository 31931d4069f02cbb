// The values that a skill or trait can have: from the least to the greatest in equal steps.
#pragma once

#include "game/common/namespace.h"

#include <cstddef>
#include <vector>

namespace game {

class ValueLadder {
public:
    static constexpr float c_Tolerance = 0.000005f;
    static constexpr int c_MostValues = 1000;
    ValueLadder() = default;
    ValueLadder(float i_Least, float i_Greatest, float i_Step); // a step that leads nowhere leaves the two ends

    const std::vector<float>& values() const { return m_Values; }
    int last() const { return int(m_Values.size()) - 1; } // -1: there are none
    float At(int i_Index) const { return i_Index < 0 || i_Index > last() ? 0 : m_Values[std::size_t(i_Index)]; }
    int IndexOf(float i_Value) const;       // -1: it is not there
    int NearestTo(float i_Value) const;     // the lower one of two
    float IntensityOf(float i_Value) const; // 0 is the least, 1 the greatest; beyond them it goes on

private:
    std::vector<float> m_Values;
};

} // namespace game
