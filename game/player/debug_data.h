// DebugData is what a developer has ordered for his next matches at home: where they are flown, and who flies along and
// against him. It lasts until the game starts anew.
//
//   DebugData& order = DebugData::Get();
//   order.opponents[0] = {.aircraft = "spmk5b", .level = "Max", .count = "3"};     // three of them bring one, at its best
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

#include <array>
#include <string>
#include <vector>

namespace game {

struct DebugData {
    static constexpr const char *c_Mix = "Mix", *c_Min = "Min",
                                *c_Max = "Max";                    // any of the pilot's own; how good it is
    static constexpr int c_Rows = 5, c_Mates = 4, c_Opponents = 5; // so many pilots can be ordered

    struct Row {
        std::string aircraft; // an id or "Mix"; empty: none
        std::string level, count = "1";
        bool operator==(const Row&) const = default;
    };
    struct SlotData {
        std::string id, level;
        bool operator==(const SlotData&) const = default;
    };
    using Side = std::array<Row, c_Rows>;
    using Hangar = std::vector<SlotData>;
    Side mates, opponents;
    std::string gameModeId, mapId, mapCondition; // empty: as the game chooses
    int mapTier = -1, mapVariant = 0;
    bool bOverrideAI = false; // by the options for bots

    // One for each pilot, from the first: a row's count says how many of them bring its aircraft.
    static std::vector<Hangar> FillHangars(const Side& i_Rows, int i_Pilots);
    static Json ToJson(const std::vector<Hangar>& i_Hangars);

    static DebugData& Get();
    void Restart() { *this = {}; }
};

} // namespace game
