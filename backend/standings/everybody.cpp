// Tables of all who hold a rank, and of all who fly an aircraft.
#include "backend/standings/rows.h"
#include "backend/standings/standings.h"
#include "game/meta/events/trophies.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/match/results.h"

#include <algorithm>

namespace backend {

using namespace game;

// Names both the board in standing and the pilots' table in call.pilotTables, as AircraftBoard's
// result does.
static constexpr const char* c_AllTrophies = "trophies";
static std::string AircraftBoard(const std::string& i_AircraftId) {
    return "aircraft_" + i_AircraftId;
}

// Brings the player's trophies into standing, on the common board and on one per aircraft. An
// unchanged score leaves the row alone: 300 noted at second 100 and again at 200 keeps reached at
// 100, so looking at the table costs no place among equals.
void Standings::NoteTrophies(Call& call) {
    auto note = [&](const std::string& i_Board, int32_t i_Score) {
        call.player.database().Run(
            "INSERT INTO standing (board, account, score, reached) VALUES (?, ?, ?, ?) "
            "ON CONFLICT (board, account) DO UPDATE SET score = excluded.score, reached = excluded.reached WHERE score "
            "!= excluded.score",
            i_Board, call.player.id(), i_Score, call.now.unixSeconds());
    };
    const auto& trophies = call.state.Get<PUD_Trophies>();
    note(c_AllTrophies, trophies.trophies);
    for (const PUD_AircraftTrophies& aircraft : trophies.aircraftTrophies)
        if (!aircraft.id.empty()) note(AircraftBoard(aircraft.id), aircraft.value);
}

// Those with at least so many trophies and fewer than so many.
static Json ShowAll(const std::string& i_Board, int32_t i_Least, int32_t i_Below, const std::vector<PilotRow>& i_Pilots,
                    PlaceRange i_Range, Call& call) {
    Database& database = call.player.database();
    Rows rows;
    // People are read from the top even for a later page, as the pilots between them decide who
    // falls on it. The first i_Range.to places can hold no more than i_Range.to people, so for
    // places 101 to 200 the limit is 200.
    database.Each(
        "SELECT s.score, s.reached, " PEOPLE_COLUMNS
        " FROM standing AS s JOIN person AS p ON p.account = s.account "
        "JOIN account AS a ON a.id = s.account WHERE s.board = ? AND s.company = 0 AND s.score >= ? AND s.score < ? "
        "ORDER BY s.score DESC, s.reached, s.account LIMIT ?",
        [&](const Database::Row& i_Row) {
            rows.people.push_back({int32_t(i_Row.Int(0)), DateTime::Epoch() + TimeSpan::FromSeconds(i_Row.Int(1)),
                                   People::Read(i_Row, 2)});
        },
        i_Board, i_Least, i_Below, i_Range.to);
    auto below = [](int32_t i_Score) {
        return [i_Score](const PilotRow& i_Pilot) { return i_Pilot.score >= i_Score; };
    };
    // Both searches need the pilots by falling score. With 900, 700, 500, 300, an i_Below of 800
    // and an i_Least of 400, first stands at 700 and last at 300, leaving 700 and 500.
    const auto first = std::partition_point(i_Pilots.begin(), i_Pilots.end(), below(i_Below)),
               last = std::partition_point(first, i_Pilots.end(), below(i_Least));
    rows.pilots = std::span(first, last);

    PersonRow me;
    if (auto entry = People::Find(database, call.player.id())) me.entry = *entry;
    int64_t reached = 0;
    bool bThere = false;
    database.Each(
        "SELECT score, reached FROM standing WHERE board = ? AND account = ?",
        [&](const Database::Row& i_Row) {
            me.score = int32_t(i_Row.Int(0));
            reached = i_Row.Int(1);
            bThere = true;
        },
        i_Board, call.player.id());
    // Counted rather than looked up in the rows, because the player may stand far beyond the asked
    // places. The conditions repeat the order of the query above, so that place and row agree.
    const int64_t peopleAhead =
        database
            .Int(
                "SELECT COUNT(*) FROM standing WHERE board = ?1 AND company = 0 AND score >= ?2 AND score < ?3 AND "
                "(score > ?2 OR reached < ?4 OR (reached = ?4 AND account < ?5))",
                i_Board, me.score, i_Below, reached, call.player.id())
            .value_or(0);
    // Pilots are behind a person with the same score.
    const int64_t pilotsAhead = std::partition_point(first, last, below(me.score + 1)) - first;
    // With 4 people and 7 pilots ahead the place is 12.
    const int place = int(1 + peopleAhead + pilotsAhead);
    std::map<std::string, Json> people;
    const Json entries = rows.Write(i_Range, people, call.pilotTables, call.now);
    Json table = Json::Object({{"entries", entries}});
    if (bThere) table.Set("myPlayerEntry", WriteEntry(place, me)); // he never flew it: the page says so
    return table;
}

Json Standings::ShowRank(const Json& i_PlaceRange, Call& call) {
    NoteTrophies(call); // who has none yet stands there, too
    const auto& ranks = call.content.Get<PTD_LeaguesRanks>();
    const int held = ranks.FindLeaguesRankByCompatibleTrophies(TrophiesUtility::GetRankTrophies(call.state));
    const auto rank = ranks.GetEntryByIndex(held), next = ranks.GetEntryByIndex(held + 1);
    // One table serves all ranks; ShowAll cuts the player's rank out of it.
    const auto& pilots = call.pilotTables.Get(c_AllTrophies, call.now, [&] {
        std::vector<PilotRow> rows;
        // The latest possible time puts a pilot behind a person with the same score in
        // Rows::Write, as the count in ShowAll assumes.
        for (const PilotFigures& pilot : call.population.Living(call.now))
            rows.push_back({pilot.number, pilot.trophies, DateTime::Max()});
        return rows;
    });
    // The next rank's minimum is the first score outside: with ranks at 400 and 800, 800 itself
    // belongs to the next. The highest rank is open above.
    return ShowAll(c_AllTrophies, rank ? rank->minTrophies : 0, next ? next->minTrophies : INT32_MAX, pilots,
                   PlaceRange(i_PlaceRange), call);
}
Json Standings::ShowAircraft(const std::string& i_AircraftId, const Json& i_PlaceRange, Call& call) {
    const auto aircraft = call.content.Get<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    // Ends before Get, so an unknown id leaves no table behind.
    if (!aircraft) return Json::Object({{"entries", Json::Array()}});
    const auto& pilots = call.pilotTables.Get(AircraftBoard(i_AircraftId), call.now, [&] {
        std::vector<PilotRow> rows;
        for (const PilotFigures& pilot : call.population.Living(call.now))
            if (const int32_t trophies = call.population.TrophiesWith(pilot, i_AircraftId, aircraft->tier);
                trophies > 0)
                rows.push_back({pilot.number, trophies, DateTime::Max()});
        return rows;
    });
    // Nothing is noted here: the player's score is the one NoteTrophies last stored, and without
    // such a row ShowAll leaves out his entry.
    return ShowAll(AircraftBoard(i_AircraftId), 0, INT32_MAX, pilots, PlaceRange(i_PlaceRange), call);
}

} // namespace backend
