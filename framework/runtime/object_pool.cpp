#include "framework/runtime/object_pool.h"

#include "engine/objects/fields.h"

namespace framework {

void ZoObjectPoolSettings::Visit(Fields& v) {
    v("log", m_bLog);
    v("logWarnings", m_bLogWarnings);
    v("logErrors", m_bLogErrors);
}

static const void* IdentityOf(SceneObject* i_Object) { return Ref<SceneObject>(i_Object).identity(); }

void ZoObjectPool::Warn(const std::string& i_Text) const {
    if (!m_Settings || m_Settings->m_bLogWarnings) Log::Warning("{}", i_Text);
}

void ZoObjectPool::Store(SceneObject& i_Object, std::deque<Ref<SceneObject>>& o_Pool) {
    i_Object.transform().SetParent(&transform());
    i_Object.SetActive(false);
    o_Pool.push_back(&i_Object);
}

void ZoObjectPool::CreatePool(SceneObject* i_Template, int i_InitialPoolSize) {
    if (i_InitialPoolSize <= 0 || !i_Template || m_PooledObjects.contains(IdentityOf(i_Template))) return;
    m_Templates.push_back(i_Template);
    auto& pool = m_PooledObjects[IdentityOf(i_Template)];
    while (int(pool.size()) < i_InitialPoolSize) Store(*InstantiateInactive(*i_Template), pool);
}

SceneObject* ZoObjectPool::Spawn(SceneObject* i_Template, Transform* i_Parent, const Vector3& i_Position,
                                 const Quaternion& i_Rotation) {
    if (!i_Template) return nullptr;
    SceneObject* object = nullptr;
    auto it = m_PooledObjects.find(IdentityOf(i_Template));
    if (it == m_PooledObjects.end())
        Warn("[ZoObjectPool] Missing pool for " + i_Template->name() + ". A new object will be instantiated");
    else {
        while (!object && !it->second.empty()) {
            object = it->second.front().get();
            it->second.pop_front();
        }
        if (!object) Warn("[ZoObjectPool] Empty pool for " + i_Template->name() + ". A new object will be instantiated");
    }
    if (!object) object = InstantiateInactive(*i_Template);
    object->transform().SetParent(i_Parent);
    object->transform().SetLocalPose(i_Position, i_Rotation);
    if (it != m_PooledObjects.end()) m_SpawnedObjects[IdentityOf(object)] = {object, it->first};
    object->SetActive(true);
    return object;
}

void ZoObjectPool::Recycle(SceneObject* i_Object) {
    if (!i_Object || i_Object->IsBeingDestroyed()) return;
    auto it = m_SpawnedObjects.find(IdentityOf(i_Object));
    auto pool = it == m_SpawnedObjects.end() ? m_PooledObjects.end() : m_PooledObjects.find(it->second.pool);
    if (it != m_SpawnedObjects.end()) m_SpawnedObjects.erase(it);
    if (pool == m_PooledObjects.end())
        Destroy(i_Object);
    else
        Store(*i_Object, pool->second);
}

void ZoObjectPool::ForgetDead() {
    std::erase_if(m_SpawnedObjects, [](const auto& entry) { return !entry.second.object; });
}

void ZoObjectPool::RecycleAll(SceneObject* i_Template) {
    ForgetDead();
    std::vector<Ref<SceneObject>> list;
    for (const auto& [identity, spawned] : m_SpawnedObjects)
        if (!i_Template || spawned.pool == IdentityOf(i_Template)) list.push_back(spawned.object);
    for (const auto& object : list) Recycle(object.get());
}

bool ZoObjectPool::IsSpawned(SceneObject* i_Object) const { return i_Object && m_SpawnedObjects.contains(IdentityOf(i_Object)); }
int ZoObjectPool::CountPooled(SceneObject* i_Template) const {
    auto it = i_Template ? m_PooledObjects.find(IdentityOf(i_Template)) : m_PooledObjects.end();
    return it == m_PooledObjects.end() ? 0 : int(it->second.size());
}
int ZoObjectPool::CountSpawned(SceneObject* i_Template) const {
    int count = 0;
    for (const auto& entry : m_SpawnedObjects) count += i_Template && entry.second.pool == IdentityOf(i_Template) && entry.second.object;
    return count;
}
int ZoObjectPool::CountAllPooled() const {
    int count = 0;
    for (const auto& entry : m_PooledObjects) count += int(entry.second.size());
    return count;
}

void ZoObjectPool::DestroyPooled(SceneObject* i_Template) {
    auto it = i_Template ? m_PooledObjects.find(IdentityOf(i_Template)) : m_PooledObjects.end();
    if (it == m_PooledObjects.end()) return;
    for (const auto& object : it->second) Destroy(object);
    m_PooledObjects.erase(it);
}
void ZoObjectPool::DestroyAll(SceneObject* i_Template) {
    if (!i_Template) return;
    RecycleAll(i_Template);
    DestroyPooled(i_Template);
}

void ZoObjectPoolDescriptor::Visit(Fields& v) {
    v("template", m_Template);
    v("size", m_Size);
}
void ZoObjectPoolList::Visit(Fields& v) { v("pools", m_List); }
void ZoObjectPoolController::Visit(Fields& v) { v("list", m_List); }

void ZoObjectPoolController::LoadAll() {
    if (std::exchange(m_Loaded, true) || !m_List) return;
    for (const auto& pool : m_List->m_List) ZoObjectPool::CreatePoolMain(pool.m_Template.get(), pool.m_Size);
}
void ZoObjectPoolController::UnloadAll() {
    if (!std::exchange(m_Loaded, false) || !m_List) return;
    for (const auto& pool : m_List->m_List) ZoObjectPool::DestroyPooledMain(pool.m_Template.get());
}

} // namespace framework

template struct engine::Class<framework::ZoObjectPoolSettings>;
template struct engine::Class<framework::ZoObjectPool>;
template struct engine::Class<framework::ZoObjectPoolList>;
template struct engine::Class<framework::ZoObjectPoolController>;
