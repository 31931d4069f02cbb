/*
 * Checks the calendar on small tables written in place, then the real content over years, and last
 * the clock that can be turned. The small tables have computable dates, so ids and borders are
 * compared exactly. Tests of the real content read content/documents relative to the working
 * directory and fail when a table or document there no longer fits the rhythms.
 */
#include "backend/content/calendar.h"

#include "backend/content/content.h"
#include "backend/turned_clock.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/errors.h"
#include "game/common/theme.h"
#include "game/titledata/events/events.h"
#include "game/titledata/events/leagues.h"
#include "game/titledata/events/milestone_event.h"
#include "game/titledata/server_settings.h"

#include <gtest/gtest.h>

#include <set>

namespace backend {

using namespace game;

static DateTime Utc(int i_Year, int i_Month, int i_Day, int i_Hour = 0, int i_Minute = 0) {
    return DateTime(i_Year, i_Month, i_Day, i_Hour, i_Minute, 0, 0, DateTime::Kind::Utc);
}
static Calendar Read(const std::string& i_Rows) {
    // The header line is added here, so a test writes only the rows, in this order of columns; a
    // "-" stands for no last day.
    return Calendar(Table::Parse("name begins days pause last themes\n" + i_Rows, "calendar"));
}

TEST(Calendar, CountsOccasionsFromTheFirstBeginning) {
    // Six days and one of pause make a period of seven: beginnings on 1, 8, 15 and 22 January,
    // with themes a, b, c and a again.
    const Calendar calendar = Read("week 2026-01-01T06:00 6 1 - a|b|c");
    EXPECT_FALSE(calendar.At("week", Utc(2026, 1, 1, 5, 59)));
    const auto first = calendar.At("week", Utc(2026, 1, 1, 6));
    ASSERT_TRUE(first);
    EXPECT_EQ(first->id, "a_1");
    EXPECT_EQ(first->end, Utc(2026, 1, 7, 6));
    // The first occasion ends at this very moment, and the next begins a day later.
    EXPECT_FALSE(calendar.At("week", Utc(2026, 1, 7, 6))) << "the pause";
    EXPECT_EQ(calendar.At("week", Utc(2026, 1, 8, 6))->id, "b_2");
    EXPECT_EQ(calendar.At("week", Utc(2026, 1, 22, 6))->id, "a_4");
    EXPECT_EQ(calendar.Find("week", "a_4")->begin, Utc(2026, 1, 22, 6));
    EXPECT_FALSE(calendar.Find("week", "b_4")) << "the fourth is about something else";
    EXPECT_EQ(ThemeOf("a_4"), "a");
}

TEST(Calendar, NobodyInventsAnOccasionThatRunsNow) {
    const Calendar calendar = Read("week 2026-01-01T06:00 7 0 - a");
    // After the first of these the ticks of a date have gone round once, and it would be one of this January again.
    for (const char* id : {"a_3050060", "a_500000", "a_2147483647"}) EXPECT_FALSE(calendar.Find("week", id)) << id;
    EXPECT_EQ(calendar.Find("week", "a_3")->begin, Utc(2026, 1, 15, 6));
}

TEST(Calendar, ARhythmThatIsReplacedGoesOnCounting) {
    // The first line may begin something up to the end of 8 January, so it has a_1 and a_2. The
    // latter ends on the 15th at 06:00, exactly when the new line begins.
    const Calendar calendar = Read("s 2026-01-01T06:00 7 0 2026-01-08 a\ns 2026-01-15T06:00 14 0 - a");
    EXPECT_EQ(calendar.At("s", Utc(2026, 1, 14))->id, "a_2");
    EXPECT_EQ(calendar.At("s", Utc(2026, 1, 15, 6))->id, "a_3");
    // a_1, a_2, a_3 from the 15th and a_4 from the 29th, which is still running on 1 February.
    EXPECT_EQ(calendar.Between("s", Utc(2026, 1, 1), Utc(2026, 2, 1)).size(), 4u);
    // The first line has no last day, so it would run for ever beside the second; the constructor
    // refuses that.
    EXPECT_THROW(Read("s 2026-01-01T06:00 7 0 - a\ns 2027-01-01T06:00 7 0 - a"), FormatError) << "two at a time";
}

// Nobody ever has to write new dates.
TEST(Calendar, EachHourOfTenYearsHasItsSeason) {
    const Content content("content/documents");
    const Calendar& calendar = content.calendar();
    for (const char* rhythm : {"league", "pass", "event", "shop", "wheel", "chest", "war", "war_season"}) {
        // An id must not come twice in ten years, as records are kept under it. Between also
        // throws if one of these names has left the table.
        std::set<std::string> ids;
        for (const Occasion& o : calendar.Between(rhythm, Utc(2026, 2, 1), Utc(2036, 2, 1)))
            EXPECT_TRUE(ids.insert(o.id).second) << o.id;
    }
    std::string season;
    int seasons = 0;
    for (DateTime hour = Utc(2026, 2, 1); hour < Utc(2036, 2, 1); hour = hour + TimeSpan::FromSeconds(3600)) {
        const auto league = calendar.Between("league", hour, hour);
        // Exactly one: a pause between seasons would give 0 here, an overlap 2.
        ASSERT_EQ(league.size(), 1u);
        // The checks below are made once for each season, at the first hour in which it is seen.
        if (league[0].id == season) continue;
        season = league[0].id;
        ++seasons;
        const auto pass = calendar.At("pass", hour);
        ASSERT_TRUE(pass);
        // The first season had begun before the loop did, so at its first hour here the pass need
        // not be the one it began amid.
        EXPECT_TRUE(seasons == 1 || (league[0].begin - pass->begin).days() == 14) << "each begins amid the other";
    }
    // Ten years are 3652 days, which is 130 times 28 and 12 over. With seasons of 28 days, 130 lie
    // within and one is cut at each end.
    EXPECT_EQ(seasons, 132);
    for (const Occasion& event : calendar.Between("event", Utc(2026, 2, 1), Utc(2027, 2, 1))) {
        const auto& document = content.Get<PTD_MilestoneEvent>(PTD_MilestoneEvent::KeyOf(event.id));
        ASSERT_TRUE(document.GetSegmentByTier(0)) << event.id;
        // The document is found by the id of the occasion but carries the theme alone, so each
        // return of a theme shares one document.
        EXPECT_EQ(document.id, ThemeOf(event.id));
        EXPECT_EQ(document.GetSegmentByTier(7)->stages.size(), 3u);
        EXPECT_EQ(event.begin.dayOfWeek(), 4);
    }
}

TEST(Calendar, EachThemeHasItsWords) {
    const Content content("content/documents");
    for (const std::string& language : Assets::List("Localization", ".txt")) {
        std::string bytes;
        ASSERT_TRUE(Files::Read(Files::Join(Assets::root(), language + ".txt"), bytes));
        auto expect = [&](const std::string& i_Key) {
            // The line break before and the sign after the key keep a longer key from passing for
            // it. EXPECT goes on after a failure, so one run names all that is lacking.
            EXPECT_NE(bytes.find("\n" + i_Key + "="), bytes.npos) << language << " lacks " << i_Key;
        };
        for (const Occasion& season : content.calendar().Between("league", Utc(2026, 2, 1), Utc(2027, 2, 1)))
            expect("league_season_name_" + season.theme);
        for (const auto& rank : content.Get<PTD_LeaguesRanks>()) expect("account_rank_name_" + rank->id);
        for (const Occasion& event : content.calendar().Between("event", Utc(2026, 2, 1), Utc(2026, 4, 1))) {
            const std::string key = "milestone_event_" + event.theme;
            expect(key + "_title");
            expect(key + "_description");
            const auto& document = content.Get<PTD_MilestoneEvent>(PTD_MilestoneEvent::KeyOf(event.id));
            for (const auto& stage : document.GetSegmentByTier(0)->stages) expect(key + "_stage_" + stage.id + "_name");
        }
    }
}

TEST(Calendar, ANewDayRenewsTheDocumentsInPlace) {
    Content content("content/documents");
    // Two minutes before six, so this is still the day that began on 13 March.
    content.Renew(Utc(2027, 3, 14, 5, 58));
    // Both references are taken once and used to the end: Renew must fill the same objects anew,
    // not replace them.
    const auto& seasons = content.Get<PTD_LeaguesSeasons>();
    const auto& server = content.Get<PTD_ServerConfigs>();
    const int version = server.Version, minor = server.VersionMinor;
    const auto season = seasons.GetSeasonAt(Utc(2027, 3, 14, 6));
    ASSERT_TRUE(season);
    EXPECT_EQ(seasons.entriesCount(), 14) << "the 13 before it: who was away has one of them open";
    // 06:00 on the 13th and 05:58 on the 14th belong to the same day, and Renew does nothing for a
    // day it already has.
    EXPECT_FALSE(content.Renew(Utc(2027, 3, 13, 6))) << "still the same day";

    EXPECT_TRUE(content.Renew(Utc(2027, 3, 14, 6)));
    EXPECT_EQ(server.Version, version) << "nobody is sent into a restart";
    // The minor version counts days, so the next day adds exactly one.
    EXPECT_EQ(server.VersionMinor, minor + 1);
    content.Renew(season->endDateTimeUtc);
    // One second more than 13 seasons of 28 days before this one: too old for the list, which has
    // moved on by a season.
    EXPECT_FALSE(seasons.GetSeasonAt(season->startDateTimeUtc - TimeSpan::FromSeconds(13 * 28 * 86400 + 1)));
    EXPECT_TRUE(seasons.GetSeasonAt(season->endDateTimeUtc));
    for (const auto& shop : content.Get<PTD_Events>()) EXPECT_EQ(shop->type, GameEventType::TradeShop);
    EXPECT_GE(content.Get<PTD_Events>().entriesCount(), 2);
}

TEST(TurnedClock, RunsOnFromThere) {
    const auto clock = TurnedClock("2027-03-14 5:58");
    ASSERT_TRUE(clock);
    EXPECT_GE(clock(), Utc(2027, 3, 14, 5, 58));
    // The clock goes on running, so only a range can be checked; the test has a minute to get
    // here.
    EXPECT_LT(clock(), Utc(2027, 3, 14, 5, 59));
    EXPECT_FALSE(TurnedClock("tomorrow"));
    const DateTime before = clock();
    // The clock was made before this call and is moved by it all the same, without being fetched
    // again.
    EXPECT_TRUE(TurnClockFurther(TimeSpan::FromSeconds(7 * 86400)));
    EXPECT_EQ((clock() - before).days(), 7);
}

} // namespace backend
