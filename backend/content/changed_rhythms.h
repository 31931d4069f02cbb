// All players have records under the numbers of seasons and events. Whoever changes the length of a rhythm that has begun moves
// all of them to other days, and this is how he hears of it.
#pragma once

#include "backend/content/calendar.h"

namespace backend {

// A line for each that has changed since the last start. i_Notes is a file of ours, which says what had begun then; i_Table is what
// the host calls his calendar. He hears it at each start until that has been over for a month.
std::vector<std::string> FindChangedRhythms(const Calendar& i_Calendar, const std::string& i_Table,
                                            const std::string& i_Notes, DateTime i_Now);

} // namespace backend
