// Fetches bundles of content, one after the other, each with what it depends on, and adds them to what the game can load. A file
// that was fetched once is kept until its content changes.
//
//   AssetBundleManager::instance()->LoadAssetBundle("aircrafts/fumk2/arf_fumk2_main", [] { ... }, [](auto i_Error, auto& i_Why) {});
//
// Mostly nobody asks here: AssetUtility::GetOrLoadAsset does, for an asset that did not ship.
#pragma once

#include "engine/text/enum.h"
#include "framework/runtime/bundle_file.h"
#include "framework/runtime/singleton.h"

#include <deque>

namespace engine {
class WebRequest;
}

namespace framework {

enum class BundleRequestError : int32_t { None, InvalidURL, ManagerBusy, UnknownBundle, InternalError };
ENUM_NAMES(BundleRequestError)

// Names a request until that has ended. An empty one names nothing.
class AssetBundleRequestHandle {
public:
    bool IsNull() const { return m_Request.expired(); }
    bool Cancel(); // its callbacks are not called any more; false when it has ended already

private:
    friend class AssetBundleManager;
    struct Request;
    std::weak_ptr<Request> m_Request;
};

class AssetBundleManager : public ZoSingleton<AssetBundleManager> {
public:
    using OnCompleted = std::function<void()>;
    using OnFailed = OnFailure<BundleRequestError, const std::string&>;
    enum class Haste { Wanted, Background }; // the second waits while there is any of the first

    void SetBaseDownloadUrl(const std::string& i_Url); // of this version's bundles, for all platforms
    void LoadManifest(OnCompleted i_OnCompleted, OnFailed i_OnFailed);
    bool bIsReady() const { return m_bManifest; }
    bool bIsDownloading() const { return m_Download != nullptr; }
    float downloadProgress() const;

    // Either callback comes once, perhaps inside the call. What the manifest does not know counts as done.
    AssetBundleRequestHandle LoadAssetBundle(const std::string& i_Bundle, OnCompleted i_OnCompleted,
                                             OnFailed i_OnFailed, Haste i_Haste = Haste::Wanted);
    bool DoesAssetBundleExist(const std::string& i_Bundle) const { return m_Manifest.Find(i_Bundle); }
    bool IsAssetBundleLoaded(const std::string& i_Bundle) const { return m_Loaded.count(i_Bundle) > 0; }
    bool IsAssetBundleCached(const std::string& i_Bundle) const;

    void Cleanup();    // no manifest and no bundle any more; what was loaded from them stays
    void ClearCache(); // of files
    void Restart();    // ends what is under way without a callback, and cleans up

    static constexpr Main<&AssetBundleManager::bIsReady> bIsReadyMain{};
    static constexpr Main<&AssetBundleManager::DoesAssetBundleExist> DoesAssetBundleExistMain{};
    static AssetBundleRequestHandle LoadAssetBundleMain(const std::string& i_Bundle, OnCompleted i_OnCompleted,
                                                        OnFailed i_OnFailed, Haste i_Haste = Haste::Wanted) {
        if (auto* self = instance())
            return self->LoadAssetBundle(i_Bundle, std::move(i_OnCompleted), std::move(i_OnFailed), i_Haste);
        i_OnFailed.CallWithoutError();
        return {};
    }
    static constexpr Main<&AssetBundleManager::LoadManifest> LoadManifestMain{};
    static constexpr Main<&AssetBundleManager::ClearCache> ClearCacheMain{};
    static constexpr Main<&AssetBundleManager::Restart> RestartMain{};

private:
    using Request = AssetBundleRequestHandle::Request;
    Routine Fetch(std::string i_Url); // into m_Download
    Routine LoadManifestRoutine(OnCompleted i_OnCompleted, OnFailed i_OnFailed);
    Routine Load(BundleManifest::Entry i_Bundle); // says in m_Error what went wrong
    Routine Work();
    std::string CachePath(const BundleManifest::Entry& i_Bundle) const;
    BundleManifest m_Manifest;
    bool m_bManifest = false;
    std::string m_BaseUrl, m_Error;
    std::map<std::string, std::shared_ptr<const Assets::Bundle>> m_Loaded;
    std::deque<std::shared_ptr<Request>> m_Waiting, m_Background;
    std::shared_ptr<WebRequest> m_Download;
    RoutineHandle m_Routine, m_ManifestRoutine;
};

} // namespace framework
