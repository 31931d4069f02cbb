// Days with a wrong clock: nobody waits for a year afterwards, loses what he has paid for, or is paid twice.
#include "game/common/wrong_clock.h"
#include "backend/content/changed_rhythms.h"
#include "backend/simulated_player.h"
#include "engine/files/files.h"
#include "engine/text/log.h"
#include "game/economy/store/ads_utility.h"
#include "game/meta/events/daily_deal.h"
#include "game/meta/events/leagues.h"
#include "game/meta/events/milestone_events.h"
#include "game/userdata/store/fame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

namespace backend {
namespace {

// The tests move player.now by hand, to and fro, and look at what the player owns after it. Each
// test gets a backend and a player of its own, so nothing of one test's wrong days reaches the
// next.
class WrongClockDays : public testing::Test {
protected:
    static constexpr double c_Day = 86400;
    WrongClockDays() {
        backend->AllowDevelopers();
        player.now = DateTime(2027, 4, 2, 12).As(DateTime::Kind::Utc); // duels, for which dogfights count
        player.Login("device");
        player.Do("Test.becomeRich");
    }
    // He comes, and does all that a day has.
    void LiveADay() {
        // Gifts are counted here because the tests compare them with the number of days lived; the
        // three matches fix how far the battle count has to move.
        player.LoadTitleData();
        player.Load();
        BeginSeason();
        player.RefreshActivities();
        player.Load();
        player.DealTasks();
        if (player.ClaimGift()) ++gifts;
        for (int match = 0; match < 3; ++match) player.Fly(true);
        player.Do("GetOffers");
    }
    // Seasons whose end has come are closed before new ones start, and the final Load brings the
    // outcome to the player. The end date is compared once more with player.now, so a season that
    // still runs is not ended by this helper.
    void BeginSeason() {
        for (const std::string& id : LeaguesUtility::GetNextClosingSeasons(player.now, player.now))
            if (const auto season = LeaguesUtility::GetSeasonById(id); season && season->endDateTimeUtc <= player.now)
                player.Ask("EndLeagueSeason", Json::Object({{"seasonId", id}}));
        for (const std::string& id : LeaguesUtility::GetNextStartingSeasons(player.now, player.now))
            EXPECT_FALSE(player.Ask("StartLeagueSeason", Json::Object({{"seasonId", id}})).exception) << id;
        player.Load();
    }
    // Dereferences what the calendar gives, so the rhythm must have a run at player.now. Where a
    // pause is possible, as for "event" in the long loop below, the calendar is asked directly and
    // the result tested first.
    std::string At(const char* i_Rhythm) const { return backend->content().calendar().At(i_Rhythm, player.now)->id; }
    LogCapture silence;
    // Must stand before player: members are initialised in the order of their declaration, and
    // player is built from this pointer.
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    int gifts = 0;
};

// Goes through four times: the right day, a day 365 days ahead, the 70 days that follow the right
// one, and at last day 368, when the right clock reaches the time that was already used once.
TEST_F(WrongClockDays, AYearAheadCostsNothingAfterwards) {
    PlayerState& p = LivePlayer();
    LiveADay();
    EXPECT_TRUE(player.BuyPass(false));
    // All later dates are counted from here and not from player.now, which is about to be wrong.
    const DateTime right = player.now;
    const std::string season = At("league"), event = At("event"), pass = p.Get<PUD_BattlePass>().id;
    ASSERT_FALSE(pass.empty());

    // Everything bought or begun from here to the return carries dates of next year, which is what
    // the checks after the return are about.
    player.now = player.now.AddSeconds(365 * c_Day);
    LiveADay();
    EXPECT_NE(p.Get<PUD_BattlePass>().id, pass);
    EXPECT_TRUE(p.Get<PUD_LeaguesSeasons>().GetById(season)->bEnded);
    ASSERT_TRUE(player.Do("BuyVip", Json::Object({{"vipId", "vip_7"}})));
    ASSERT_EQ(gifts, 2);
    // This match is not yet in TotPlayedBattles when it is read after the return; the next
    // LiveADay has to bring it in.
    player.FlyUnpaid(true);
    // Begun with next year's time. If its end were kept as an absolute date, slot 1 would stay
    // shut for a year; it is expected to be claimable on the day after the right one.
    ASSERT_TRUE(player.StartChest(1));

    player.now = right.AddSeconds(c_Day);
    const int played = p.Statistic("TotPlayedBattles");
    LiveADay();
    EXPECT_EQ(gifts, 3);
    EXPECT_TRUE(ChestsUtility::IsSlotClaimable(1, p, player.now));
    // Three matches of LiveADay and the one flown unpaid a year ahead make 4.
    EXPECT_EQ(p.Statistic("TotPlayedBattles") - played, 4) << "with the one of the wrong day";
    EXPECT_EQ(p.Get<PUD_BattlePass>().id, pass);
    EXPECT_TRUE(p.Get<PUD_BattlePass>().IsPremium()) << "he has paid for it";
    // The seven days were bought in the wrong year just before the return, so nearly all of them
    // must be left. The upper bound matters as much: the year between the two clocks must not be
    // added to them.
    EXPECT_GT(VipUtility::GetActiveVipDuration(p, player.now), 6.9 * c_Day);
    EXPECT_LE(VipUtility::GetActiveVipDuration(p, player.now), 7 * c_Day);
    EXPECT_FALSE(p.Get<PUD_LeaguesSeasons>().GetById(season)->bEnded) << "it still runs";
    EXPECT_FALSE(p.Get<PUD_MilestoneEvents>().GetById(event)->bEnded);
    // A task dealt by the wrong clock would have a timestamp in the future. That is accepted for a
    // completed task alone; an open one must have been dealt by now.
    for (const PUD_DailyTask& task : p.Get<PUD_DailyTasks>().tasks) {
        EXPECT_FALSE(task.id.empty());
        const bool bDone = DailyTasksUtility::IsDailyTaskCompleted(task.id); // its reward waits
        EXPECT_TRUE(bDone || task.dealtTimestamp <= player.now.unixSeconds()) << task.id;
    }

    std::set<std::string> seasons, events, passes;
    // Day 1 was lived above, so this goes on with day 2. A date left over from the wrong year
    // would show as a day without a gift, without new silver or with a season already ended.
    for (int day = 2; day <= 70; ++day) {
        player.now = right.AddSeconds(day * c_Day);
        const int before = gifts, silver = p.Balance(Currency::Silver);
        LiveADay();
        EXPECT_EQ(gifts, before + 1) << day;
        EXPECT_GT(p.Balance(Currency::Silver), silver) << day;
        const auto own = p.Get<PUD_LeaguesSeasons>().GetById(At("league"));
        ASSERT_TRUE(own) << day;
        EXPECT_FALSE(own->bEnded) << day;
        EXPECT_GT(own->score, 0) << day;
        seasons.insert(own->id);
        passes.insert(p.Get<PUD_BattlePass>().id);
        // There may be days on which no event runs; these are passed over instead of being counted
        // as failures.
        if (const auto runs = backend->content().calendar().At("event", player.now)) {
            ASSERT_TRUE(p.Get<PUD_MilestoneEvents>().GetById(runs->id)) << day;
            EXPECT_FALSE(p.Get<PUD_MilestoneEvents>().GetById(runs->id)->bEnded) << day;
            events.insert(runs->id);
        }
    }
    EXPECT_EQ(VipUtility::GetActiveVipDuration(p, player.now), 0);
    // The sets hold distinct ids, so these bounds show that the loop really crossed from one
    // season, pass and event to the next and did not stay within one.
    EXPECT_GE(seasons.size(), 3u);
    EXPECT_GE(passes.size(), 3u);
    EXPECT_GE(events.size(), 10u);
    // The VIP time was bought on day 365 and by that clock would have lasted until day 372. Day
    // 368 lies in between, so a leftover of the old dates would make him VIP a second time.
    player.now = right.AddSeconds(368 * c_Day);
    LiveADay();
    EXPECT_EQ(VipUtility::GetActiveVipDuration(p, player.now), 0) << "these days were used a year ago";
}

// Visits the same few days again and again. The gift and the shop chest belong to a day, so the
// number of distinct days, not of visits, limits what he can get.
TEST_F(WrongClockDays, BackAndForthBringsNothingTwice) {
    PlayerState& p = LivePlayer();
    const DateTime right = player.now;
    player.Do("BuyVip", Json::Object({{"vipId", "vip_7"}}));
    int chests = 0;
    std::set<int> days;
    // Thirteen visits to five distinct days: 0, 1, 2, -3 and 40. Day -3 lies before the first
    // login and still brings its gift, while the second visit to day 40 brings none.
    for (const int day : {0, 1, 2, 0, 2, -3, 0, 40, 0, 40, 1, -3, 2}) {
        player.now = right.AddSeconds(day * c_Day);
        days.insert(day);
        player.LoadTitleData();
        player.Load();
        BeginSeason();
        player.RefreshActivities();
        player.Load();
        gifts += player.ClaimGift();
        chests += player.Do("BuyShopChest", Json::Object({{"chestId", "shop_vip"}})).has_value();
        // Gifts must match exactly, as a day seen for the first time has to pay even after a later
        // one was visited. For chests there is an upper bound here and a lower one after the loop.
        EXPECT_EQ(gifts, int(days.size())) << day;
        EXPECT_LE(chests, int(days.size())) << day;
    }
    EXPECT_GE(chests, 3);
    player.now = right.AddSeconds(2 * c_Day);
    player.RefreshActivities();
    player.Load();
    // Bought on day 0 and looked at on day 2, so 5 of the 7 days are left, to within 10 seconds.
    // The visits to day 40 must not have used them up, nor those to day -3 have made them longer.
    EXPECT_NEAR(double(VipUtility::GetActiveVipDuration(p, player.now)), 5 * c_Day, 10) << "days go as they went";
}

// One that is ended twice has brought its rewards once.
TEST_F(WrongClockDays, ASeasonThatEndsTwicePaysOnce) {
    PlayerState& p = LivePlayer();
    // Four days of matches give him a score, so that the season has a place and rewards to bring
    // when it ends.
    for (int day = 0; day < 4; ++day) {
        LiveADay();
        player.now = player.now.AddSeconds(c_Day);
    }
    const DateTime right = player.now;
    const auto season = *backend->content().calendar().At("league", player.now);
    // Taken from the day before, the last one he has lived; on the present day he has not played
    // yet.
    const auto event = *backend->content().calendar().At("event", right.AddSeconds(-c_Day));
    player.now = right.AddSeconds(200 * c_Day);
    LiveADay();
    // The first end has to have paid something, or the comparison with the second would prove
    // nothing. The fame read below already includes that payment.
    const auto first = *p.Get<PUD_LeaguesSeasons>().GetById(season.id);
    ASSERT_GT(first.finalLeaderboardPlace, 0);
    ASSERT_TRUE(first.end && !first.end->rewards.empty());
    const int32_t fame = p.Get<PUD_Fame>().value;

    player.now = right;
    player.LoadTitleData();
    player.Load();
    BeginSeason();
    // The season must be open again at the right time; otherwise the second end would be no end at
    // all, and the checks below would pass without testing it.
    EXPECT_FALSE(p.Get<PUD_LeaguesSeasons>().GetById(season.id)->bEnded);
    // A minute past the real end is enough for BeginSeason to close the season again, this time
    // with a right clock.
    player.now = season.end.AddSeconds(60);
    player.LoadTitleData();
    player.Load();
    BeginSeason();
    const auto second = *p.Get<PUD_LeaguesSeasons>().GetById(season.id);
    EXPECT_TRUE(second.bEnded);
    ASSERT_TRUE(second.end);
    // The second end is recorded but has no rewards, and the fame stays at what the first end
    // left.
    EXPECT_TRUE(second.end->rewards.empty());
    EXPECT_EQ(p.Get<PUD_Fame>().value, fame);
    EXPECT_TRUE(p.Get<PUD_MilestoneEvents>().GetById(event.id));
}

TEST_F(WrongClockDays, AMachineThatDoesNotKnowTheTimeYetTakesNothing) {
    PlayerState& p = LivePlayer();
    LiveADay();
    player.Do("BuyVip", Json::Object({{"vipId", "vip_7"}}));
    player.Load();
    // Written out as text, so that a change anywhere in tasks, modifiers or offers shows in one
    // comparison. Of the pass just the points are taken.
    auto owned = [&] {
        return std::vector{p.Get<PUD_DailyTasks>().ToJson().Write(), p.Get<PUD_ActiveModifiers>().ToJson().Write(),
                           p.Get<PUD_Offers>().ToJson().Write(), p.Get<PUD_BattlePass>().ToJson()["points"].Write()};
    };
    const auto before = owned();
    const DateTime right = player.now;
    // First one minute into 1970, then the right time again. The comparison comes after both, so
    // what counts is that nothing is lost once the clock is right.
    for (const DateTime now : {DateTime(1970, 1, 1, 0, 1).As(DateTime::Kind::Utc), right}) {
        player.now = now;
        player.RefreshActivities();
        player.Do("GetOffers");
        player.Load();
    }
    EXPECT_EQ(owned(), before);
}

// A host has made events longer while one ran.
TEST_F(WrongClockDays, AnEventThatBecameLongerGoesOnUntilItsNewEnd) {
    LiveADay();
    const auto event = *backend->content().calendar().At("event", player.now);
    // Sets the stored end a minute into the past while the calendar still has the event running,
    // as if the player had been given a shorter event.
    backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), [&](PlayerState& io_Player) {
        io_Player.Get<PUD_MilestoneEvents>().Change(
            event.id, [&](PUD_MilestoneEvent& o_Event) { o_Event.endDate = player.now.AddSeconds(-60); });
    });
    // The second refresh works on what the first has left, so the corrected end has to hold and
    // not just appear once.
    player.RefreshActivities();
    player.RefreshActivities();
    player.Load();
    const auto own = LivePlayer().Get<PUD_MilestoneEvents>().GetById(event.id);
    EXPECT_FALSE(own->bEnded);
    EXPECT_EQ(own->endDate, event.end);
}

// The calls of look share one notes file and build on each other, so their order is part of the
// test.
TEST(Rhythms, ThatChangeAfterTheirBeginningAreToldToTheHost) {
    const std::string notes = testing::TempDir() + "/rhythms.json";
    // The temporary directory can outlive a run, and old notes would make the first look report
    // changes.
    Files::Delete(notes);
    const DateTime now = DateTime(2026, 3, 1, 12).As(DateTime::Kind::Utc);
    auto look = [&](const std::string& i_Rows, double i_Days = 0) {
        const Calendar calendar(Table::Parse("name begins days pause last themes\n" + i_Rows, "calendar"));
        return FindChangedRhythms(calendar, "calendar.txt", notes, now.AddSeconds(i_Days * 86400));
    };
    const std::string event = "event 2026-01-01T06:00 6 1 - c|d\n";
    EXPECT_THAT(look("league 2026-01-05T06:00 28 0 - a|b\n" + event), testing::IsEmpty());
    // Going from 28 to 14 days under the same beginning moves runs that have already taken place.
    // It is told on both starts, so telling it once must not make it accepted.
    for (int start = 0; start < 2; ++start)
        EXPECT_THAT(look("league 2026-01-05T06:00 14 0 - a|b\n" + event),
                    testing::ElementsAre(testing::HasSubstr("calendar.txt, line 2: 'league'")));
    // From 5 January, runs of 28 days begin on 2 February and 2 March; the one of 2 March ends on
    // 30 March, just where the new row begins. No run that has begun is moved.
    EXPECT_THAT(look("league 2026-01-05T06:00 28 0 2026-03-02 a|b\nleague 2026-03-30T06:00 14 0 - a|b\n" + event),
                testing::IsEmpty())
        << "the right way";
    look("league 2026-01-05T06:00 28 0 - a|b\n" + event, 365); // the clock was ahead
    EXPECT_THAT(look("league 2026-01-05T06:00 28 0 2026-03-02 a|b\nleague 2026-03-30T06:00 14 0 - a|b\n" + event),
                testing::IsEmpty());
    // Ninety days after 1 March the same change that was reported above is no longer told.
    EXPECT_THAT(look("league 2026-01-05T06:00 14 0 - a|b\n" + event, 90), testing::IsEmpty()) << "long ago";
}

} // namespace
} // namespace backend
