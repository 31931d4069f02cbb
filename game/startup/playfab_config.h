// Which functions of the backend, which title data and which bundles of content belong to which version of the game: small files
// that the host serves.
#pragma once

#include "engine/json/json_fields.h"
#include "framework/backend/account.h"
#include "game/common/namespace.h"

namespace game {

struct CloudScriptByAppVersionConfig {
    std::string appVersion;
    ZoCloudScriptRevision revisionType = ZoCloudScriptRevision::Live;
    int32_t specificRevision = 0;
    void Visit(Fields& v);
};
struct TitleDataSuffixByAppVersionConfig {
    std::string appVersion, suffix;
    void Visit(Fields& v);
};

struct PlayFabConfig {
    std::vector<CloudScriptByAppVersionConfig> cloudScriptByAppVersionConfigs;
    std::vector<TitleDataSuffixByAppVersionConfig> titleDataSuffixByAppVersionConfigs;
    static PlayFabConfig Read(const std::string& i_Text); // an unreadable one is empty
    // The entry of just this version, else the last one in the file that is not for a newer version; none: the usual way.
    const CloudScriptByAppVersionConfig* GetCloudScriptByAppVersionConfigByAppVersion(
        const std::string& i_AppVersion) const;
    const TitleDataSuffixByAppVersionConfig* GetTitleDataSuffixByAppVersionConfigByAppVersion(
        const std::string& i_AppVersion) const;
    void Visit(Fields& v);
};

struct AssetBundlesConfig {
    struct VersionConfig {
        std::string appVersion;
        int32_t bundlesVersion = 0;
        void Visit(Fields& v);
    };
    std::vector<VersionConfig> versionConfigs;
    static AssetBundlesConfig Read(const std::string& i_Text);                                // the same
    const VersionConfig* GetVersionConfigByAppVersion(const std::string& i_AppVersion) const; // rules hold here
    void Visit(Fields& v);
};

} // namespace game
