// The running menu: what ends a session, what waits for the player, and many starts in one process.
#include "backend/simulated_game.h"
#include "backend/simulated_player.h"
#include "framework/runtime/localization.h"
#include "game/app/match_modules.h"
#include "game/economy/hangar/workshop.h"
#include "game/economy/player_state.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/event_cards.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/flow/collect_battle.h"
#include "game/menu/hangar/slot_purchase.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/home/pending_rewards.h"
#include "game/menu/home/scoreboard_screen.h"
#include "game/menu/home/summary_screen.h"
#include "game/menu/profile/other_profile_screen.h"
#include "game/meta/store/chests.h"
#include "game/player/notifications.h"
#include "game/player/statistics.h"
#include "game/publisher/ads.h"
#include "game/requests/equipment_calls.h"
#include "game/requests/execution_layer.h"
#include "game/requests/functions/store.h"
#include "game/requests/request_builder.h"
#include "game/results/profile/player_results.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/chests.h"

#include <malloc.h>
#include <sys/wait.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;
using Fault = FaultyTransport::Fault;

// Each test here begins with the menu already running, because the constructor has taken the game
// from its start to the menu and expects no popup on the way. A test that restarts the game has to
// call RunToPopup itself before it touches the menu again.
struct RunningMenu : SimulatedGame {
    RunningMenu() : SimulatedGame("Client_Menu", true) {
        // This has to be set before the first RunToPopup. It lives in the preferences, so a plain
        // restart keeps it, while a test that clears the local data must set it once more.
        Preferences::SetInt("first_battle_already_done", 1);
        EXPECT_FALSE(RunToPopup());
    }
    // Both halves are needed: some content must be visible and the menu's states must be running.
    bool IsThere() override { return UIManager::GetVisibleContentMain<UIContent>(false) && Menu(); }
    // Gives null unless the menu's object is active and its states are running, so a test can use
    // it as a check as well as for access. Ask again after a restart instead of keeping the
    // pointer.
    static Menu_MainMenu* Menu() {
        auto* menu = FindComponent<Menu_MainMenu>();
        return menu && menu->object().activeSelf() && menu->bRunning() ? menu : nullptr;
    }
};

TEST_F(RunningMenu, SaysWhatIsWrongAndStartsAgain) {
    // Builds an answer as the backend would send it: a result code, an empty object and an
    // exception, which stays empty Json unless one is given.
    auto envelope = [](const char* i_Outcome, Json i_Exception = {}) {
        return Json::Object({{"result", i_Outcome}, {"resultObj", Json::Object()}, {"exception", i_Exception}});
    };
    struct Case {
        const char* what;
        const char *title, *button;
        bool bStartsAgain;
    };
    // The three that lead back to the menu stand first. Maintenance and update skip the checks for
    // a new start, so nothing after them counts on a running menu.
    for (const Case& c : {Case{"expired", "popup_ui_session_expired_title", "Positive", true},
                          Case{"data", "popup_ui_wrong_title_data_version_title", "Positive", true},
                          Case{"device", "multiple_devices_popup_title", "PositiveAlt", true},
                          Case{"maintenance", "popup_ui_server_maintenance_title", "Positive", false},
                          Case{"update", "popup_ui_update_client_title", "Negative", false}}) {
        SCOPED_TRACE(c.what);
        const std::string what = c.what;
        // The expired session is a fault of the line itself. The other four cases are replies that
        // arrive properly and carry the trouble in their content.
        if (what == "expired") line->Break("GetOffers", Fault::SessionExpired);
        if (what == "data") line->Reply("GetOffers", envelope("NTUTD"));
        // The result says OK here and only the type of the exception tells of the second device,
        // so a look at the result code alone would miss this case.
        if (what == "device")
            line->Reply("GetOffers", envelope("OK", Json::Object({{"type", "MultipleDevicesDetectedException"}})));
        if (what == "maintenance") line->Reply("GetOffers", envelope("SRVMNT"));
        if (what == "update") line->Reply("GetOffers", envelope("NTUCV"));
        auto request = RequestBuilderHelper::BuildStandardRequest<InitPlayerResult>(PlayFabHandlers::Main::GetOffers,
                                                                                    Json::Object(), {});
        request->Execute();
        Popup* popup = nullptr;
        // The popup comes some steps after the request, so the world runs one step at a time and
        // stops at the first sight of it, after 100 steps at the latest.
        for (int i = 0; i < 100 && !popup; ++i) {
            world.Run(1);
            popup = VisiblePopup();
        }
        ASSERT_TRUE(popup);
        std::string seen;
        // The title is looked for among the texts of all labels, so the test does not depend on
        // which label carries it. The expected words come from the localization and not from the
        // test.
        for (TextLabel* label : popup->GetComponentsInChildren<TextLabel>(false)) seen += label->text() + "\n";
        EXPECT_NE(seen.find(QLocalization::Get(c.title)), seen.npos) << seen;
        popup->ContentBackNavigation();
        EXPECT_TRUE(VisiblePopup()) << "Escape neither quits nor throws out the other machine";
        Press(*popup, c.button);
        for (int i = 0; i < 30; ++i) world.Run(1);
        // Only the update case may ask to quit, and it does so after its Negative button. For the
        // other four the same line proves that the game goes on.
        EXPECT_EQ(Loop::IsQuitRequested(), what == "update");
        if (!c.bStartsAgain) continue;
        EXPECT_FALSE(RunToPopup());
        EXPECT_TRUE(Menu());
    }
}

TEST_F(RunningMenu, ManyStartsLeaveNothingBehind) {
    struct Left {
        size_t bytes, components, calls;
    };
    // The count of calls is taken before the log is emptied, and the log gives its memory back
    // before the heap is measured. Otherwise the record of the calls would itself look like
    // something left behind. Emptying it also makes each count that of a single start.
    auto measure = [&] {
        const size_t calls = line->calls.size();
        line->calls.clear();
        line->calls.shrink_to_fit();
        return Left{mallinfo2().uordblks, FindComponents<Component>().size(), calls};
    };
    Left early{}, late{};
    // The eighth start is the measure for the twentieth, so whatever is filled once during the
    // first starts does not count as a leak. Twelve starts lie between the two.
    for (int i = 1; i <= 20; ++i) {
        ApplicationUtils::RestartApp();
        world.Run(2);
        ASSERT_FALSE(RunToPopup());
        ASSERT_TRUE(Menu()) << "start " << i;
        world.Run(5);
        late = measure();
        if (i == 8) early = late;
    }
    // The heap may differ a little, by less than 100,000 bytes over twelve starts, or about 8,300
    // for each. Components and calls have no such margin: one more of either in the twentieth
    // start fails the test.
    EXPECT_LT(double(late.bytes), double(early.bytes) + 100e3);
    EXPECT_EQ(late.components, early.components);
    EXPECT_EQ(late.calls, early.calls);
}

TEST_F(RunningMenu, SpeaksAnotherLanguageAfterAStart) {
    // Looks for the battle text in the language that is set at the moment of the call, so the same
    // check serves before and after the change.
    auto battle = [] {
        std::string texts;
        auto* screen = UIManager::GetVisibleContentMain<UIContent_MainMenu>(true);
        for (TextLabel* label : screen->GetComponentsInChildren<TextLabel>(false)) texts += label->text() + "\n";
        return texts.find(QLocalization::Get("main_menu_battle")) != texts.npos;
    };
    EXPECT_TRUE(battle());
    // Kept to prove that the language did change. Without the comparison further down, the second
    // look at the screen would also pass if everything had stayed as it was.
    const std::string before = QLocalization::Get("main_menu_battle");
    ApplicationLanguage::SetGameLanguage(SystemLanguage::German);
    Menu()->PushState(Menu_MainMenu::s_StateName_Settings); // where it is chosen: the others are hidden, not gone
    ApplicationUtils::RestartApp();
    world.Run(2);
    ASSERT_FALSE(RunToPopup());
    EXPECT_NE(QLocalization::Get("main_menu_battle"), before);
    EXPECT_TRUE(battle());
}

TEST_F(RunningMenu, LeadsBackToTheGalleryOfEvents) {
    server->AllowDevelopers();
    SetClock([] { return DateTime(2027, 3, 10, 12); }); // a Wednesday: only the trade shop runs
    bool bDone = false;
    // The answer arrives while the world runs, so the loop below waits for bDone before the game
    // is started again, for 100 steps at most.
    CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(
        "PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}), [&](const Json&) { bDone = true; }, {});
    for (int i = 0; i < 100 && !bDone; ++i) world.Run(1);
    ApplicationUtils::RestartApp();
    world.Run(2);
    ASSERT_FALSE(RunToPopup());
    world.Run(60);
    auto gallery = [] { return UIManager::GetVisibleContentMain<UIContent_Events>(true); };
    HomeButton::Find("events")->options().open(*Menu());
    world.Run(2);
    ASSERT_TRUE(gallery());
    // Cards without an open function are passed over. Each of the others must cover the gallery
    // and then give it back, so every round begins where the one before began.
    for (const EventCard& card : EventCards::All())
        if (card.open) {
            card.open(*Menu());
            world.Run(2);
            ASSERT_FALSE(gallery()) << card.title;
            // Visible pages are collected by index from 0 until there is none. The size of the
            // list is the next index to ask for.
            std::vector<UIContent*> pages;
            while (UIContent* page = UIManager::GetVisibleContentByIndexMain<UIContent>(int(pages.size())))
                pages.push_back(page);
            while (!pages.empty() && !pages.back()->ContentBackNavigation()) pages.pop_back();
            world.Run(2);
            EXPECT_TRUE(gallery()) << card.title;
        }
}

TEST_F(RunningMenu, RewardsComeSourceBySourceAndWait) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    const int32_t before = LivePlayer().Balance(Currency::Silver);
    // Three rewards from two sources, with the shop's on both sides of the league's. They have to
    // come as two screens, the 5 and the 600 of the shop together, and the league's 70 before them
    // although it was added second.
    for (auto [source, amount] : {std::pair(Reward::SourceType::Shop, 5), std::pair(Reward::SourceType::Leagues, 70),
                                  std::pair(Reward::SourceType::Shop, 600)}) {
        Reward reward(Currency::Silver, amount);
        reward.source.type = source;
        pending.AddPendingReward(reward, false);
    }
    // Told once, after all three are in, so that the first screen is chosen with the whole list at
    // hand.
    pending.NotifyChanges();
    auto screen = [] { return UIManager::GetVisibleContentMain<UIContent_Rewards>(true); };
    for (int i = 0; i < 60 && !screen(); ++i) world.Run(1);
    ASSERT_TRUE(screen());
    // While rewards are on the screen the queue of scheduled requests stands still. It must run
    // again as soon as the screen is gone, whether they were taken or not.
    EXPECT_FALSE(RequestsScheduler::bScheduledRequestsQueueRunningMain());

    Menu()->PushState(Menu_MainMenu::s_StateName_Settings); // he goes elsewhere before he has taken them
    EXPECT_FALSE(screen());
    // Leaving the screen takes nothing off the list: all three still wait, also for the next
    // start.
    EXPECT_EQ(pending.pendingRewardCount(), 3);
    EXPECT_TRUE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
    ApplicationUtils::RestartApp(); // and ends the game before he has seen them
    world.Run(2);
    ASSERT_FALSE(RunToPopup());

    for (const char* source :
         {"league", "shop"}) { // they are shown, and change nothing: what is his came with its answer
        for (int i = 0; i < 60 && !screen(); ++i) world.Run(1);
        ASSERT_TRUE(screen()) << source;
        Press(*screen(), "Take");
        world.Run(1);
        // The three add up to 675 silver, and none of it may be added when they are taken. The
        // balance is compared after each screen, so a sum added by the first could not hide behind
        // the second.
        EXPECT_EQ(LivePlayer().Balance(Currency::Silver), before);
    }
    world.Run(5);
    EXPECT_EQ(pending.pendingRewardCount(), 0);
    EXPECT_FALSE(screen());
    EXPECT_TRUE(RequestsScheduler::bScheduledRequestsQueueRunningMain());
}

TEST_F(RunningMenu, RewardsStandSideBySideAlsoAfterAChestThatWasCutShort) {
    const Reward silver(Currency::Silver, 5), gold(Currency::Gold, 5);
    auto* chests = UIManager::GetVisibleContentMain<UIContent_Chests>(true);
    ASSERT_TRUE(chests);
    // The order matters more than the number: plain after a chest, a chest after plain, and a
    // chest right after a chest. Each new call comes after only five steps, while a chest is still
    // opening, as the check of IsOpening shows.
    for (bool bChest : {false, true, false, true, true}) {
        UIContent_Rewards::Options options{};
        if (bChest) options.chest = &chests->transform();
        UIContent_Rewards::ShowRewards("Won", {silver, gold}, {}, options);
        world.Run(5);
        auto* screen = UIManager::GetVisibleContentMain<UIContent_Rewards>(true);
        ASSERT_TRUE(screen);
        EXPECT_EQ(screen->IsOpening(), bChest);
        const auto cards = screen->GetComponentsInChildren<UIElement_Reward>(true);
        std::vector<float> places;
        // The screen may hold more cards than it shows, so only active ones count. Two rewards
        // must give exactly two places, and these must lie more than 100 apart, or the cards would
        // cover each other.
        for (const UIElement_Reward* card : cards)
            if (card->object().activeSelf()) places.push_back(card->transform().localPosition().x);
        ASSERT_EQ(places.size(), 2u);
        EXPECT_GT(std::abs(places[0] - places[1]), 100) << bChest;
    }
}

TEST_F(RunningMenu, AChestThatGotReadyUnderThePointerOpensForNothing) {
    // Makes a set of chests with one slot whose unlocking has begun and ends that many seconds
    // from now. A negative number gives one that is already done.
    auto unlocking = [](int i_SecondsLeft) {
        PUD_ChestsSlot slot;
        slot.slot = 1;
        slot.chestId = "chest_big";
        slot.bIsUnlockStarted = true;
        slot.endTimestamp = ChestsUtility::Now().unixSeconds() + i_SecondsLeft;
        Chests chests;
        chests.slots = {slot};
        return chests;
    };
    auto* screen = UIManager::GetVisibleContentMain<UIContent_Chests>(true);
    ASSERT_TRUE(screen);
    GamePlayFab::Get<PUD_Chests>()->Update(unlocking(600));
    Press(*screen, "A");
    GamePlayFab::Get<PUD_Chests>()->CopyFrom(unlocking(-2)); // and the popup still shows a price
    Press(*screen, "OpenNow");
    world.Run(1);
    // The log also holds the calls made since the start, so the right one is found by its name and
    // not by its position.
    const auto sent = std::find_if(line->calls.begin(), line->calls.end(),
                                   [](const FaultyTransport::Sent& i_Sent) { return i_Sent.name == "ChestsOpen"; });
    ASSERT_NE(sent, line->calls.end());
    // What is sent has to follow the chest as it is when the button is pressed. Ten minutes were
    // left when the popup came up, but the time ran out two seconds ago, so it is an ordinary
    // opening at a price of 0.
    EXPECT_FALSE(sent->request["openNow"].AsBool());
    EXPECT_EQ(sent->request["estimatedOpenNowPriceAmount"].AsInt(), 0);
}

TEST_F(RunningMenu, APlaceInTheHangarIsPaidOnceAndOnlyWhenOneSaysSo) {
    GamePlayFab::Get<PTD_HangarConfig>()->Parse(R"({"nextSlot":{"visible":{},"access":{}}})");
    auto* hangar = GamePlayFab::Get<PUD_Hangar>();
    const int before = hangar->count();
    PUD_Hangar withReserve; // nobody is offered a place before an aircraft waits for one
    // All slots are copied as they are except slot 0, which is emptied, so its aircraft is the one
    // that waits for a place.
    for (const auto& slot : *hangar) withReserve.Add({slot->id, slot->id == 0 ? "" : slot->aircraft});
    hangar->CopyFrom(withReserve);
    // The hangar as the backend would return it after the purchase. Slot ids count from 0, so the
    // present count is the id of the new place.
    PUD_Hangar larger;
    larger.CopyFrom(*hangar);
    larger.Add({before, ""});
    // The document travels as text inside the Json, hence the Write. The silver is answered as 0,
    // which is what remains after the whole balance has been spent.
    const Json changed = Json::Object({{"documents", Json::Object({{"Hangar", larger.ToJson().Write()}})},
                                       {"currencies", Json::Array({Json::Object({{"id", "vcs"}, {"amount", 0}})})}});
    line->Reply("BuySlot", Json::Object({{"result", "OK"}, {"resultObj", Json::Object({{"extraResult", changed}})}}));
    const auto price = Workshop::GetHangarSlotPrice(before);
    ASSERT_TRUE(price && price->currency == Currency::Silver);
    // Exactly the price and no more, so that one payment leaves 0 and the balance tells at once
    // whether it was made.
    ZoPlayFabEconomy::SetLocalCurrencyMain("CS", price->amount);
    ZoPlayFabEconomy::SetLocalCurrencyMain("CP", 0);
    // No comes first and must change neither the count nor the silver, otherwise the Yes that
    // follows would start from a wrong state. The answer prepared above is used by the Yes alone.
    for (const char* answer : {"Negative", "Positive"}) {
        SlotPurchase::Ask(before, nullptr);
        for (Patience patience(100); !VisiblePopup() && patience.IsLeft();) world.Run(1);
        ASSERT_TRUE(VisiblePopup());
        Press(*VisiblePopup(), answer);
        world.Run(5);
        EXPECT_FALSE(VisiblePopup());
        const bool bBought = std::string_view(answer) == "Positive";
        // The bool counts as 0 or 1, so the hangar grows by one place after Yes and by none after
        // No.
        EXPECT_EQ(hangar->count(), before + bBought);
        EXPECT_EQ(LivePlayer().Balance(Currency::Silver), bBought ? 0 : price->amount);
    }
    SlotPurchase::Ask(before + 1, nullptr); // for gold, and there is none
    for (Patience patience(100); !VisiblePopup() && patience.IsLeft();) world.Run(1);
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_Popup_NeedCurrency>(true));
}

TEST_F(RunningMenu, WhatAFilmAddedToAMatchStaysAfterALookAtTheScoreboard) {
    struct Film : AdsSource { // over at once
        bool IsReady(const std::string&) override { return true; }
        void Load(const std::string&) override {}
        // All three events are raised inside Show itself, so the reward has been reported before
        // the call returns and no test has to wait for a film to end.
        void Show(const std::string& i_AdUnit) override {
            for (const AdEvent::Kind kind :
                 {AdEvent::Kind::Displayed, AdEvent::Kind::RewardReceived, AdEvent::Kind::Hidden})
                m_OnAdEvent.Raise({.kind = kind, .adUnit = i_AdUnit});
        }
    };
    const std::string me = ApplicationContext::userMain()->playerPlayFabId();
    LastMatch match{.playFabStartTime = 1000, .playFabEndTime = 1180, .results = GameModeResults()};
    match.results->gameModeId = "gm_dogfight";
    match.results->winnerTeamName = "Fleet_1";
    match.results->GetOrAddTeam("Fleet_1").GetOrAddPlayer(me).counts.destroyedAircrafts = 9;
    Do("StartBattle_Client", Json::Object({{"matchId", "m1"}, {"playerList", Json::Array()}}));
    // The clock is moved on by 200 seconds and stands still there, as the time is taken once and
    // kept. The match lasts from 1000 to 1180, which is 180 seconds, so enough time has passed for
    // it.
    SetClock([end = DateTime::UtcNow().AddSeconds(200)] { return end; }); // nobody is paid for less than he flew
    Do("EndBattleClient",
       Json::Object({{"matchId", "m1"}, {"mST", 1000}, {"mET", 1180}, {"res", match.results->ToJson()}}));
    // Only the LastMatch part of the module is replaced. It has to be in place before the scene is
    // loaded, because the pages that follow are about this match.
    static_cast<LastMatch&>(*ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>()) = match;
    Ads::SetSource(std::make_unique<Film>());
    Scenes::Load("Client_Menu");

    // With a null page it waits until one of that type is visible, and with a page it presses at
    // once. A failed ASSERT leaves only this lambda and not the test, so the test checks the
    // summary again for itself.
    auto pressOn = [&]<class T>(T* i_Page, const char* i_Button) {
        for (Patience patience(2000, 10); patience.IsLeft() && !i_Page;) {
            world.Run(1);
            i_Page = UIManager::GetVisibleContentMain<T>(false);
        }
        ASSERT_TRUE(i_Page) << "no page with " << i_Button;
        Press(*i_Page, i_Button);
        world.Run(100); // until the next one has counted
    };
    // It is always null and only gives the lambda its type, so each use looks for the scoreboard
    // that is visible then.
    constexpr UIContent_Scoreboard* scoreboard = nullptr; // whichever comes
    auto silver = [](UIContent& i_Summary) -> std::string {
        for (const TextLabel* label : i_Summary.GetComponentsInChildren<TextLabel>(false))
            if (label->name() == "Amount") return label->text(); // silver comes first
        return "";
    };
    pressOn(scoreboard, "Next");
    auto* summary = UIManager::GetVisibleContentMain<UIContent_Summary>(false);
    ASSERT_TRUE(summary);
    const std::string before = silver(*summary);
    pressOn(summary, "Film");
    const std::string raised = silver(*summary);
    EXPECT_NE(before, raised);
    // Twice, because the sum could survive the first way back and be counted anew on the second.
    // The film's button must stay hidden too, or the same match could be raised again.
    for (int round = 0; round < 2; ++round) {
        pressOn(summary, "Scoreboard");
        pressOn(scoreboard, "Back");
        EXPECT_EQ(silver(*summary), raised);
        EXPECT_FALSE(summary->object().Find("Screen/Film")->activeSelf());
    }
}

TEST_F(RunningMenu, WhoSawTheEndIsNotToldThatHeLeft) {
    GameModeResults results;
    results.gameModeId = "gm_dogfight";
    // A reference into the results, so the loop can change this one flag between two showings and
    // leave the rest alike.
    PlayerResults& own =
        results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(ApplicationContext::userMain()->playerPlayFabId());
    auto* summary = UIManager::GetOrLoadContentByTypeMain<UIContent_Summary>();
    ASSERT_TRUE(summary);
    for (const bool bLeft : {false, true}) {
        own.bHasLeftGame = bLeft;
        summary->SetData(&results, {.matchStartTS = 1000, .matchEndTS = 1240}); // its own time ran faster
        summary->ShowImmediate();
        std::string said;
        for (const TextLabel* label : summary->GetComponentsInChildren<TextLabel>(false)) said += label->text() + "\n";
        // Works both ways: the sentence must be there if he left and must be missing if he did
        // not.
        EXPECT_EQ(said.find("You left early") != said.npos, bLeft) << said;
        summary->HideImmediate();
    }
}

TEST_F(RunningMenu, WhoLeftABattleReadsThatItCountsAsLost) {
    GameModeResults results;
    results.gameModeId = "gm_dogfight";
    results.GetOrAddTeam("Fleet_1")
        .GetOrAddPlayer(ApplicationContext::userMain()->playerPlayFabId())
        .counts.destroyedAircrafts = 9;
    Do("StartBattle_Client", Json::Object({{"matchId", "m1"}, {"playerList", Json::Array()}}));
    SetClock([end = DateTime::UtcNow().AddSeconds(200)] { return end; });
    // No end is sent and the module below gets only the start, unlike a match that was seen to its
    // end. That is how the menu meets somebody who left.
    Do("EndBattleClient", Json::Object({{"matchId", "m1"}, {"mST", 1000}, {"res", results.ToJson()}}));
    ZoGameModulesManager::GetOrAddModuleMain<GameResultsModule>()->playFabStartTime = 1000;
    Scenes::Load("Client_Menu");
    UIContent_Rewards* rewards = nullptr;
    for (Patience patience(2000, 10); patience.IsLeft() && !rewards;) {
        world.Run(1);
        rewards = UIManager::GetVisibleContentMain<UIContent_Rewards>(true);
    }
    ASSERT_TRUE(rewards);
    std::string said;
    for (const TextLabel* label : rewards->GetComponentsInChildren<TextLabel>(false)) said += label->text() + "\n";
    // The title is compared in the language that is set, and the second check wants the plain
    // words as well, so a title alone is not enough.
    EXPECT_NE(said.find(QLocalization::Get("collected_left_title")), said.npos) << said;
    EXPECT_NE(said.find("counts as lost"), said.npos) << said;
}

TEST_F(RunningMenu, APilotsPageLiesOverTheScoreboardThatOpensIt) {
    EXPECT_GT(UIManager::GetOrLoadContentByTypeMain<UIContent_OtherPlayerProfile>()->orderInLayer(),
              UIManager::GetOrLoadContentByTypeMain<UIContent_Scoreboard>()->orderInLayer());
}

TEST_F(RunningMenu, AChoiceOutlivesAKilledProcess) {
    auto slots = [] {
        auto* hangar = GamePlayFab::Get<PUD_Hangar>();
        return std::pair(hangar->GetSlotById(0)->aircraft, hangar->GetSlotById(1)->aircraft);
    };
    const auto [first, second] = slots();
    ASSERT_NE(first, second);
    // The child has its own copy of the memory, so the parent learns nothing of the swap directly.
    // SIGKILL lets no destructor or exit handler run: only what HangarChanged had already stored
    // by then can survive.
    if (pid_t child = fork(); child == 0) {
        BeNotificationUtility::HangarChanged(0, second);
        BeNotificationUtility::HangarChanged(1, first);
        kill(getpid(), SIGKILL);
    } else {
        // The file may be read only after the child is dead, otherwise the parent could start
        // before both choices are stored.
        waitpid(child, nullptr, 0);
    }
    for (int time = 0; time < 2; ++time) { // from the file, and then from the backend
        // The parent still holds the preferences from before the fork, so they have to be read
        // again. In the first round the choices come from there; they are then sent and the list
        // is empty, so the second round can only get them from the backend.
        Preferences::Reload();
        ApplicationUtils::RestartApp();
        world.Run(2);
        ASSERT_FALSE(RunToPopup());
        EXPECT_EQ(slots(), std::pair(second, first));
        UserPlayfabAPI::UpdateUserDataChanges();
        world.Run(3);
        EXPECT_EQ(ApplicationContext::userMain()->beNotifications().count(), 0);
    }
}

TEST_F(RunningMenu, ForgettingAllSettingsForgetsNoChoice) {
    auto* hangar = GamePlayFab::Get<PUD_Hangar>();
    // These are copies and not references, as the hangar is changed below and the game starts anew
    // before the last comparison.
    const std::string first = hangar->GetSlotById(0)->aircraft, second = hangar->GetSlotById(1)->aircraft;
    ASSERT_NE(first, second);
    BeNotificationUtility::HangarChanged(0, second);
    BeNotificationUtility::HangarChanged(1, first);
    ApplicationUtils::RestartAppAndClearLocalData();
    for (Patience patience(100); !VisiblePopup() && patience.IsLeft();) world.Run(1);
    ASSERT_TRUE(VisiblePopup());
    Press(*VisiblePopup(), "Positive");
    world.Run(2);
    // Clearing the local data took this with it, so it is set again before the game runs on to the
    // menu.
    Preferences::SetInt("first_battle_already_done", 1);
    ASSERT_FALSE(RunToPopup());
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->GetSlotById(0)->aircraft, second);
}

TEST(CollectBattle, AsSoonAsSomethingIsPaid) {
    struct Case {
        std::vector<int64_t> forced;
        int64_t need;
        std::optional<int64_t> wait;
    };
    // The time now is 100, and the earlier of two waits counts. A forced time of 130 gives 30, so
    // the 15 of the need wins; 105 gives 5 and wins itself. A time already past, such as 90, gives
    // 0 and nothing negative. A need of -1 means that nothing is due from that side, and without
    // forced times there is then no wait at all.
    for (const Case& c : {Case{{}, -1, {}}, Case{{}, 0, 0}, Case{{}, 15, 15}, Case{{130}, 15, 15}, Case{{105}, 15, 5},
                          Case{{90}, -1, 0}, Case{{160}, 0, 0}, Case{{120, 300}, -1, 20}})
        EXPECT_EQ(FsmStateDecorator_CollectBattle::SecondsUntilCollect(c.forced, 100, c.need), c.wait)
            << c.forced.size() << " " << c.need;
}

TEST(CollectBattle, EachMatchOfAHostIsAskedForUntilItIsPaid) {
    SimulatedPlayer player(std::make_shared<EmbeddedBackend>(":memory:", "content/documents"));
    // A reference to the user's own list, so each call below is judged by what it leaves in it.
    std::vector<int64_t>& times = ApplicationContext::userMain()->forcedCollectTimestamps();
    const PUD_Redeem left{.matchStartTS = 1000, .matchEndTS = 1250, .bIsOnline = true};
    const PUD_Redeem played{.matchStartTS = 1100, .matchEndTS = 1180, .bIsOnline = true};
    // This one is not marked as online, so although it ended at 1295 it must not settle the time
    // 1300 that still waits for a match on a host.
    const PUD_Redeem atHome{.matchStartTS = 1190, .matchEndTS = 1295};
    times = {1300, 1181}; // one could have gone on for five minutes when he left it; the next one he saw to its end
    ResultsUtility::ForgetForcedCollects({atHome, played}, 1296);
    EXPECT_EQ(times, std::vector<int64_t>{1300});
    ResultsUtility::ForgetForcedCollects({left}, 1300);
    EXPECT_TRUE(times.empty());
    // No match is paid here at all. At 1301 the time lies 301 seconds back, and it is given up so
    // that the game does not ask for ever.
    times = {1000};
    ResultsUtility::ForgetForcedCollects({}, 1301);
    EXPECT_TRUE(times.empty()) << "its server has failed";
}

} // namespace
} // namespace backend
