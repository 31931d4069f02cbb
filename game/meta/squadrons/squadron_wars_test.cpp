/*
 * Checks the rules of the front on wars made by hand: Rules gives a small set of rules, and SeenBy
 * builds a war as one of its two squadrons sees it. One test plays random wars and compares both
 * views; the others check single scores, with and without a winner named for draws.
 */
#include "game/meta/squadrons/squadron_wars.h"

#include "engine/random/random.h"

#include <gtest/gtest.h>

namespace game {

using namespace SquadronWarsUtility;

static MilestoneEvent::SquadronWar Rules() {
    // The places mirror each other, 30 with 70 and 50 with itself. So target i of the one is
    // target 2 - i of the other, on which the first test relies.
    return {1000, {{"left", 30, {}}, {"main", 50, {}}, {"right", 70, {}}}};
}
static SquadronWarProgress SeenBy(bool i_bFirst, int32_t i_Mine, int32_t i_His) {
    SquadronWarProgress war;
    war.mySquadron = {i_Mine, i_bFirst ? 1 : 2, "", ""};
    war.opponentSquadron = {i_His, i_bFirst ? 2 : 1, "", ""};
    // The points must be set before this, as the total comes from them.
    war.targets = MakeTargets(ComputeScore(war, Rules()).total, i_bFirst, Rules());
    return war;
}

// Whatever both have done: what the one holds the other has lost, and nobody holds it for only one of them.
TEST(SquadronWars, BothSidesSeeOneFront) {
    Random random(7);
    int32_t first = 0, second = 0;
    for (int hour = 0; hour < 3000; ++hour) {
        // A new war begins every 120 hours, so the front starts out open 25 times.
        if (hour % 120 == 0) first = second = 0;
        first += random.Range(0, 25);
        second += random.Range(0, 25);
        const SquadronWarProgress mine = SeenBy(true, first, second), his = SeenBy(false, second, first);
        for (size_t target = 0; target < 3; ++target) {
            const Owner here = GetOwner(mine, target, Rules()), there = GetOwner(his, 2 - target, Rules());
            const Owner turned = there == Owner::Mine       ? Owner::Opponent
                                 : there == Owner::Opponent ? Owner::Mine
                                                            : there;
            ASSERT_EQ(here, turned) << first << " against " << second << " at " << target;
        }
    }
}

TEST(SquadronWars, TheOneWhoHasPushedFartherHoldsMore) {
    const SquadronWarProgress far = SeenBy(true, 800, 300);
    EXPECT_EQ(GetOwner(far, 0, Rules()), Owner::Mine);
    EXPECT_EQ(GetOwner(far, 1, Rules()), Owner::Mine);
    // The total is 1100, so this target lies at 770 and needs 771 points.
    EXPECT_EQ(GetOwner(far, 2, Rules()), Owner::Mine);
    const SquadronWarProgress early = SeenBy(true, 310, 100); // the front is still open
    EXPECT_EQ(GetOwner(early, 0, Rules()), Owner::Mine);
    EXPECT_EQ(GetOwner(early, 1, Rules()), Owner::Nobody);
    const SquadronWarProgress even = SeenBy(true, 600, 600);
    EXPECT_EQ(GetOwner(even, 1, Rules()), Owner::Nobody);
    EXPECT_EQ(GetResult(even, Rules()), Result::Draw);
}

TEST(SquadronWars, WhoeverIsNamedForItWinsADraw) {
    SquadronWarProgress even = SeenBy(true, 600, 600), early = SeenBy(true, 40, 40);
    // SeenBy gives the first squadron the id 1, so 2 is the opponent here.
    even.targetDrawWinner = early.targetDrawWinner = 2;
    EXPECT_EQ(GetResult(even, Rules()), Result::Lose);
    EXPECT_EQ(GetOwner(even, 1, Rules()), Owner::Opponent);
    EXPECT_EQ(GetResult(early, Rules()), Result::Draw) << "too little was done";
    EXPECT_EQ(GetOwner(early, 1, Rules()), Owner::Nobody);
}

} // namespace game
