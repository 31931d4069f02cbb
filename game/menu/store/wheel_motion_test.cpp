/*
 * Checks that the wheel rests at the told angles whatever the frame time, and that hurrying leads
 * straight to the last of them.
 */
#include "game/menu/store/wheel_motion.h"

#include "engine/math/vector.h"

#include <gtest/gtest.h>

#include <cmath>

namespace game {
namespace {

float Between(float a, float b) { // the shorter way round
    // 352 and 17 are 335 apart here, which the next line turns into 25.
    const float apart = std::fmod(std::fabs(a - b), 360.f);
    return std::min(apart, 360 - apart);
}

// A machine that stutters must not show another prize than the one that was won.
TEST(WheelMotion, ItStopsWhereItWasToldHoweverLongFramesTake) {
    for (const float frame : {0.001f, 1 / 60.f, 0.05f, 0.31f, 1.7f, 60.f}) {
        WheelMotion motion;
        motion.Start();
        for (int i = 0; i < 20; ++i) EXPECT_FALSE(motion.Step(frame));
        EXPECT_TRUE(motion.IsWaitingForMore());
        // 352 stands twice: a repeated place must still bring a true of its own from Step.
        const float stops[] = {17, 352, 352, 180};
        for (const float stop : stops) motion.StopAt(stop);
        float seconds = 0;
        for (const float stop : stops) {
            while (!motion.Step(frame)) ASSERT_LT(seconds += frame, 200 + 30 * frame) << frame;
            EXPECT_LT(Between(motion.angle(), stop), 0.01f) << frame;
        }
        EXPECT_FALSE(motion.IsTurning());
        EXPECT_LT(seconds, 25 + 30 * frame) << "four prizes, and nobody falls asleep";
    }
}

TEST(WheelMotion, WhoIsInAHurrySeesTheLastOne) {
    WheelMotion motion;
    motion.Start();
    for (const float stop : {10.f, 20.f, 300.f}) motion.StopAt(stop);
    // One step first, so that Hurry meets a wheel that already knows its stops and is turning.
    motion.Step(0.1f);
    motion.Hurry();
    EXPECT_TRUE(motion.Step(0.1f));
    EXPECT_FLOAT_EQ(motion.angle(), 300);
    EXPECT_FALSE(motion.IsTurning());
}

} // namespace
} // namespace game
