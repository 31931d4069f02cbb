// Seasons and tables through the backend's functions, with as many players as it takes.
#include "backend/many_players.h"
#include "engine/random/random.h"
#include "game/results/events/league_results.h"

#include <set>

namespace backend {

using namespace game;

// Keeps the season that runs when a test begins. The tests move the clock on and can still ask for
// that season by its id when it is long over.
class LeagueSeasons : public ManyPlayers {
protected:
    LeagueSeasons() { season = *backend.content().calendar().At("league", now); }
    Json OfSeason(const Someone& i_Who, const char* i_Function, const std::string& i_SeasonId) {
        return Ask(i_Who, i_Function, Json::Object({{"seasonId", i_SeasonId}}));
    }
    // Reads the record as the game would, from the player's documents, whose values are JSON
    // inside a text. Without a record it returns a default one, and the tests tell by its empty id
    // that he has not started.
    PUD_LeaguesSeason RecordOf(const Someone& i_Who, const std::string& i_SeasonId) {
        const Json documents = Send(i_Who, "GetUserData", Json::Object())["Data"];
        PUD_LeaguesSeasons seasons;
        seasons.Parse(Json::Parse(documents["LeagueSeasons"]["Value"].AsText()));
        const auto record = seasons.GetById(i_SeasonId);
        return record ? *record : PUD_LeaguesSeason();
    }
    // A refusal gives an empty table, so a test can check for missing entries without looking at
    // the answer itself.
    Leaderboard TableOf(const Someone& i_Who, const std::string& i_SeasonId) {
        const auto result = CloudScriptResult::Build<GetLeaguesSeasonLeaderboardResult>(
            OfSeason(i_Who, "GetLeagueSeasonLeaderboard", i_SeasonId));
        return result ? result->leaderboard : Leaderboard();
    }

    Occasion season;
};

TEST_F(LeagueSeasons, AreWonByVictoriesAndEndOnce) {
    const Someone me = Login("me");
    const Someone beginner = Login("beginner", 3);
    // The season does run at this moment, so what refuses him is the check whether the leagues are
    // accessible.
    EXPECT_TRUE(OfSeason(beginner, "StartLeagueSeason", season.id).Has("refused"));
    EXPECT_TRUE(TableOf(beginner, season.id).entries.empty()) << "he would take a place in somebody's company";
    // CountMatch starts the season by itself here. The call that follows finds the open record and
    // leaves it alone, hence one record and not two.
    Fly(me, true); // before the record exists: it counts all the same
    EXPECT_EQ(OfSeason(me, "StartLeagueSeason", season.id)["LeagueSeasons"].size(), 1u);
    // Eleven victories and, last, a defeat. With the flight before they make 12 victories of 10
    // trophies, which is the 120 expected below; the defeat then takes 4 of the trophies held.
    for (int i = 0; i < 12; ++i) Fly(me, i != 11);
    PUD_LeaguesSeason record = RecordOf(me, season.id);
    EXPECT_EQ(record.score, 120) << "a defeat takes nothing off";
    EXPECT_EQ(record.highestScore, 120);
    EXPECT_TRUE(OfSeason(me, "EndLeagueSeason", season.id).Has("refused")) << "it still runs";

    auto claim = [&](const char* i_Reward) {
        return Ask(me, "ClaimLeagueAccountTrophiesReward",
                   Json::Object({{"seasonId", season.id}, {"rewardId", i_Reward}}));
    };
    EXPECT_EQ(claim("season_100")["GrantedRewards"].size(), 1u) << "116 are left, 120 were held";
    EXPECT_TRUE(claim("season_100").Has("refused"));
    EXPECT_TRUE(claim("season_150").Has("refused"));
    EXPECT_TRUE(claim("once_50").Has("refused")) << "it belongs to no season";
    // The same kind of reward by the other function, which takes no season; it, too, pays only
    // once.
    const Json once = Json::Object({{"rewardId", "once_50"}});
    EXPECT_EQ(Ask(me, "ClaimAccountTrophiesReward", once)["AccountTrophiesRewards"].size(), 1u);
    EXPECT_TRUE(Ask(me, "ClaimAccountTrophiesReward", once).Has("refused"));

    now = season.end + TimeSpan::FromSeconds(90 * 86400); // three months later
    // Read before the season is closed, to compare the place shown here with the one the end
    // writes into the record.
    const Leaderboard table = TableOf(me, season.id);
    ASSERT_EQ(table.entries.size(), 50u);
    const Json end = OfSeason(me, "EndLeagueSeason", season.id);
    const auto result = CloudScriptResult::Build<EndLeaguesSeasonResult>(end);
    record = RecordOf(me, season.id);
    EXPECT_TRUE(record.bEnded);
    EXPECT_EQ(record.finalLeaderboardPlace, table.myPlayerEntry.place);
    EXPECT_FALSE(result->grantedRewards.empty()) << "25 and 60 trophies were reached and not claimed";
    // One aircraft holds all 116: a tenth is 11.6, cut to 11, which is below the limit of 30 for
    // an aircraft.
    EXPECT_EQ(result->fame()->value, 11) << "a tenth of 116 with one aircraft";
    EXPECT_EQ(result->trophies()->trophies, 116) << "only what lies above 200 melts";
    // Refused for two different reasons: the record has ended already, and the season no longer
    // runs.
    EXPECT_TRUE(OfSeason(me, "EndLeagueSeason", season.id).Has("refused"));
    EXPECT_TRUE(OfSeason(me, "StartLeagueSeason", season.id).Has("refused"));
    const std::string next = backend.content().calendar().At("league", now)->id;
    EXPECT_EQ(OfSeason(me, "StartLeagueSeason", next)["LeagueSeasons"].size(), 2u);
}

TEST_F(LeagueSeasons, TheNextOneClosesWhatIsStillOpenAlsoAfterYears) {
    const Someone me = Login("me");
    OfSeason(me, "StartLeagueSeason", season.id);
    // Five victories are just enough for a place, and their 50 trophies are past the first reward
    // of the road.
    for (int i = 0; i < 5; ++i) Fly(me, true);
    now = season.end + TimeSpan::FromSeconds(3 * 365 * 86400);
    const std::string next = backend.content().calendar().At("league", now)->id;
    // Nobody calls EndLeagueSeason in this test: Start finds the old record open and ends it on
    // the way.
    OfSeason(me, "StartLeagueSeason", next);
    ASSERT_TRUE(RecordOf(me, season.id).end);
    EXPECT_FALSE(RecordOf(me, season.id).end->rewards.empty());
    EXPECT_TRUE(RecordOf(me, season.id).bEnded);
    EXPECT_EQ(RecordOf(me, next).score, 0);
    EXPECT_EQ(RecordOf(me, next).highestScore, 0) << "nothing of its road is his before he has flown";
    Fly(me, false);
    // 50 trophies came over from the old season and the defeat took 4. The record looks at what is
    // held after a match, so it says 46 and not 50.
    EXPECT_EQ(RecordOf(me, next).highestScore, 46);
}

TEST_F(LeagueSeasons, AMatchOverTheChangeCountsForTheOneInWhichItEnds) {
    const Someone me = Login("me");
    OfSeason(me, "StartLeagueSeason", season.id);
    for (int i = 0; i < 6; ++i) Fly(me, true);
    // The flight begins a minute before the end and carries the clock past it, which the check of
    // the two ids makes sure of.
    now = season.end - TimeSpan::FromSeconds(60);
    Fly(me, true); // and nobody has asked for the next season yet
    const std::string next = backend.content().calendar().At("league", now)->id;
    EXPECT_NE(next, season.id);
    // Six victories of 10 stay with the old season. The seventh started the next one, which closed
    // the old one and took its 10 points.
    EXPECT_EQ(RecordOf(me, season.id).score, 60);
    EXPECT_TRUE(RecordOf(me, season.id).end) << "its end is still to be told";
    EXPECT_EQ(RecordOf(me, next).score, 10);
}

// Sixty players of one host, who come and go as they like.
TEST_F(LeagueSeasons, AllOfACompanyReadOneTable) {
    Random random(25);
    std::vector<Someone> players;
    for (int i = 0; i < 60; ++i) {
        players.push_back(Login("player " + std::to_string(i)));
        // Forty begin at once, the others when chance picks them or at the very end, so companies
        // fill while matches are already being counted.
        if (i < 40) OfSeason(players.back(), "StartLeagueSeason", season.id);
    }
    while (now < season.end - TimeSpan::FromSeconds(7200)) {
        const Someone& who = players[size_t(random.Range(0, 60))];
        // Asked for before flying, as the number of flights drawn may be 0 and would then leave
        // him without a record.
        if (RecordOf(who, season.id).id.empty()) OfSeason(who, "StartLeagueSeason", season.id);
        for (int flown = random.Range(0, 4); flown > 0; --flown) Fly(who, random.Value() < 0.5f);
        now = now.AddSeconds(random.Range(600, 14400));
    }
    for (const Someone& who : players) // the last hour is a good time to begin
        if (RecordOf(who, season.id).id.empty()) OfSeason(who, "StartLeagueSeason", season.id);

    // The first moment at which the season can be closed, for it still runs only while the clock
    // is before its end.
    now = season.end;
    // The order of the 50 ids serves as the key of a company: whoever reads the same table lands
    // in the same entry, which holds the places given so far. Were one row to move between two
    // readers, another key would appear and the count at the end would be wrong.
    std::map<std::vector<int64_t>, std::set<int>> placesOfCompany;
    int placed = 0;
    for (const Someone& who : players) {
        const Leaderboard table = TableOf(who, season.id);
        ASSERT_EQ(table.entries.size(), 50u);
        std::vector<int64_t> order;
        for (const LeaderboardEntry& entry : table.entries) {
            // The entries before this one number order.size(), so places must run 1, 2, 3 without
            // a gap, even where scores are equal.
            EXPECT_EQ(entry.place, int(order.size()) + 1);
            EXPECT_TRUE(order.empty() || entry.score <= table.entries[order.size() - 1].score);
            // His own row in the table must be the very row that he gets as myPlayerEntry.
            EXPECT_TRUE(entry.player.playFabPlayerId != who.id || entry == table.myPlayerEntry);
            order.push_back(entry.player.playerId);
        }
        EXPECT_EQ(std::set(order.begin(), order.end()).size(), 50u) << "somebody stands there twice";
        // The clock moves on by up to a day for each player, so the later ones read a table that
        // others closed long before.
        now = now.AddSeconds(random.Range(0, 86400)); // one closes it today, another in weeks
        OfSeason(who, "EndLeagueSeason", season.id);
        const PUD_LeaguesSeason record = RecordOf(who, season.id);
        // Taken before the check for a place, so that somebody with too few matches still counts
        // his company.
        auto& places = placesOfCompany[order];
        if (!record.finalLeaderboardPlace) continue; // too few matches
        ++placed;
        EXPECT_EQ(record.finalLeaderboardPlace, table.myPlayerEntry.place);
        EXPECT_TRUE(places.insert(record.finalLeaderboardPlace).second) << "two have one place";
        // The record and the board add up the same gains separately, so this finds a match that
        // reached only one of them.
        EXPECT_EQ(record.score, table.myPlayerEntry.score);
    }
    EXPECT_EQ(placesOfCompany.size(), 2u) << "fifty are one company, ten begin the next";
    // Without this the test would pass even if nobody got a place and the checks above were all
    // skipped.
    EXPECT_GT(placed, 20);
}

TEST_F(LeagueSeasons, PeopleOfAHostMeetInTheTableOfAnEvent) {
    now = DateTime(2027, 4, 2, 12, 0, 0, 0, DateTime::Kind::Utc); // duels, for which dogfights count
    const std::string event = backend.content().calendar().At("event", now)->id;
    auto tableOf = [&](const Someone& i_Who) {
        return FromJson<Leaderboard>(
            Ask(i_Who, "MilestoneEvents.getLeaderboard", Json::Object({{"eventId", event}}))["leaderboard"]);
    };
    const Someone me = Login("me"), friend_ = Login("friend");
    // Six, three and one victories give the three people different scores, so the order expected
    // below leaves no ties.
    for (int i = 0; i < 6; ++i) Fly(friend_, true); // his game has not asked for events yet: it counts all the same
    for (int i = 0; i < 3; ++i) Fly(me, true);
    now = now.AddSeconds(3 * 86400);
    const Someone late = Login("late"); // in the last days
    Fly(late, true);
    // Starts at the largest number, so the first comparison holds for whatever score the friend
    // has; then each must have less than the one before him.
    int32_t before = INT32_MAX;
    for (const Someone& who : {friend_, me, late}) {
        // Both tables are read at the same moment, so a difference can only come from who is
        // asking.
        const Leaderboard table = tableOf(who), same = tableOf(me);
        ASSERT_EQ(table.entries.size(), 50u);
        EXPECT_EQ(table.entries, same.entries) << "all read one table";
        EXPECT_EQ(std::count(same.entries.begin(), same.entries.end(), table.myPlayerEntry), 1);
        EXPECT_GT(table.myPlayerEntry.score, 0);
        EXPECT_LT(table.myPlayerEntry.score, before);
        before = table.myPlayerEntry.score;
    }
}

TEST_F(LeagueSeasons, PeopleSeeEachOtherAsTheyAre) {
    const Someone me = Login("me"), friend_ = Login("friend");
    // Renamed after the login, so the rows below must show the new name and not the one his
    // account began with.
    Send(friend_, "UpdateUserTitleDisplayName", Json::Object({{"DisplayName", "Wolf77"}}));
    for (int i = 0; i < 3; ++i) Fly(friend_, true);
    Fly(me, true);
    for (const char* function : {"GetRankLeaderboard", "AircraftMastery.getAircraftMasteryLeaderboard"}) {
        // One request serves both functions: each finds in it the field it needs, the aircraft or
        // the range of places.
        const Json request =
            Json::Object({{"aircraftId", "fumk2"}, {"placeRange", Json::Object({{"from", 1}, {"to", 100}})}});
        const Json answer = Ask(me, function, request);
        // The two functions spell the key of their table differently.
        const Json& table = answer.Has("Leaderboard") ? answer["Leaderboard"] : answer["leaderboard"];
        const auto mine = FromJson<LeaderboardEntry>(table["myPlayerEntry"]);
        EXPECT_EQ(mine.score, 10) << function;
        // The friend has 30 trophies against 10, so there is at least one ahead.
        EXPECT_GT(mine.place, 1);
        const Json his = Ask(friend_, function, request);
        const auto other = FromJson<LeaderboardEntry>(
            (his.Has("Leaderboard") ? his["Leaderboard"] : his["leaderboard"])["myPlayerEntry"]);
        EXPECT_EQ(other.player.playerName, "Wolf77");
        EXPECT_EQ(other.player.trophies, 30);
        EXPECT_LT(other.place, mine.place);
    }
    const Json unknown = Ask(me, "AircraftMastery.getAircraftMasteryLeaderboard", Json::Object({{"aircraftId", ""}}));
    EXPECT_EQ(unknown["leaderboard"]["entries"].size(), 0u);

    now = now.AddSeconds(2 * 86400); // Friday: an event runs
    const std::string event = backend.content().calendar().At("event", now)->id;
    const Json answer = Ask(me, "MilestoneEvents.getLeaderboard", Json::Object({{"eventId", event}}));
    EXPECT_EQ(answer["leaderboard"]["entries"].size(), 50u);
    EXPECT_TRUE(Ask(me, "MilestoneEvents.getLeaderboard", Json::Object({{"eventId", "war_9"}})).Has("refused"));
}

} // namespace backend
