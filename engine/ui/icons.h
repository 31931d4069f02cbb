// Signs that the interface draws itself, sharp at every size: "icon coin", "icon lock", "icon plane" ... See Atlas.
#pragma once

#include <string_view>

namespace engine {

// How far a place (-1..1 each way) lies outside of the sign, in the same measure; false for an unknown one.
bool IconDistance(std::string_view i_Name, float i_X, float i_Y, float& o_Distance);

} // namespace engine
