#include "backend/player/battles.h"

#include "game/userdata/match/matches.h"

#include <algorithm>

namespace backend {

bool Battles::Begin(const std::string& i_Id, DateTime i_Now, bool i_bByServer) {
    // Who never reports a match is never paid for it; those of yesterday need not be kept.
    constexpr int64_t c_Day = 24 * 60 * 60;
    m_Player.database().Run("DELETE FROM battle WHERE account = ? AND reported = 0 AND began < ?", m_Player.id(),
                            i_Now.unixSeconds() - c_Day);
    return m_Player.database().Run("INSERT OR IGNORE INTO battle (account, id, began, by_server) VALUES (?, ?, ?, ?)",
                                   m_Player.id(), i_Id, i_Now.unixSeconds(), int(i_bByServer)) > 0;
}
std::optional<int64_t> Battles::BeganAt(const std::string& i_Id) {
    return m_Player.database().Int("SELECT began FROM battle WHERE account = ? AND id = ?", m_Player.id(), i_Id);
}
// What a match pays depends on the player's team winning and on those of it who were better: nobody else is kept.
static game::GameModeResults WhatCountsFor(const std::string& i_PlayerId, game::GameModeResults i_Results) {
    i_Results.SortPlayers();
    std::erase_if(i_Results.teams, [&](const game::TeamResults& i_Team) {
        return std::none_of(i_Team.players.begin(), i_Team.players.end(),
                            [&](const game::PlayerResults& i_Player) { return i_Player.playerId == i_PlayerId; });
    });
    for (game::TeamResults& team : i_Results.teams) {
        while (team.players.back().playerId != i_PlayerId) team.players.pop_back();
        for (game::PlayerResults& player : team.players)
            if (player.playerId != i_PlayerId) player.aircrafts.clear();
    }
    return i_Results;
}
bool Battles::Report(const Battle& i_Battle) {
    const int changed = m_Player.database().Run(
        "UPDATE battle SET reported = 1, start_time = ?, end_time = ?, results = ? "
        "WHERE account = ? AND id = ? AND by_server = ? AND reported = 0",
        i_Battle.startTime, i_Battle.endTime, WhatCountsFor(m_Player.id(), i_Battle.results).ToJson().Write(),
        m_Player.id(), i_Battle.id, int(i_Battle.bByServer));
    if (changed) WriteDocument();
    return changed > 0;
}
std::vector<Battle> Battles::ToCollect(int i_Max) {
    std::vector<Battle> battles;
    m_Player.database().Each(
        "SELECT id, began, start_time, end_time, by_server, results FROM battle WHERE account = ? AND reported = 1 "
        "ORDER BY began, id LIMIT ?",
        [&](const Database::Row& row) {
            Battle& battle = battles.emplace_back();
            battle.id = row.Text(0);
            battle.began = row.Int(1);
            battle.startTime = row.Int(2);
            battle.endTime = row.Int(3);
            battle.bByServer = row.Int(4) != 0;
            battle.results.Parse(Json::Parse(row.Text(5)));
        },
        m_Player.id(), i_Max);
    return battles;
}
void Battles::MarkCollected(const std::string& i_Id) {
    // Reported for ever: a late second report finds it and pays nothing.
    m_Player.database().Run(
        "UPDATE battle SET reported = 2, results = '' WHERE account = ? AND id = ? AND reported = 1", m_Player.id(),
        i_Id);
    WriteDocument();
}
bool Battles::IsWaiting(DateTime i_EndedBefore) {
    return m_Player.database()
        .Int("SELECT 1 FROM battle WHERE account = ? AND reported = 1 AND end_time < ? LIMIT 1", m_Player.id(),
             i_EndedBefore.unixSeconds())
        .has_value();
}
void Battles::WriteDocument() { // what the game is told of them needs no results
    game::PUD_Matches matches;
    m_Player.database().Each(
        "SELECT id, by_server, start_time, end_time, began FROM battle WHERE account = ? AND reported = 1 "
        "ORDER BY began, id",
        [&](const Database::Row& row) {
            matches.Add({row.Text(0), row.Int(1) != 0, int32_t(row.Int(2)), int32_t(row.Int(3)), int32_t(row.Int(4))});
        },
        m_Player.id());
    m_Player.Write(matches);
}

} // namespace backend
