/*
 * Stores whether the profile is public and which avatars the player has.
 */
#include "game/userdata/profile/player.h"

namespace game {

void PublicProfile::Visit(Fields& v) {
    v("isPublic", bIsPublic);
}
void OwnedAvatars::Visit(Fields& v) {
    v("current", current);
    v("unlocked", unlocked);
    if (!v.IsReading()) return;
    std::vector<std::string> read = std::move(unlocked); // once each
    unlocked.clear();
    // Unlock skips empty and repeated ids: a, b, a becomes a, b.
    for (const std::string& id : read) Unlock(id);
}

} // namespace game
