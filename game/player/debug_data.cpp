/*
 * Turns the rows of an order into one hangar for each pilot, and the hangars into nested JSON
 * lists.
 */
#include "game/player/debug_data.h"

#include "engine/text/text.h"

#include <algorithm>

namespace game {

DebugData& DebugData::Get() {
    static DebugData s_Data;
    return s_Data;
}

std::vector<DebugData::Hangar> DebugData::FillHangars(const Side& i_Rows, int i_Pilots) {
    std::vector<Hangar> hangars(size_t(std::max(i_Pilots, 0)));
    for (const Row& row : i_Rows) {
        int count = 0;
        // A count that is no number drops its row, as an empty aircraft does.
        if (row.aircraft.empty() || !ReadNumber(row.count, count)) continue;
        // With three pilots, counts of 2 and 5 give the first two pilots two aircraft each and the
        // third one.
        for (int i = 0; i < std::min(count, i_Pilots); ++i) hangars[size_t(i)].push_back({row.aircraft, row.level});
    }
    return hangars;
}
Json DebugData::ToJson(const std::vector<Hangar>& i_Hangars) {
    Json pilots = Json::Array();
    for (const Hangar& hangar : i_Hangars) {
        Json slots = Json::Array();
        for (const SlotData& slot : hangar) slots.Append(Json::Object({{"id", slot.id}, {"lv", slot.level}}));
        pilots.Append(slots);
    }
    return pilots;
}

} // namespace game
