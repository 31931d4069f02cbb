/*
 * Builds the addresses of remote content and fetches text files from them. Each full address
 * starts at StorageBaseURL, gets a path below it, and ends in a query with the application version
 * and the UTC day, so that a new build or a new day changes the address. The title data may add
 * its own version to that query. The download helper runs apart from these builders: it takes a
 * finished address, waits frame by frame in a coroutine and answers through one of two callbacks.
 */
#include "framework/runtime/static_configuration.h"

#include "engine/services/device.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "framework/runtime/coroutine_jobs.h"

namespace framework {

namespace RemoteStaticConf {

std::string AssetBundlesVersion() {
    return Format("{0}/v{1}", Device::applicationVersion(), BundlesVersion);
}

std::string BuildUrlVersionParametersString(const std::string& i_ApplicationVersion) {
    return "bn=" + (i_ApplicationVersion.empty() ? "0.0.0" : i_ApplicationVersion);
}
std::string BuildUrlVersionParameterString() {
    return BuildUrlVersionParametersString(Device::applicationVersion());
}
std::string BuildUrlTimeParametersString(DateTime i_DateTime) {
    return "date=" + i_DateTime.Format("yyyyMMdd");
}
std::string BuildUrlTimeParameterString() {
    return BuildUrlTimeParametersString(DateTime::UtcNow());
}
// A negative major means no parameter at all, a negative minor leaves out only the second number:
// (3, 2) gives "tdversion=3.2", (3, -1) gives "tdversion=3", (-1, 2) gives "".
std::string BuildUrlTitleDataVersionParameterString(int i_Major, int i_Minor) {
    if (i_Major < 0) return {};
    return "tdversion=" + std::to_string(i_Major) + (i_Minor < 0 ? "" : "." + std::to_string(i_Minor));
}
// Always writes the "?", so the address given must not have a query yet; further parameters follow
// with "&".
std::string AppendParametersToUrl(const std::string& i_Url) {
    return i_Url + "?" + BuildUrlVersionParameterString() + "&" + BuildUrlTimeParameterString();
}

std::string GetVirtualEnvFolder(const std::string& i_VirtualEnvironment) {
    return i_VirtualEnvironment.empty() ? "" : VirtualEnvsFolder() + i_VirtualEnvironment + "/";
}
std::string GetTitleDataFileUrl(int i_Major, int i_Minor, const std::string& i_VirtualEnvironment,
                                const std::string& i_Suffix) {
    std::string url =
        i_VirtualEnvironment.empty() ? TitleDataFileFullUrl() : GetVirtualEnvFolder(i_VirtualEnvironment) + "TitleData";
    // The suffix belongs to the file's name, so it has to come before the query is added.
    if (!i_Suffix.empty()) url += "." + i_Suffix;
    url = AppendParametersToUrl(url);
    std::string version = BuildUrlTitleDataVersionParameterString(i_Major, i_Minor);
    // Only the common title data carries a version; for a virtual environment the numbers are
    // ignored.
    return version.empty() || !i_VirtualEnvironment.empty() ? url : url + "&" + version;
}

std::string BuildPath(const std::string& i_LocalPath) {
    // Leading slashes go, since the base ends in one. For an empty path or one of slashes alone
    // the search gives npos, and the minimum keeps substr within range.
    size_t from = std::min(i_LocalPath.find_first_not_of('/'), i_LocalPath.size());
    return AppendParametersToUrl(StorageBaseURL() + i_LocalPath.substr(from));
}
std::string GetRewardDummyImagePath(const std::string& i_RewardId) {
    return i_RewardId.empty() ? "" : BuildPath("assets/rewardDummies/icons/" + i_RewardId + ".png");
}
std::string GetRewardRandomImagePath(const std::string& i_RewardId) {
    return i_RewardId.empty() ? "" : BuildPath("assets/randoms/icons/" + i_RewardId + ".png");
}
std::string GetRemoteAssetUrl(const std::string& i_AssetBundleName, const std::string& i_AssetName,
                              const std::string& i_Format) {
    if (i_AssetBundleName.empty() || i_AssetName.empty()) return {};
    return BuildPath("assets/_bundles/" + i_AssetBundleName + "/" + i_AssetName + "." +
                     (i_Format.empty() ? "png" : i_Format));
}

} // namespace RemoteStaticConf

namespace DownloadHelper {

// The parameters are copies because the coroutine outlives the call that started it.
static Routine DownloadTextDataFileRoutine(std::string i_FileUrl, SuccessCallback i_OnSuccess, FailCallback i_OnError) {
    auto request = Web::Get(i_FileUrl, {{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}});
    while (!request->bDone) co_await NextFrame{};
    if (request->IsGood()) {
        if (i_OnSuccess) i_OnSuccess(request->Text());
        co_return;
    }
    // Failure is logged even when nobody gave an error callback.
    Log::Error("[DownloadHelper] Error downloading {}: {}", i_FileUrl, request->error);
    if (i_OnError) i_OnError(request->status, request->error);
}
void DownloadTextDataFile(const std::string& i_FileUrl, SuccessCallback i_OnSuccess, FailCallback i_OnError) {
    CoroutineJob::Start(DownloadTextDataFileRoutine(i_FileUrl, std::move(i_OnSuccess), std::move(i_OnError)), true);
}

} // namespace DownloadHelper

} // namespace framework
