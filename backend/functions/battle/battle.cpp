// A match begins and ends: the player's own, or one that a server led for many. What it pays is decided later, when each player
// collects it.
#include "backend/functions/function.h"
#include "backend/player/battles.h"
#include "game/meta/consumables.h"
#include "game/userdata/match/matches.h"

#include <algorithm>
#include <set>

namespace backend {

using namespace game;

static void UseConsumables(PlayerState& io_Player, const Json& i_Participant) {
    game::ActiveConsumables active;
    for (const ConsumableKind& kind : ConsumablesUtility::All())
        active.*kind.active = i_Participant[std::string(kind.stored) + "Data"]["active"].AsBool();
    ConsumablesUtility::Consume(active, io_Player);
}

static const Function s_StartBattleClient("StartBattle_Client", [](Call& call) {
    const std::string& matchId = call.parameters["matchId"].AsText();
    if (matchId.empty()) throw RuleBroken("A match needs an id");
    if (Battles(call.player).Begin(matchId, call.now)) UseConsumables(call.state, call.parameters["playerList"][0]);
    call.result = Json::Object({{"Consumables", call.state.Get<PUD_Consumables>().ToJson()}});
});

// What a player says of himself, brought down to what can have happened since the match began.
static void Cap(Battle& io_Battle, const std::string& i_PlayerId, int64_t i_Seconds) {
    const auto most = int32_t(std::clamp<int64_t>(i_Seconds / 2 + 1, 0, 1000)); // nobody shoots faster
    for (TeamResults& team : io_Battle.results.teams) {
        for (PlayerResults& player : team.players) {
            if (player.playerId != i_PlayerId) continue;
            auto cap = [most](CombatCounts& io_Counts) {
                for (int32_t* count :
                     {&io_Counts.destroyedEntities, &io_Counts.destroyedAircrafts, &io_Counts.destroyedUnits,
                      &io_Counts.groundTargetsDestroyed, &io_Counts.controlPointsConquered, &io_Counts.destroyedBosses})
                    *count = std::clamp(*count, 0, most);
            };
            cap(player.counts);
            std::set<std::string> flown; // each aircraft is paid once, however often it is named
            std::erase_if(player.aircrafts, [&](const AircraftResults& i_Aircraft) {
                return !flown.insert(i_Aircraft.aircraftId).second;
            });
            for (AircraftResults& aircraft : player.aircrafts) cap(aircraft.counts);
        }
    }
}

static const Function s_EndBattleClient("EndBattleClient", [](Call& call) {
    const std::string& matchId = call.parameters["matchId"].AsText();
    if (matchId.empty()) throw RuleBroken("A match needs an id");
    Battles battles(call.player);
    battles.Begin(matchId, call.now); // one that nobody has heard of is a match all the same, though it took no time
    const int64_t began = battles.BeganAt(matchId).value_or(call.now.unixSeconds());
    Battle battle{
        .id = matchId, .startTime = call.parameters["mST"].AsInt64(), .endTime = call.parameters["mET"].AsInt64()};
    battle.results.Parse(call.parameters["res"]);
    Cap(battle, call.player.id(), call.now.unixSeconds() - began);
    if (battle.endTime <= 0) { // he left after his last aircraft, and is paid as for a defeat
        battle.endTime = call.now.unixSeconds();
        battle.results.winnerTeamName.clear();
    }
    battles.Report(battle); // a second report changes nothing, and hears the same
    const PUD_Match match{matchId, false, int32_t(battle.startTime), int32_t(battle.endTime), int32_t(began)};
    call.result = Json::Object({{"lastMatch", engine::ToJson(match)}});
});

// --- a server's match, which is told for each team

static const Function s_StartBattleServer(
    "StartBattle_Server",
    [](Call& call) {
        const std::string& matchId = call.parameters["matchId"].AsText();
        if (matchId.empty()) throw RuleBroken("A match needs an id");
        for (const Json& participant : call.parameters["playerList"].elements()) {
            Player player(call.player.database(), participant["playerId"].AsText());
            if (!player.HasDocument("Hangar") || !Battles(player).Begin(matchId, call.now, true)) continue;
            Ledger state(player, call.content);
            UseConsumables(state, participant);
            state.Save();
        }
    },
    Function::Caller::MatchServer);

// Believed as it is. Whoever is reported twice is paid once, and the answer is the same.
static const Function s_EndBattleServer(
    "EndBattleServer",
    [](Call& call) {
        Battle battle{.id = call.parameters["matchId"].AsText(),
                      .startTime = call.parameters["mST"].AsInt64(),
                      .endTime = call.parameters["mET"].AsInt64(),
                      .bByServer = true};
        battle.results.Parse(call.parameters["res"]);
        call.result = Json::Array();
        call.player.database().Each(
            "SELECT account FROM battle WHERE id = ? AND by_server = 1 ORDER BY account",
            [&](const Database::Row& row) { call.result.Append(row.Text(0)); }, battle.id);
        for (const Json& id : call.result.elements()) {
            Player player(call.player.database(), id.AsText());
            Battles(player).Report(battle);
        }
    },
    Function::Caller::MatchServer);

} // namespace backend
