/*
 * Follows the matches of one player in the table battle from their beginning to their payment. The
 * column reported holds the stage: 0 has begun, 1 waits to be collected, 2 is paid and only
 * remembered. Begin adds a row, Report stores what was flown, ToCollect hands out the waiting
 * ones, and MarkCollected must follow for each that was paid, or it is handed out again. Whenever
 * a match starts or stops waiting, the document that the game reads is written anew.
 */
#include "backend/player/battles.h"

#include "engine/json/json_fields.h"
#include "game/userdata/match/matches.h"

#include <algorithm>

namespace backend {

bool Battles::Begin(const std::string& i_Id, DateTime i_Now, bool i_bByServer) {
    // Who never reports a match is never paid for it; those of yesterday need not be kept.
    constexpr int64_t c_Day = 24 * 60 * 60;
    m_Player.database().Run("DELETE FROM battle WHERE account = ? AND reported = 0 AND began < ?", m_Player.id(),
                            i_Now.unixSeconds() - c_Day);
    // Alone a player has one open match at a time, so a new one drops the others that were not
    // reported. Those of a match server stay, and so does this id if the call is repeated.
    if (!i_bByServer)
        m_Player.database().Run("DELETE FROM battle WHERE account = ? AND reported = 0 AND by_server = 0 AND id != ?",
                                m_Player.id(), i_Id);
    // True means that the match is new. A repeated id keeps its first row and the time when it
    // began.
    return m_Player.database().Run("INSERT OR IGNORE INTO battle (account, id, began, by_server) VALUES (?, ?, ?, ?)",
                                   m_Player.id(), i_Id, i_Now.unixSeconds(), int(i_bByServer)) > 0;
}
std::optional<int64_t> Battles::BeganAt(const std::string& i_Id) {
    return m_Player.database().Int("SELECT began FROM battle WHERE account = ? AND id = ?", m_Player.id(), i_Id);
}
// Nobody flies in two matches at the same time.
bool Battles::WasElsewhere(const Battle& i_Battle, int64_t i_Began) {
    // Two matches overlap if each began before the other ended. One from 100 to 400 clashes with
    // one that began at 300, but not with one that began at 400. Those with until 0 did not count
    // and are left out.
    return m_Player.database()
        .Int("SELECT 1 FROM battle WHERE account = ? AND until > 0 AND until > ? AND began < ? AND id != ? LIMIT 1",
             m_Player.id(), i_Began, i_Battle.flown.until, i_Battle.id)
        .has_value();
}
bool Battles::Report(const Battle& i_Battle, DateTime i_Now) {
    if (!i_Battle.bByServer) {
        // The limit holds only for matches without a server and is checked before anything is
        // written.
        const auto waiting = m_Player.database().Int(
            "SELECT COUNT(*) FROM battle WHERE account = ? AND reported = 1 AND by_server = 0", m_Player.id());
        if (waiting.value_or(0) >= c_MostWaiting) throw RuleBroken("Too many matches wait to be collected");
        // A match alone may be reported without a Begin; its row then starts at the time of the
        // report. One of a server gets no such row, so an unknown id changes nothing below and
        // gives false.
        m_Player.database().Run("INSERT OR IGNORE INTO battle (account, id, began) VALUES (?, ?, ?)", m_Player.id(),
                                i_Battle.id, i_Now.unixSeconds());
    }
    FlownMatch flown = i_Battle.flown;
    if (flown.bCounts && WasElsewhere(i_Battle, BeganAt(i_Battle.id).value_or(i_Now.unixSeconds())))
        flown = {.ended = flown.ended, .seconds = flown.seconds};
    // Only a row at stage 0 is changed, so a second report of the same match does nothing and
    // cannot replace the first. The origin must fit too: a match of a server is not closed by a
    // report without one.
    const int changed = m_Player.database().Run(
        "UPDATE battle SET reported = 1, start_time = ?, end_time = ?, until = ?, results = ? "
        "WHERE account = ? AND id = ? AND by_server = ? AND reported = 0",
        i_Battle.startTime, i_Battle.endTime, flown.bCounts ? flown.until : 0, engine::ToJson(flown).Write(),
        m_Player.id(), i_Battle.id, int(i_Battle.bByServer));
    if (changed) WriteDocument();
    return changed > 0;
}
std::vector<Battle> Battles::ToCollect(int i_Max, game::PlayerState& i_State, DateTime i_Now) {
    std::vector<Battle> battles;
    // The oldest come first, and the id decides between equal times. Reading changes no stage.
    m_Player.database().Each(
        "SELECT id, began, start_time, end_time, by_server, results FROM battle WHERE account = ? AND reported = 1 "
        "ORDER BY began, id LIMIT ?",
        [&](const Database::Row& row) {
            Battle& battle = battles.emplace_back();
            battle.id = row.Text(0);
            battle.startTime = row.Int(2);
            battle.endTime = row.Int(3);
            battle.bByServer = row.Int(4) != 0;
            const Json stored = Json::Parse(row.Text(5));
            // This field tells a stored FlownMatch from the older form, a raw report, which is
            // judged only now.
            if (stored.Has("seconds")) {
                battle.flown = engine::FromJson<FlownMatch>(stored);
                battle.flown.ended = std::min(battle.flown.ended, i_Now.unixSeconds()); // the clock was ahead
                return;
            }
            // An earlier version has kept the report itself.
            MatchReport report{.startTime = battle.startTime,
                               .endTime = battle.endTime,
                               .began = row.Int(1),
                               .now = i_Now.unixSeconds(),
                               .bByServer = battle.bByServer};
            report.results.Parse(stored);
            battle.flown = WhatCanBeTrue(report, m_Player.id(), i_State);
        },
        m_Player.id(), i_Max);
    return battles;
}
void Battles::MarkCollected(const Battle& i_Battle) {
    // A late second report finds it and pays nothing; one that comes after a hundred others has taken no time.
    constexpr int c_Remembered = 100;
    // The results are no longer needed, but until stays, as WasElsewhere and AloneSince still ask
    // for it.
    m_Player.database().Run(
        "UPDATE battle SET reported = 2, results = '' WHERE account = ? AND id = ? AND reported = 1", m_Player.id(),
        i_Battle.id);
    // Offset 100 finds the 101st latest paid match; it and all before it go, which leaves 100.
    // With fewer there is nothing to compare with, and none is deleted. The id makes the order
    // clear where times are equal.
    m_Player.database().Run(
        "DELETE FROM battle WHERE account = ?1 AND reported = 2 AND (began, id) <= (SELECT began, id FROM battle "
        "WHERE account = ?1 AND reported = 2 ORDER BY began DESC, id DESC LIMIT 1 OFFSET ?2)",
        m_Player.id(), c_Remembered);
    WriteDocument();
}
bool Battles::IsWaiting(DateTime i_EndedBefore) {
    return m_Player.database()
        .Int("SELECT 1 FROM battle WHERE account = ? AND reported = 1 AND end_time < ? LIMIT 1", m_Player.id(),
             i_EndedBefore.unixSeconds())
        .has_value();
}
int Battles::AloneSince(int64_t i_DayBegan) {
    // Paid matches count as well as waiting ones, as long as they are remembered; those that did
    // not count have until 0 and are left out.
    return int(m_Player.database()
                   .Int("SELECT COUNT(*) FROM battle WHERE account = ? AND by_server = 0 AND until > 0 AND until >= ? "
                        "AND until <= ?",
                        m_Player.id(), i_DayBegan, i_DayBegan + 86400)
                   .value_or(0));
}
int Battles::waiting() {
    return int(m_Player.database()
                   .Int("SELECT COUNT(*) FROM battle WHERE account = ? AND reported = 1", m_Player.id())
                   .value_or(0));
}
// The document is built from the table as a whole, so a collected match vanishes from it simply by
// no longer being at stage 1.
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
