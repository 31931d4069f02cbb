/*
 * Asks for the pilots at fixed UTC dates and holds the answers against each other, since nothing
 * is stored that they could be compared with. The list of the living gives the numbers; single
 * pilots, matches flown and scores asked for by these numbers have to agree with it. The last test
 * stands one layer higher and lets BotPilots choose opponents from the same population. No test
 * reads the clock, so a failure comes from the formula or the content and not from the day of the
 * run.
 */
#include "backend/population/population.h"

#include "backend/population/bot_pilots.h"
#include "game/records/player_name.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace backend {

struct PopulationTest : testing::Test {
    static DateTime Utc(int i_Year, int i_Month, int i_Day, int i_Hour = 12, int i_Minute = 0) {
        return DateTime(i_Year, i_Month, i_Day, i_Hour, i_Minute, 0, 0, DateTime::Kind::Utc);
    }
    static constexpr int64_t c_Week = 7 * 86400;
    // Has to stand before the population, which keeps a reference to it: members are built in this
    // order and destroyed in reverse.
    Content content{"content/documents"};
    Population population{content};
};

TEST_F(PopulationTest, AtAnyDateThereAreBeginnersAndAces) {
    for (int year : {2026, 2027, 2031, 2045}) {
        const DateTime now = Utc(year, 5, 4);
        std::map<int, int> ofLevel;
        std::set<std::string> names, ids;
        int seldom = 0, often = 0;
        for (const PilotFigures& figures : population.Living(now)) {
            ++ofLevel[figures.level];
            const double week = population.Flown(figures.number, now - TimeSpan::FromSeconds(c_Week), now);
            seldom += week < 7;
            often += week > 40;
            const Pilot pilot = population.At(figures.number, now);
            EXPECT_EQ(pilot.trophies, figures.trophies);
            EXPECT_TRUE(game::PlayerNameRule::IsGood(pilot.name)) << pilot.name;
            names.insert(game::PilotNames::Bare(pilot.name));
            ids.insert(pilot.id);
        }
        EXPECT_EQ(names.size(), size_t(Population::c_Places)) << "two share a name in " << year;
        EXPECT_EQ(ids.size(), size_t(Population::c_Places));
        // A level that nobody has reads as 0 here and fails as well.
        for (int level = 1; level <= 20; ++level) EXPECT_GE(ofLevel[level], 60) << "level " << level << " in " << year;
        // Of 3,000 pilots 1,450 to 1,650 may fly less than 7 matches a week, and 120 to 240 more
        // than 40.
        EXPECT_NEAR(seldom, 1550, 100) << "half of them";
        EXPECT_NEAR(often, 180, 60) << "one in twenty";
    }
}

TEST_F(PopulationTest, FiguresFollowFromTheDateAlone) {
    const DateTime from = Utc(2027, 3, 1), to = Utc(2027, 6, 1);
    for (int64_t number : {4711, 3007, 8999}) {
        const Pilot pilot = population.At(number, from);
        double sum = 0, last = 0;
        for (DateTime day = from; day < to; day = day + TimeSpan::FromSeconds(86400)) {
            const double flown = population.Flown(number, day, day + TimeSpan::FromSeconds(86400));
            EXPECT_GE(flown, 0);
            sum += flown;
            last = population.Flown(number, from, day);
            // The sum already holds this day, while the other figure ends where the day begins.
            // The small allowance is for rounding over 92 additions.
            EXPECT_GE(sum + 1e-6, last);
        }
        EXPECT_NEAR(sum, population.Flown(number, from, to), 1e-6) << "a formula, not a sum over days";
        EXPECT_EQ(population.At(pilot.id, from).name, pilot.name);
        // Without an hour Utc() means 12:00, and 12:09 still lies in the same step.
        EXPECT_EQ(population.At(number, Utc(2027, 3, 1, 12, 9)).exp, pilot.exp) << "it moves every ten minutes";
    }
}

TEST_F(PopulationTest, WhoeverHasEndedStaysAsHeWas) {
    // Whoever takes the place next has a number higher by the count of places: 3017 comes after
    // 17.
    const int64_t place = 17, successor = place + Population::c_Places;
    const Pilot last = population.At(place, Utc(2035, 1, 1));
    EXPECT_EQ(population.At(place, Utc(2040, 1, 1)).exp, last.exp);
    const Pilot next = population.At(successor, Utc(2035, 1, 1));
    EXPECT_NE(next.name, last.name);
    EXPECT_GT(next.since, last.since);
    EXPECT_EQ(population.Flown(place, Utc(2035, 1, 1), Utc(2040, 1, 1)), 0);
    // Index 17 of the living, not number 17, whose career is over by then.
    EXPECT_TRUE(population.IsNameTaken(
        population.At(population.Living(Utc(2035, 1, 1))[17].number, Utc(2035, 1, 1)).name, Utc(2035, 1, 1)));
    EXPECT_FALSE(population.IsNameTaken("Wolf77", Utc(2035, 1, 1)));
    // A leading zero would be a second spelling of pilot17, so it is no id.
    EXPECT_FALSE(Population::NumberOf("pilot017"));
    EXPECT_FALSE(Population::NumberOf("ABCDEF0123456789"));
}

TEST_F(PopulationTest, ScoresAreReachedAtAMoment) {
    const DateTime from = Utc(2027, 3, 1), now = Utc(2027, 3, 22);
    for (const PilotFigures& pilot : population.Living(now)) {
        if (pilot.number % 100) continue;
        const auto rate = population.SeasonRate(pilot.number);
        const int32_t score = population.Score(pilot.number, rate, from, now);
        const DateTime reached = population.WhenReached(pilot.number, rate, from, score);
        EXPECT_LE(reached, now);
        // WhenReached is the inverse of Score: at that moment the score is there, and one step of
        // 600 s earlier it is not. A score of 0 has no earlier moment to look at.
        EXPECT_EQ(population.Score(pilot.number, rate, from, reached), score);
        const DateTime before = reached - TimeSpan::FromSeconds(600);
        if (score > 0) {
            EXPECT_LT(population.Score(pilot.number, rate, from, before), score);
        }
    }
}

TEST_F(PopulationTest, MatchesFindPilotsWhoSuit) {
    const DateTime now = Utc(2027, 3, 1);
    BotOrder order{.count = 15, .level = 6, .tiers = {1, 1, 0}, .itemLevel = 2, .skill = 0.4f};
    const auto bots = BotPilots::Find(population, content, now, order);
    ASSERT_EQ(bots.size(), 15u);
    std::set<std::string> met;
    for (const game::MmBot& bot : bots) {
        met.insert(bot.playerId);
        EXPECT_NEAR(bot.playerData.additionalData.level, 6, 2);
        EXPECT_EQ(bot.playerData.additionalData.botAiParams->skill, 0.4f);
        ASSERT_EQ(bot.playerData.aircrafts.size(), 3u);
        EXPECT_LE(game::ComputeHangarTier(bot.playerData), 1);
    }
    EXPECT_EQ(met.size(), 15u);

    order.rivals = {met.begin(), met.end()};
    int rivals = 0;
    for (const game::MmBot& bot : BotPilots::Find(population, content, now, order))
        rivals += met.contains(bot.playerId);
    EXPECT_GE(rivals, 7) << "half of them";
    // The same ids now stand in both lists, and being excluded has to win.
    order.excluded = order.rivals;
    for (const game::MmBot& bot : BotPilots::Find(population, content, now, order))
        EXPECT_FALSE(met.contains(bot.playerId));
}

} // namespace backend
