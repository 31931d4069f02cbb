// People and pilots of the game in one order: by score, of equal ones who reached it earlier.
#pragma once

#include "backend/population/pilot_tables.h"
#include "backend/standings/people.h"

#include <span>

namespace backend {

struct PersonRow {
    int32_t score = 0;
    DateTime reached;
    game::LeaderboardEntry entry;
};
Json WriteEntry(int i_Place, const PersonRow& i_Person);

struct PlaceRange {
    int from = 1, to = 50;
    explicit PlaceRange(const Json& i_Asked); // of a call's parameters; no more than a page at a time
};

struct Rows {
    std::vector<PersonRow> people;    // in order
    std::span<const PilotRow> pilots; // in order
    std::span<const int64_t> absent;  // those of them who do not take part
    // Both with their places, those that are asked for. The entries of people are noted by account, too.
    Json Write(PlaceRange i_Range, std::map<std::string, Json>& o_People, PilotTables& io_Tables, DateTime i_Now) const;
};

} // namespace backend
