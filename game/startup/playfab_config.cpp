/*
 * Reads two small JSON configs and finds in them the entry for a given version of the game. Read
 * fills the lists by way of the Visit methods, and the three getters share FindFor, so one rule of
 * choice holds for functions, title data and bundles.
 */
#include "game/startup/playfab_config.h"

#include "framework/runtime/application.h"

namespace game {

void CloudScriptByAppVersionConfig::Visit(Fields& v) {
    v("appVersion", appVersion);
    v("revisionType", revisionType);
    v("specificRevision", specificRevision);
}
void TitleDataSuffixByAppVersionConfig::Visit(Fields& v) {
    v("appVersion", appVersion);
    v("suffix", suffix);
}
// The keys in the file differ from the names of the fields: a field may be renamed, a key may not
// without changing the served files.
void PlayFabConfig::Visit(Fields& v) {
    v("cloudScriptByAppVersion", cloudScriptByAppVersionConfigs);
    v("titleDataSuffixByAppVersion", titleDataSuffixByAppVersionConfigs);
}
void AssetBundlesConfig::VersionConfig::Visit(Fields& v) {
    v("appVersion", appVersion);
    v("bundlesVersion", bundlesVersion);
}
void AssetBundlesConfig::Visit(Fields& v) {
    v("bundlesVersionByAppVersion", versionConfigs);
}

// Text that does not parse, or parses to something other than an object, such as [1], leaves the
// config as constructed: with empty lists, in which each lookup gives null.
template <class T>
static T ReadConfig(const std::string& i_Text) {
    T config;
    Json json;
    if (Json::TryParse(i_Text, json) && json.IsObject()) ReadJson(json, config);
    return config;
}
PlayFabConfig PlayFabConfig::Read(const std::string& i_Text) {
    return ReadConfig<PlayFabConfig>(i_Text);
}
AssetBundlesConfig AssetBundlesConfig::Read(const std::string& i_Text) {
    return ReadConfig<AssetBundlesConfig>(i_Text);
}

// The order in the file decides, not the highest version. With entries 1.0, 1.2, 1.1 and 2.0,
// version 1.5 gets 1.1, the last that is not newer, while 1.2 gets its own entry at once. The
// result points into the list, so it is valid only while the config lives unchanged.
template <class T>
static const T* FindFor(const std::vector<T>& i_Entries, const std::string& i_AppVersion) {
    const T* found = nullptr;
    // Without this an unknown version would match an entry that has no appVersion, since both are
    // empty.
    if (i_AppVersion.empty()) return nullptr;
    for (const T& entry : i_Entries) {
        if (entry.appVersion == i_AppVersion) return &entry;
        if (ZoApplicationFunctionLibrary::VersionCheck(entry.appVersion, i_AppVersion)) found = &entry;
    }
    return found;
}
const CloudScriptByAppVersionConfig* PlayFabConfig::GetCloudScriptByAppVersionConfigByAppVersion(
    const std::string& i_AppVersion) const {
    return FindFor(cloudScriptByAppVersionConfigs, i_AppVersion);
}
const TitleDataSuffixByAppVersionConfig* PlayFabConfig::GetTitleDataSuffixByAppVersionConfigByAppVersion(
    const std::string& i_AppVersion) const {
    return FindFor(titleDataSuffixByAppVersionConfigs, i_AppVersion);
}
const AssetBundlesConfig::VersionConfig* AssetBundlesConfig::GetVersionConfigByAppVersion(
    const std::string& i_AppVersion) const {
    return FindFor(versionConfigs, i_AppVersion);
}

} // namespace game
