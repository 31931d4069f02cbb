// These documents say what one gets for one's place in a ranking: tables that seasons name.
#pragma once

#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_PlaceRewardsEntry {
    struct Value {
        PlacementRange places; // from 1
        std::vector<Reward> rewards;
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Value> values;
    const Value* GetEntryValueByPlace(int32_t i_Place) const; // where ranges overlap the first; none outside all
    void Visit(Fields& v);
};
struct PTD_PlaceRewards final : TitleList<PTD_PlaceRewardsEntry> {
    static constexpr const char* c_Key = "PlaceRewards";
    Record GetPlaceRewardsEntryById(std::string_view i_Id) const { return GetEntryByIndex(FindEntryIndexById(i_Id)); }
};

} // namespace game
