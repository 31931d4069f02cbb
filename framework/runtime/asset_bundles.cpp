/*
 * Fetches the manifest, then the bundles it lists, checks them against their hashes and hands them
 * to Assets. LoadAssetBundle puts a request into one of two queues and starts Work, the routine
 * that empties both; Work calls Load for the dependencies and then for the bundle itself. Requests
 * may come before the manifest, since Work idles until LoadManifest has succeeded, which in turn
 * needs SetBaseDownloadUrl first. Manifest and bundles share m_Download, which has room for one
 * transfer, and Load reports failure to Work through m_Error.
 */
#include "framework/runtime/asset_bundles.h"

#include "engine/files/files.h"
#include "engine/text/digest.h"
#include "engine/web/web.h"
#include "framework/runtime/static_configuration.h"

#include <algorithm>
#include <set>

namespace framework {

static constexpr const char* c_Platform = "Linux"; // also the manifest's name
static constexpr double c_Timeout = 120;           // s

struct AssetBundleRequestHandle::Request {
    std::string bundle;
    AssetBundleManager::OnCompleted onCompleted;
    AssetBundleManager::OnFailed onFailed;
    bool bCanceled = false;

    // Answers at most once. bCanceled also marks a request that has ended, and it is set before a
    // callback runs, so Cancel from inside that callback returns false.
    void End(BundleRequestError i_Error = BundleRequestError::None, const std::string& i_Why = {}) {
        if (std::exchange(bCanceled, true)) return;
        const auto completed = std::move(onCompleted);
        const auto failed = std::move(onFailed);
        if (i_Error == BundleRequestError::None ? bool(completed) : bool(failed))
            i_Error == BundleRequestError::None ? completed() : failed(i_Error, i_Why);
    }
};
// Only marks the request, which stays in its queue until Work pops it and loads nothing for it. If
// Work has already popped it, the loading goes on to its end and just the callback is left out.
bool AssetBundleRequestHandle::Cancel() {
    auto request = std::exchange(m_Request, {}).lock();
    return request && !std::exchange(request->bCanceled, true);
}

static std::string CacheFolder() {
    return Files::Join(Files::persistentData(), "assetbundles");
}
// Named after the content and not the bundle: changed content gets a new file, and bundles with
// equal content share one.
std::string AssetBundleManager::CachePath(const BundleManifest::Entry& i_Bundle) const {
    return Files::Join(CacheFolder(), i_Bundle.hash);
}
// Looks for the file but does not check its digest; Load does that. False without a manifest,
// because the hash comes from there.
bool AssetBundleManager::IsAssetBundleCached(const std::string& i_Bundle) const {
    const BundleManifest::Entry* entry = m_Manifest.Find(i_Bundle);
    return entry && Files::Exists(CachePath(*entry));
}
void AssetBundleManager::SetBaseDownloadUrl(const std::string& i_Url) {
    m_BaseUrl = i_Url + (i_Url.ends_with('/') ? "" : "/") + c_Platform + "/";
}
float AssetBundleManager::downloadProgress() const {
    return m_Download ? std::clamp(m_Download->progress, 0.f, 1.f) : 0;
}

// Leaves m_Download set when it is done. The caller has to take it out, or Work would wait on and
// LoadManifest would answer ManagerBusy.
Routine AssetBundleManager::Fetch(std::string i_Url) {
    m_Download = Web::Get(i_Url, {}, c_Timeout);
    while (!m_Download->bDone) co_await NextFrame{};
}

void AssetBundleManager::LoadManifest(OnCompleted i_OnCompleted, OnFailed i_OnFailed) {
    if (m_bManifest) return i_OnCompleted ? i_OnCompleted() : void();
    if (m_BaseUrl.empty()) return i_OnFailed(BundleRequestError::InvalidURL, "Invalid URL");
    if (m_Download) return i_OnFailed(BundleRequestError::ManagerBusy, "Manager busy");
    StartRoutine(LoadManifestRoutine(std::move(i_OnCompleted), std::move(i_OnFailed)), m_ManifestRoutine);
}
Routine AssetBundleManager::LoadManifestRoutine(OnCompleted i_OnCompleted, OnFailed i_OnFailed) {
    co_await Fetch(RemoteStaticConf::AppendParametersToUrl(m_BaseUrl + c_Platform));
    // Taken out before anything is checked, so that each way out below leaves the slot free.
    const std::shared_ptr<WebRequest> answer = std::exchange(m_Download, nullptr);
    if (!answer->IsGood()) co_return i_OnFailed(BundleRequestError::InternalError, answer->error);
    if (!BundleManifest::Read(answer->Text(), m_Manifest))
        co_return i_OnFailed(BundleRequestError::InternalError, "The manifest is damaged");
    // Set before the callback, which therefore finds bIsReady true.
    m_bManifest = true;
    std::set<std::string> known;
    for (const BundleManifest::Entry& entry : m_Manifest.bundles) known.insert(entry.hash);
    for (const std::string& file : Files::List(CacheFolder()))
        if (!known.count(file)) Files::Delete(Files::Join(CacheFolder(), file)); // nobody will ask for it again
    if (i_OnCompleted) i_OnCompleted();
}

AssetBundleRequestHandle AssetBundleManager::LoadAssetBundle(const std::string& i_Bundle, OnCompleted i_OnCompleted,
                                                             OnFailed i_OnFailed, Haste i_Haste) {
    // Without a manifest an unknown name cannot be told from a known one, so it is queued; Work
    // later finds no entry for it and reports success as well.
    if (IsAssetBundleLoaded(i_Bundle) || (m_bManifest && !m_Manifest.Find(i_Bundle))) {
        if (i_OnCompleted) i_OnCompleted();
        return {};
    }
    auto request = std::make_shared<Request>(Request{i_Bundle, std::move(i_OnCompleted), std::move(i_OnFailed)});
    (i_Haste == Haste::Background ? m_Background : m_Waiting).push_back(request);
    if (!m_Routine.IsRunning()) StartRoutine(Work(), m_Routine);
    AssetBundleRequestHandle handle;
    // A weak pointer: the queue, and then Work, keep the request alive, so holding a handle does
    // not.
    handle.m_Request = request;
    return handle;
}
Routine AssetBundleManager::Work() {
    while (!m_Waiting.empty() || !m_Background.empty()) {
        // Load empties m_Download before it returns, so a transfer seen here is the manifest's.
        if (!m_bManifest || m_Download) {
            co_await NextFrame{};
            continue;
        }
        // Chosen anew for each request: a wanted one overtakes the whole background queue, but not
        // the request under way.
        auto& queue = m_Waiting.empty() ? m_Background : m_Waiting;
        const std::shared_ptr<Request> request = queue.front();
        queue.pop_front();
        const BundleManifest::Entry* listed = request->bCanceled ? nullptr : m_Manifest.Find(request->bundle);
        m_Error.clear();
        if (listed) {
            // A copy, because Cleanup may empty the manifest while Load is suspended, and the
            // pointer would dangle.
            const BundleManifest::Entry entry = *listed;
            // Goes one level deep: dependencies of a dependency are not looked up. Names that the
            // manifest lacks are skipped, and after the first error so is the rest.
            for (const std::string& name : entry.dependencies)
                if (const BundleManifest::Entry* needed = m_Manifest.Find(name); needed && m_Error.empty())
                    co_await Load(*needed);
            if (m_Error.empty()) co_await Load(entry);
        }
        request->End(m_Error.empty() ? BundleRequestError::None : BundleRequestError::InternalError, m_Error);
    }
}
Routine AssetBundleManager::Load(BundleManifest::Entry i_Bundle) {
    if (IsAssetBundleLoaded(i_Bundle.name)) co_return;
    const std::string kept = CachePath(i_Bundle);
    std::string bytes;
    // A kept file that is missing, cut short or altered fails here and is fetched again.
    if (!Files::Read(kept, bytes) || Digest(bytes) != i_Bundle.hash) {
        Log::Info("[AssetBundleManager] Downloading {}", i_Bundle.name);
        co_await Fetch(m_BaseUrl + i_Bundle.name);
        const std::shared_ptr<WebRequest> answer = std::exchange(m_Download, nullptr);
        if (!answer->IsGood())
            m_Error = answer->error;
        else if (Digest(answer->bytes()) != i_Bundle.hash)
            m_Error = "It arrived damaged";
        // Leaves before the write, so bytes with the wrong digest do not get into the cache.
        if (!m_Error.empty()) co_return;
        bytes = answer->bytes();
        if (!Files::Write(kept, bytes)) Log::Warning("{} cannot be written: it is fetched anew each time", kept);
    }
    auto bundle = ReadBundle(std::move(bytes));
    if (!bundle) {
        m_Error = "It is no bundle";
        co_return;
    }
    Assets::Add(bundle);
    m_Loaded[i_Bundle.name] = std::move(bundle);
}

void AssetBundleManager::Cleanup() {
    for (const auto& [name, bundle] : m_Loaded) Assets::Remove(bundle.get());
    m_Loaded.clear();
    m_Manifest = {};
    m_bManifest = false;
}
void AssetBundleManager::ClearCache() {
    Files::DeleteTree(CacheFolder());
    Log::Info("[AssetBundleManager] The cache is empty");
}
// The routines stop first, because Fetch reads m_Download after each frame and would find it null.
void AssetBundleManager::Restart() {
    m_Routine.Stop();
    m_ManifestRoutine.Stop();
    if (auto download = std::exchange(m_Download, nullptr)) download->Abort();
    m_Waiting.clear();
    m_Background.clear();
    Cleanup();
}

} // namespace framework
