// A pass from its first day to the next one.
#include "game/meta/events/battle_pass.h"
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "game/economy/features.h"
#include "game/player/pending_rewards.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// A player on a backend in memory, who has flown until the pass is open to him. The order of the
// members matters: silence comes before backend and player, so it is there first and goes last,
// and player is built from backend.
class Pass : public testing::Test {
protected:
    Pass() {
        backend->AllowDevelopers();
        player.Login("device");
        // The cap of 60 matches ends the loop even if the pass never opens.
        for (int match = 0; match < 60 && !BattlePassUtility::IsAccessible(); ++match) player.Fly(true);
        Refresh();
    }
    // Sends the number of the last change that was heard and keeps the one from the answer, so the
    // next call tells the backend that this answer arrived.
    Json Refresh() {
        const Json answer = player.Ask("Activities.refresh", Json::Object({{"changes", heard}})).resObject;
        heard = answer["extraResult"]["changes"].AsInt64();
        player.LoadTitleData();
        player.Load();
        return answer;
    }
    static const BattlePass& Own() { return *GamePlayFab::Get<PUD_BattlePass>(); }
    // False: it was refused.
    bool Ask(const char* i_Function, Json i_Parameters) {
        // The id is the one in the player's own record, which may be that of a pass already over.
        i_Parameters.Set("battlePassId", Own().id);
        const bool bDone = !player.Ask(i_Function, i_Parameters).exception;
        player.Load();
        return bDone;
    }
    int64_t heard = 0;
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(Pass, BringsPointsRewardsAndAPremiumSideAndEndsWithNothingLost) {
    ASSERT_TRUE(BattlePassUtility::IsAccessible());
    ASSERT_TRUE(BattlePassUtility::GetSegment()) << Own().id;
    EXPECT_EQ(Own().tasksGroups.size(), 3u);
    const std::string first = Own().id;
    for (int match = 0; match < 25; ++match) player.Fly(true);
    player.Load();
    // 25 victories with at least 10 points each make 250.
    EXPECT_GE(Own().points, 25 * 10); // each match, and each victory
    ASSERT_GT(BattlePassUtility::GetNumRewardsToClaim(), 1);

    const Json step = Json::Object({{"rewardId", "step_1"}, {"isPremium", false}});
    EXPECT_TRUE(Ask("BattlePass.claimRewards", step.Clone()));
    EXPECT_FALSE(Ask("BattlePass.claimRewards", step.Clone())) << "it was taken";
    // Step 30 is not reached yet, and the premium side of step 1 is closed to him before he buys.
    EXPECT_FALSE(Ask("BattlePass.claimRewards", Json::Object({{"rewardId", "step_30"}, {"isPremium", false}})));
    EXPECT_FALSE(Ask("BattlePass.claimRewards", Json::Object({{"rewardId", "step_1"}, {"isPremium", true}})));

    auto setGold = [&](int i_Amount) {
        // The call adds an amount, so the difference is sent: with 30 in hand 470 are added, with
        // 700 it is -200.
        player.Ask("Currencies.Debug.add",
                   Json::Object({{"currencyId", "vcp"}, {"amount", i_Amount - LivePlayer().Balance(Currency::Gold)}}));
        player.Load();
    };
    auto buy = [&](bool i_bExtended, int i_Price) {
        return Ask("BattlePass.buyPremium", Json::Object({{"extended", i_bExtended}, {"expectedVcp", i_Price}}));
    };
    setGold(500);
    EXPECT_FALSE(buy(false, 100)) << "another price than he saw";
    const int before = LivePlayer().Balance(Currency::Gold), points = Own().points;
    EXPECT_TRUE(buy(false, 120));
    EXPECT_FALSE(buy(false, 120));
    EXPECT_TRUE(buy(true, 80)) << "who has the smaller one pays the difference";
    // 120 for the smaller one and 80 for the step up make 200; the refused purchases cost nothing.
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold), before - 200);
    // The 600 points come with the extended one.
    EXPECT_EQ(Own().points, points + 600);

    ASSERT_GT(BattlePassUtility::GetNumRewardsToClaim(), 6);
    // 29 days lead past the end of this pass, with rewards still unclaimed.
    player.now = player.now.AddSeconds(29 * 86400.);
    const Json ended = Refresh();
    EXPECT_GT(ended["extraResult"]["GrantedRewards"].size(), 3u);
    EXPECT_NE(Own().id, first);
    EXPECT_EQ(Own().points, 0);
    EXPECT_FALSE(Own().IsPremium());
    // This call sends the number from the refresh before, so what was granted then is not told
    // again.
    EXPECT_EQ(Refresh()["extraResult"]["GrantedRewards"].size(), 0u) << "once";
}

TEST_F(Pass, GivesWhatWasReachedAfterYearsAndTellsItUntilItWasHeard) {
    for (int match = 0; match < 30; ++match) player.Fly(true);
    player.Load();
    const int waiting = BattlePassUtility::GetNumRewardsToClaim();
    ASSERT_GT(waiting, 2);
    player.now = player.now.AddSeconds(800 * 86400.);
    auto count = [&] { // his game was ended before it heard of the answer
        // No change number is sent and the answer's number is dropped, so the backend cannot know
        // that the rewards arrived and tells them again.
        return player.Ask("Activities.refresh").resObject["extraResult"]["GrantedRewards"].size();
    };
    const size_t told = count();
    EXPECT_GE(told, size_t(waiting));
    EXPECT_EQ(count(), told);

    ApplicationContext::userMain()->InitProfileId(ZoPlayFabManager::currentUserPlayFabIdMain());
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    player.Do("Activities.refresh");
    player.Do("Activities.refresh");
    // Two refreshes by way of the game itself leave as many pending rewards as were told, not
    // twice as many.
    EXPECT_EQ(pending.pendingRewardCount(), int(told)) << "each once";
    heard = 0;
    EXPECT_EQ(count(), 0u) << "he has heard of them";
}

TEST_F(Pass, IsOverForWhoHasNotAskedAndTheNextOneCounts) {
    const std::string first = Own().id;
    for (int match = 0; match < 12; ++match) player.Fly(true);
    player.Load();
    ASSERT_GT(BattlePassUtility::GetNumRewardsToClaim(), 0);
    player.now = player.now.AddSeconds(29 * 86400.);
    // With 500 gold in hand the refusal below cannot come from a lack of money. It comes from the
    // pass being over, and it leaves the old id in place.
    player.Ask("Currencies.Debug.add", Json::Object({{"currencyId", "vcp"}, {"amount", 500}}));
    EXPECT_FALSE(Ask("BattlePass.buyPremium", Json::Object({{"extended", false}, {"expectedVcp", 120}})));
    EXPECT_EQ(Own().id, first);
    // The match is flown while his record still names the old pass, and its points have to be
    // found in the new one.
    player.Fly(true);
    Refresh();
    EXPECT_NE(Own().id, first);
    EXPECT_GE(Own().points, 10) << "the match that he flew before his game asked";
}

TEST_F(Pass, EndsBetweenTwoMatchesThatArePaidTogether) {
    const std::string first = Own().id;
    // This match stays unpaid until the next one is flown 29 days later, so a single payment
    // covers deeds from the time of two passes.
    player.FlyUnpaid(true);
    player.now = player.now.AddSeconds(29 * 86400.);
    player.Fly(true);
    player.Load();
    EXPECT_NE(Own().id, first);
    EXPECT_GE(Own().points, 10) << "the second one counts for the pass that runs by then";
}

TEST(PassLevels, AreCountedAsTheRoadShowsThem) {
    PTD_BattlePass::Segment segment;
    segment.rewards = {{"a", 0}, {"b", 100}, {"c", 250}};
    segment.loopReward = PTD_BattlePass::LoopReward{100, {}};
    // 180 points are past 100 but not 250: level 1, 150 between the levels, 80 into it. 420 are
    // 170 past the last reward at 250: one full loop of 100 makes level 3, and 70 are left over.
    for (auto [points, level, between, excess] :
         {std::array{0, 0, 100, 0}, {99, 0, 100, 99}, {180, 1, 150, 80}, {250, 2, 100, 0}, {420, 3, 100, 70}}) {
        const auto now = BattlePassUtility::GetLevel(segment, points);
        EXPECT_EQ(now.level, level) << points;
        EXPECT_EQ(now.pointsBetweenLevels, between) << points;
        EXPECT_EQ(now.excessPoints, excess) << points;
    }
}

} // namespace
} // namespace backend
