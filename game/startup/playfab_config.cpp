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
void PlayFabConfig::Visit(Fields& v) {
    v("cloudScriptByAppVersion", cloudScriptByAppVersionConfigs);
    v("titleDataSuffixByAppVersion", titleDataSuffixByAppVersionConfigs);
}
PlayFabConfig PlayFabConfig::Read(const std::string& i_Text) {
    PlayFabConfig config;
    Json json;
    if (Json::TryParse(i_Text, json) && json.IsObject()) ReadJson(json, config);
    return config;
}

template <class T>
static const T* FindFor(const std::vector<T>& i_Entries, const std::string& i_AppVersion) {
    const T* found = nullptr;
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

} // namespace game
