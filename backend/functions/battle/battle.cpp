// A match begins and ends: the player's own, or one that a server led for many. What it pays is decided later, when each player
// collects it.
#include "backend/player/battles.h"
#include "backend/player/function.h"
#include "game/meta/match/safe_match.h"
#include "game/meta/store/consumables.h"
#include "game/userdata/match/matches.h"

namespace backend {

using namespace game;

static void UseConsumables(PlayerState& io_Player, const Json& i_Participant) {
    game::ActiveConsumables active;
    for (const ConsumableKind& kind : ConsumableKind::All())
        active[kind.type] = i_Participant[std::string(kind.stored) + "Data"]["active"].AsBool();
    ConsumablesUtility::Consume(active, io_Player);
}

static const std::string& MatchIdOf(const Call& i_Call) {
    const std::string& id = i_Call.parameters["matchId"].AsText();
    Expect(!id.empty() && id.size() <= Battles::c_LongestId, "A match needs an id, and no long one");
    return id;
}
// What both kinds of reports say, in the same words.
static MatchReport ReadReport(const Call& i_Call) {
    constexpr size_t c_MostPlayers = 64; // what is longer is no match, and would take long to read
    const Json& teams = i_Call.parameters["res"]["t"];
    size_t players = teams.size();
    for (const Json& team : teams.elements()) players += team["p"].size();
    Expect(players <= c_MostPlayers, "No match has so many players");
    MatchReport report{.startTime = i_Call.parameters["mST"].AsInt64(),
                       .endTime = i_Call.parameters["mET"].AsInt64(),
                       .now = i_Call.now.unixSeconds()};
    report.results.Parse(i_Call.parameters["res"]);
    return report;
}

static const Function s_StartBattleClient("StartBattle_Client", [](Call& call) {
    const std::string& matchId = MatchIdOf(call);
    if (Battles(call.player).Begin(matchId, call.now)) {
        UseConsumables(call.state, call.parameters["playerList"][0]);
        SafeMatchUtility::AddForcedOfflineBattles(-1, call.state);
    }
    call.result = Json::Object({{"Consumables", call.state.Get<PUD_Consumables>().ToJson()}});
});

static const Function s_EndBattleClient("EndBattleClient", [](Call& call) {
    const std::string& matchId = MatchIdOf(call);
    Battles battles(call.player);
    MatchReport report = ReadReport(call);
    report.began = battles.BeganAt(matchId).value_or(report.now); // one that nobody has heard of took no time
    report.bAmongOthers = call.matchmaking != nullptr;
    Battle battle{.id = matchId,
                  .startTime = report.startTime,
                  .endTime = report.endTime > 0 ? report.endTime : report.now, // he left after his last aircraft
                  .flown = WhatCanBeTrue(report, call.player.id(), call.state)};
    constexpr int c_MostAlone = 60; // a day: three hours and more of somebody who flies
    if (report.bAmongOthers && battles.AloneSince(Calendar::DayOf(call.now).unixSeconds()) >= c_MostAlone)
        battle.flown.bCounts = false;
    battles.Report(battle, call.now); // a second report changes nothing, and hears the same
    const PUD_Match match{matchId, false, int32_t(battle.startTime), int32_t(battle.endTime), int32_t(report.began)};
    call.result = Json::Object({{"lastMatch", engine::ToJson(match)}});
});

// --- a server's match, which is told for each team

static const Function s_StartBattleServer(
    "StartBattle_Server",
    [](Call& call) {
        const std::string& matchId = MatchIdOf(call);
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
        MatchReport report = ReadReport(call);
        report.bByServer = true;
        Battle battle{
            .id = MatchIdOf(call), .startTime = report.startTime, .endTime = report.endTime, .bByServer = true};
        call.result = Json::Array();
        call.player.database().Each(
            "SELECT account FROM battle WHERE id = ? AND by_server = 1 ORDER BY account",
            [&](const Database::Row& row) { call.result.Append(row.Text(0)); }, battle.id);
        for (const Json& id : call.result.elements()) {
            Player player(call.player.database(), id.AsText());
            Ledger state(player, call.content); // it only reads
            Battles battles(player);
            report.began = battles.BeganAt(battle.id).value_or(report.now);
            battle.flown = WhatCanBeTrue(report, player.id(), state);
            battles.Report(battle, call.now);
        }
    },
    Function::Caller::MatchServer);

} // namespace backend
