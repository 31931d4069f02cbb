/*
 * Checks that RowsOf adds up rewards, skips empty rows and puts the richest first.
 */
#include "game/menu/squadrons/war_popups.h"

#include <gtest/gtest.h>

using namespace game;

TEST(WarRewards, EachRowHasWhatSoManyTargetsBringTogether) {
    const auto silver = [](int i_Amount) { return Reward("vcs", Reward::Type::Currency, i_Amount); };
    MilestoneEvent::SquadronWar rules;
    // The running sums are nothing, 100 and 100 + 300 = 400; the empty one is dropped and the rest
    // reversed, so 400 comes first.
    rules.targets = {{"left", 10, {}}, {"main", 50, {silver(100)}}, {"right", 90, {silver(300)}}};
    const auto rows = UIContent_SquadronWar_Targets_RewardsPopup::RowsOf(rules);
    ASSERT_EQ(rows.size(), 2u) << "the first target alone brings nothing";
    EXPECT_EQ(rows[0].held, 3);
    ASSERT_EQ(rows[0].rewards.size(), 1u);
    EXPECT_EQ(rows[0].rewards[0].amount, 400);
    EXPECT_EQ(rows[1].held, 2);
    EXPECT_EQ(rows[1].rewards[0].amount, 100);
}
