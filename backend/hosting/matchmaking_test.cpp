// Players who look for each other, on a clock by hand.
#include "backend/hosting/matchmaking.h"
#include "backend/content/content.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Runs the matchmaking on a clock set by hand and checks who is put together, which server gets
// the match and when a search ends. Look begins a search and keeps its ticket, Wait moves the
// clock and asks after the kept tickets as waiting players would, and AddServer offers a server
// whose callback notes the match it was given. Asking matters: a player whose ticket is taken out
// of the map falls silent and counts as gone after a while.
class MatchmakingTest : public testing::Test {
protected:
    // Sets the clock before the first search, so that no search is timed from an earlier moment
    // than 100.
    MatchmakingTest() { matchmaking.Step(now); }
    std::string Look(const std::string& i_Player, int i_Tier = 0, const char* i_Mode = "gm_dogfight") {
        game::MmHuman human{.playerId = i_Player, .tier = i_Tier, .unlockedTier = i_Tier};
        human.segments.gameModeId = i_Mode;
        // Only neighbouring tiers fit: tier 2 accepts 1 to 3, so it can meet tier 1 but not tier
        // 9.
        human.matchingUnlockedTierMin = i_Tier - 1;
        human.matchingUnlockedTierMax = i_Tier + 1;
        // A second search by the same player replaces his ticket here, so Wait asks only after the
        // newer one.
        return tickets[i_Player] = matchmaking.Start(human, true);
    }
    std::string StatusOf(const std::string& i_Ticket, const std::string& i_Player) {
        // Comes out empty when the ticket has ended or belongs to another player; the tests rely
        // on that.
        return matchmaking.Describe(i_Ticket, i_Player)["Status"].AsText();
    }
    void Wait(double i_Seconds) {
        // From 100, Wait(2) steps at 100, 100.5, 101 and 101.5, and once more at 102. Wait(0)
        // skips the loop: one step without moving the clock or asking for anybody.
        for (double end = now + i_Seconds; now < end; now += 0.5) {
            matchmaking.Step(now);
            for (const auto& [player, ticket] : tickets) StatusOf(ticket, player);
        }
        matchmaking.Step(now);
    }
    void AddServer(const std::string& i_Name) {
        matchmaking.ServerIsReady({i_Name, 42640}, [this, i_Name](const Json& i_Session) {
            // A session without an id brings no match and is not counted.
            if (i_Session.Has("id")) brought.emplace_back(i_Name, i_Session);
        });
    }
    double now = 100;
    std::map<std::string, std::string> tickets; // of those who ask for theirs, by player
    // Stands before matchmaking because members are built in this order and that one is built from
    // it.
    Content content{"content/documents"};
    Matchmaking matchmaking{content};
    std::vector<std::pair<std::string, Json>> brought; // matches, by server
};

TEST_F(MatchmakingTest, TwoWhoLookMeetAfterAWhile) {
    matchmaking.address = "10.0.0.1";
    // A accepts tiers 1 to 3 and B 0 to 2, so they fit each other; C wants another mode and D is
    // out of reach.
    const std::string a = Look("A", 2), b = Look("B", 1), c = Look("C", 0, "gm_koth"), d = Look("D", 9);
    Wait(Matchmaking::c_Patience - 1);
    EXPECT_EQ(StatusOf(a, "A"), "SEARCHING");
    EXPECT_EQ(StatusOf(a, "B"), "") << "somebody else's search";
    Wait(2);
    EXPECT_EQ(StatusOf(a, "A"), "PLACING") << "no server is ready";
    // Once the match is made the other player counts on him, so the search can no longer be called
    // off.
    EXPECT_EQ(matchmaking.Stop(a, "A"), Matchmaking::Outcome::TooLate);

    AddServer("0");
    Wait(0);
    ASSERT_EQ(brought.size(), 1u);
    const Json session = brought[0].second;
    const auto data = game::AwsMatchmakerData::Build(session["matchmakerData"].AsText());
    EXPECT_EQ(data.AllPlayerCount(), 2) << "not those of another mode or far above";
    EXPECT_EQ(data.teams[0].players.size(), 1u);
    EXPECT_EQ(data.GetSegments()->gameModeId, "gm_dogfight");
    // The server has the match but has not reported it active, so the players are not sent there
    // yet.
    EXPECT_EQ(StatusOf(a, "A"), "PLACING");

    matchmaking.MatchIsActive(session["id"].AsText());
    Wait(0);
    const Json found = matchmaking.Describe(b, "B");
    EXPECT_EQ(found["Status"].AsText(), "COMPLETED");
    const Json info = found["GameSessionConnectionInfo"], own = info["MatchedPlayerSessions"];
    EXPECT_EQ(info["IpAddress"].AsText(), "10.0.0.1");
    ASSERT_EQ(own.size(), 1u) << "what proves who the others are is theirs";
    bool bExpected = false;
    // The id that B is told must be the one the server expects for B, or the server could not
    // match him to his place.
    for (const Json& expected : session["playerSessions"].elements())
        bExpected |= expected["playerId"].AsText() == "B" && expected["id"] == own[0]["PlayerSessionId"];
    EXPECT_TRUE(bExpected);
}

TEST_F(MatchmakingTest, FullTeamsBeginAtOnceAndAreHalvedByTier) {
    AddServer("0");
    // Four players of tier 1 and seven of tier 0 for ten places: the match starts without the
    // usual patience, and one player is left over.
    for (int i = 0; i < 11; ++i) Look("P" + std::to_string(i), i < 4 ? 1 : 0);
    Wait(0);
    ASSERT_EQ(brought.size(), 1u);
    const auto data = game::AwsMatchmakerData::Build(brought[0].second["matchmakerData"].AsText());
    EXPECT_EQ(data.AllPlayerCount(), 10);
    for (const game::AwsTeam& team : data.teams) {
        EXPECT_EQ(team.players.size(), 5u);
        // The four of tier 1 are split two and two, which also shows that none of them was the one
        // left out.
        EXPECT_EQ(std::count_if(team.players.begin(), team.players.end(), [](const auto& p) { return p.tier == 1; }),
                  2);
    }
}

TEST_F(MatchmakingTest, AServerThatFailsIsReplaced) {
    const std::string a = Look("A");
    AddServer("0");
    Wait(Matchmaking::c_Patience + 1);
    ASSERT_EQ(brought.size(), 1u);
    AddServer("1");
    AddServer("2");
    // Server 1 drops out while it is idle, so the replacement has to be server 2.
    matchmaking.ServerIsGone("1");
    StatusOf(a, "A");
    // Server 0 took the match but never reported it active; when its time is up the match goes to
    // another.
    Wait(Matchmaking::c_ServerTime + 1);
    ASSERT_EQ(brought.size(), 2u);
    EXPECT_EQ(brought[1].first, "2");
    EXPECT_NE(brought[1].second["id"], brought[0].second["id"]) << "should the first one wake up, nobody comes";
}

TEST_F(MatchmakingTest, AMatchThatNobodyWaitsForTakesNoServer) {
    Look("A");
    Wait(Matchmaking::c_Patience + 1); // a match, but no server for it
    tickets.clear();                   // he plays at home
    Wait(Matchmaking::c_Silence + 1);
    AddServer("0");
    Wait(1);
    EXPECT_TRUE(brought.empty());
}

TEST_F(MatchmakingTest, WhoNeverComesKeepsNoServerFromOthers) {
    // The count is a running total, and matches from earlier calls are reported active again. That
    // is why the later expectation is the limit plus one.
    auto begin = [this] { // all matches that have a server by now
        Wait(0);
        for (const auto& [server, session] : brought) matchmaking.MatchIsActive(session["id"].AsText());
        Wait(0);
        return int(brought.size());
    };
    matchmaking.asker = "10.0.0.9";
    // Tiers 0, 10, 20 and so on up to 70 make eight matches of one player each, all asked for from
    // one address.
    for (int i = 0; i < 8; ++i) Look("rogue " + std::to_string(i), 10 * i); // too far apart to meet
    Wait(Matchmaking::c_Patience);
    for (int i = 0; i < 8; ++i) AddServer(std::to_string(i));
    // There is a server for each of the eight, so it is the limit for one address that holds the
    // rest back.
    EXPECT_EQ(begin(), Matchmaking::c_MostMissing);

    matchmaking.asker = "10.0.0.1";
    // Another address has its own count, so the missing players of the first one do not hold him
    // up.
    Look("honest", 90);
    Wait(Matchmaking::c_Patience);
    EXPECT_EQ(begin(), Matchmaking::c_MostMissing + 1);
    // Whoever has arrived no longer counts as missing, so his next search is served after the
    // usual patience.
    matchmaking.HasCome("honest");
    tickets.clear();
    const std::string next = Look("honest", 90);
    matchmaking.asker = "10.0.0.9";
    const std::string again = Look("rogue 0", 0);
    Wait(Matchmaking::c_Patience + 1);
    EXPECT_NE(StatusOf(next, "honest"), "SEARCHING");
    EXPECT_EQ(StatusOf(again, "rogue 0"), "SEARCHING");
    // Missed matches are held against an address only for a time; after that the same search goes
    // on.
    Wait(Matchmaking::c_Missed);
    EXPECT_NE(StatusOf(again, "rogue 0"), "SEARCHING");
}

TEST_F(MatchmakingTest, ASearchEndsWhenNobodyCaresAnyMore) {
    const std::string left = Look("A");
    // From here on nobody asks for A, though his search has not been stopped.
    tickets.erase("A");
    const std::string stopped = Look("B"), old = Look("C"), fresh = Look("C");
    EXPECT_EQ(matchmaking.Stop(stopped, "B"), Matchmaking::Outcome::Done);
    EXPECT_EQ(StatusOf(stopped, "B"), "");
    EXPECT_EQ(StatusOf(old, "C"), "") << "one search for each player";
    EXPECT_EQ(StatusOf(fresh, "C"), "SEARCHING");
    AddServer("0");
    Wait(Matchmaking::c_Patience + 1);
    ASSERT_EQ(brought.size(), 1u);
    // A and C share mode and tier and would have met, but A has been silent too long.
    EXPECT_EQ(game::AwsMatchmakerData::Build(brought[0].second["matchmakerData"].AsText()).AllPlayerCount(), 1)
        << "nobody waits for one who may have gone";
    Wait(Matchmaking::c_Forgetting);
    EXPECT_EQ(StatusOf(left, "A"), "");
    EXPECT_NE(StatusOf(fresh, "C"), "");
}

} // namespace
} // namespace backend
