// Copies of a template that are kept and handed out again instead of being made anew.
#pragma once

#include "engine/objects/asset.h"
#include "framework/runtime/singleton.h"

#include <deque>
#include <unordered_map>

namespace framework {

class ZoObjectPoolSettings : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    bool m_bLog = true, m_bLogWarnings = true, m_bLogErrors = true;
};

class ZoObjectPool : public ZoSingleton<ZoObjectPool> {
public:
    void Initialize(Ref<ZoObjectPoolSettings> i_Settings) { m_Settings = i_Settings; }
    void CreatePool(SceneObject* i_Template, int i_InitialPoolSize);
    // Position and rotation are local to the parent. Without a pool, or from an empty one, a new copy is made.
    SceneObject* Spawn(SceneObject* i_Template, Transform* i_Parent = nullptr, const Vector3& i_Position = {},
                       const Quaternion& i_Rotation = {});
    void Recycle(SceneObject* i_Object);      // one that no pool handed out is destroyed
    void RecycleAll(SceneObject* i_Template); // none: all of them
    bool IsSpawned(SceneObject* i_Object) const;
    int CountPooled(SceneObject* i_Template) const;
    int CountSpawned(SceneObject* i_Template) const;
    int CountAllPooled() const;
    void DestroyPooled(SceneObject* i_Template);
    void DestroyAll(SceneObject* i_Template);

    static constexpr Main<&ZoObjectPool::CreatePool> CreatePoolMain{};
    static constexpr Main<&ZoObjectPool::Recycle> RecycleMain{};
    static constexpr Main<&ZoObjectPool::RecycleAll> RecycleAllMain{};
    static constexpr Main<&ZoObjectPool::CountPooled> CountPooledMain{};
    static constexpr Main<&ZoObjectPool::CountSpawned> CountSpawnedMain{};
    static constexpr Main<&ZoObjectPool::DestroyPooled> DestroyPooledMain{};
    static SceneObject* SpawnMain(SceneObject* i_Template, Transform* i_Parent = nullptr,
                                  const Vector3& i_Position = {}, const Quaternion& i_Rotation = {}) {
        ZoObjectPool* pool = instance();
        return pool ? pool->Spawn(i_Template, i_Parent, i_Position, i_Rotation) : nullptr;
    }
    template <class T>
    static T* SpawnMain(T* i_Template, Transform* i_Parent = nullptr, const Vector3& i_Position = {},
                        const Quaternion& i_Rotation = {}) {
        SceneObject* made = SpawnMain(i_Template ? &i_Template->object() : nullptr, i_Parent, i_Position, i_Rotation);
        return made ? made->template GetComponent<T>() : nullptr;
    }

private:
    struct Pool {
        Ref<SceneObject> original;
        std::deque<Ref<SceneObject>> idle; // the oldest in front
    };
    struct Spawned {
        Ref<SceneObject> object, original;
    };
    // By identity, not by address: a new object may live where a destroyed one was.
    using Identity = const void*;
    Pool* PoolOf(const Ref<SceneObject>& i_Template);
    void Warn(const std::string& i_Text) const;
    void Store(SceneObject& i_Object, Pool& o_Pool);

    std::unordered_map<Identity, Pool> m_PooledObjects;
    std::unordered_map<Identity, Spawned> m_SpawnedObjects;
    size_t m_SweepAt = 64; // so many handed out: forget those that others destroyed
    Ref<ZoObjectPoolSettings> m_Settings;
};

struct ZoObjectPoolDescriptor {
    Ref<SceneObject> m_Template;
    int32_t m_Size = 0;
    void Visit(Fields& v);
};
class ZoObjectPoolList : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    std::vector<ZoObjectPoolDescriptor> m_List;
};
class ZoObjectPoolController : public Component {
public:
    void Visit(Fields& v) override;
    void LoadAll();
    void UnloadAll();
    Ref<ZoObjectPoolList> m_List;

private:
    bool m_Loaded = false;
};

} // namespace framework
