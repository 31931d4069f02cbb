// The clocks of the game. The frame loop moves them on; tests set them.
#pragma once

#include <cstdint>

namespace engine {

struct Clock {
    static inline int64_t frame = 1;       // number of the running frame
    static inline float deltaTime = 0.02f; // scaled; at most 1/3 s; inside a fixed tick it reads as the fixed step
    static inline float unscaledDeltaTime = 0.02f; // the same without the time scale
    static inline double time = 0.02;              // scaled seconds since the start; above 0 from the first frame on
    static inline double unscaledTime = 0.02;      // real seconds since the start, moved on once a frame
    static inline double sceneLoadTime = 0;        // what `time` read when the current scene was loaded
    static inline double fixedTime = 0;            // `time` of the last fixed tick
    static inline float fixedDeltaTime = 0.02f;
    static inline float timeScale = 1;
    static inline int targetFrameRate = 60;

    static double realtime();       // seconds since the start, read now
    static double suspendedAware(); // a monotonic clock that goes on while the machine sleeps
    static int64_t UtcTicks();      // now, in 100 ns since year 1; tests may replace it:
    static inline int64_t (*utcTicksOverride)() = nullptr;
    static int64_t LocalOffsetTicks(int64_t i_UtcTicks); // local wall clock minus UTC at that moment
};

} // namespace engine
