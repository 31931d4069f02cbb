/*
 * Turns the path of a networked object into its template, and templates into inactive copies.
 * NetworkPrefabProvider caches what its implementation finds, and NetworkPooler asks that provider
 * whenever it has to make a copy. The functions of NetworkUtility work on the provider that
 * Network holds at the time of the call. A path that cannot be resolved gives null, so callers
 * must test what they get.
 */
#include "game/match/network/network_prefabs.h"

#include "framework/runtime/asset_ref.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"

#include <algorithm>

namespace game {

Ref<Template> ResourcesNetworkPrefabProviderImpl::GetPrefab(const std::string& i_Prefab) {
    // The name may be a peer's: it is compared with what there is, and never becomes a path.
    const std::string wanted = "Network/Prefabs/" + i_Prefab;
    auto known = Assets::List("Network/Prefabs", ".xml");
    // The listed names must carry the folder and no extension to match: "Plane" is looked for as
    // "Network/Prefabs/Plane".
    return std::find(known.begin(), known.end(), wanted) == known.end() ? Ref<Template>()
                                                                        : Assets::Load<Template>(wanted);
}
Ref<Template> GamePrefabProviderImpl::GetPrefab(const std::string& i_Prefab) {
    return AssetUtility::GetAsset<Template>(AssetRef::Build(i_Prefab, '|'));
}

NetworkPrefabProvider::NetworkPrefabProvider(const ClassInfo* i_ImplType) {
    std::unique_ptr<Tracked> made(i_ImplType && i_ImplType->make ? i_ImplType->make() : nullptr);
    // The object is released only once the cast has succeeded. A class of another kind is
    // destroyed with `made`, m_Impl stays null, and lookups then find nothing.
    if (auto* impl = dynamic_cast<INetworkPrefabProviderImpl*>(made.get())) {
        made.release();
        m_Impl.reset(impl);
    }
}
Ref<Template> NetworkPrefabProvider::GetPrefab(const std::string& i_Path) {
    if (auto known = m_Cache.find(i_Path); known != m_Cache.end() && known->second) return known->second;
    // The second search reads what PreLoadPrefab has just stored. It finds nothing for an empty
    // path, without an implementation, or for an unknown name.
    PreLoadPrefab(i_Path);
    auto found = m_Cache.find(i_Path);
    return found == m_Cache.end() ? nullptr : found->second;
}
void NetworkPrefabProvider::PreLoadPrefab(const std::string& i_Path) {
    if (i_Path.empty()) return;
    if (Ref<Template> found = m_Impl ? m_Impl->GetPrefab(i_Path) : nullptr)
        m_Cache[i_Path] = found;
    else
        m_Cache.erase(i_Path); // an unknown name leaves no trace: peers can make up any number of them
}

SceneObject* NetworkPooler::MakeCopy(const std::string& i_Path) {
    auto refuse = [](const std::string& i_Why) -> SceneObject* {
        NetworkDebug::LogWarning("[NetworkPooler] {}", i_Why);
        return nullptr;
    };
    Ref<Template> original = m_PrefabProvider ? m_PrefabProvider->GetPrefab(i_Path) : nullptr;
    if (!original) return refuse("Cannot load prefab '" + i_Path + "'.");
    if (!original->root().GetComponentInChildren<NetworkObject>(true))
        return refuse("Cannot pool anything but NetworkObjects. " + i_Path + " isn't a NetworkObject.");
    SceneObject* copy = InstantiateInactive(original->root());
    // The callbacks run while the copy is still inactive, and before a pool or a caller gets hold
    // of it.
    for (INetworkPrefabCallbacks* component : copy->GetComponents<INetworkPrefabCallbacks>()) component->OnCreation();
    return copy;
}
void NetworkPooler::Pool(const std::string& i_Path, int i_Size) {
    // A copy that fails is not queued, so a pool may hold fewer than asked for. A size of zero or
    // less does nothing.
    for (; i_Size > 0; --i_Size)
        if (SceneObject* copy = MakeCopy(i_Path)) m_Pools[i_Path].push_back(copy);
}
SceneObject* NetworkPooler::Spawn(const std::string& i_Path) {
    if (auto pool = m_Pools.find(i_Path); pool != m_Pools.end())
        while (!pool->second.empty()) {
            SceneObject* oldest = pool->second.front().get();
            // The entry leaves the queue before the copy is handed out, so no copy is given twice.
            // With three entries whose first has lost its object, two calls are served from the
            // pool and the third makes a new copy.
            pool->second.pop_front();
            if (oldest) return oldest; // else its scene took it away
        }
    return MakeCopy(i_Path);
}

static NetworkPrefabProvider* Provider(const char* i_Operation) {
    if (!Network::prefabProvider())
        NetworkDebug::LogWarning("[Network] PrefabProvider is NULL. {} will be skipped.", i_Operation);
    return Network::prefabProvider();
}
void NetworkUtility::PreLoadPrefabs(const std::vector<std::string>& i_Paths) {
    if (auto* provider = Provider("PreLoadPrefabs"))
        for (const auto& path : i_Paths) provider->PreLoadPrefab(path);
}
void NetworkUtility::UnLoadPrefabs(const std::vector<std::string>& i_Paths) {
    if (auto* provider = Provider("UnLoadPrefabs"))
        for (const auto& path : i_Paths) provider->UnLoadPrefab(path);
}
void NetworkUtility::UnLoadAllPrefabs() {
    if (auto* provider = Provider("UnLoadAllPrefabs")) provider->UnLoadAllPrefabs();
}
Ref<Template> NetworkUtility::GetPrefab(const std::string& i_Path) {
    auto* provider = Provider("GetPrefab");
    return provider ? provider->GetPrefab(i_Path) : nullptr;
}
SceneObject* NetworkUtility::LoadAndInstantiatePrefab(const std::string& i_Path, const Vector3& i_Position,
                                                      const Quaternion& i_Rotation) {
    SceneObject* made = Network::Spawn(i_Path);
    // The pose is set before the caller can activate the copy. Null is passed on when Spawn has
    // nothing to give.
    if (made) made->transform().SetPose(i_Position, i_Rotation);
    return made;
}

} // namespace game

template struct engine::Class<game::ResourcesNetworkPrefabProviderImpl>;
template struct engine::Class<game::GamePrefabProviderImpl>;
