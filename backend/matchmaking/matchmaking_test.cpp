// Players who look for each other, on a clock by hand.
#include "backend/matchmaking/matchmaking.h"
#include "backend/content/content.h"
#include "backend/hosting/host_commands.h"
#include "engine/random/random.h"
#include "engine/web/web_server.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

class MatchmakingTest : public testing::Test {
protected:
    MatchmakingTest() { matchmaking.Step(now); }
    std::string Look(const std::string& i_Player, int i_Tier = 0, const char* i_Mode = "gm_dogfight") {
        game::MmHuman human{.playerId = i_Player, .tier = i_Tier, .unlockedTier = i_Tier};
        human.segments.gameModeId = i_Mode;
        human.matchingUnlockedTierMin = i_Tier - 1;
        human.matchingUnlockedTierMax = i_Tier + 1;
        return tickets[i_Player] = matchmaking.Start(human, true);
    }
    std::string LookTogether() { // the host and the guest of a lobby
        std::vector<game::MmHuman> both(2);
        both[0].playerId = "host";
        both[1].playerId = "guest";
        for (game::MmHuman& player : both) {
            player.segments.gameModeId = "gm_dogfight";
            player.playerData.additionalData.lobbyId = "lobby";
        }
        return matchmaking.StartTogether(both, true, {});
    }
    std::string StatusOf(const std::string& i_Ticket, const std::string& i_Player) {
        return matchmaking.Describe(i_Ticket, i_Player)["Status"].AsText();
    }
    void Wait(double i_Seconds) {
        for (double end = now + i_Seconds; now < end; now += 0.5) {
            matchmaking.Step(now);
            for (const auto& [player, ticket] : tickets) StatusOf(ticket, player);
        }
        matchmaking.Step(now);
    }
    void AddServer(const std::string& i_Name) {
        matchmaking.ServerIsReady({i_Name, 42640}, [this, i_Name](const Json& i_Session) {
            if (i_Session.Has("id")) brought.emplace_back(i_Name, i_Session);
        });
    }
    double now = 100;
    std::map<std::string, std::string> tickets; // of those who ask for theirs, by player
    Content content{"content/documents"};
    Matchmaking matchmaking{content};
    std::vector<std::pair<std::string, Json>> brought; // matches, by server
};

TEST_F(MatchmakingTest, TwoWhoLookMeetAfterAWhile) {
    matchmaking.address = "10.0.0.1";
    const std::string a = Look("A", 2), b = Look("B", 1), c = Look("C", 0, "gm_koth"), d = Look("D", 9);
    Wait(Matchmaking::c_Patience - 1);
    EXPECT_EQ(StatusOf(a, "A"), "SEARCHING");
    EXPECT_EQ(StatusOf(a, "B"), "") << "somebody else's search";
    Wait(2);
    EXPECT_EQ(StatusOf(a, "A"), "PLACING") << "no server is ready";
    EXPECT_EQ(matchmaking.Stop(a, "A"), Matchmaking::Outcome::TooLate);

    AddServer("0");
    Wait(0);
    ASSERT_EQ(brought.size(), 1u);
    const Json session = brought[0].second;
    const auto data = game::AwsMatchmakerData::Build(session["matchmakerData"].AsText());
    EXPECT_EQ(data.AllPlayerCount(), 2) << "not those of another mode or far above";
    EXPECT_EQ(data.teams[0].players.size(), 1u);
    EXPECT_EQ(data.GetSegments()->gameModeId, "gm_dogfight");
    EXPECT_EQ(StatusOf(a, "A"), "PLACING");

    matchmaking.MatchIsActive(session["id"].AsText());
    Wait(0);
    const Json found = matchmaking.Describe(b, "B");
    EXPECT_EQ(found["Status"].AsText(), "COMPLETED");
    const Json info = found["GameSessionConnectionInfo"], own = info["MatchedPlayerSessions"];
    EXPECT_EQ(info["IpAddress"].AsText(), "10.0.0.1");
    ASSERT_EQ(own.size(), 1u) << "what proves who the others are is theirs";
    bool bExpected = false;
    for (const Json& expected : session["playerSessions"].elements())
        bExpected |= expected["playerId"].AsText() == "B" && expected["id"] == own[0]["PlayerSessionId"];
    EXPECT_TRUE(bExpected);
}

// All have unlocked everything, and some fly their first aircraft again: against the last ones they would have no chance.
TEST_F(MatchmakingTest, WhoFliesSmallAircraftMeetsNoneOfTheLargest) {
    AddServer("0");
    AddServer("1");
    for (const auto& [player, tier] : {std::pair("small", 0), {"large", 4}, {"larger", 1}, {"middle", 2}}) {
        game::MmHuman human{.playerId = player, .tier = tier, .unlockedTier = 4};
        human.segments.gameModeId = "gm_totaldefense";
        human.matchingUnlockedTierMin = 3;
        human.matchingUnlockedTierMax = 5;
        tickets[player] = matchmaking.Start(human, false);
    }
    Wait(Matchmaking::c_Patience + 1);
    ASSERT_FALSE(brought.empty());
    const auto data = game::AwsMatchmakerData::Build(brought[0].second["matchmakerData"].AsText());
    ASSERT_EQ(data.AllPlayerCount(), 2);
    EXPECT_EQ(data.teams[0].players[0].playerId + " " + data.teams[0].players[1].playerId, "larger small");
}

TEST_F(MatchmakingTest, FullTeamsBeginAtOnceAndAreHalvedByTier) {
    AddServer("0");
    for (int i = 0; i < 11; ++i) Look("P" + std::to_string(i), i < 4 ? 1 : 0);
    Wait(0);
    ASSERT_EQ(brought.size(), 1u);
    const auto data = game::AwsMatchmakerData::Build(brought[0].second["matchmakerData"].AsText());
    EXPECT_EQ(data.AllPlayerCount(), 10);
    for (const game::AwsTeam& team : data.teams) {
        EXPECT_EQ(team.players.size(), 5u);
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
    matchmaking.ServerIsGone("1");
    StatusOf(a, "A");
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
    auto begin = [this] { // all matches that have a server by now
        Wait(0);
        for (const auto& [server, session] : brought) matchmaking.MatchIsActive(session["id"].AsText());
        Wait(0);
        return int(brought.size());
    };
    matchmaking.asker = "10.0.0.9";
    for (int i = 0; i < 8; ++i) Look("rogue " + std::to_string(i), 10 * i); // too far apart to meet
    Wait(Matchmaking::c_Patience);
    for (int i = 0; i < 8; ++i) AddServer(std::to_string(i));
    EXPECT_EQ(begin(), Matchmaking::c_MostMissing);

    matchmaking.asker = "10.0.0.1";
    Look("honest", 90);
    Wait(Matchmaking::c_Patience);
    EXPECT_EQ(begin(), Matchmaking::c_MostMissing + 1);
    matchmaking.HasCome("honest");
    tickets.clear();
    const std::string next = Look("honest", 90);
    matchmaking.asker = "10.0.0.9";
    const std::string again = Look("rogue 0", 0);
    Wait(Matchmaking::c_Patience + 1);
    EXPECT_NE(StatusOf(next, "honest"), "SEARCHING");
    EXPECT_EQ(StatusOf(again, "rogue 0"), "SEARCHING");
    Wait(Matchmaking::c_Missed);
    EXPECT_NE(StatusOf(again, "rogue 0"), "SEARCHING");
}

TEST_F(MatchmakingTest, WhoTwiceDoesNotComeIsNamedOnce) {
    auto miss = [this](const std::string& i_Player, bool i_bCome) {
        Look(i_Player);
        Wait(Matchmaking::c_Patience);
        AddServer(std::to_string(brought.size()));
        Wait(0);
        matchmaking.MatchIsActive(brought.back().second["id"].AsText());
        if (i_bCome) matchmaking.HasCome(i_Player);
        Wait(Matchmaking::c_Missed + 2);
        tickets.clear();
        return matchmaking.TakeAbsent().size();
    };
    EXPECT_EQ(miss("sleeper", false), 0u);
    EXPECT_EQ(miss("sleeper", true), 0u);
    EXPECT_EQ(miss("sleeper", false), 0u) << "he came in between";
    EXPECT_EQ(miss("sleeper", false), 1u);
    EXPECT_EQ(miss("sleeper", false), 0u) << "it counts anew";
}

// Three machines lead matches for a host in the middle of Europe.
class PlacesTest : public MatchmakingTest {
protected:
    struct Machine {
        const char *name, *address;
        game::GeoMapCoord where;
        std::vector<std::string> servers;
    };
    PlacesTest() {
        matchmaking.Hear({.name = Places::c_Home, .where = {50, 8}});
        Speak();
    }
    void Speak() {
        for (const Machine& machine : machines)
            matchmaking.Hear({.name = machine.name,
                              .addresses = {machine.address},
                              .where = machine.where,
                              .most = 2,
                              .servers = machine.servers});
    }
    void StartServer(int i_Machine) {
        Machine& machine = machines[size_t(i_Machine)];
        const std::string name = machine.name + std::to_string(++started);
        machine.servers.push_back(name);
        Speak();
        Offer({name, 42640, machine.name});
    }
    void Offer(const Matchmaking::Server& i_Server) {
        matchmaking.ServerIsReady(i_Server, [this, i_Server](const Json& i_Session) {
            if (i_Session.Has("id"))
                places.push_back(i_Server.place);
            else
                asksAgain.push_back(i_Server);
        });
    }
    void Look(const char* i_Player, Latencies i_Latencies) {
        game::MmHuman human{.playerId = i_Player};
        human.segments.gameModeId = "gm_dogfight";
        tickets[i_Player] = matchmaking.Start(human, true, std::move(i_Latencies));
    }
    void Pass(double i_Seconds) {
        for (double end = now + i_Seconds; now < end;) {
            Speak();
            for (const auto& server : std::exchange(asksAgain, {})) Offer(server);
            Wait(0.5);
        }
    }
    // Until a server was given a match, or the players have given up.
    std::string Place() {
        const size_t before = places.size();
        for (int i = 0; i < 40 && places.size() == before; ++i) Pass(0.5);
        tickets.clear();
        return places.size() > before ? places.back() : "";
    }
    std::vector<Machine> machines = {
        {"west", "10.0.0.1", {48, 2}, {}}, {"near", "10.0.0.2", {50, 9}, {}}, {"east", "10.0.0.3", {52, 21}, {}}};
    std::vector<std::string> places; // of the matches, in order
    std::vector<Matchmaking::Server> asksAgain;
    int started = 0;
};

TEST_F(PlacesTest, AMatchGoesWhereItsSlowestPlayerIsAnsweredFastest) {
    const struct {
        Latencies first, second;
        const char* place;
    } cases[] = {{{{"west", 10}, {"near", 30}, {"east", 60}}, {{"west", 70}, {"near", 40}, {"east", 10}}, "near"},
                 {{{"west", 10}, {"near", 30}}, {{"west", 20}, {"near", 90}}, "west"},
                 {{{"west", 10}, {"east", 90}}, {{"east", 95}}, "east"}, // one may not reach the others at all
                 {{}, {}, "near"}};                                      // nobody has measured: the host's neighbour
    for (const auto& c : cases) {
        for (int machine = 0; machine < 3; ++machine) {
            machines[size_t(machine)].servers.clear();
            StartServer(machine);
        }
        Look("A", c.first);
        Look("B", c.second);
        EXPECT_EQ(Place(), c.place);
    }
}

TEST_F(PlacesTest, OneWhoLiesSendsNobodyToTheFarEnd) {
    const Latencies honest = {{"west", 20}, {"near", 60}, {"east", 250}};
    const Latencies lies[] = {{{"west", 1000000}, {"near", 1000000}, {"east", 1}}, {{"east", -1000000}}};
    for (const Latencies& lie : lies) {
        for (int machine : {0, 1, 2}) StartServer(machine);
        for (const char* player : {"A", "B", "C"}) Look(player, honest);
        Look("liar", lie);
        EXPECT_EQ(Place(), "west");
        for (Machine& machine : machines) machine.servers.clear();
    }
}

TEST(Places, AMatchGoesOnlyWhereAllItsPlayersGet) {
    Places places;
    places.Hear({.name = Places::c_Home, .addresses = {"10.0.0.1"}, .where = {50, 8}, .most = 2}, 0);
    places.Hear({.name = "long", .addresses = {"2001:db8::2"}, .where = {50, 9}, .most = 2}, 0);
    const Traveller a{"10.1.1.1", {}}, b{"2001:db8:b::", {}}, both{"2001:db8:c::", {{Places::c_Home, 20}}},
        neighbour{"127.0.0.1", {}};
    auto names = [&](const std::vector<Traveller>& i_Players) {
        std::string all;
        for (const Place* place : places.BestFor(i_Players)) all += place->name + " ";
        return all;
    };
    EXPECT_FALSE(places.CanMeet({a, b}));
    EXPECT_EQ(names({a, both}), "host ") << "he has measured it, so he gets there";
    EXPECT_EQ(names({b, neighbour}), "long ");
    places.Hear({.name = "two", .addresses = {"10.0.0.3", "2001:db8::3"}, .where = {50, 10}, .most = 2}, 0);
    EXPECT_EQ(names({a, b}), "two ");
    EXPECT_EQ(places.Find("two")->AddressFor(b.address), "2001:db8::3");
    EXPECT_EQ(names({}), "host long two ");
}

TEST_F(PlacesTest, PlayersAreToldWhereTheHostStands) {
    const Json own = Json::Object({{"locations", Json::Array({Json::Object({{"id", Places::c_Home}})})}});
    const Json told = matchmaking.places.Document(own)["locations"];
    ASSERT_EQ(told.size(), 4u);
    EXPECT_EQ(told[0]["coords"]["lat"].AsInt(), 50);
    EXPECT_EQ(told[1]["coords"]["lng"].AsInt(), 2);
}

TEST_F(PlacesTest, OneThatIsFullOrGoneIsPassedOver) {
    const Latencies atWest = {{"west", 10}, {"near", 20}, {"east", 90}};
    for (int machine : {0, 1, 2}) StartServer(machine);
    Look("A", atWest);
    EXPECT_EQ(Place(), "west");
    Look("B", atWest);
    Pass(Matchmaking::c_Patience + 1);
    StartServer(0); // the next one there is on its way, and worth a moment
    EXPECT_EQ(Place(), "west");
    Look("C", atWest);
    EXPECT_EQ(Place(), "near") << "west is full";

    StartServer(1);
    machines.erase(machines.begin() + 1); // without a word
    Look("D", atWest);
    EXPECT_EQ(Place(), "east");
    EXPECT_FALSE(matchmaking.places.Find("near"));
    EXPECT_EQ(matchmaking.sessions().size(), 3u) << "its match is over, too";
}

TEST_F(PlacesTest, PlayersGoToTheMachineOfTheirMatch) {
    matchmaking.address = "10.0.0.9";
    StartServer(2);
    Look("A", {{"east", 10}});
    const std::string ticket = tickets["A"];
    ASSERT_EQ(Place(), "east");
    matchmaking.MatchIsActive(matchmaking.sessions()[0].id);
    EXPECT_EQ(matchmaking.Describe(ticket, "A")["GameSessionConnectionInfo"]["IpAddress"].AsText(), "10.0.0.3");
    const Json answer = HostCommands::Run(matchmaking, "DescribeGameSessions", {"east", "ACTIVE"});
    ASSERT_EQ(answer["GameSessions"].size(), 1u);
    EXPECT_EQ(answer["GameSessions"][0]["Players"].AsInt(), 1);
    EXPECT_EQ(HostCommands::Run(matchmaking, "DescribeGameSessions", {"west"})["GameSessions"].size(), 0u);
    EXPECT_TRUE(HostCommands::Run(matchmaking, "StopMatchmaking", {}).IsNull()) << "whose?";
}

// Whoever looks, in whatever order: no pair is split, and no team is too large.
TEST_F(MatchmakingTest, WhoCameTogetherFliesTogether) {
    constexpr int c_Most = 5;
    matchmaking.asker = WebServer::c_Home; // whoever does not come from there keeps no server
    Random random(26);
    int number = 0;
    auto make = [&number](const std::string& i_Lobby) {
        game::MmHuman human{.playerId = "P" + std::to_string(number++)};
        human.segments.gameModeId = "gm_dogfight";
        human.playerData.additionalData.lobbyId = i_Lobby;
        return human;
    };
    for (int round = 0; round < 40; ++round) {
        const bool bPvp = round % 4 != 0;
        for (int i = random.Range(1, 12); i > 0; --i) {
            const std::string lobby = random.Range(0, 2) ? "L" + std::to_string(number) : "";
            std::vector<game::MmHuman> players = {make(lobby)};
            if (!lobby.empty()) players.push_back(make(lobby));
            const std::string ticket = matchmaking.StartTogether(players, bPvp, {});
            for (const game::MmHuman& player : players) tickets[player.playerId] = ticket;
        }
        AddServer(std::to_string(round));
        Wait(1);
    }
    ASSERT_GT(brought.size(), 5u);
    for (const auto& match : brought) {
        std::map<std::string, std::map<std::string, int>> lobbies; // by lobby and team
        for (const game::AwsTeam& team :
             game::AwsMatchmakerData::Build(match.second["matchmakerData"].AsText()).teams) {
            EXPECT_LE(int(team.players.size()), c_Most);
            for (const game::MmHuman& player : team.players)
                ++lobbies[player.playerData.additionalData.lobbyId][team.name];
        }
        lobbies.erase("");
        for (const auto& [lobby, teams] : lobbies) {
            EXPECT_EQ(teams.size(), 1u) << lobby;
            EXPECT_EQ(teams.begin()->second, 2) << lobby;
        }
    }
}

TEST_F(MatchmakingTest, EachOfTwoMayStopTheSearchOfBoth) {
    std::string ticket = LookTogether();
    EXPECT_EQ(matchmaking.TicketOfLobby("lobby", "guest"), ticket) << "so he hears that it has begun";
    EXPECT_EQ(matchmaking.Stop(ticket, "guest"), Matchmaking::Outcome::Done);
    EXPECT_EQ(StatusOf(ticket, "host"), "CANCELLED");
    EXPECT_EQ(matchmaking.TicketOfLobby("lobby", "host"), "") << "nobody is sent back into it";

    ticket = LookTogether();
    for (int i = 0; i < 25; ++i) { // the guest's game was ended
        matchmaking.Step(now += 1);
        StatusOf(ticket, "host");
    }
    EXPECT_EQ(StatusOf(ticket, "host"), "CANCELLED");

    ticket = LookTogether();
    AddServer("0");
    for (int i = 0; i < 9; ++i) {
        matchmaking.Step(now += 1);
        StatusOf(ticket, "host");
        StatusOf(ticket, "guest");
    }
    ASSERT_EQ(brought.size(), 1u);
    matchmaking.MatchIsActive(brought[0].second["id"].AsText());
    EXPECT_EQ(StatusOf(ticket, "host"), "COMPLETED");
    EXPECT_EQ(matchmaking.TicketOfLobby("lobby", "host"), "") << "he is on his way";
    EXPECT_EQ(matchmaking.TicketOfLobby("lobby", "guest"), ticket);
}

TEST_F(MatchmakingTest, TwoWhoCameTogetherHearWhenNoServerIsFree) {
    const std::string ticket = tickets["host"] = tickets["guest"] = LookTogether();
    Wait(Matchmaking::c_Patience + 2);
    EXPECT_EQ(StatusOf(ticket, "guest"), "PLACING");
    Wait(Matchmaking::c_LongestPlacing);
    EXPECT_EQ(StatusOf(ticket, "host"), "TIMED_OUT");
    EXPECT_EQ(StatusOf(ticket, "guest"), "TIMED_OUT");
    EXPECT_EQ(matchmaking.TicketOfLobby("lobby", "guest"), "") << "nobody is sent back into it";
    AddServer("0");
    Wait(2);
    EXPECT_TRUE(brought.empty());
}

TEST_F(MatchmakingTest, ASearchEndsWhenNobodyCaresAnyMore) {
    const std::string left = Look("A");
    tickets.erase("A");
    const std::string stopped = Look("B"), old = Look("C"), fresh = Look("C");
    EXPECT_EQ(matchmaking.Stop(stopped, "B"), Matchmaking::Outcome::Done);
    EXPECT_EQ(StatusOf(stopped, "B"), "");
    EXPECT_EQ(StatusOf(old, "C"), "") << "one search for each player";
    EXPECT_EQ(StatusOf(fresh, "C"), "SEARCHING");
    AddServer("0");
    Wait(Matchmaking::c_Patience + 1);
    ASSERT_EQ(brought.size(), 1u);
    EXPECT_EQ(game::AwsMatchmakerData::Build(brought[0].second["matchmakerData"].AsText()).AllPlayerCount(), 1)
        << "nobody waits for one who may have gone";
    Wait(Matchmaking::c_Forgetting);
    EXPECT_EQ(StatusOf(left, "A"), "");
    EXPECT_NE(StatusOf(fresh, "C"), "");
}

} // namespace
} // namespace backend
