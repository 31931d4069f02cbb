// This configuration says where the game's content comes from: the address of every file that it fetches.
#pragma once

#include "engine/text/date_time.h"
#include "framework/core/name.h"

#include <functional>
#include <string>
#include <vector>

namespace framework {

namespace RemoteStaticConf {

// The content's home. Addresses below it are served from this machine, unless the game plays at somebody's host: then this
// is his address, set once before anything is fetched.
inline std::string RemoteBaseUrl = "https://content.airgame.invalid/";
// BuildType is the folder under the base address that StorageBaseURL picks, so this one constant
// moves nearly every address here between "prod/" and "test/". It is fixed when compiling, unlike
// RemoteBaseUrl.
inline constexpr const char *BuildTypeTest = "test", *BuildTypeProd = "prod", *BuildType = BuildTypeProd,
                            *ClientOrServer = "client";
inline constexpr int DefaultConnectionTimeout = 5; // seconds
inline constexpr float FallbackMatchmakingMaximumDuration = 10;
// One variable for the whole program. AssetBundlesVersion reads it at each call, so a bundle
// address built before it is set names v1 and stays that way in the string already built.
inline int BundlesVersion = 1; // read at the start from the bundles' configuration

namespace PlayerPrefsKey {
inline constexpr const char *YES = "yes", *NO = "no";
namespace Privacy {
inline constexpr const char *SHOW = "PRIVACY_SHOW", *REMOTE_VERSION = "PRIVACY_REMOTE_VER",
                            *ACCEPTED_VERSION = "PRIVACY_VER", *TITLE = "PRIVACY_TITLE_", *TEXT = "PRIVACY_TEXT_",
                            *LINK = "PRIVACY_LINK", *DEFAULT_LINK = "https://airgame.invalid/privacy",
                            *ACCEPT_LABEL = "PRIVACY_ACCEPT_LABEL_";
}
namespace BundleCache {
inline constexpr const char *VALIDATION_TIMESTAMP = "CACHE_VALIDATION_TIMESTAMP",
                            *LOCAL_CACHE_TIMESTAMP = "LOCAL_CACHE_TIMESTAMP";
}
namespace BundleConfig {
inline constexpr const char *BUNDLES_VERSION = "PP_AB_CONFIG_BUNDLES_VERSION",
                            *APP_VERSION = "PP_AB_CONFIG_APP_VERSION";
}
} // namespace PlayerPrefsKey

// Put together anew at each call, because RemoteBaseUrl may be replaced at run time; a stored copy
// would keep the old host. RemoteBaseUrl must end in a slash, as none is added here.
inline std::string StorageBaseURL() {
    return RemoteBaseUrl + BuildType + "/";
}
// This and the next one name their folder outright, whatever BuildType says.
inline std::string StorageBaseURLProd() {
    return RemoteBaseUrl + "prod/";
}
inline std::string StorageBaseURLTest() {
    return RemoteBaseUrl + "test/";
}
inline std::string PlayFabConfigFileFullUrl() {
    return StorageBaseURL() + "PlayFabConfig";
}
inline std::string AssetBundlesConfigFileFullUrl() {
    return StorageBaseURL() + "BundlesConfig";
}
// Must stay without a query, because GetTitleDataFileUrl may still append a suffix to the name.
inline std::string TitleDataFileFullUrl() {
    return StorageBaseURL() + "TitleData";
}
// The slash at the end is needed: GetVirtualEnvFolder puts the environment's name right behind it.
inline std::string VirtualEnvsFolder() {
    return StorageBaseURL() + "VirtualEnvs/";
}
inline std::string LocalizationsBaseUrl() {
    return StorageBaseURL() + "localizations/";
}
std::string AssetBundlesVersion(); // "1.0.0/v7"
// The version is part of the path, so no query is needed to tell bundles apart. With application
// 1.0.0 and BundlesVersion 7 the root is "prod/bundles/1.0.0/v7/" below the base address, and the
// prerequisites are at "client/prerequisites.txt" in it.
inline std::string AssetBundlesRootUrl() {
    return StorageBaseURL() + "bundles/" + AssetBundlesVersion() + "/";
}
inline std::string AssetBundlesBaseUrl() {
    return AssetBundlesRootUrl() + "client/";
}
inline std::string AssetBundlesPrerequisites() {
    return AssetBundlesBaseUrl() + "prerequisites.txt";
}

std::string BuildUrlVersionParametersString(const std::string& i_ApplicationVersion);
std::string BuildUrlVersionParameterString();
std::string BuildUrlTimeParametersString(DateTime i_DateTime); // changes once a day
std::string BuildUrlTimeParameterString();
std::string BuildUrlTitleDataVersionParameterString(int i_TitleDataVersion, int i_TitleDataMinorVersion);
std::string AppendParametersToUrl(const std::string& i_Url);
inline std::string GetPlayFabConfigFileUrl() {
    return AppendParametersToUrl(PlayFabConfigFileFullUrl());
}
inline std::string GetAssetBundlesConfigFileUrl() {
    return AppendParametersToUrl(AssetBundlesConfigFileFullUrl());
}
// Called without arguments it gives the common title data with no "tdversion", since -1 stands for
// an unknown version.
std::string GetTitleDataFileUrl(int i_TitleDataVersion = -1, int i_TitleDataMinorVersion = -1,
                                const std::string& i_VirtualEnvironment = {}, const std::string& i_Suffix = {});
std::string GetVirtualEnvFolder(const std::string& i_VirtualEnvironment);

std::string BuildPath(const std::string& i_LocalPath); // always below the storage's base
// This and the four functions after it take a path relative to the storage, with or without a
// leading slash. An empty path gives the base folder's address with its query, not an empty string
// as the reward functions do, so check for an empty path before the call.
inline std::string GetOfferHangarPreviewImagePath(const std::string& i_Path) {
    return BuildPath(i_Path);
}
inline std::string GetOfferBackgroundImagePath(const std::string& i_Path) {
    return BuildPath(i_Path);
}
inline std::string GetOfferForegroundImagePath(const std::string& i_Path) {
    return BuildPath(i_Path);
}
inline std::string GetChestsImagePath(const std::string& i_Path) {
    return BuildPath(i_Path);
}
inline std::string GetWheelOfFortuneBackgroundImagePath(const std::string& i_Path) {
    return BuildPath(i_Path);
}
std::string GetRewardDummyImagePath(const std::string& i_RewardId);
std::string GetRewardRandomImagePath(const std::string& i_RewardId);
// The format is written without its dot. An empty one counts as "png" too; an empty bundle or
// asset name gives an empty address.
std::string GetRemoteAssetUrl(const std::string& i_AssetBundleName, const std::string& i_AssetName,
                              const std::string& i_Format = "png");

} // namespace RemoteStaticConf

namespace LocalizStaticConf {
inline constexpr const char *LocalizationAssetsPath = "Localization/", *FallbackLanguage = "English",
                            *k_DecimalValueStrFormat = "0.#";
inline constexpr int k_ConnectionTimeout = 10;
// Full names, not codes such as "en" in ZoAppLanguageUtils, so the two cannot be compared
// directly. FallbackLanguage has to be spelled as one of these.
inline const std::vector<std::string> SupportedLanguages{"Italian", "English",    "French",  "German",  "Japanese",
                                                         "Korean",  "Portuguese", "Russian", "Spanish", "Turkish",
                                                         "Chinese", "Indonesian", "Polish"};
} // namespace LocalizStaticConf

namespace UIStaticConf {}

namespace AcesKeys {
// Built at the first call and then shared, so the name is made from its text only once and does
// not depend on the order in which static objects start.
inline const ZoName& bbKey_SelectedSlot() {
    static const ZoName s_BbKey_SelectedSlot("SelectedSlot");
    return s_BbKey_SelectedSlot;
}
} // namespace AcesKeys

namespace DownloadHelper {
using SuccessCallback = std::function<void(const std::string& i_FileContent)>;
using FailCallback = std::function<void(int64_t i_ResulCode, const std::string& i_Error)>;
// Without any cache. Goes on through scene loads; a restart of the application ends it without a call.
void DownloadTextDataFile(const std::string& i_FileUrl, SuccessCallback i_OnSuccess, FailCallback i_OnError);
} // namespace DownloadHelper

} // namespace framework
