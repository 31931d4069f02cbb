/*
 * Feeds small JSON texts to the title data of events and checks what the lookups then return. The
 * cases sit mostly at the edges: the first and last value of a range, values just outside,
 * misspelt types, missing fields and numbers in the wrong form. Themes, which are cut from event
 * ids, are tested here too.
 */
#include "game/titledata/events/events.h"
#include "game/titledata/events/activities.h"
#include "game/titledata/events/event_tasks.h"
#include "game/titledata/events/leagues.h"
#include "game/titledata/events/milestone_event.h"

#include "game/common/theme.h"

#include <gtest/gtest.h>

namespace game {

TEST(Theme, IsTheIdWithoutItsNumber) {
    EXPECT_EQ(ThemeOf("ships_12"), "ships");
    EXPECT_EQ(ThemeOf("war_season_3"), "war_season");
    // Without an underscore that has a name before it and nothing but digits after it, the id
    // comes back whole.
    for (const char* whole : {"ships", "ships_", "ships12", "_12", "12", "ships_12b", ""})
        EXPECT_EQ(ThemeOf(whole), whole);
}

TEST(Events, WarsAreMilestoneEventsWithoutDates) {
    PTD_Events events;
    events.Parse(Json::Parse(R"([{"type": "SquadronWar", "id": "w", "showRangeDate": {"start": 1000, "end": 2000}},
                                 {"type": "tradeShop", "id": "misspelt"}, {"type": "TradeShop"},
                                 {"type": "TradeShop", "id": "s", "activeRangeDate": {"start": 1000, "end": 2000}}])"));
    // Two of the four entries are dropped: the misspelt type is read as None, and the last but one
    // has no id.
    EXPECT_EQ(events.entriesCount(), 2);
    const auto war = events.GetEventById(GameEventType::Milestone, "w");
    ASSERT_TRUE(war && war->bSquadronWar);
    // Parse has turned the type into Milestone, so a search for the war's own type comes back
    // empty.
    EXPECT_FALSE(events.GetEventById(GameEventType::SquadronWar, "w"));
    events.DelayAll(3600);
    const auto shop = events.GetEventById(GameEventType::TradeShop, "s");
    // 1000 ms and 3600 s make 3,601,000 ms.
    EXPECT_EQ(shop->active.start.unixMilliseconds(), 3601000);
    EXPECT_EQ(shop->shown.start.unixMilliseconds(), 3600000) << "a missing date is 1970";
    // The war's entry does name a window, but Parse leaves it unread, and the delay does not touch
    // a minimum date.
    EXPECT_TRUE(events.GetEventById(GameEventType::Milestone, "w")->active.start.IsMin());
}

TEST(MilestoneEvents, ReadsWhatItsDocumentSays) {
    PTD_MilestoneEvent event;
    event.Parse(Json::Parse(R"({"id": "e", "segments": [
        {"id": "low", "activeTierRange": {"from": 1, "to": 3}, "stageLocks": [
            {"stageId": "a", "lock": {"type": "PointsSum", "value": "3,600"}}, {"stageId": "a", "lock": {"type": "TimeFromStart", "value": 3600}}],
         "leaderboardRewards": [{"placeRange": {"from": 1, "to": 1}}, {"placeRange": {"from": 2, "to": 10}}]},
        {"id": "high", "activeTierRange": {"from": 3, "to": 5}}, {"id": "bare"}],
        "squadronWar": {"rightTarget": {"minPercentageToCapture": "60%"}, "leftTarget": {"minPercentageToCapture": "75"}}})"));
    // Tier 3 lies in both ranges, 1 to 3 and 3 to 5, and the earlier segment wins.
    EXPECT_EQ(event.GetSegmentByTier(3)->id, "low");
    EXPECT_EQ(event.GetSegmentByTier(0)->id, "bare") << "without tiers it serves the first alone";
    EXPECT_FALSE(event.GetSegmentByTier(6) || event.GetSegmentByTier(-1));
    const auto* segment = event.GetSegmentByTier(1);
    // The comma between thousands is accepted. The second lock holds a bare JSON number, which is
    // not taken for a text, so its value counts as 0.
    EXPECT_EQ(segment->stageLocks[0].lock.GetValue(), 3600);
    EXPECT_EQ(segment->stageLocks[1].lock.GetValue(), 0) << "values are texts";
    EXPECT_EQ(segment->GetLeaderboardRewardByPlace(5), &segment->leaderboardRewards[1]);
    // Places count from 1, and the last range ends at 10.
    EXPECT_FALSE(segment->GetLeaderboardRewardByPlace(0) || segment->GetLeaderboardRewardByPlace(11));
    EXPECT_TRUE(event.IsMilestoneLess());
    // The document names two targets, yet there are three: the middle one is filled with defaults,
    // so "right" keeps index 2.
    ASSERT_TRUE(event.squadronWar && event.squadronWar->targets.size() == 3u);
    EXPECT_EQ(event.squadronWar->targets[0].minPercentageToCapture, 0) << "no percent sign";
    EXPECT_EQ(event.squadronWar->targets[2].minPercentageToCapture, 60);
    // The same object is parsed again, from an array where an object belongs; nothing of the first
    // event may remain.
    event.Parse(Json::Array());
    EXPECT_FALSE(event.GetSegmentByTier(0) || event.squadronWar);
}

TEST(Leagues, RanksAreHeldFromTheirTrophiesOn) {
    PTD_LeaguesRanks ranks;
    ranks.Parse(Json::Parse(
        R"([{"id": "a", "minTrophies": 10}, {"id": "b", "minTrophies": 100}, {"id": "c", "minTrophies": 300}])"));
    // The first rank begins at 10, so 9 trophies give index -1 and with it an empty record. The
    // limit itself belongs to the higher rank: 99 is still "a", 100 is "b".
    EXPECT_FALSE(ranks.GetLeaguesRankAt(9));
    EXPECT_EQ(ranks.GetLeaguesRankAt(99)->id, "a");
    EXPECT_EQ(ranks.GetLeaguesRankAt(100)->id, "b");
    EXPECT_EQ(ranks.GetLeaguesRankAt(5000)->id, "c");
}

} // namespace game
