// Matches through the backend's functions: who takes part, what is taken, what waits to be paid.
#include "backend/embedded_backend.h"
#include "backend/matchmaking/matchmaking.h"
#include "backend/player/battles.h"
#include "game/records/cloudscript_response.h"
#include "game/records/match_results.h"
#include "game/results/match/matchmaking_players.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

namespace backend {
namespace {

// Plays matches against a backend that runs in this process, with a database in memory and a clock
// that moves only when a test moves it. A test begins a match, lets time pass, reports results and
// then collects, and checks the JSON that comes back at each step. Every request carries the
// ticket of the last login, so one test can act in turn as a player, a second player and a match
// server. Collecting empties what waits to be paid, so the order of reports and collections
// decides what a later check sees.
class BattleFunctions : public testing::Test {
protected:
    BattleFunctions() : backend(":memory:", "content/documents") {
        backend.SetServerSecret("secret");
        backend.SetClock([this] { return now; });
        playerId = Login("device");
    }
    // Replaces the ticket but not playerId, which the constructor alone sets: after Login("other")
    // it still names the player of "device". Logging in again with a known id leads back to the
    // same account, so tests switch freely between people.
    std::string Login(const char* i_CustomId) { // who asks from now on
        const Json login = Send("LoginWithCustomID", Json::Object({{"CustomId", i_CustomId}, {"CreateAccount", true}}));
        ticket = login["SessionTicket"].AsText();
        Ask("InitPlayer");
        return login["PlayFabId"].AsText();
    }
    // The callback writes into a local variable, so this relies on the backend answering before
    // its Send returns. The ticket goes along even with a login, where it is still empty the first
    // time.
    Json Send(const char* i_Call, const Json& i_Request) {
        Json answer;
        backend.Send(i_Call, ticket, i_Request, [&answer](const Json& i_Result, const auto&) { answer = i_Result; });
        return answer;
    }
    // Unwraps the answer of a function. One that is not in the generic form comes back as it is;
    // an error or an exception becomes an object with the single key "refused", which tests look
    // for with Has; otherwise the result object is returned.
    Json Ask(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        const Json answer = Send("ExecuteCloudScript",
                                 Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}}));
        game::CloudScriptGenericResponse response;
        if (!game::CloudScriptGenericResponse::TryParse(answer["FunctionResult"], response))
            return answer["FunctionResult"];
        if (!response.error.empty()) return Json::Object({{"refused", response.error}});
        if (response.exception) return Json::Object({{"refused", response.exception->message}});
        return response.resObject;
    }
    void Wait(double i_Seconds) { now = now.AddSeconds(i_Seconds); }
    Json Begin(const std::string& i_Match) {
        return Ask("StartBattle_Client", Json::Object({{"matchId", i_Match}, {"playerList", Json::Array()}}));
    }
    // The claimed 180 s from mST to mET are the same in each call. How long the match lasted by
    // the backend's clock depends on the Wait between Begin and this, and tests let the two
    // disagree on purpose.
    Json ReportVictory(const std::string& i_Match) { // of three minutes, in which he was the best
        game::GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = "Fleet_1";
        results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId).counts.destroyedAircrafts = 9;
        return Ask("EndBattleClient",
                   Json::Object({{"matchId", i_Match}, {"mST", 1000}, {"mET", 1180}, {"res", results.ToJson()}}));
    }
    EmbeddedBackend backend;
    // The backend's clock reads this through the lambda given in the constructor. Starting at noon
    // leaves twelve hours before the date changes, which the count of matches per day needs.
    DateTime now = DateTime(2030, 1, 1, 12).As(DateTime::Kind::Utc);
    std::string ticket, playerId;
};

TEST_F(BattleFunctions, OnAHostTablesCountWhatAServerLed) {
    Matchmaking matchmaking(backend.content());
    // A missing entry gives -1, so it cannot pass for a score that is above zero.
    auto trophies = [&] { return Ask("GetRankLeaderboard")["Leaderboard"]["myPlayerEntry"]["score"].AsInt(-1); };
    // Collects at once after each match, so redeems[0] is the match just flown and not an older
    // one.
    auto fly = [&](const std::string& i_Match) {
        Begin(i_Match);
        Wait(180);
        ReportVictory(i_Match);
        return Ask("CollectBattle")["redeems"][0]["vcs"].AsInt();
    };
    EXPECT_GT(fly("at home"), 0);
    const int before = trophies();
    EXPECT_GT(before, 0);

    // From here on the backend has matchmaking, and a match led by the player's own game still
    // brings money but no longer moves his score in the table.
    backend.SetMatchmaking(&matchmaking);
    EXPECT_GT(fly("alone"), 0) << "it pays";
    EXPECT_EQ(trophies(), before);
    // Starts at 2 because "at home" and "alone" were paid on the same day. Of the 80 that follow,
    // 58 are paid and 22 are not. All 82 matches take 82 * 180 s, a little over four hours from
    // noon, so the date does not change in between.
    int paid = 2;
    for (int i = 0; i < 80; ++i) paid += fly("alone " + std::to_string(i)) > 0;
    EXPECT_EQ(paid, 60) << "so many a day";
    Wait(86400);
    EXPECT_GT(fly("tomorrow"), 0);
    // The matchmaking is a local variable and is destroyed before the fixture's backend, which
    // must not keep a pointer to it.
    backend.SetMatchmaking(nullptr);
}

TEST_F(BattleFunctions, OnlyTodaysWordMakesAMatchServer) {
    // Tries a call that is meant for servers, with an empty player list, as whoever holds the
    // current ticket.
    auto mayLead = [&] {
        return !Ask("StartBattle_Server", Json::Object({{"matchId", "x"}, {"playerList", Json::Array()}}))
                    .Has("refused");
    };
    Login("secret_1");
    // Kept to show at the end that a session opened under the old word loses its right too, and
    // not just new logins.
    const std::string former = ticket;
    EXPECT_TRUE(mayLead());
    backend.SetServerSecret("another word");
    EXPECT_FALSE(mayLead());
    Login("secret_1"); // the account is still there
    EXPECT_FALSE(mayLead());
    Login("another word_1");
    EXPECT_TRUE(mayLead());
    // By now another account leads matches under the new word, which must not bring the old
    // session back.
    ticket = former;
    EXPECT_FALSE(mayLead());
}

// Upgrades one of the two aircraft first, so that the descriptor built from the answer can be told
// apart by aircraft: the first has progress in its equipment, the second has none. Likewise only
// wep was requested as active, so shield must stay off.
TEST_F(BattleFunctions, BringsATeamThatSuitsThePlayer) {
    Ask("UpgradeItem",
        Json::Object({{"aircraftId", "fumk2"}, {"type", "engines"}, {"itemId", "fumk2_engine_1"}, {"targetLevel", 2}}));
    Json request = Json::Object({{"GameModeId", "gm_dogfight"}, {"NumberOfUser", 5}, {"wepActive", true}});
    const Json mates = Ask("GetTeammates", request);
    game::MmHuman human;
    human.Parse(mates["human"]);
    const game::CompetitorDescriptor player = BuildCompetitor(human);
    EXPECT_EQ(player.playerId, playerId);
    ASSERT_EQ(player.data.hangar.aircrafts.size(), 2u);
    EXPECT_GT(player.data.hangar.aircrafts[0].progressEquip, 0);
    EXPECT_EQ(player.data.hangar.aircrafts[1].progressEquip, 0);
    EXPECT_TRUE(player.data.consumables[game::ConsumableType::Wep]);
    EXPECT_FALSE(player.data.consumables[game::ConsumableType::Shield]);
    // The player is one of the five users asked for, which leaves four bots for his team.
    ASSERT_EQ(mates["bots"].size(), 4u);

    // Gathers the ids of both teams. An insert that fails means that a bot of the first team came
    // again as an opponent, although its id was sent in PlayerIdToExclude.
    std::set<std::string> met;
    Json excluded = Json::Array();
    for (const Json& bot : mates["bots"].elements()) {
        met.insert(bot["playerId"].AsText());
        excluded.Append(bot["playerId"]);
    }
    request.Set("PlayerIdToExclude", excluded);
    const Json opponents = Ask("GetOpponents", request);
    for (const Json& json : opponents["bots"].elements()) {
        game::MmBot bot;
        bot.Parse(json);
        EXPECT_TRUE(met.insert(bot.playerId).second) << "on both sides";
        EXPECT_FALSE(bot.playerData.additionalData.name.empty());
        ASSERT_EQ(bot.playerData.aircrafts.size(), 2u);
        EXPECT_FALSE(bot.playerData.aircrafts[0].equip.equip.guns.empty());
    }
    // Four teammates and five opponents: the player takes no place on the other side, so there all
    // five are bots.
    EXPECT_EQ(met.size(), 9u);
}

TEST_F(BattleFunctions, AMatchTakesAndReportsOnce) {
    Json participant = Json::Object({{"playerId", playerId}, {"wepData", Json::Object({{"active", true}})}});
    // The same request is sent twice. The count is 2 both times, as a repeated start of the same
    // match takes nothing more; a second taking would show as 1.
    const Json start = Json::Object({{"matchId", "m1"}, {"playerList", Json::Array({participant})}});
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(Ask("StartBattle_Client", start)["Consumables"]["wep"]["count"].AsInt(), 2);

    game::GameModeResults results;
    results.winnerTeamName = "Fleet_1";
    // This reference points into results and is used again below to change the flight times, so no
    // team or player may be added to results in the meantime.
    game::PlayerResults& player = results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId);
    player.counts.destroyedAircrafts = 500;
    // Nine entries for the same aircraft with 60 s each, and then one without a flight time. Only
    // aircraft that flew get trophies, and each once, so the ten entries come down to one.
    player.aircrafts.resize(9, {.aircraftId = "fumk2", .flightTime = 60});
    player.aircrafts.push_back({.aircraftId = "i16t24"});
    Wait(100);
    Json end = Json::Object({{"matchId", "m1"}, {"mST", 1000}, {"mET", 1100}, {"res", results.ToJson()}});
    EXPECT_EQ(Ask("EndBattleClient", end)["lastMatch"]["mts"].AsInt(), 1000);
    // Reports the same match again with another start time. The stored match must keep 1000, and
    // there must still be one match, not two.
    end.Set("mST", 5000);
    Ask("EndBattleClient", end);
    const Json matches = Json::Parse(Ask("InitPlayer")["PlayerData"]["Matches"]["Value"].AsText());
    ASSERT_EQ(matches.size(), 1u);
    EXPECT_EQ(matches[0]["mts"].AsInt(), 1000) << "the first report counts";
    const Json paid = Ask("CollectBattle")["redeems"];
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0]["deltaTrophies"]["aircrafts"].size(), 1u)
        << "one aircraft, named nine times, and one that never took off";

    // With no flight time on any entry, the backend cannot tell who took off and counts every
    // aircraft named: fumk2 and i16t24, so two. The results are turned into JSON anew below, as
    // the earlier object still holds the old times.
    for (game::AircraftResults& aircraft : player.aircrafts) aircraft.flightTime = 0;
    Begin("without times");
    Wait(100);
    Ask("EndBattleClient",
        Json::Object({{"matchId", "without times"}, {"mST", 1000}, {"mET", 1100}, {"res", results.ToJson()}}));
    EXPECT_EQ(Ask("CollectBattle")["redeems"][0]["deltaTrophies"]["aircrafts"].size(), 2u) << "nobody knows who flew";

    // A match that was never started is still acknowledged by its id, so the game learns that its
    // report arrived.
    end.Set("matchId", "never begun");
    EXPECT_EQ(Ask("EndBattleClient", end)["lastMatch"]["gid"].AsText(), "never begun");
}

TEST_F(BattleFunctions, NobodyIsPaidForWhatHeDidNotFly) {
    // Asks by collecting, so it also pays out whatever waits. That is why the unpaid matches below
    // are collected and looked at before the wealth is measured again.
    auto wealth = [this] {
        const Json all = Ask("CollectBattle")["extraResult"]["currencies"];
        return all[0]["amount"].AsInt64() + all[1]["amount"].AsInt64(); // gold, silver
    };
    const int64_t before = wealth();
    Begin("short");
    // The report claims 180 s, but by the backend's clock 44 s have passed since the start, which
    // is too short to be paid. The length is fixed when the report arrives, so the 200 s after it
    // add nothing.
    Wait(44);
    ReportVictory("short");
    Wait(200); // it grows no longer while it waits to be collected
    EXPECT_EQ(ReportVictory("never begun")["lastMatch"]["gid"].AsText(), "never begun");
    // Three matches begun at the same moment: each start replaces the one before as the match he
    // is in, so "one" and "of" earn nothing although 200 s pass before they are reported.
    for (const char* match : {"one", "of", "many"}) Begin(match);
    Wait(200);
    for (const char* match : {"one", "of"}) ReportVictory(match);
    const Json unpaid = Ask("CollectBattle");
    // The four are "short", "never begun", "one" and "of". They are listed without a win, trophies
    // or money, because the game would go on asking about a match that is left out.
    ASSERT_EQ(unpaid["redeems"].size(), 4u) << "the game asks until it has heard of each";
    for (const Json& redeem : unpaid["redeems"].elements()) {
        EXPECT_FALSE(redeem["isW"].AsBool()) << redeem["gid"].AsText();
        EXPECT_EQ(redeem["deltaTrophies"]["accountTrophies"].AsInt(), 0);
    }
    EXPECT_EQ(unpaid["fightStats"].size(), 0u);
    EXPECT_EQ(wealth(), before);

    ReportVictory("many"); // the last one that he began is his match
    EXPECT_GT(wealth(), before);
    const int64_t paid = wealth();
    // The match has been paid by the call of wealth above, so another report of it must not bring
    // it back.
    ReportVictory("many");
    EXPECT_EQ(wealth(), paid);
}

TEST_F(BattleFunctions, HeapsOfMatchesArePaidInPortions) {
    // These matches were never begun, yet each report takes a place among those that wait, up to
    // the limit.
    for (int i = 0; i < Battles::c_MostWaiting; ++i) ReportVictory("match " + std::to_string(i));
    EXPECT_TRUE(ReportVictory("one too many").Has("refused"));
    // An id of 101 characters is refused when a match begins.
    EXPECT_TRUE(Begin(std::string(101, 'x')).Has("refused"));
    // Two portions of 50 empty the queue. The first says that there is more and the second that
    // there is not, so the limit must be 100 for this to hold.
    for (const bool bMore : {true, false}) {
        const Json portion = Ask("CollectBattle");
        EXPECT_EQ(portion["redeems"].size(), 50u);
        EXPECT_EQ(portion["continue"].AsBool(), bMore);
    }
    // Collecting has made room, so a report that would have been refused before is accepted again.
    EXPECT_FALSE(ReportVictory("the next").Has("refused"));
}

TEST_F(BattleFunctions, WhoLeavesBeforeTheEndIsPaidAsForADefeat) {
    game::GameModeResults results;
    results.gameModeId = "gm_dogfight";
    results.winnerTeamName = "Fleet_1"; // who leads while he leaves
    results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId).counts.destroyedAircrafts = 2;
    Ask("StartBattle_Client", Json::Object({{"matchId", "m1"}}));
    Wait(100);
    // Without mET the report says that the match was still going on when he left. The backend then
    // sets an end of its own, later than the start, and counts no win even though his team is
    // named as the winner.
    const Json end = Json::Object({{"matchId", "m1"}, {"mST", 1000}, {"res", results.ToJson()}});
    EXPECT_GT(Ask("EndBattleClient", end)["lastMatch"]["ets"].AsInt(), 1000);
    const Json redeems = Ask("CollectBattle")["redeems"];
    ASSERT_EQ(redeems.size(), 1u);
    EXPECT_FALSE(redeems[0]["isW"].AsBool());
    EXPECT_GT(redeems[0]["vcs"].AsInt(), 0);
}

// A bot flies on for him, until all his aircraft are lost.
TEST_F(BattleFunctions, WhoLeavesHisTeamIsNotPaidForWhatABotDoes) {
    // Both rounds are alike except for bHasLeftGame: the same 100 s, the same two aircraft shot
    // down and no mET. So the flag alone decides whether anything is paid.
    for (const bool bLeft : {false, true}) {
        game::GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = "Fleet_1";
        game::PlayerResults& player = results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId);
        player.counts.destroyedAircrafts = 2;
        player.bHasLeftGame = bLeft;
        const std::string match = bLeft ? "left" : "stayed";
        Ask("StartBattle_Client", Json::Object({{"matchId", match}}));
        Wait(100);
        Ask("EndBattleClient", Json::Object({{"matchId", match}, {"mST", 1000}, {"res", results.ToJson()}}));
        const Json redeems = Ask("CollectBattle")["redeems"];
        ASSERT_EQ(redeems.size(), 1u);
        // Pay is expected exactly when he has not left: more than 0 for "stayed", 0 for "left".
        EXPECT_EQ(redeems[0]["vcs"].AsInt() > 0, !bLeft);
    }
}

TEST_F(BattleFunctions, AServersMatchTakesAndPaysEachPlayerOnce) {
    // What the player's game knew before the server changed anything. It is sent back near the end
    // to find out what is newer.
    const Json heard = Ask("InitPlayer")["extraResult"]["changes"];
    const std::string other = Login("other");
    auto participant = [](const std::string& i_Id) {
        return Json::Object({{"playerId", i_Id}, {"wepData", Json::Object({{"active", true}})}});
    };
    game::GameModeResults results;
    results.gameModeId = "gm_dogfight";
    results.winnerTeamName = "Fleet_1";
    results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId).counts.destroyedAircrafts = 2;
    results.GetOrAddTeam("Fleet_2").GetOrAddPlayer(other).counts.destroyedAircrafts = 1;
    const Json end = Json::Object({{"matchId", "m1"}, {"mST", 1000}, {"mET", 1300}, {"res", results.ToJson()}});

    Login("secret_7");
    for (int time = 0; time < 2; ++time) // a server that heard no answer asks again
        for (const std::string& id : {playerId, other, std::string("a stranger")})
            Ask("StartBattle_Server",
                Json::Object({{"matchId", "m1"}, {"playerList", Json::Array({participant(id)})}}));

    Login("device");
    // A copy, so the server's results stay as they are. The player's own report comes first, with
    // 90 aircraft instead of 2 and a start at 1, and must not count for a match that a server
    // leads.
    game::GameModeResults lie = results;
    lie.teams[0].players[0].counts.destroyedAircrafts = 90;
    Ask("EndBattleClient", Json::Object({{"matchId", "m1"}, {"mST", 1}, {"res", lie.ToJson()}}));

    Login("secret_7");
    // The repeated report gets the same answer as the first, with two entries, as many as there
    // are players in the results.
    for (int time = 0; time < 2; ++time) EXPECT_EQ(Ask("EndBattleServer", end).size(), 2u);

    Login("device");
    // Both rounds of the start together took a single wep, so 2 are left and not 1.
    EXPECT_EQ(Json::Parse(Ask("InitPlayer")["PlayerData"]["Consumables"]["Value"].AsText())["wep"]["count"].AsInt(), 2);
    // His own game, which knew the state before, hears of it with whatever it asks next.
    const Json newer = Ask("Handlers.forceProcessNotifications", Json::Object({{"changes", heard}}));
    // Documents travel as text inside the JSON, so their content has to be parsed once more.
    EXPECT_EQ(Json::Parse(newer["extraResult"]["documents"]["Consumables"].AsText())["wep"]["count"].AsInt(), 2);
    const Json redeems = Ask("CollectBattle")["redeems"];
    ASSERT_EQ(redeems.size(), 1u);
    // 1000 is the server's start time; the player's own report had said 1.
    EXPECT_EQ(redeems[0]["mts"].AsInt(), 1000);
    EXPECT_TRUE(redeems[0]["isW"].AsBool());
    EXPECT_EQ(Ask("CollectBattle")["redeems"].size(), 0u);
}

// Online he flies for 300 s, and his own game says that it led a match at home in the same time.
TEST_F(BattleFunctions, OfMatchesAtTheSameTimeTheFirstReportIsPaid) {
    // Times are in seconds from the start of the online match, so a negative one lies before it.
    struct Case {
        const char* name;
        float flew;                         // s, until his last online aircraft was lost
        double begunAtHome, reportedAtHome; // s after the online one began
        int paid;
    };
    // The server reports at 300. A home match reported at 200 comes first and is the one paid; at
    // 400 or 320 it comes second and gets nothing. In the fourth case he was out of the online
    // match at 60 and began at home at 70, so the two do not overlap and both are paid, although
    // the online report arrives last.
    const Case cases[] = {{"reported while he flies online", 300, 10, 200, 1},
                          {"reported afterwards", 300, 10, 400, 1},
                          {"begun before", 300, -100, 320, 1},
                          {"flown after all his aircraft were lost", 60, 70, 280, 2},
                          {"flown afterwards", 300, 310, 500, 2}};
    for (const Case& one : cases) {
        const std::string online = std::string("online, ") + one.name, home = std::string("at home, ") + one.name;
        game::GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = "Fleet_1";
        game::PlayerResults& player = results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId);
        player.counts.destroyedAircrafts = 2;
        player.hangarSize = 2;
        player.GetOrAddAircraft("fumk2").flightTime = one.flew;

        const DateTime began = now;
        // Asks as the server and then logs in as the player again, so that the events at home and
        // the collection below come from him.
        auto server = [&](const char* i_Function, const Json& i_About) {
            Login("secret_7");
            Ask(i_Function, i_About);
            Login("device");
        };
        std::vector<std::pair<double, std::function<void()>>> events = {
            {0,
             [&] {
                 server("StartBattle_Server",
                        Json::Object({{"matchId", online},
                                      {"playerList", Json::Array({Json::Object({{"playerId", playerId}})})}}));
             }},
            {300,
             [&] {
                 server("EndBattleServer", Json::Object({{"matchId", online},
                                                         {"mST", began.unixSeconds()},
                                                         {"mET", now.unixSeconds()},
                                                         {"res", results.ToJson()}}));
             }},
            {one.begunAtHome, [&] { Begin(home); }},
            {one.reportedAtHome, [&] { ReportVictory(home); }}}; // it claims to have ended long ago
        // Puts the events in the order in which they happen, as a match at home may begin before
        // the online one. Comparing the times alone is necessary: the pairs hold functions, which
        // have no order.
        std::sort(events.begin(), events.end(),
                  [](const auto& i_One, const auto& i_Other) { return i_One.first < i_Other.first; });
        for (const auto& [time, happens] : events) {
            // Set from the start of the round and not added up, so each event happens at its own
            // time whatever came before it.
            now = began.AddSeconds(time);
            happens();
        }
        int paid = 0;
        const Json redeems = Ask("CollectBattle")["redeems"];
        // Matches that earn nothing are listed too, with 0, so the size of the list would not tell
        // how many were paid.
        for (const Json& redeem : redeems.elements()) paid += redeem["vcs"].AsInt() > 0;
        EXPECT_EQ(paid, one.paid) << one.name;
        // Keeps the rounds apart. The third one goes back 100 s before its own start, which is
        // still 900 s after the last event of the second.
        Wait(1000);
    }
}

TEST_F(BattleFunctions, AServersBotsAreEquippedLikeThePeople) {
    // Raises three items of the first aircraft to level 2. Names are built from the word: "engine"
    // gives the type "engines" and the item "fumk2_engine_1".
    for (const char* item : {"engine", "fuselage", "armor"})
        Ask("UpgradeItem", Json::Object({{"aircraftId", "fumk2"},
                                         {"type", std::string(item) + "s"},
                                         {"itemId", std::string("fumk2_") + item + "_1"},
                                         {"targetLevel", 2}}));
    Login("secret_7");
    // The server names the player whose equipment the bots should match. It gets all three users
    // as bots, while a player who asks for teammates is counted as one of them.
    const Json request = Json::Object(
        {{"GameModeId", "gm_dogfight"}, {"NumberOfUser", 3}, {"PivotLevel", 1}, {"Segments_PlayerId", playerId}});
    const Json bots = Ask("GetAiPlayers", request)["bots"];
    ASSERT_EQ(bots.size(), 3u);
    for (const Json& json : bots.elements()) {
        game::MmBot bot;
        bot.Parse(json);
        ASSERT_EQ(bot.playerData.aircrafts.size(), 2u);
        EXPECT_EQ(bot.playerData.aircrafts[0].equip.equip.engine.level, 2);
    }
}

TEST_F(BattleFunctions, OnlyServersMayLeadMatchesOfOthers) {
    // One request serves all the functions: it holds the keys that the different calls below read.
    const Json about =
        Json::Object({{"PlayerIdToInclude", Json::Array({playerId, "a stranger"})}, {"playerId", playerId}});
    const char* functions[] = {"GetPatchSegments", "GetPatchedTitleData", "GetHumanPlayers",
                               "GetAiPlayers",     "StartBattle_Server",  "EndBattleServer"};
    // A server's id is the secret, an underscore and a number. These lack the secret, the
    // underscore or the number, have a letter after the number, or begin with a longer word. Each
    // can still log in as an ordinary player, and is refused every one of these functions.
    for (const char* id : {"device", "secret", "secret_", "secret_7x", "secrets_7"}) {
        Login(id);
        for (const char* function : functions) EXPECT_TRUE(Ask(function, about).Has("refused")) << id << function;
    }
    Login("secret_7");
    EXPECT_EQ(Ask("GetPatchSegments", about)["playerId"].AsText(), playerId);
    EXPECT_TRUE(Ask("GetPatchedTitleData", about).IsObject());
    EXPECT_EQ(Ask("GetHumanPlayers", about)["bots"].size(), 1u) << "those it does not know are left out";
}

} // namespace
} // namespace backend
