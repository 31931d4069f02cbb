/*
 * Pins the numbers of the hangar layout: the places for four sets of widths, and the camera for
 * one box. Default settings are used throughout, so changing a default in HangarLayout can break
 * these expectations.
 */
#include "game/menu/hangar/hangar_layout.h"

#include <gtest/gtest.h>

namespace game {

TEST(HangarLayout, PlacesAircraftByTheirWidth) {
    struct Case {
        HangarLayout::Radiuses radiuses;
        float frontX, frontZ, backX, backZ;
    };
    // The first set is just tight in front, the second tight only behind, the third in neither
    // row. The fourth is large enough for the other factor in front, but not behind.
    const Case cases[] = {
        {{5, 5, 5, 5, 5}, 5, -2, 5, 12},
        {{4, 4, 4, 4, 4}, 5.586f, -1.6f, 4, 9.6f},
        {{3, 3, 3, 3, 3}, 5.439f, -1.2f, 5.379f, 7.2f},
        {{8, 7, 7, 6, 6}, 7, -0.75f, 6, 16},
    };
    for (const Case& c : cases) {
        const HangarLayout::Points points = HangarLayout().Place(c.radiuses);
        SCOPED_TRACE(c.radiuses[0]);
        EXPECT_FLOAT_EQ(points[0].z, -c.radiuses[0] - c.radiuses[1]);
        for (int side : {0, 1}) {
            const float sign = side ? 1.f : -1.f;
            EXPECT_NEAR(points[size_t(1 + side)].x, sign * c.frontX, 0.001f);
            EXPECT_NEAR(points[size_t(1 + side)].z, c.frontZ, 0.001f);
            EXPECT_NEAR(points[size_t(3 + side)].x, sign * c.backX, 0.001f);
            EXPECT_NEAR(points[size_t(3 + side)].z, c.backZ, 0.001f);
        }
    }
}

TEST(HangarLayout, TheCameraStandsWhereItSeesAllOfThem) {
    // The depth extends 11 to either side of z = 1, so the distance is 11 * sin(45) / sin(30) =
    // 15.56.
    const auto view = HangarLayout().Fit({{0, 0, 1}, {5, 0, 11}}, 60);
    EXPECT_NEAR(view.distance, 15.56f, 0.01f);
    EXPECT_NEAR(view.position.y, 4.03f, 0.01f);
    EXPECT_NEAR(view.position.z, -14.03f, 0.01f);
}

} // namespace game
