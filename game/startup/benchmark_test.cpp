/*
 * Checks the pure functions of the benchmark, without a window or a scene: the level chosen from
 * rate and memory, and the rate computed from times.
 */
#include "game/startup/benchmark.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(Benchmark, ChoosesByFramesAndMemory) {
    struct Case {
        int frameRate, megabytes, level;
    };
    // The rows sit on both sides of the limits: 28 and 29, 58 and 59, 4224 and 4225.
    for (const Case& c : std::vector<Case>{{0, 16000, -1},
                                           {1, 16000, 0},
                                           {28, 16000, 0},
                                           {29, 16000, 1},
                                           {200, 3200, 0},
                                           {58, 16000, 1},
                                           {59, 4224, 1},
                                           {59, 4225, 2}})
        EXPECT_EQ(Benchmark::ChooseLevel(c.frameRate, c.megabytes), c.level) << c.frameRate << " " << c.megabytes;
}
TEST(Benchmark, OneJerkDoesNotCount) {
    std::vector<double> times(18, 0.019);
    EXPECT_EQ(Benchmark::ComputeFrameRate(times), 52);
    // With 20 times one is cut at each end, which removes just these two. The other 18 give 18 /
    // 0.342, or 52; uncut it would be 3.
    times.push_back(5);
    times.push_back(0.0001);
    EXPECT_EQ(Benchmark::ComputeFrameRate(times), 52);
    EXPECT_EQ(Benchmark::ComputeFrameRate({}), 0);
}

} // namespace
} // namespace game
