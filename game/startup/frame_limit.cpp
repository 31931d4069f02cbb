/*
 * Keeps the wanted rate apart from a count of lifts: with 30 wanted and two lifts the rate is 0
 * until both are given back, then 30 again.
 */
#include "game/startup/frame_limit.h"

#include "engine/time/clock.h"

namespace game {

static int s_Wanted = engine::Clock::targetFrameRate, s_Lifted = 0;

static void Apply() {
    engine::Clock::targetFrameRate = s_Lifted > 0 ? 0 : s_Wanted;
}
void FrameLimit::Set(int i_FramesPerSecond) {
    s_Wanted = i_FramesPerSecond;
    Apply();
}
std::shared_ptr<const void> FrameLimit::Lift() {
    ++s_Lifted;
    Apply();
    // Copies share one deleter, so a lift is counted down once, when its last copy goes.
    return {&s_Lifted, [](const void*) {
                --s_Lifted;
                Apply();
            }};
}

} // namespace game
