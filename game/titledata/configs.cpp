/*
 * Ties five general values to their JSON keys; BundleQueueEnabled alone goes through a converter,
 * FlagAsText, and the rest directly.
 */
#include "game/titledata/configs.h"

#include "game/records/stored_forms.h"

namespace game {

void Configs::Visit(Fields& v) {
    v("vcpToVcs", vcpToVcs);
    v("BundleQueueEnabled", bBundleQueueEnabled, FlagAsText{});
    v("UsernameChangeableAtLevel", usernameChangeableAtLevel);
    v("GetTimeCooldown", getTimeCooldown);
    v("MaxInactivtyTimeForRestart", maxInactivtyTimeForRestart);
}

} // namespace game
