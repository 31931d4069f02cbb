// Matches through the backend's functions: who takes part, what is taken, what waits to be paid.
#include "backend/embedded_backend.h"
#include "game/records/cloudscript_response.h"
#include "game/records/match_results.h"
#include "game/records/matchmaking_players.h"

#include <gtest/gtest.h>

#include <set>

namespace backend {
namespace {

class BattleFunctions : public testing::Test {
protected:
    BattleFunctions() : backend(":memory:", "content/documents") {
        const Json login = Send("LoginWithCustomID",
                                Json::Object({{"CustomId", "device"}, {"CreateAccount", true}, {"TitleId", "game"}}));
        ticket = login["SessionTicket"].AsText();
        playerId = login["PlayFabId"].AsText();
        Ask("InitPlayer");
    }
    Json Send(const char* i_Call, const Json& i_Request) {
        Json answer;
        backend.Send(i_Call, ticket, i_Request, [&answer](const Json& i_Result, const auto&) { answer = i_Result; });
        return answer;
    }
    Json Ask(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        const Json answer = Send("ExecuteCloudScript",
                                 Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}}));
        game::CloudScriptGenericResponse response;
        game::CloudScriptGenericResponse::TryParse(answer["FunctionResult"], response);
        if (response.exception) return Json::Object({{"refused", response.exception->message}});
        return response.resObject;
    }
    EmbeddedBackend backend;
    std::string ticket, playerId;
};

TEST_F(BattleFunctions, BringsATeamThatSuitsThePlayer) {
    Json request = Json::Object({{"GameModeId", "gm_dogfight"}, {"NumberOfUser", 5}, {"wepActive", true}});
    const Json mates = Ask("GetTeammates", request);
    game::MmHuman human;
    human.Parse(mates["human"]);
    const game::CompetitorDescriptor player = BuildCompetitor(human);
    EXPECT_EQ(player.playerId, playerId);
    EXPECT_EQ(player.data.hangar.aircrafts.size(), 2u);
    EXPECT_TRUE(player.data.bWepActive);
    EXPECT_FALSE(player.data.bShieldActive);
    ASSERT_EQ(mates["bots"].size(), 4u);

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
    EXPECT_EQ(met.size(), 9u);
}

TEST_F(BattleFunctions, AMatchTakesAndReportsOnce) {
    Json participant = Json::Object({{"playerId", playerId}, {"wepData", Json::Object({{"active", true}})}});
    const Json start = Json::Object({{"matchId", "m1"}, {"playerList", Json::Array({participant})}});
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(Ask("StartBattle_Client", start)["Consumables"]["wep"]["count"].AsInt(), 2);

    game::GameModeResults results;
    results.winnerTeamName = "Fleet_1";
    results.GetOrAddTeam("Fleet_1").GetOrAddPlayer(playerId).counts.destroyedAircrafts = 500;
    Json end = Json::Object({{"matchId", "m1"}, {"mST", 1000}, {"mET", 1100}, {"res", results.ToJson()}});
    EXPECT_EQ(Ask("EndBattleClient", end)["lastMatch"]["mts"].AsInt(), 1000);
    end.Set("mST", 5000);
    Ask("EndBattleClient", end);
    const Json matches = Json::Parse(Ask("InitPlayer")["PlayerData"]["Matches"]["Value"].AsText());
    ASSERT_EQ(matches.size(), 1u);
    EXPECT_EQ(matches[0]["mts"].AsInt(), 1000) << "the first report counts";

    end.Set("matchId", "never begun");
    EXPECT_FALSE(Ask("EndBattleClient", end)["refused"].AsText().empty());
}

} // namespace
} // namespace backend
