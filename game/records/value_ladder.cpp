/*
 * Builds the list of values once, then answers questions about it by a linear search, with
 * c_Tolerance for what float arithmetic leaves over.
 */
#include "game/records/value_ladder.h"

#include <cmath>

namespace game {

ValueLadder::ValueLadder(float i_Least, float i_Greatest, float i_Step) : m_Values{i_Least} {
    const bool bClimbs = i_Step > c_Tolerance && (i_Greatest - i_Least) / i_Step < c_MostValues;
    // Multiplying keeps rounding errors from adding up. From 0 to 1 by 0.4 gives 0, 0.4, 0.8 and
    // then 1 from the line below, so the last step may be shorter.
    for (int k = 1; bClimbs && i_Least + i_Step * float(k) < i_Greatest - c_Tolerance; ++k)
        m_Values.push_back(i_Least + i_Step * float(k));
    if (i_Greatest > i_Least + c_Tolerance) m_Values.push_back(i_Greatest);
}
int ValueLadder::NearestTo(float i_Value) const {
    int nearest = -1;
    for (int i = 0; i <= last(); ++i)
        if (nearest < 0 || std::fabs(At(i) - i_Value) < std::fabs(At(nearest) - i_Value)) nearest = i;
    return nearest;
}
int ValueLadder::IndexOf(float i_Value) const {
    const int nearest = NearestTo(i_Value);
    return nearest >= 0 && std::fabs(At(nearest) - i_Value) <= c_Tolerance ? nearest : -1;
}
float ValueLadder::IntensityOf(float i_Value) const {
    const float range = At(last()) - At(0);
    // A ladder of one value has no range to divide by.
    return std::fabs(range) > c_Tolerance ? (i_Value - At(0)) / range : 1;
}

} // namespace game
