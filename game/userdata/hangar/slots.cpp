/*
 * Maps a slot's fields and searches the list by number from its end, giving null without a match.
 */
#include "game/userdata/hangar/slots.h"

namespace game {

void PUD_Slot::Visit(Fields& v) {
    v("id", id);
    v("arf", aircraft);
}
PUD_Hangar::Entry PUD_Hangar::GetSlotById(int32_t i_SlotId) const {
    for (int i = count(); i-- > 0;)
        if (GetByIndex(i)->id == i_SlotId) return GetByIndex(i);
    return nullptr;
}

} // namespace game
