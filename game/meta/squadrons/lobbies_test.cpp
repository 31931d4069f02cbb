// With which aircraft a guest may come.
#include "game/meta/squadrons/lobbies.h"

#include <gtest/gtest.h>

namespace game {

TEST(Lobbies, AGuestIsToldWhenHisAircraftDoNotSuitTheHost) {
    struct Case {
        int own, lobby, compatible;
        bool bOnlyOutOfRange, bOnlyTooLow;
        bool bOther, bMayKeep, bHard;
    };
    const Case cases[] = {
        {5, 5, 5, true, true, false, false, false}, // nothing to say
        {7, 5, 6, true, true, true, false, false},  // too strong for the others: no choice
        {3, 5, 6, true, true, true, true, true},    // he has better ones, and may stay with his own
        {4, 5, 6, true, true, false, true, false},  // near enough
        {4, 5, 6, true, false, false, true, true},  // near enough, but harder
        {4, 5, 6, false, false, true, true, true},  {3, 5, 3, true, true, false, true, true}, // he has nothing better
    };
    for (const Case& c : cases) {
        const auto advice = LobbyUtility::HangarAdvice::For(c.own, c.lobby, c.compatible,
                                                            {.allowedHangarTierDifference = 1,
                                                             .bSuggestHangarOnlyOutOfRange = c.bOnlyOutOfRange,
                                                             .bAllowHangarSuggestionReject = true,
                                                             .bShowDifficultyWarningOnlyWhenTooLow = c.bOnlyTooLow});
        EXPECT_EQ(std::tie(advice.bOther, advice.bMayKeep, advice.bHardAsIs), std::tie(c.bOther, c.bMayKeep, c.bHard))
            << c.own << " at " << c.lobby << " with " << c.compatible;
    }
}

} // namespace game
