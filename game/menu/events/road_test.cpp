#include "game/menu/events/road.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Road, StationsStandAtEqualDistancesAndValuesGrowEvenlyBetweenThem) {
    struct Case {
        std::vector<int32_t> needed;
        int32_t value;
        float place, length;
    };
    for (const Case& c : std::initializer_list<Case>{
             {{0, 100, 200}, 150, 1.5f, 2},
             {{0, 100, 200}, 0, 0, 2},
             {{0, 100, 200}, 900, 2, 2}, // never beyond the last
             {{100, 200}, 50, 0.5f, 2},  // a way leads to the first, too
             {{100, 250, 500}, 0, 0, 3},
             {{100, 250, 500}, 250, 2, 3},
             {{100, 250, 500}, 300, 2.2f, 3},
             {{0, 50, 50, 100}, 50, 1, 3}, // a rank and a reward at one number of trophies
             {{0, 50, 50, 100}, 75, 2.5f, 3},
             {{100}, -7, 0, 1},
             {{}, 10, 0, 0},
         }) {
        const RoadLine line{c.needed};
        EXPECT_FLOAT_EQ(line.PlaceOfValue(c.value), c.place) << c.value;
        EXPECT_FLOAT_EQ(line.length(), c.length);
    }
}
