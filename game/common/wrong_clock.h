// A machine's clock may have been ahead for a day: somebody has mistyped the year, or a host has started before it knew the
// time. What was written down then lies in the future of the right date, and who counts from there would wait for a year. So a
// rule that compares a moment of before with now asks this first, and takes what lies ahead for over:
//
//   if (WrongClock::Wrote(place.began, now)) return true;
//
// Nobody waits longer than the wait is long. Whatever pays remembers for what it has paid, so that a clock that goes back and
// forth brings nothing twice.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/namespace.h"

namespace game::WrongClock {

// Of a moment at which something has happened. Clocks of a game and its backend differ a little, and that is no mistake.
inline bool Wrote(DateTime i_Happened, DateTime i_Now) {
    constexpr int64_t c_Apart = 300 * TimeSpan::c_PerSecond;
    // A machine that doesn't know the time yet begins in 1970 or 2000: then it is this clock that is wrong.
    const bool bKnowsTheTime = i_Now.unixSeconds() > 1767225600; // 2026: nobody played before
    return bKnowsTheTime && (i_Happened - i_Now).ticks > c_Apart;
}

} // namespace game::WrongClock
