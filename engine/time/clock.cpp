/*
 * Reads the system clocks: the monotonic ones as seconds in a double, the wall clock as whole
 * ticks of 100 ns, with its offset to local time.
 */
#include "engine/time/clock.h"

#include <chrono>
#include <ctime>

namespace engine {

namespace {
constexpr int64_t c_UnixEpochTicks = 621355968000000000; // 1970 in 100 ns since year 1

double Read(clockid_t i_Clock) {
    timespec t{};
    clock_gettime(i_Clock, &t);
    return double(t.tv_sec) + double(t.tv_nsec) * 1e-9;
}
// Set 0.02 s back, so that realtime() starts near 0.02, like the first values of `time` and
// `unscaledTime`.
const double s_Start = Read(CLOCK_MONOTONIC) - 0.02;
} // namespace

double Clock::realtime() {
    return Read(CLOCK_MONOTONIC) - s_Start;
}
double Clock::suspendedAware() {
    return Read(CLOCK_BOOTTIME);
}

int64_t Clock::UtcTicks() {
    if (utcTicksOverride) return utcTicksOverride();
    timespec t{};
    clock_gettime(CLOCK_REALTIME, &t);
    return c_UnixEpochTicks + int64_t(t.tv_sec) * 10000000 + t.tv_nsec / 100;
}

int64_t Clock::LocalOffsetTicks(int64_t i_UtcTicks) {
    time_t seconds = (i_UtcTicks - c_UnixEpochTicks) / 10000000;
    tm local{};
    return localtime_r(&seconds, &local) ? int64_t(local.tm_gmtoff) * 10000000 : 0;
}

} // namespace engine
