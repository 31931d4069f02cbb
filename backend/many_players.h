// For tests in which people meet: as many players of one backend as it takes, each with a login of his own, and a clock that jumps.
//
//   const Someone anna = Login("anna"), ben = Login("ben");
//   Json squadron = Ask(anna, "CreateSquadron", ...)["FullSquadronInfo"];
#pragma once

#include "backend/embedded_backend.h"
#include "game/records/cloudscript_response.h"
#include "game/records/match_results.h"

#include <gtest/gtest.h>

#include <map>

namespace backend {

using namespace game;

class ManyPlayers : public testing::Test {
protected:
    struct Someone {
        std::string ticket, id;
        int64_t userId = 0;
    };
    ManyPlayers() : backend(":memory:", "content/documents") {
        // Reads now whenever the backend asks for the time, so a test moves the clock for all
        // players by setting it.
        backend.SetClock([this] { return now; });
        backend.AllowDevelopers();
    }
    Json Send(const Someone& i_Who, const char* i_Call, const Json& i_Request) {
        // Filled by the callback and returned right after the call, which relies on the backend
        // answering before its Send returns.
        Json answer;
        backend.Send(i_Call, i_Who.ticket, i_Request,
                     [&answer](const Json& i_Result, const auto&) { answer = i_Result; });
        return answer;
    }
    // A refusal is {"refused", "rule"}.
    Json Ask(const Someone& i_Who, const char* i_Function, const Json& i_Parameters = Json::Object()) {
        // A copy, so that the caller's parameters do not gain the "changes" below.
        Json parameters = i_Parameters.Clone();
        if (heard.count(i_Who.ticket)) parameters.Set("changes", heard[i_Who.ticket]); // as his game says it
        const Json answer = Send(i_Who, "ExecuteCloudScript",
                                 Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", parameters}}));
        CloudScriptGenericResponse response;
        EXPECT_TRUE(CloudScriptGenericResponse::TryParse(answer["FunctionResult"], response));
        // An error gives "refused" alone, an exception the rule as well. Both return before heard
        // is touched, so the next request names the same change as this one.
        if (!response.error.empty()) return Json::Object({{"refused", response.error}});
        if (response.exception)
            return Json::Object({{"refused", response.exception->message}, {"rule", response.exception->type}});
        const Json& changes = response.resObject["extraResult"]["changes"];
        if (changes.IsNumber()) heard[i_Who.ticket] = changes.AsInt64();
        return response.resObject;
    }
    Someone Login(const std::string& i_Device, int i_Level = 7) {
        Someone who;
        const Json login =
            Send(who, "LoginWithCustomID", Json::Object({{"CustomId", i_Device}, {"CreateAccount", true}}));
        // The login itself went out with an empty ticket. From here on who carries his own, and
        // the two calls below send it along.
        who = {login["SessionTicket"].AsText(), login["PlayFabId"].AsText()};
        who.userId = Ask(who, "InitPlayer")["MarrowbyUserId"].AsInt64();
        Ask(who, "PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", i_Level}}));
        return who;
    }
    void Fly(const Someone& i_Who, bool i_bWin) {
        // Up to here the battle is over but not collected, which is where FlyUnpaid leaves it when
        // called alone.
        FlyUnpaid(i_Who, i_bWin);
        Ask(i_Who, "CollectBattle");
    }
    void FlyUnpaid(const Someone& i_Who, bool i_bWin) {
        const std::string match = "match " + std::to_string(++matches);
        Ask(i_Who, "StartBattle_Client", Json::Object({{"matchId", match}}));
        const int64_t began = now.unixSeconds();
        // The clock moves between start and end, so mET is mST plus 120, and the flight time of 80
        // fits into it. The jump stays after the match and holds for the other players too.
        now = now.AddSeconds(120);
        GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = i_bWin ? "own" : "other";
        results.GetOrAddTeam("other").GetOrAddPlayer("pilot1").hangarSize = 2;
        PlayerResults& player = results.GetOrAddTeam("own").GetOrAddPlayer(i_Who.id);
        player.hangarSize = player.remainingAircrafts = 2;
        // A win destroys as many aircraft as the other side's hangar holds, 2, and a loss none.
        player.counts.destroyedAircrafts = player.counts.destroyedEntities = i_bWin ? 2 : 0;
        player.GetOrAddAircraft("fumk2").flightTime = 80;
        Ask(i_Who, "EndBattleClient",
            Json::Object({{"matchId", match}, {"mST", began}, {"mET", now.unixSeconds()}, {"res", results.ToJson()}}));
    }

    // Declared before backend, so it exists before the clock that reads it and outlives it.
    DateTime now = DateTime(2027, 3, 3, 12, 0, 0, 0, DateTime::Kind::Utc);
    EmbeddedBackend backend;
    int matches = 0;
    std::map<std::string, int64_t> heard; // up to which change each of them knows all
};

} // namespace backend
