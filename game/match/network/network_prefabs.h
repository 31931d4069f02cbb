// Networked objects are copies of templates, and all peers find the same template by the same text:
// "|network|p_ControlPoint|".
//
// The provider finds them, the pool makes copies ahead of need: Network::Pool(path, 3) while the match loads, and the
// next three Network::Spawn(path) cost nothing. Copies are inactive, and never come back.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/template.h"
#include "game/common/namespace.h"

#include <deque>
#include <map>
#include <memory>
#include <string>

namespace game {

class INetworkPrefabCallbacks {
public:
    virtual void OnCreation() = 0; // once, for a fresh copy

protected:
    ~INetworkPrefabCallbacks() = default;
};

class INetworkPrefabProviderImpl : public Tracked {
public:
    virtual Ref<Template> GetPrefab(const std::string& i_Prefab) = 0;
};
class ResourcesNetworkPrefabProviderImpl final
    : public INetworkPrefabProviderImpl { // templates under content/Network/Prefabs
public:
    Ref<Template> GetPrefab(const std::string& i_Prefab) override;
};
// Finds the templates of networked objects in the game's packs.
class GamePrefabProviderImpl final : public INetworkPrefabProviderImpl {
public:
    Ref<Template> GetPrefab(const std::string& i_Prefab) override;
};

class NetworkPrefabProvider {
public:
    explicit NetworkPrefabProvider(const ClassInfo* i_ImplType);
    explicit NetworkPrefabProvider(std::unique_ptr<INetworkPrefabProviderImpl> i_Impl) : m_Impl(std::move(i_Impl)) {}
    Ref<Template> GetPrefab(const std::string& i_Path);
    void PreLoadPrefab(const std::string& i_Path); // asks again, whatever is known
    void UnLoadPrefab(const std::string& i_Path) { m_Cache.erase(i_Path); }
    void UnLoadAllPrefabs() { m_Cache.clear(); }

private:
    std::unique_ptr<INetworkPrefabProviderImpl> m_Impl;
    std::map<std::string, Ref<Template>> m_Cache;
};

class NetworkPooler {
public:
    explicit NetworkPooler(std::shared_ptr<NetworkPrefabProvider> i_Provider)
        : m_PrefabProvider(std::move(i_Provider)) {}
    void Pool(const std::string& i_Path, int i_Size = 1);
    SceneObject* Spawn(const std::string& i_Path);

private:
    SceneObject* MakeCopy(const std::string& i_Path);
    std::shared_ptr<NetworkPrefabProvider> m_PrefabProvider;
    std::map<std::string, std::deque<Ref<SceneObject>>> m_Pools; // the oldest in front
};

namespace NetworkUtility {
// Templates that this process will need, or does not need any more. Copies ahead of need are Network::Pool's.
void PreLoadPrefabs(const std::vector<std::string>& i_Paths);
void UnLoadPrefabs(const std::vector<std::string>& i_Paths);
void UnLoadAllPrefabs();
Ref<Template> GetPrefab(const std::string& i_Path);
SceneObject* LoadAndInstantiatePrefab(const std::string& i_Path, const Vector3& i_Position,
                                      const Quaternion& i_Rotation); // inactive
} // namespace NetworkUtility

} // namespace game
