// A season of the leagues as the player lives through it: in the running menu, with a clock that jumps.
#include "backend/simulated_game.h"
#include "framework/backend/account.h"
#include "game/economy/features.h"
#include "game/economy/player_state.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/events/event_popups.h"
#include "game/menu/events/gift_calendar.h"
#include "game/menu/events/leaderboard.h"
#include "game/menu/events/main_menu_events.h"
#include "game/menu/events/main_menu_leagues.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/events/rank_up_screen.h"
#include "game/menu/events/season_end_screen.h"
#include "game/menu/home/new_feature_card.h"
#include "game/player/account_preferences.h"
#include "game/player/hangar.h"
#include "game/records/match_results.h"
#include "game/requests/request_builder.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Plays seasons and events in the running main menu against a simulated backend, on a clock that a
// test moves by assigning to it. Win takes one match through the backend from start to collection,
// ComeBack restarts the game so that it has to rely on what was stored, and Until and Await run
// frames until a state or a page is there. After a jump of the clock a test calls ComeBack or
// sends a request, so that the game takes notice.
struct Leagues : SimulatedGame {
    DateTime now = DateTime(2027, 3, 10, 12);
    int matches = 0;
    Leagues() : SimulatedGame("Client_Menu", true) {
        server->AllowDevelopers();
        // The clock reads the member on each call, so an assignment to now takes effect at once.
        SetClock([this] { return now; });
        Preferences::SetInt("first_battle_already_done", 1);
        EXPECT_FALSE(RunToPopup());
        KnowAllFeatures();
        Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 7}}));
        // The level was raised behind the game's back; the restart brings it in, and the rewards
        // for it are cleared away until none shows for 40 frames.
        ComeBack();
        while (auto* levels = Await<UIContent_Rewards>(40)) Press(*levels, "Take");
    }
    // The visible content is checked first because Menu dereferences what it finds and needs the
    // menu to exist.
    bool IsThere() override { return UIManager::GetVisibleContentMain<UIContent>(false) && Menu().bRunning(); }
    static Menu_MainMenu& Menu() { return *FindComponent<Menu_MainMenu>(); }
    void ComeBack() { // as after a night, or after months
        ApplicationUtils::RestartApp();
        world.Run(2);
        EXPECT_FALSE(RunToPopup());
    }
    void Do(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        const RequestPtr request = RequestBuilderHelper::BuildSilentRequest<CloudScriptResult>(
            i_Function, i_Parameters,
            [&](IRequest& i_Request) { EXPECT_TRUE(ResponseUtils::GetResult<CloudScriptResult>(i_Request)); });
        request->Execute();
        // Waits for the answer, for 20 rounds at most, so that calls written one after another
        // also take effect in that order.
        for (int i = 0; i < 20 && request->bIsRunning(); ++i) world.Run(1);
    }
    // A won match in the order the backend needs: start, end, collect. The same match id ties the
    // end to the start, and the counter makes it a new one each time.
    void Win() {
        const std::string match = "match " + std::to_string(++matches);
        Do("StartBattle_Client", Json::Object({{"matchId", match}}));
        // Taken before the clock moves on, so that start and end lie 120 seconds apart and the 80
        // seconds of flight fit in between.
        const int64_t began = now.unixSeconds();
        now = now.AddSeconds(120);
        GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = "own";
        results.GetOrAddTeam("other").GetOrAddPlayer("pilot1").hangarSize = 2;
        // Entered under his own account id, since that is how his line is told from that of the
        // opponent.
        PlayerResults& player =
            results.GetOrAddTeam("own").GetOrAddPlayer(ZoPlayFabManager::currentUserPlayFabIdMain());
        // As many aircraft left as he brought: he lost none.
        player.hangarSize = player.remainingAircrafts = 2;
        player.counts.destroyedAircrafts = player.counts.destroyedEntities = 3;
        player.GetOrAddAircraft("fumk2").flightTime = 80;
        Do("EndBattleClient",
           Json::Object({{"matchId", match}, {"mST", began}, {"mET", now.unixSeconds()}, {"res", results.ToJson()}}));
        Do("CollectBattle");
    }
    void Wait(int i_Frames) { // a gift may open by itself meanwhile, or a pass begin
        for (int i = 0; i < i_Frames; ++i) {
            world.Run(1);
            // Looked for after each frame, so that neither page stays in the way of the one a test
            // is waiting for.
            if (auto* gift = UIManager::GetVisibleContentMain<UIContent_Popup_RetentionCalendar>(true))
                gift->HideImmediate();
            if (auto* card = UIManager::GetVisibleContentMain<UIContent_NewFeature>(true)) card->HideImmediate();
        }
    }
    // Runs no frame if the condition already holds, and asks once more at the end so that the last
    // frame counts too.
    bool Until(const std::function<bool()>& i_IsSo, int i_Frames = 200) {
        for (Patience patience(i_Frames); !i_IsSo() && patience.IsLeft();) Wait(1);
        return i_IsSo();
    }
    // Waits for a page of the given type and takes rewards that show up before it. The wanted type
    // is tested first, so a wait for the rewards page itself returns it unpressed. The result is
    // null when the frames run out; tests use a short wait of 60 to show that a page stays away.
    template <class T>
    T* Await(int i_Frames = 200) {
        Until(
            [this] {
                if (UIManager::GetVisibleContentMain<T>(true)) return true;
                auto* rewards = UIManager::GetVisibleContentMain<UIContent_Rewards>(true); // of a pass or a day, too
                if (rewards) Press(*rewards, "Take");
                return false;
            },
            i_Frames);
        return UIManager::GetVisibleContentMain<T>(true);
    }
    // Null as long as the player has no entry for that season, which the tests read as not yet
    // begun.
    static std::shared_ptr<const PUD_LeaguesSeason> Season(const char* i_Id) {
        return GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(i_Id);
    }
};

TEST_F(Leagues, ASeasonFromItsBeginningToTheNextOne) {
    ASSERT_TRUE(Until([] { return Season("hobby_16") != nullptr; })) << "nobody has begun it";

    ASSERT_TRUE(Until([] { return AccountPreferences::Get("Leagues_RankSeason") == "hobby_16"; })); // where he begins
    while (GamePlayFab::Get<PUD_Trophies>()->trophies < 50) {
        // Checked before each win: below 50 trophies no new rank may be celebrated.
        EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_RankUpCelebration>(true));
        Win();
    }
    auto* celebration = Await<UIContent_RankUpCelebration>();
    ASSERT_TRUE(celebration);
    Press(*celebration, "Veil");
    world.Run(5);
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_RankUpCelebration>(true));

    // A reward of the road: his at once, and once.
    auto& leagues = Menu().GetFeature<MainMenu_Leagues>();
    leagues.Open();
    Menu().Open<MainMenu_Leagues>();
    world.Run(3);
    const auto stations = TrophiesUtility::BuildTrophiesRewardsList("hobby_16");
    const auto first = std::find_if(stations.begin(), stations.end(), [](const auto& s) { return s.reward; });
    // The station is dereferenced below, so a road without rewards has to end the test here.
    ASSERT_NE(first, stations.end());
    // Both are noted before the claim, to show that one station fewer is open and that the silver
    // grew by exactly the amount promised.
    const int before = TrophiesUtility::CountClaimable("hobby_16"), silver = LivePlayer().Balance(Currency::Silver);
    leagues.Claim(*first);
    auto* rewards = Await<UIContent_Rewards>();
    ASSERT_TRUE(rewards);
    Press(*rewards, "Take");
    EXPECT_EQ(TrophiesUtility::CountClaimable("hobby_16"), before - 1);
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), silver + first->reward->reward->amount);

    // The end comes while he looks at the road: he is led home, where it is told, and the next season begins.
    now = DateTime(2027, 3, 29, 6, 0, 1);
    ComeBack();
    auto* end = Await<UIContent_LeaguesSeasonEnd>();
    ASSERT_TRUE(end);
    EXPECT_TRUE(Season("hobby_16")->bEnded);
    EXPECT_GT(Season("hobby_16")->finalLeaderboardPlace, 0);
    // The next season waits until the player has seen the end of the old one.
    EXPECT_FALSE(Season("harrier_17")) << "first things first";
    ComeBack(); // killed while the page was open
    end = Await<UIContent_LeaguesSeasonEnd>();
    ASSERT_TRUE(end) << "nobody has seen it yet";
    // This press, not the mere showing of the page, is what counts as seen and lets the next
    // season begin.
    Press(*end, "Proceed");
    Until([] { return Season("harrier_17") != nullptr; });
    ASSERT_TRUE(Season("harrier_17"));
    ComeBack();
    EXPECT_FALSE(Await<UIContent_LeaguesSeasonEnd>(60)) << "it is told once";
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_RankUpCelebration>(true)) << "he had this rank before";
    EXPECT_EQ(Season("harrier_17")->highestScore, 0) << "its road begins with its first match";
    Win();
    // One win is enough for 50 because the score includes the trophies he brought along, not just
    // those of this match.
    EXPECT_GE(Season("harrier_17")->highestScore, 50);
    EXPECT_FALSE(Await<UIContent_RankUpCelebration>(60)) << "he brought this rank along";
}

TEST_F(Leagues, AnEventTellsOfMilestonesAndItsEndUntilTheyWereSeen) {
    now = DateTime(2027, 4, 1, 7);
    ComeBack();
    if (auto* season = Await<UIContent_LeaguesSeasonEnd>()) Press(*season, "Proceed"); // first things first
    // Fetched anew on each call, because requests and restarts in between may have replaced the
    // data.
    auto event = [] { return MilestoneEventsUtility::GetPlayerMilestoneEvent("duels_66"); };
    ASSERT_TRUE(Until([&] { return event() != nullptr; }));
    while (event()->currentPoints < 50 && matches < 30) Win();
    auto* reached = Await<UIContent_MilestoneEvent_Progress>();
    ASSERT_TRUE(reached);
    ComeBack(); // killed while it was open
    reached = Await<UIContent_MilestoneEvent_Progress>();
    ASSERT_TRUE(reached);
    // Only the press settles the milestone; the restart before it left the page due.
    Press(*reached, "Proceed");
    ComeBack();
    EXPECT_FALSE(Await<UIContent_MilestoneEvent_Progress>(60));

    auto& events = Menu().GetFeature<MainMenu_Events>(); // the end comes while he looks at the event
    events.Open("duels_66");
    Menu().Open<MainMenu_Events>();
    Wait(3);
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_MilestoneEvent>(true));
    // One second past the hour, so that the event is just over while its page is still open.
    now = DateTime(2027, 4, 7, 6, 0, 1);
    Do("Activities.refresh"); // as his game asks at that moment
    ASSERT_TRUE(Await<UIContent_MilestoneEvent_End>());
    EXPECT_TRUE(event()->bEnded);
    // The end was on screen but not confirmed, so it has to come again after the restart.
    ComeBack();
    auto* end = Await<UIContent_MilestoneEvent_End>();
    ASSERT_TRUE(end);
    Press(*end, "Proceed");
    ComeBack();
    EXPECT_FALSE(Await<UIContent_MilestoneEvent_End>(60)) << "it is told once";
}

TEST_F(Leagues, NobodyIsKeptFromPlayingByASeasonThatCannotEnd) {
    ASSERT_TRUE(Until([] { return Season("hobby_16") != nullptr; }));
    now = DateTime(2027, 5, 1, 12);
    // Both calls fail for lack of a connection, up to 50 times each, so the season can neither be
    // closed nor followed by another within this test.
    for (const char* function : {"EndLeagueSeason", "StartLeagueSeason"})
        line->Break(function, FaultyTransport::Fault::NoLine, 50);
    ComeBack();
    // Makes sure that the end was really attempted; otherwise the checks below would hold simply
    // because nothing had happened.
    EXPECT_TRUE(Until([this] { return line->CountOf("EndLeagueSeason") > 0; }));
    EXPECT_FALSE(VisiblePopup());
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_LeaguesSeasonEnd>(true));
    // The failed call must not block the queue, or the requests behind it would never get their
    // turn.
    EXPECT_TRUE(Until([] { return RequestsScheduler::bScheduledRequestsQueueRunningMain(); }));
    // The game does not declare the season ended on its own while the backend has not done so.
    EXPECT_FALSE(Season("hobby_16")->bEnded);
}

TEST_F(Leagues, ATableThatDidNotComeIsThereAtTheNextTry) {
    ASSERT_TRUE(Until([] { return Season("hobby_16") != nullptr; }));
    Win();
    auto& leagues = Menu().GetFeature<MainMenu_Leagues>();
    leagues.Open();
    Menu().Open<MainMenu_Leagues>();
    // The answer arrives and says OK, but carries an exception inside: the line works and the
    // function failed. It has to be laid ready before the page opens and asks for the table.
    line->Reply("GetRankLeaderboard", Json::Object({{"result", "OK"},
                                                    {"resultObj", Json::Object()},
                                                    {"exception", Json::Object({{"type", "Busy"}})}}));
    leagues.PushState(MainMenu_Leagues::s_StateName_Leaderboards);
    Wait(10);
    auto* board = UIManager::GetVisibleContentMain<UIContent_Leagues_Leaderboards_RankPlayers>(true);
    ASSERT_TRUE(board);
    // Counts afresh at each call, since the rows are made only when a table has come.
    auto rows = [board] { return board->GetComponentsInChildren<UIElement_LeaderboardEntry>(false).size(); };
    EXPECT_EQ(rows(), 0u);
    // The prepared answer is used up, so this second request reaches the backend.
    Press(*board, "Button");
    Wait(10);
    EXPECT_GT(rows(), 5u);
    // One request that failed and one for the press: the page does not repeat the request by
    // itself.
    EXPECT_EQ(line->CountOf("GetRankLeaderboard"), 2);
}

} // namespace
} // namespace backend
