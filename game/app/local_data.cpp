#include "game/app/local_data.h"

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "framework/runtime/asset_bundles.h"
#include "game/player/notifications.h"
#include "game/titledata/datasets.h"

namespace game {

void AppUtils::ClearData() {
    Files::Delete(Datasets::CachePath());
    framework::AssetBundleManager::ClearCacheMain();
    Preferences::DeleteAll();
    Preferences::Save();
}
void AppUtils::ClearLocalUserData() {
    Files::DeleteTree(BeNotifications::Folder());
}

} // namespace game
