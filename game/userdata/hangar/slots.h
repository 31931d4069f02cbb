// The slots of the hangar, and which aircraft stands in each.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_Slot {
    int32_t id = 0;
    std::string aircraft; // empty: a free slot
    void Visit(Fields& v);
    bool operator==(const PUD_Slot&) const = default;
};
struct PUD_Hangar final : UserList<PUD_Slot> {
    static constexpr const char* c_Key = "Hangar";
    Entry GetSlotById(int32_t i_SlotId) const; // of two with one id the later
};

} // namespace game
