// What the game does for a player beside the game: reminders, presents of links, experiments.
#include "engine/services/services.h"
#include "backend/content/experiments.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/text/log.h"
#include "framework/backend/data_cache.h"
#include "game/common/game_time.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/lobby_notices.h"
#include "game/publisher/notifications.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Keeps the ids it was asked to show, in order, and answers before Show returns, with bListens as
// the verdict. A test can thus compare `shown` as soon as the frames have run. Both flags start as
// true, the case in which a reminder gets through.
struct Desktop : LocalNotifications {
    bool IsPlayerElsewhere() override { return bElsewhere; }
    void Show(const std::string& i_Id, const std::string&, const std::string&,
              std::function<void(bool)> i_Done) override {
        if (bListens) shown.push_back(i_Id);
        i_Done(bListens);
    }
    bool bElsewhere = true, bListens = true;
    std::vector<std::string> shown;
};

// Two clocks have to agree here: the backend reads player.now, while the game's time is overridden
// by SetClock. A test that moves player.now by hand therefore calls SetClock after it. Preferences
// are wiped before and after, since reminders kept there would reach the next test.
class ServicesAround : public testing::Test {
protected:
    ServicesAround() {
        Preferences::DeleteAll();
        server->AllowDevelopers();
        player.Login("device");
        player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 8}})); // from which on there are VIPs
        GameTime::InitializeMain(&settings);
        Services::Set<LocalNotifications>(std::make_unique<Desktop>());
    }
    ~ServicesAround() override { Preferences::DeleteAll(); }
    Desktop& desktop() { return static_cast<Desktop&>(Services::Get<LocalNotifications>()); }
    // The date moves in one leap and the hundred frames come after it, so what fell due in between
    // is met late, at the new time.
    void PassTime(int64_t i_Seconds) {
        player.now = player.now.AddSeconds(double(i_Seconds));
        SetClock();
        player.Run(100);
    }
    void SetClock() { GameTime::EnableOverrideMain((player.now - DateTime::UtcNow()).totalMilliseconds()); }
    void Grant(const Reward& i_Reward) {
        player.Do("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({i_Reward.ToJson()})}}));
    }
    LogCapture silence;
    GameTimeSettings settings;
    std::shared_ptr<EmbeddedBackend> server = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{server};
};
constexpr int64_t c_Day = 86400;

TEST_F(ServicesAround, VipDaysAreRemindedOfWhereverTheyComeFrom) {
    SetClock();
    NotificationManager::instance()->Begin();
    Grant(Reward("vip_7", Reward::Type::Vip, 1));
    PassTime(6 * c_Day + 60);
    EXPECT_EQ(desktop().shown, std::vector<std::string>{"vip_expiring"});
    Grant(Reward("vip_1", Reward::Type::Vip, 1)); // prolonged: the end is further away
    PassTime(c_Day);
    // The second id belongs to the new end: a reminder that counted as done for good would leave
    // the list at one.
    EXPECT_EQ(desktop().shown, (std::vector<std::string>{"vip_expiring", "vip_expiring"}));
    desktop().bElsewhere = false;
    PassTime(c_Day); // he is there to see it
    EXPECT_EQ(desktop().shown.size(), 2u);
    EXPECT_FALSE(NotificationManager::instance()->HasMissed());
}

TEST_F(ServicesAround, WhatNobodySawWaitsForTheHangar) {
    SetClock();
    NotificationManager::instance()->Begin();
    Grant(Reward("vip_7", Reward::Type::Vip, 1));
    desktop().bListens = false; // no desktop that shows anything
    PassTime(6 * c_Day + 60);
    EXPECT_TRUE(NotificationManager::instance()->HasMissed());

    Destroy(&NotificationManager::instance()->object()); // the game is closed
    player.Run(2);
    // vip_expired has not been shown or missed yet, but it has to be in the text kept under this
    // player's id, or the next start could not tell him of it.
    const std::string kept =
        Preferences::GetText("player_" + ApplicationContext::userMain()->playerPlayFabId() + "_notifications");
    EXPECT_NE(kept.find("vip_expired"), std::string::npos);
    // No PassTime here: the day goes by without a frame, as with a closed game, and the next
    // manager finds the second reminder overdue. The separator then proves two texts joined, and
    // taking them leaves nothing behind.
    player.now = player.now.AddSeconds(c_Day);
    SetClock();
    auto* next = SceneObject::Make("next")->AddComponent<NotificationManager>();
    next->Begin();
    EXPECT_NE(next->TakeMissed().text.find(" · "), std::string::npos) << "both in one line";
    EXPECT_FALSE(next->HasMissed());
}

TEST_F(ServicesAround, WhoIsInvitedHearsOfItOnce) {
    SetClock();
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    squadron.UpdateInfo({.members = std::vector<SquadronMemberInfo>{{{.playerId = 701}, SquadronRole::Pilot}}});
    NotificationManager& manager = *NotificationManager::instance();
    manager.Begin();
    const SquadronLobbyInvitation loud{.lobbyId = "a", .hostPlayerId = 701},
        silent{.lobbyId = "b", .hostPlayerId = 701, .bWithNotice = false};
    squadron.UpdateInvitations({silent});
    EXPECT_TRUE(manager.TakeInvitation()) << "the hangar tells it in any case";
    squadron.UpdateInvitations({silent, loud});
    squadron.UpdateInvitations({silent, loud});
    // One id after three updates: the silent lobby left none, and the repeated list added none for
    // the loud one.
    EXPECT_EQ(desktop().shown, std::vector<std::string>{"comrade_invites"});
    EXPECT_TRUE(manager.TakeInvitation());
    EXPECT_FALSE(manager.TakeInvitation());
    squadron.UpdateInvitations({{.lobbyId = "c", .hostPlayerId = 701}});
    squadron.UpdateInvitations({});
    EXPECT_FALSE(manager.TakeInvitation()) << "nobody waits any more";
}

// As the host's game decides it: one notice a lobby, and some quiet between two invitations of all.
TEST_F(ServicesAround, InvitationsCallNobodyAgainAndAgain) {
    SetClock();
    auto set = [](bool i_bOnce) {
        const Json config = Json::Object({{"invitePushNotification", true},
                                          {"inviteAllPushNotification", true},
                                          {"inviteAllPushNotificationCooldown", 300},
                                          {"oneNotificationPerLobbyFilter", i_bOnce}});
        CurrentTitleData()->ParseTitleData({{PTD_PlayWithSquadronConfig::c_Key, config}});
    };
    using LobbyNotices::MaySend;
    EXPECT_FALSE(MaySend({1}, false)) << "this host wants none";
    set(true);
    LobbyUtility::Squadron().UpdateLobby(SquadronLobbyInfo{.id = "own"});
    EXPECT_TRUE(MaySend({1}, false));
    LobbyNotices::NoteSent({1, 2, 3}, false);
    LobbyUtility::Squadron().UpdateLobby(SquadronLobbyInfo{.id = "own"}); // as the next poll brings it
    EXPECT_FALSE(MaySend({1}, false));
    EXPECT_TRUE(MaySend({4}, false));
    // Three of the four have been told and one has not, too few for a call to all. With {1, 2, 4,
    // 5} it is two of four, which is enough. That call also passes because NoteSent with false has
    // not begun the 300 seconds.
    EXPECT_FALSE(MaySend({1, 2, 3, 4}, true));
    EXPECT_TRUE(MaySend({1, 2, 4, 5}, true)) << "half of them have not heard of it";
    set(false);
    EXPECT_TRUE(MaySend({1}, false));
    // The filter is off by now, so the cooldown alone decides: this notice to all holds back the
    // next one even for 5, who has heard nothing, until 301 seconds have gone by.
    LobbyNotices::NoteSent({4}, true);
    EXPECT_FALSE(MaySend({5}, true));
    player.now = player.now.AddSeconds(301);
    SetClock();
    EXPECT_TRUE(MaySend({5}, true));
}

TEST_F(ServicesAround, TheNextPlayersRemindersStandWhileHeLogsIn) {
    SetClock();
    NotificationManager::instance()->Begin();
    Grant(Reward("vip_7", Reward::Type::Vip, 1));
    Preferences::SetText("player_NEXT_notifications", "his");
    // The id changes under a manager that still holds the former player's reminder. "his" is a
    // marker: if that manager saved its own list under the new id, the text would be gone.
    ApplicationContext::userMain()->InitProfileId("NEXT");
    PassTime(6 * c_Day + 60);
    EXPECT_EQ(Preferences::GetText("player_NEXT_notifications"), "his");
    EXPECT_TRUE(desktop().shown.empty()) << "the former player's";
}

TEST_F(ServicesAround, ALinkBringsOnePresent) {
    auto ask = [&](const char* i_Id) {
        // value() would throw on a refused call, so a link that brings nothing must still be
        // answered, with an empty list.
        return player.Do("DeepLinks.grantReward", Json::Object({{"id", i_Id}})).value()["grantedRewards"].size();
    };
    EXPECT_EQ(ask("gold_500"), 0u) << "of another list";
    EXPECT_EQ(ask("bonus7"), 2u);
    EXPECT_EQ(ask("welcome"), 0u) << "a second one";
}

TEST_F(ServicesAround, AnExperimentCountsOnBothSidesForItsShare) {
    const Json rows = Json::Array({Json::Object({{"id", "vip_7"}, {"vcpCost", 7}})});
    auto experiment = [&](double i_Share) {
        const Json one = Json::Object({{"name", "vip"},
                                       {"share", i_Share},
                                       {"flags", Json::Array({"market"})},
                                       {"rows", Json::Object({{"VIPs", rows}})}});
        // The content is handed out as const; the cast lets the test swap the experiments of a
        // running backend between two calls.
        const_cast<Content&>(server->content()).SetExperiments(Json::Array({one}));
    };
    experiment(0.25);
    int taking = 0;
    // 4000 ids at a share of 0.25 make 1000. Drawn by chance they would have a standard deviation
    // of about 27, so 120 leaves ample room, while a share of 0.2, with 800, would fail.
    for (int i = 0; i < 4000; ++i) taking += int(Experiments::Of(std::to_string(i), server->content()).size());
    EXPECT_NEAR(taking, 1000, 120);

    experiment(0);
    EXPECT_TRUE(player.Do("GetRefreshedPatchedTitleData").value()["titleData"].IsNull());
    experiment(1);
    const Json mine = player.Do("GetRefreshedPatchedTitleData").value();
    EXPECT_EQ(mine["patches"][0]["id"].AsText(), "vip");
    EXPECT_EQ(Json::Parse(mine["titleData"]["VIPs"].AsText())[1]["vcpCost"].AsInt(), 7);

    server->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), [](PlayerState& p) {
        p.SetStatistic("Exp", 1000000);
        // Adding the difference brings the balance to exactly 7 whatever it was: from 50 it adds
        // -43. The patched price then leaves 0, and a higher one could not be paid.
        p.ChangeBalance(Currency::Gold, 7 - p.Balance(Currency::Gold));
    });
    EXPECT_TRUE(player.Do("BuyVip", Json::Object({{"vipId", "vip_7"}})));
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold), 0);
}

} // namespace
} // namespace backend
