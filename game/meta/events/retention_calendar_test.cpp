/*
 * Checks the calendar's rules from outside: a chain of claims at times that the test sets itself,
 * then the stored record read back, then what is left when no further round is allowed.
 */
#include "game/meta/events/retention_calendar.h"

#include "engine/objects/loop.h"
#include "game/startup/services.h"
#include "game/titledata/profile/progress.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using namespace RetentionCalendarUtility;

TEST(Gifts, ComeOneAfterTheOtherAndAMissedDayCostsNothing) {
    TestWorld world;
    StartServices(Program::Client);
    PlayerState& p = LivePlayer();
    // Without this flag IsAccessible is false, and ClaimStep stops at its first check.
    GamePlayFab::Get<PTD_FeaturesFlags>()->Parse(R"([{"name":"RetentionCalendar","visible":{},"access":{}}])");
    auto* calendar = GamePlayFab::Get<PTD_RetentionCalendar>();
    calendar->Parse(R"({"claimStepAfter":"20h","maxCompletions":-1,"disableConditions":{"minLevel":99},"stepRewards":[
        {"step":0,"reward":{"type":"Currency","id":"vcs","amount":5}},{"step":1,"reward":{"type":"Currency","id":"vcp","amount":1}}]})");
    GamePlayFab::Get<PUD_RetentionCalendar>()->Clear();
    DateTime now(2027, 3, 1, 12, 0, 0, 0, DateTime::Kind::Utc);
    struct Try {
        double hours; // since the try before
        int32_t step;
        bool bGiven;
    };
    // Counted from the first try, gifts are given at hours 0, 20, 539 and 559. At hour 39 both are
    // taken and only 19 hours have passed, so nothing is due; at 539 the round begins anew, so
    // gift 1 has to wait for gift 0.
    for (const Try& t : {Try{0, 1, false},
                         {0, 0, true},
                         {1, 0, false},
                         {1, 1, false},
                         {18, 1, true},
                         {19, 0, false},
                         {500, 1, false},
                         {0, 0, true},
                         {20, 1, true}}) {
        now = now.AddSeconds(t.hours * 3600);
        bool bGiven = true;
        try {
            ClaimStep(t.step, p, now);
        } catch (const RuleBroken&) {
            bGiven = false;
        }
        EXPECT_EQ(bGiven, t.bGiven) << "gift " << t.step << " at " << now.Format("dd HH:mm");
    }
    // The claim at hour 539 began the second round and counted the first; the one at 559 filled
    // the second without counting it.
    EXPECT_EQ(p.Get<PUD_RetentionCalendar>().completions, 1);
    // What is stored is read as it was.
    PUD_RetentionCalendar read;
    read.Parse(p.Get<PUD_RetentionCalendar>().ToJson());
    EXPECT_EQ(read.record(), p.Get<PUD_RetentionCalendar>().record());

    calendar->maxCompletions = 2;
    EXPECT_TRUE(IsMaxedOut());
    EXPECT_TRUE(IsVisible(now.AddSeconds(19 * 3600)));
    EXPECT_FALSE(IsVisible(now.AddSeconds(21 * 3600)));
    EXPECT_THROW(ClaimStep(0, p, now.AddSeconds(1e6)), RuleBroken);
}

} // namespace
} // namespace game
