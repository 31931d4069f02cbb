/*
 * Tries IsInSight below, between and above its two height limits, with dives just short of and
 * just past the needed angle.
 */
#include "game/match/aircraft/bomb_target.h"

#include <gtest/gtest.h>

namespace game {

TEST(BombTarget, IsSeenLowAndInSteepDives) {
    struct Case {
        float height, nose; // degrees down
        bool bSeen;
    };
    for (Case c : {Case{50, 0, true}, {300, 0, false}, {300, 29, false}, {300, 31, true}, {600, 80, false}}) {
        // The table counts degrees down, but the function wants the sine, negative for down: 31
        // becomes about -0.515.
        const float nose = -std::sin(c.nose * c_DegToRad);
        EXPECT_EQ(AircraftBombTargetController::IsInSight(c.height, nose, 100, 500, 30), c.bSeen)
            << c.height << " " << c.nose;
    }
}

} // namespace game
