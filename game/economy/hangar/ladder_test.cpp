/*
 * Checks the odds of Ladder::Draw by counting many draws, and the average number of draws from the
 * first place to the best. Fixed seeds keep the counts the same from run to run.
 */
#include "game/economy/hangar/ladder.h"

#include <gtest/gtest.h>

#include <map>

namespace game {
namespace {

// What the pages say about a draw, counted.
TEST(Ladder, DrawsAreAsGoodAsThePagesSay) {
    constexpr int c_Draws = 100000, c_Start = 3;
    const ValueLadder ladder(10, 20, 1);
    Random random(7);
    std::map<int, int> steps;
    int surelyBetter = 0;
    for (int i = 0; i < c_Draws; ++i) {
        const Ladder::Draws one = Ladder::Draw(ladder, ladder.At(c_Start), 1, random);
        ASSERT_EQ(one.places.size(), 1u);
        // Keyed by places gained, so 0 stands for a draw that led nowhere.
        ++steps[one.best - c_Start];
        EXPECT_TRUE(one.places[0] == one.best || one.places[0] < c_Start); // the others show a lower value
        surelyBetter += Ladder::Draw(ladder, ladder.At(c_Start), Ladder::c_SureWith, random).best > c_Start;
    }
    const float better = c_Draws * Ladder::c_Better;
    EXPECT_NEAR(steps[0], c_Draws - better, 0.01 * c_Draws);
    // About 33333 of 100000 draws are better and a quarter of them, 8333, gain two steps; the
    // tolerance is 1000.
    EXPECT_NEAR(steps[2], better * Ladder::c_TwoSteps, 0.01 * c_Draws);
    EXPECT_NEAR(steps[ladder.last() - c_Start], better * Ladder::c_ToEnd, 0.005 * c_Draws);
    EXPECT_NEAR(steps[1], better * (1 - Ladder::c_TwoSteps - Ladder::c_ToEnd), 0.01 * c_Draws);
    EXPECT_EQ(surelyBetter, c_Draws);
}

TEST(Ladder, SkillsTakeSomeNineDrawsAndTraitsSeventeen) {
    for (const auto& [steps, expected] : {std::pair(4, 9.4), {8, 17.0}}) {
        const ValueLadder ladder(1, 2, 1.f / float(steps));
        Random random(steps);
        int draws = 0;
        for (int player = 0; player < 10000; ++player)
            for (float held = 1; !Ladder::IsBest(ladder, held); ++draws)
                held = std::max(held, ladder.At(Ladder::Draw(ladder, held, 1, random).best));
        EXPECT_NEAR(draws / 10000.0, expected, 0.5);
    }
}

} // namespace
} // namespace game
