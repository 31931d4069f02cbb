// What leads a beginner on, and what is there for who loses often, comes at a weekend, or is asked something.
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "game/common/game_time.h"
#include "game/meta/hangar/suggestions.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/match/safe_match.h"
#include "game/player/game_mode_local.h"
#include "game/results/match/matchmaking_players.h"
#include "game/titledata/match/training_battles.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/rate_us.h"
#include "game/userdata/store/chests.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// A new player on a backend in memory. The fixture is built anew for each test, so none sees the
// level, money or clock of another. The helpers go through the backend's debug calls, so the
// backend's own record changes and not just the copy in the game.
class FirstDays : public testing::Test {
protected:
    FirstDays() {
        backend->AllowDevelopers();
        player.Login("device");
    }
    void Reach(int i_Level) { player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", i_Level}})); }
    void Grant(const Reward& i_Reward) {
        player.Do("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({i_Reward.ToJson()})}}));
    }
    void Wake(DateTime i_Day) {
        // The clock is set before the call, since the documents are made for the day it shows;
        // only then are they loaded.
        player.now = i_Day;
        player.Do("Handlers.forceProcessNotifications"); // the backend makes the documents of the day
        player.LoadTitleData();
    }
    static int32_t Gold() { return LivePlayer().Balance(Currency::Gold); }
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend =
        std::make_shared<EmbeddedBackend>(":memory:", "content/documents", "content/hosting");
    SimulatedPlayer player{backend};
};

// Walks through the suggestions in the order a beginner meets them. GetCurrent is asked anew after
// each deed, and each grant supplies just what the next step needs.
TEST_F(FirstDays, ABeginnerIsLedFromStepToStep) {
    using TutorialSuggestions::GetCurrent;
    EXPECT_EQ(GetCurrent().step, "battle") << "he has never flown";
    player.Fly(false);
    const TutorialSuggestions::Suggestion first = GetCurrent();
    ASSERT_EQ(first.step, "upgrade_item");
    EXPECT_TRUE(player.Improve({first.aircraftId, ItemData::ItemType::GUN, first.itemId, first.socketId}, 2));
    EXPECT_NE(GetCurrent().step, "upgrade_item") << "whatever was done once";
    // 20 blueprints are enough to own the aircraft, as the next line checks. It then has no place
    // in the hangar, which leads to the slot once there is silver.
    Grant(Reward("blmk4", Reward::Type::SpecificAircraftBlueprint, 20));
    ASSERT_TRUE(ApplicationContext::userMain()->IsOwnedAircraft("blmk4"));
    Grant(Reward(Currency::Silver, 20000));
    ASSERT_EQ(GetCurrent().step, "buy_slot");
    ASSERT_TRUE(player.BuySlot(2, false));
    EXPECT_EQ(GetCurrent().step, "move_aircraft_to_hangar");
    EXPECT_EQ(GetCurrent().aircraftId, "blmk4");
    player.Place(2, "blmk4");
    EXPECT_NE(GetCurrent().step, "buy_item") << "cannons for the others would be worse in all but one figure";
    // Cards for the new aircraft make one of its own guns worth buying, where nothing was to be
    // bought before.
    Grant(Reward("blmk4", Reward::Type::SpecificAircraftCard, 20));
    ASSERT_EQ(GetCurrent().step, "buy_item");
    const TutorialSuggestions::Suggestion gun = GetCurrent();
    EXPECT_EQ(gun.itemId, "mg77x4");
    EXPECT_TRUE(player.Improve({gun.aircraftId, ItemData::ItemType::GUN, gun.itemId, gun.socketId}, 1));
    EXPECT_EQ(GetCurrent().step, "battle") << "what his battles bring him is not to be had yet";
    Reach(4);
    // Defeats are enough here: ten of them at level 4 leave an achievement to claim.
    for (int i = 0; i < 10; ++i) player.Fly(false);
    ASSERT_EQ(GetCurrent().step, "achievements");
    EXPECT_TRUE(player.ClaimAchievement(GetCurrent().achievementId));
    EXPECT_EQ(GetCurrent().step, "") << "all is done";
}

// The first three matches are lost, the fourth is won and the fifth is lost again. Chests, the
// skill of the computer pilots and the fixed mode are followed through all five.
TEST_F(FirstDays, NobodyIsStuckBecauseHeLoses) {
    auto chests = [] {
        return std::ranges::count_if(GamePlayFab::Get<PUD_Chests>()->slots,
                                     [](const PUD_ChestsSlot& i_Slot) { return !i_Slot.chestId.empty(); });
    };
    // Each call asks the backend again, so the figures are those after the latest match.
    auto skills = [&] {
        MmHuman human;
        human.Parse((*player.Do("GetTeammates", Json::Object({{"NumberOfUser", 5}})))["human"]);
        return *human.playerData.additionalData.humanAiParams;
    };
    // The entry is looked up by victories, not by matches: there is one for 0 victories however
    // often he lost, and none for 1.
    auto isModeFixed = [] {
        const int won = ApplicationContext::userMain()->statistics().TotalWonMatches();
        return GamePlayFab::Get<PTD_TrainingBattles>()->GetEntryByBattles(won) != nullptr;
    };
    // Starting from 0 makes the first defeat count too: comrades have to be better than 0 after
    // it, and better again after the next two.
    float mates = 0;
    for (int defeat = 1; defeat <= 3; ++defeat) {
        player.Fly(false);
        EXPECT_EQ(chests(), defeat);
        EXPECT_EQ(skills().enemyAiSkill, 0);
        EXPECT_GT(skills().allyAiSkill, mates) << "each defeat brings better comrades";
        mates = skills().allyAiSkill;
        EXPECT_TRUE(isModeFixed());
    }
    player.Fly(true);
    EXPECT_FALSE(isModeFixed()) << "one victory is enough";
    EXPECT_GT(skills().enemyAiSkill, 0);
    EXPECT_EQ(chests(), 4);
    // The whole document is compared as text, so a change to any field of the chests would show,
    // not just a fifth one.
    const std::string before = GamePlayFab::Get<PUD_Chests>()->ToJson().Write();
    player.Fly(false);
    EXPECT_EQ(GamePlayFab::Get<PUD_Chests>()->ToJson().Write(), before) << "from now on they are for victories";
}

TEST_F(FirstDays, AfterFourDefeatsOneFliesAtHomeUntilAVictory) {
    for (int defeat = 1; defeat <= 5; ++defeat) {
        player.Fly(false);
        // Off after defeats 1 to 3, on after 4 and 5.
        EXPECT_EQ(SafeMatchUtility::IsEnabled(), defeat >= 4) << defeat;
    }
    player.Fly(true);
    EXPECT_FALSE(SafeMatchUtility::IsEnabled());

    // The state is changed in the backend behind the game's back, so a call has to follow before
    // the game can see the forced battle. One match then uses it up, even a lost one.
    backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(),
                          [](PlayerState& p) { SafeMatchUtility::AddForcedOfflineBattles(1, p); });
    player.Do("Handlers.forceProcessNotifications");
    EXPECT_EQ(SafeMatchUtility::GetForcedOfflineBattles(), 1);
    player.Fly(false);
    EXPECT_EQ(SafeMatchUtility::GetForcedOfflineBattles(), 0);
}

TEST_F(FirstDays, APromotedModePaysAQuarterMoreAndIsSelectedOnce) {
    GameModeLocal& own = ApplicationContext::userMain()->gameModeLocal();
    // What a single victory on that day brings. The balance is read after waking, so that nothing
    // the call itself might bring is counted as pay.
    auto silverOn = [&](DateTime i_Day) {
        Wake(i_Day);
        const int32_t before = LivePlayer().Balance(Currency::Silver);
        player.Fly(true);
        return LivePlayer().Balance(Currency::Silver) - before;
    };
    // 3 January 2026 is a Saturday; two days earlier is a Thursday, with no promoted mode, and
    // gives the usual pay.
    DateTime saturday = DateTime(2026, 1, 3, 12).As(DateTime::Kind::Utc);
    auto promoted = [&] {
        const auto featured = GameModesUtility::GetActiveFeaturedGameMode(LivePlayer(), player.now);
        return featured ? featured->gameModeId : "";
    };
    const int32_t usual = silverOn(saturday.AddSeconds(-2 * 86400.));
    EXPECT_EQ(promoted(), "");
    // The promoted mode differs by weekend, so up to five are tried, from 10 January to 7
    // February, until the one for dogfights comes up.
    for (int weekend = 0; weekend < 5 && promoted() != "gm_dogfight"; ++weekend) {
        saturday = saturday.AddSeconds(7 * 86400.);
        Wake(saturday);
    }
    ASSERT_EQ(promoted(), "gm_dogfight");
    // A quarter more need not be a whole number: 101 would give 126.25, so a difference of 1 is
    // allowed.
    EXPECT_NEAR(silverOn(saturday), usual * 1.25, 1);

    GameTimeSettings settings;
    GameTime::InitializeMain(&settings);
    // From here on the promotion is written by hand into the game's own copy. It runs from 2001 to
    // 2900, so the result does not hang on the date of the clock.
    GamePlayFab::Get<PTD_FeaturedGameModes>()->Parse(
        R"([{"id":"a","gameModeId":"gm_koth","tierRange":{"from":0,"to":9},"activeFor":{"from":"01/01/2001 0:00","to":"01/01/2900 0:00"}}])");
    GameModesUtility::UpdateSelectedGameMode();
    EXPECT_EQ(own.gameModeId(), "gm_koth");
    // A second update during the same promotion must not take back what the player chose himself.
    own.UpdateSelectedGameMode("gm_annihilation");
    GameModesUtility::UpdateSelectedGameMode();
    EXPECT_EQ(own.gameModeId(), "gm_annihilation") << "he has chosen something else";
    // He returns to the promoted mode first, so that its end finds it selected. It then gives way
    // to the default, as an empty list promotes nothing.
    own.UpdateSelectedGameMode("gm_koth");
    GamePlayFab::Get<PTD_FeaturedGameModes>()->Parse("[]");
    GameModesUtility::UpdateSelectedGameMode();
    EXPECT_EQ(own.gameModeId(), GameModesUtility::GetDefaultGameModeId()) << "it is over";
}

TEST_F(FirstDays, TheQuestionIsThankedOnce) {
    EXPECT_FALSE(player.Do("RateUsGrantReward")) << "not at level 1";
    Reach(6);
    const int32_t before = Gold();
    // The same call was refused at level 1 and passes at level 6. It pays 20 gold, and asking
    // again fails.
    EXPECT_TRUE(player.Do("RateUsGrantReward"));
    EXPECT_EQ(Gold(), before + 20);
    EXPECT_FALSE(player.Do("RateUsGrantReward"));
}

// Follows the same two rewards without a pass, with one, and with one that already has everything.
// Gold is measured from the start throughout: 120 at first, still 120 while the pass takes the
// rewards, 320 at the end.
TEST_F(FirstDays, APassAsARewardIsThePassOrItsPrice) {
    const Reward premium("any", Reward::Type::PremiumBattlePass, 1),
        extended("any", Reward::Type::ExtendedPremiumBattlePass, 1);
    const int32_t before = Gold();
    Grant(premium);
    EXPECT_EQ(Gold(), before + 120) << "no pass runs for him yet";
    Reach(6);
    player.RefreshActivities();
    // The reference is taken once and read after each grant, so it has to show the record as it is
    // by then.
    const BattlePass& own = *GamePlayFab::Get<PUD_BattlePass>();
    ASSERT_FALSE(own.id.empty());
    Grant(premium);
    EXPECT_TRUE(own.IsPremium());
    EXPECT_EQ(own.points, 0);
    Grant(extended);
    EXPECT_EQ(own.premiumType, BattlePassPremiumType::Extended);
    // The step from premium to extended brings the 600 points and no gold, whereas the plain
    // premium brought no points.
    EXPECT_EQ(own.points, 600);
    EXPECT_EQ(Gold(), before + 120);
    Grant(extended);
    // Nothing is left to raise, so the full price of 200 is paid on top of the 120, not the 80
    // that lie between the two kinds.
    EXPECT_EQ(Gold(), before + 320);
}

} // namespace
} // namespace backend
