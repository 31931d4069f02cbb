/*
 * Deletes what the machine keeps for the game, in two separate portions, and lists the preference
 * keys of its options.
 */
#include "game/app/local_data.h"

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "framework/runtime/asset_bundles.h"
#include "framework/runtime/localization.h"
#include "game/app/quality.h"
#include "game/common/game_options.h"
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

// Quality keys are found by prefix among the stored preferences, so one that was never saved is
// not listed.
std::vector<std::string> AppUtils::OptionKeys() {
    std::vector<std::string> keys{ApplicationLanguage::s_ppKey_GameLanguage, OptionKey::remindersOff,
                                  OptionKey::consent, OptionKey::consentHosts};
// Takes the Key column of each row, so a new row in GAME_OPTIONS is listed here without further
// work.
#define X(Type, Name, Key, Loaded, New, None, How) keys.push_back(Key);
    GAME_OPTIONS(X)
#undef X
    for (const std::string& key : Preferences::Keys())
        if (key.starts_with(Quality::c_Keys)) keys.push_back(key);
    return keys;
}

} // namespace game
