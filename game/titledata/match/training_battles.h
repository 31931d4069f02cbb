// The first matches of a new player are fixed: so many won, this mode on this map.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_TrainingBattle {
    int32_t battles = 0; // won so far
    bool bEnabled = false;
    std::string gameModeId, mapId;
    int32_t mapTier = 0, mapVariant = 0;
    std::string mapCondition; // empty: any
    std::string GetIdentifier() const { return std::to_string(battles); }
    bool IsKept() const { return bEnabled; }
    void Visit(Fields& v);
};
struct PTD_TrainingBattles final : TitleList<PTD_TrainingBattle> {
    static constexpr const char* c_Key = "TrainingBattles";
    Record GetEntryByBattles(int32_t i_Count) const {
        return GetEntryByIndex(FindEntryIndexById(std::to_string(i_Count)));
    }
};

} // namespace game
