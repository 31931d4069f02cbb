/*
 * Keeps inactive copies of templates as children of the pool object and hands them out on request.
 * CreatePool fills a queue for a template, Spawn takes from its front, and Recycle puts a copy at
 * its back. Two maps carry the state: one from template to idle copies, one from each copy handed
 * out to its template, which is how Recycle finds the way home. Others may destroy copies at any
 * time, so entries in both can be dead and are dropped when met or swept. The controller at the
 * end creates and destroys pools from a list.
 */
#include "framework/runtime/object_pool.h"

#include "engine/objects/fields.h"

#include <algorithm>

namespace framework {

void ZoObjectPoolSettings::Visit(Fields& v) {
    v("log", m_bLog);
    v("logWarnings", m_bLogWarnings);
    v("logErrors", m_bLogErrors);
}

// Gives the same key that PoolOf gets from its Ref, so both maps can be searched from a plain
// pointer.
static const void* IdentityOf(SceneObject* i_Object) {
    return Ref<SceneObject>(i_Object).identity();
}

// Without settings the warnings are on.
void ZoObjectPool::Warn(const std::string& i_Text) const {
    if (!m_Settings || m_Settings->m_bLogWarnings) Log::Warning("{}", i_Text);
}
ZoObjectPool::Pool* ZoObjectPool::PoolOf(const Ref<SceneObject>& i_Template) {
    auto it = m_PooledObjects.find(i_Template.identity());
    return it == m_PooledObjects.end() ? nullptr : &it->second;
}

// The parent together with the inactive state is the mark by which Recycle knows a copy that is
// already back, so both must be set here.
void ZoObjectPool::Store(SceneObject& i_Object, Pool& o_Pool) {
    i_Object.transform().SetParent(&transform());
    i_Object.SetActive(false);
    o_Pool.idle.push_back(&i_Object);
}

void ZoObjectPool::CreatePool(SceneObject* i_Template, int i_InitialPoolSize) {
    // A second call for the same template changes nothing: the pool is not topped up to a larger
    // size.
    if (i_InitialPoolSize <= 0 || !i_Template || PoolOf(i_Template)) return;
    // References into an unordered_map stay valid when it grows, so this one holds while the
    // copies are made.
    Pool& pool = m_PooledObjects[IdentityOf(i_Template)];
    pool.original = i_Template;
    while (int(pool.idle.size()) < i_InitialPoolSize) Store(*InstantiateInactive(*i_Template), pool);
}

SceneObject* ZoObjectPool::Spawn(SceneObject* i_Template, Transform* i_Parent, const Vector3& i_Position,
                                 const Quaternion& i_Rotation) {
    if (!i_Template) return nullptr;
    SceneObject* object = nullptr;
    Pool* pool = PoolOf(i_Template);
    // Takes copies off the queue until one is alive. When all are gone the loop ends with none,
    // and a new copy is made below.
    while (pool && !object && !pool->idle.empty()) {
        object = pool->idle.front().get(); // none when others destroyed it
        if (object && object->IsBeingDestroyed()) object = nullptr;
        pool->idle.pop_front();
        if (object && object->IsBeingDestroyed()) object = nullptr;
    }
    if (!object) {
        Warn(fmt::format("[ZoObjectPool] {} pool for {}. A new object will be instantiated", pool ? "Empty" : "Missing",
                         i_Template->name()));
        object = InstantiateInactive(*i_Template);
    }
    // The copy is still inactive here, whether new or from the queue, so it gets its parent and
    // pose before it is switched on and does not show up at its old place first.
    object->transform().SetParent(i_Parent);
    object->transform().SetLocalPose(i_Position, i_Rotation);
    // Only copies of a template with a pool are remembered. One made without a pool has no entry,
    // and Recycle will destroy it.
    if (pool) {
        if (m_SpawnedObjects.size() >= m_SweepAt) {
            std::erase_if(m_SpawnedObjects, [](const auto& entry) { return !entry.second.object; });
            // The limit moves with the number of living copies, so that the sweep stays rare: 100
            // left after it put the next one at 200, while 10 left keep it at 64.
            m_SweepAt = std::max<size_t>(64, 2 * m_SpawnedObjects.size());
        }
        m_SpawnedObjects[IdentityOf(object)] = {object, i_Template};
    }
    object->SetActive(true);
    return object;
}

void ZoObjectPool::Recycle(SceneObject* i_Object) {
    if (!i_Object || i_Object->IsBeingDestroyed()) return;
    if (i_Object->transform().parent() == &transform() && !i_Object->activeSelf()) return; // given back before
    Pool* pool = nullptr;
    if (auto it = m_SpawnedObjects.find(IdentityOf(i_Object)); it != m_SpawnedObjects.end()) {
        // No pool is found when it was destroyed while the copy was out; the copy is then
        // destroyed instead of stored.
        pool = PoolOf(it->second.original);
        m_SpawnedObjects.erase(it);
    }
    if (pool)
        Store(*i_Object, *pool);
    else
        Destroy(i_Object);
}

void ZoObjectPool::RecycleAll(SceneObject* i_Template) {
    // Recycle erases from the map of spawned objects, so the copies are gathered first. They are
    // held as Refs because recycling one may destroy another.
    std::vector<Ref<SceneObject>> list;
    for (const auto& [identity, spawned] : m_SpawnedObjects)
        if (!i_Template || spawned.original == i_Template) list.push_back(spawned.object);
    for (const auto& object : list) Recycle(object.get());
}

bool ZoObjectPool::IsSpawned(SceneObject* i_Object) const {
    return i_Object && m_SpawnedObjects.contains(IdentityOf(i_Object));
}
int ZoObjectPool::CountPooled(SceneObject* i_Template) const {
    auto it = m_PooledObjects.find(IdentityOf(i_Template));
    return it == m_PooledObjects.end() ? 0 : int(it->second.idle.size());
}
int ZoObjectPool::CountSpawned(SceneObject* i_Template) const {
    return int(std::count_if(m_SpawnedObjects.begin(), m_SpawnedObjects.end(), [&](const auto& entry) {
        // Copies that others destroyed may still have an entry until the next sweep, so they are
        // left out of the count.
        return i_Template && entry.second.original == i_Template && entry.second.object;
    }));
}
int ZoObjectPool::CountAllPooled() const {
    int count = 0;
    for (const auto& entry : m_PooledObjects) count += int(entry.second.idle.size());
    return count;
}

// Touches idle copies only. Those handed out live on, and are destroyed once they are recycled.
void ZoObjectPool::DestroyPooled(SceneObject* i_Template) {
    auto it = m_PooledObjects.find(IdentityOf(i_Template));
    if (it == m_PooledObjects.end()) return;
    for (const auto& object : it->second.idle) Destroy(object);
    m_PooledObjects.erase(it);
}
void ZoObjectPool::DestroyAll(SceneObject* i_Template) {
    if (!i_Template) return;
    // The copies in use go back to the queue first, then the queue is destroyed together with its
    // pool.
    RecycleAll(i_Template);
    DestroyPooled(i_Template);
}

void ZoObjectPoolDescriptor::Visit(Fields& v) {
    v("template", m_Template);
    v("size", m_Size);
}
void ZoObjectPoolList::Visit(Fields& v) {
    v("pools", m_List);
}
void ZoObjectPoolController::Visit(Fields& v) {
    v("list", m_List);
}

void ZoObjectPoolController::LoadAll() {
    // The exchange sets the flag and tells its old value in one step, so a second load does
    // nothing until UnloadAll has cleared it.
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
