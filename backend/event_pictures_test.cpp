// Draws each page of events and leagues into out/gallery/events, with a player who is in the middle of it: wide, narrow, and in
// German. Look there after a change.
#include "backend/gallery.h"
#include "backend/picture_language.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "engine/ui/label.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/url_dispatcher.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_time.h"
#include "game/menu/base/event_cards.h"
#include "game/menu/events/aircraft_board.h"
#include "game/menu/events/battle_pass_screen.h"
#include "game/menu/events/event_popups.h"
#include "game/menu/events/gift_calendar.h"
#include "game/menu/events/leaderboard.h"
#include "game/menu/events/leaderboards_screens.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/events/season_end_screen.h"
#include "game/menu/events/trophies_screen.h"
#include "game/player/account_preferences.h"
#include "game/player/activities.h"
#include "game/userdata/hangar/tiers.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

using namespace MilestoneEventsUtility;

// Brings a simulated player into the middle of events and a league season, then opens page after
// page and saves a picture of each. The checks only see to it that pages and records are there;
// how they look is for a person to judge. The fixture prepares the player through a backend in
// memory, and the test runs once for each View, whose name ends the file names. Open shows a page
// and Draw saves and hides it, while popups come up through their own Tell before Draw.
struct View {
    const char* name;
    SystemLanguage language;
    int width, height;
};

class EventPages : public testing::TestWithParam<View> {
protected:
    // One window serves all views, so the fixture sets size and language for each test.
    static void SetUpTestSuite() { DrawnTests::OpenWindow(); }
    EventPages() {
        GameTime::InitializeMain(&timeSettings);
        // Needed before the call below that gives a level for the asking.
        backend->AllowDevelopers();
        backend->ServeContent();
        // Set before Login, so that the player's record begins on this day. It also decides which
        // season SeasonId finds and which events are running.
        player.now = DateTime(2027, 4, 1, 12); // duels, with which dogfights get on
        player.Login("device");
        player.Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 8}}));
        backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), [](PlayerState& p) {
            p.Get<PUD_UnlockedTiers>().SetHighestUnlockedTier(4); // where the amounts are longest
        });
        // The season is started before the matches, and a second Refresh after them brings their
        // results to the client.
        Refresh();
        // Passes true for eight matches and false for four: 2, 5, 8 and 11.
        for (int match = 0; match < 12; ++match) player.Fly(match % 3 != 2);
        player.now = player.now.AddSeconds(3 * 86400);
        Refresh();
        Window::SetSize(GetParam().width, GetParam().height);
        ApplicationLanguage::SetGameLanguage(PictureLanguage(GetParam().language));
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
        // How far the player's day lies ahead of the real clock, in milliseconds: one hour gives
        // 3,600,000. It comes after the days were added, so that the pages count time from the
        // player's last day.
        GameTime::instance()->EnableOverride((player.now - DateTime::UtcNow()).totalSeconds() * 1000);
    }
    // Preferences outlast a test, and the one that holds back the league popup would otherwise
    // reach the next.
    ~EventPages() override {
        GameTime::UninitializeMain();
        Preferences::DeleteAll();
    }
    void Refresh() {
        // Asked for first but handed over last, when the player's data and the title data that
        // belong to it are loaded.
        const auto news = CloudScriptResult::Build<ActivitiesRefreshResult>(player.Ask("Activities.refresh").resObject);
        player.Do("StartLeagueSeason", Json::Object({{"seasonId", SeasonId()}}));
        player.LoadTitleData();
        player.Load();
        ApplicationContext::userMain()->activities().Take(*news);
    }
    // Takes for granted that a league season is running at player.now; a new date in the
    // constructor has to keep to that.
    std::string SeasonId() const { return backend->content().calendar().At("league", player.now)->id; }
    // i_Prepare gets the page before it is shown, which is the time to tell it the id of its event
    // or season.
    template <class T>
    void Open(const std::function<void(T&)>& i_Prepare = {}) {
        T* page = Gallery::Load<T>();
        ASSERT_TRUE(page);
        if (i_Prepare) i_Prepare(*page);
        page->ShowImmediate();
    }
    template <class T>
    void Draw(const std::string& i_Name, const View& i_View) { // what has just been opened
        // Time for the page to fill and settle before the picture is taken.
        player.Run(8, 0.2);
        T* page = UIManager::GetVisibleContentMain<T>(true);
        ASSERT_TRUE(page) << i_Name;
        Gallery::Save("events/" + i_Name + "_" + i_View.name, page);
        // Hidden at once, with a step to carry it out, so that it does not lie over the next page.
        page->HideImmediate();
        player.Run(1);
    }

    LogCapture silence;
    UIManagerSettings settings;
    GameTimeSettings timeSettings;
    // Declared before the player, who is built with it. Being in memory, it begins empty for each
    // view.
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_P(EventPages, AreReadable) {
    // A machine without a display skips the test instead of failing it.
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    // Belongs to the date set in the constructor: change them together.
    const std::string event = "duels_66";
    AccountPreferences::SetInt("Leagues_InfoPopupAlreadyOpened", 1); // it would lie over everything
    ASSERT_TRUE(GetPlayerMilestoneEvent(event));
    const View& view = GetParam();
    Open<UIContent_Events>();
    Draw<UIContent_Events>("gallery", view);
    Open<UIContent_BattlePass>();
    Draw<UIContent_BattlePass>("pass", view);
    // Draw has hidden the pass, so it is opened again to get to its tasks.
    Open<UIContent_BattlePass>();
    player.Run(2);
    auto* pass = UIManager::GetVisibleContentMain<UIContent_BattlePass>(true);
    for (PushButton* button : pass->GetComponentsInChildren<PushButton>(false))
        if (button->name() == "Tasks") button->OnClick();
    player.Run(2);
    const auto groups = pass->GetComponentsInChildren<UIElement_TaskGroupToggle>(false);
    // Also guards groups[1] below, which would be out of range if the tasks had not come up.
    ASSERT_EQ(groups.size(), 3u);
    groups[1]->GetComponent<PushButton>()->OnClick();
    Draw<UIContent_BattlePass>("pass_week", view);
    // A reference into the title data that the pages read, so the page sees the longer list.
    auto& gifts = GamePlayFab::Get<PTD_RetentionCalendar>()->stepRewards; // a host may have more than a week of them
    // The copy is needed twice: a vector must not insert a range of itself, and the gifts are put
    // back from it after the picture.
    const auto week = gifts;
    gifts.insert(gifts.end(), week.begin(), week.begin() + 3);
    Open<UIContent_Popup_RetentionCalendar>();
    Draw<UIContent_Popup_RetentionCalendar>("gifts_of_ten_days", view);
    gifts = week;
    Open<UIContent_MilestoneEvent>([&](auto& page) { page.SetMilestoneEventId(event); });
    Draw<UIContent_MilestoneEvent>("event", view);
    Open<UIContent_MilestoneLeaderboard>([&](auto& page) { page.SetMilestoneEventId(event); });
    Draw<UIContent_MilestoneLeaderboard>("event_table", view);

    // What the matches earned. The popup for milestones is told just those whose rewards were
    // granted.
    const PlayerEvent record = GetPlayerMilestoneEvent(event);
    std::vector<std::string> reached;
    for (const auto& milestone : record->milestones)
        if (milestone.bRewardsGranted) reached.push_back(milestone.id);
    UIContent_MilestoneEvent_Progress::Tell(record, reached).Step();
    Draw<UIContent_MilestoneEvent_Progress>("milestone", view);
    // A copy, so that the player's own event goes on while the popup shows an ended one.
    auto ended = std::make_shared<PUD_MilestoneEvent>(*record);
    ended->bEnded = true;
    ended->finalLeaderboardPlace = 7;
    // Rewards of the second milestone fill the popup, and the season's end below uses them again.
    ended->granted = record->milestones[1].granted;
    UIContent_MilestoneEvent_End::Tell(ended).Step();
    Draw<UIContent_MilestoneEvent_End>("event_end", view);
    UIContent_MilestoneEvent_Notification::Tell({event, "first", GetSegment(event)->stages[0].tasks[0], 25}).Step();
    Draw<UIContent_MilestoneEvent_Notification>("banner", view);

    // Made up here, since the player's own season is still running and has no final place.
    auto season = std::make_shared<PUD_LeaguesSeason>(
        PUD_LeaguesSeason{.id = SeasonId(), .bEnded = true, .finalLeaderboardPlace = 12});
    season->end = {.rankTrophies = 130, .fame = 14, .aircrafts = {{"fumk2", 140, 126}}, .rewards = ended->granted};
    UIContent_LeaguesSeasonEnd::Tell(season).Step();
    Draw<UIContent_LeaguesSeasonEnd>("season_end", view);
    Open<UIContent_Leagues_Trophies>([&](auto& page) { page.SetLeaguesSeasonId(SeasonId()); });
    Draw<UIContent_Leagues_Trophies>("road", view);
    // Stays open under the tables that follow, and is hidden at the very end.
    Open<UIContent_Leagues_Leaderboards_Main>([&](auto& page) { page.SetSeasonId(SeasonId()); });
    Open<UIContent_Leagues_Leaderboards_AllPlayers>([&](auto& page) { page.SetSeasonId(SeasonId()); });
    // The table has to be filled before its entries can be read and changed.
    player.Run(8, 0.2);
    auto* table = UIManager::GetVisibleContentMain<UIContent_Leagues_Leaderboards_AllPlayers>(true)
                      ->GetComponentInChildren<UIElement_Leaderboard>(true);
    Leaderboard withSquadrons = table->leaderboard();
    // Every second row gets a squadron with a long name, so one picture shows rows with and
    // without.
    for (size_t i = 0; i < withSquadrons.entries.size(); i += 2)
        withSquadrons.entries[i].squadronInfo = {int(i), "Night Owls of the North", "red_star"};
    table->Show(withSquadrons);
    Draw<UIContent_Leagues_Leaderboards_AllPlayers>("season_table", view);
    Open<UIContent_Leagues_Leaderboards_RankPlayers>([&](auto& page) { page.SetSeasonId(SeasonId()); });
    Draw<UIContent_Leagues_Leaderboards_RankPlayers>("rank_table", view);
    Open<UIContent_Leagues_Leaderboards_Aircrafts>();
    Draw<UIContent_Leagues_Leaderboards_Aircrafts>("aircraft_table", view);
    UIManager::GetContentMain<UIContent_Leagues_Leaderboards_Main>(true)->HideImmediate();
}
// The sizes are 16:9, 4:3 and 20:9. The names become part of the test names, so they have to be
// unique and without spaces.
INSTANTIATE_TEST_SUITE_P(Screens, EventPages,
                         testing::Values(View{"wide", SystemLanguage::English, 1920, 1080},
                                         View{"narrow", SystemLanguage::German, 1440, 1080},
                                         View{"long", SystemLanguage::English, 2400, 1080}),
                         [](const auto& i_View) { return i_View.param.name; });

} // namespace
} // namespace backend
