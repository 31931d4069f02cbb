// Another day, for developers: the backend's clock runs on from there, and the game takes its time from the backend.
//
//   backend.SetClock(TurnedClock("2027-03-14 5:58"));
#pragma once

#include "engine/text/date_time.h"

#include <functional>
#include <string>

namespace backend {
using namespace engine;

std::function<DateTime()> TurnedClock(const std::string& i_Utc); // empty for what is no moment
bool TurnClockFurther(TimeSpan i_By);                            // false: no clock is turned

// What is kept then lies apart: records from the future would spoil the real ones.
inline constexpr const char* c_TurnedFolder = "turned_clock";

} // namespace backend
