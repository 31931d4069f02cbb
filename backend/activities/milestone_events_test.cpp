// Events through the backend's functions: from the announcement to two days after the end, and after absences.
#include "game/meta/events/milestone_events.h"
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "game/menu/events/event_news.h"
#include "game/meta/events/task_words.h"
#include "game/results/events/activities.h"
#include "game/titledata/match/units.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

using namespace MilestoneEventsUtility;

// Leads a simulated player through "duels" events on a backend that keeps its database in memory.
// The fixture logs in, raises him to level 7 and sets his clock to the beginning of an event. The
// tests then move player.now, call Refresh to let the backend start, list and end events, and
// FlyUntil to earn points. Both load the player's data anew, so GetPlayerMilestoneEvent shows what
// the last call left; after a bare player.Fly a test has to load it itself. FlyUntil counts the
// points of the member event, so a test that goes on to another one must replace it first.
class Events : public testing::Test {
protected:
    Events() {
        backend->AllowDevelopers();
        player.Login("device");
        player.Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 7}}));
        event = NextDuels();
        player.now = event.begin;
    }
    // The search starts seven days after the player's clock, so the result depends on where a test
    // has moved it. Without a fitting event it throws, which fails the test instead of running it
    // on an empty Occasion.
    Occasion NextDuels() { // the matches in here are dogfights
        const Calendar& calendar = backend->content().calendar();
        for (const Occasion& next : calendar.Between("event", player.now.AddSeconds(7 * 86400), DateTime(2040, 1, 1)))
            if (next.theme == "duels") return next;
        throw std::logic_error("no duels");
    }
    ActivitiesRefreshResult Refresh() {
        const auto answer =
            CloudScriptResult::Build<ActivitiesRefreshResult>(player.Ask("Activities.refresh").resObject);
        player.LoadTitleData();
        player.Load();
        return *answer;
    }
    // The pointer leads into i_News: keep the news in a variable if the status is needed beyond
    // one expression.
    static const Activity* Find(const ActivitiesRefreshResult& i_News, const std::string& i_Id) {
        for (const Activity& status : i_News.statuses)
            if (status.id == i_Id && status.type == ActivityType::MilestoneEvent) return &status;
        return nullptr;
    }
    // Counts over all milestone events, not just the fixture's, so two events that end in one
    // refresh give 2.
    static int CountOf(const ActivitiesRefreshResult& i_News, ActivityActionType i_Action) {
        return int(std::count_if(i_News.actionResults.begin(), i_News.actionResults.end(), [&](const auto& i_One) {
            return i_One.type == ActivityType::MilestoneEvent && i_One.action == i_Action;
        }));
    }
    // The event must have been started by a Refresh, as its record is read without a check. After
    // 60 matches it gives up silently, so callers compare the points themselves.
    void FlyUntil(int32_t i_Points) {
        for (int match = 0; match < 60 && GetPlayerMilestoneEvent(event.id)->currentPoints < i_Points; ++match) {
            player.Fly(true);
            player.Load();
        }
    }
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    Occasion event;
};

TEST_F(Events, AreAnnouncedRunAndAreShownForTwoDaysMore) {
    player.now = event.begin.AddSeconds(-3600);
    const auto announced = Refresh();
    ASSERT_TRUE(Find(announced, event.id));
    EXPECT_EQ(Find(announced, event.id)->state, ActivityState::Approaching);
    // A later date would let the game sleep through the beginning.
    EXPECT_LE(*announced.nextRefreshDate, event.begin);
    EXPECT_FALSE(GetPlayerMilestoneEvent(event.id));

    player.now = event.begin;
    const auto begun = Refresh();
    EXPECT_EQ(Find(begun, event.id)->state, ActivityState::Active);
    EXPECT_EQ(CountOf(begun, ActivityActionType::Start), 1);
    EXPECT_EQ(CountOf(Refresh(), ActivityActionType::Start), 0);
    ASSERT_TRUE(GetPlayerMilestoneEvent(event.id));
    EXPECT_TRUE(IsStageUnlocked(*GetPlayerMilestoneEvent(event.id), "first", player.now));
    EXPECT_FALSE(IsStageUnlocked(*GetPlayerMilestoneEvent(event.id), "third", player.now));

    FlyUntil(150);
    const auto record = GetPlayerMilestoneEvent(event.id);
    ASSERT_GE(record->currentPoints, 150) << "it takes too many matches";
    EXPECT_TRUE(IsStageUnlocked(*record, "second", player.now));
    // The comparison works both ways: what lies above the player's points must still be ungranted,
    // and what he has reached must have brought something.
    for (const auto& milestone : record->milestones) {
        const int32_t points = GetSegment(*record)->GetMilestoneById(milestone.id)->points;
        EXPECT_EQ(milestone.bRewardsGranted, points <= record->currentPoints) << milestone.id;
        EXPECT_EQ(!milestone.granted.empty(), milestone.bRewardsGranted) << milestone.id;
    }

    player.now = event.end;
    const auto ended = Refresh();
    EXPECT_EQ(CountOf(ended, ActivityActionType::End), 1);
    EXPECT_EQ(CountOf(Refresh(), ActivityActionType::End), 0) << "once";
    EXPECT_EQ(Find(ended, event.id)->state, ActivityState::Ended);
    const auto after = GetPlayerMilestoneEvent(event.id);
    EXPECT_TRUE(after->bEnded);
    EXPECT_GT(after->finalLeaderboardPlace, 0);
    // Place 25 still has to bring something and place 26 nothing; the equality checks whichever
    // side he lands on.
    EXPECT_EQ(after->granted.empty(), after->finalLeaderboardPlace > 25);
    EXPECT_TRUE(IsStageUnlocked(*after, "third", player.now.AddSeconds(86400))) << "what was open stays so";
    player.Fly(true);
    player.Load();
    EXPECT_EQ(GetPlayerMilestoneEvent(event.id)->currentPoints, after->currentPoints) << "it is over";

    player.now = event.end.AddSeconds(2 * 86400 + 1);
    EXPECT_FALSE(Find(Refresh(), event.id));
    EXPECT_TRUE(GetPlayerMilestoneEvent(event.id)) << "the game may not have shown the end yet";
}

TEST_F(Events, EndOnceForWhoComesBackAfterMonths) {
    Refresh();
    FlyUntil(50);
    EXPECT_GE(GetPlayerMilestoneEvent(event.id)->currentPoints, 50);
    player.now = event.begin.AddSeconds(400 * 86400.);
    const auto back = Refresh();
    EXPECT_EQ(CountOf(back, ActivityActionType::End), 1);
    EXPECT_TRUE(GetPlayerMilestoneEvent(event.id)->bEnded);
    // NextDuels runs before the exchange, from the clock that is 400 days on, and first keeps the
    // id of the old event.
    const std::string first = std::exchange(event, NextDuels()).id;
    player.now = event.begin;
    Refresh();
    FlyUntil(50);
    ASSERT_GE(GetPlayerMilestoneEvent(event.id)->currentPoints, 50);
    player.now = event.end;
    Refresh();
    EXPECT_TRUE(GetPlayerMilestoneEvent(first)->bEnded) << "it pays no second time, should the clock have been wrong";
    EXPECT_TRUE(GetPlayerMilestoneEvent(event.id)->bEnded);
}

TEST_F(Events, ThatEndTogetherAreBothTold) {
    Refresh();
    FlyUntil(50);
    const std::string first = event.id;
    player.now = event.end.AddSeconds(2 * 86400); // he flies in the next one before his game asks how things are
    const std::string second = backend->content().calendar().At("event", player.now)->id;
    player.Fly(true);
    player.now = player.now.AddSeconds(60 * 86400); // and is away then
    GameTimeSettings settings;
    GameTime::InitializeMain(&settings);
    // GameTime doesn't follow player.now by itself. It is shifted by the difference to real time,
    // so this must run again after the clock was moved and before EventNews is asked.
    auto setClock = [this] { GameTime::EnableOverrideMain((player.now - DateTime::UtcNow()).totalMilliseconds()); };
    setClock();
    EXPECT_EQ(CountOf(Refresh(), ActivityActionType::End), 2);
    EXPECT_TRUE(EventNews::IsEndUntold(*GetPlayerMilestoneEvent(first)));
    EXPECT_TRUE(GetPlayerMilestoneEvent(second)->bEnded);

    event = NextDuels();
    player.now = event.begin;
    Refresh();
    player.now = event.end;
    Refresh();
    setClock();
    EXPECT_FALSE(EventNews::IsEndUntold(*GetPlayerMilestoneEvent(first))) << "he has seen it, perhaps elsewhere";
    GameTime::UninitializeMain();
}

TEST_F(Events, KnowOfEachUnitWhatKindItIs) { // else nobody would sink a ship by sinking it
    for (const auto& unit : *GamePlayFab::Get<PTD_Units>()) EXPECT_NE(TaskWords::KindOfUnit(unit->id), "") << unit->id;
}

} // namespace
} // namespace backend
