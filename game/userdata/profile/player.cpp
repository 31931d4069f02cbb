#include "game/userdata/profile/player.h"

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
void PublicProfile::Visit(Fields& v) {
    v("isPublic", bIsPublic);
}
void UnlockedTiers::Visit(Fields& v) {
    v("highestUnlockedTier", highestUnlockedTier);
}
void OwnedAvatars::Visit(Fields& v) {
    v("current", current);
    v("unlocked", unlocked);
    if (!v.IsReading()) return;
    std::vector<std::string> read = std::move(unlocked); // once each
    unlocked.clear();
    for (const std::string& id : read) Unlock(id);
}

} // namespace game

template struct framework::Document<game::PUD_Hangar>;
template struct framework::Document<game::PUD_Profile>;
template struct framework::Document<game::PUD_Avatars>;
template struct framework::Document<game::PUD_UnlockedTiers>;
