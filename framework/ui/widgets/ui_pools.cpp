/*
 * Keeps copies of widget templates idle below a root and hands them out again instead of copying
 * anew. A load counts one more user of a template's pool and fills it only the first time.
 * Retrieving takes an idle copy or makes one and records which pool it came from; returning
 * follows that record back. When the last user unloads, the pool goes, and elements still out are
 * destroyed once they are returned. A manager that is not the registered instance loads, hands out
 * and takes back nothing.
 */
#include "framework/ui/widgets/ui_pools.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

// --- one pool ---

void UIPool::Load(Visual* i_Prefab, int i_Size) {
    // Only the first load fills the pool: with sizes 3 and then 9 it still holds 3. Unload clears
    // the flag, after which it can be filled again.
    if (m_bInit || !i_Prefab) return;
    m_Prefab = i_Prefab;
    m_bInit = true;
    for (int i = 0; i < i_Size; ++i) m_Pool.push_back(NewElement(m_Root.get()));
}
void UIPool::Unload() {
    if (!std::exchange(m_bInit, false)) return;
    for (auto it = m_Pool.rbegin(); it != m_Pool.rend(); ++it)
        if (*it) {
            (*it)->object().SetActive(false);
            Destroy(&(*it)->object());
        }
    m_Pool.clear();
}
Visual* UIPool::NewElement(Transform* i_Parent) const {
    return m_Prefab ? CopyBelow(m_Prefab->object(), i_Parent)->GetComponent<Visual>() : nullptr;
}
Visual* UIPool::Spawn(Transform* i_Parent) {
    if (!m_bInit) return nullptr;
    Visual* element = nullptr;
    // Idle elements may have been destroyed meanwhile, which leaves null references; these are
    // dropped until a live one turns up. The last one given back goes out first.
    while (!element && !m_Pool.empty()) {
        element = m_Pool.back().get();
        m_Pool.pop_back();
    }
    if (element)
        PutBelow(element->object(), i_Parent, true);
    else
        element = NewElement(i_Parent);
    if (element) element->object().SetActive(true);
    return element;
}
void UIPool::Recycle(Visual* i_Element) {
    if (!m_bInit || !i_Element) return;
    UIRectExtension::AnchorExtendTo(i_Element, nullptr); // nothing of the screen it was in holds it any more
    i_Element->object().SetActive(false);
    PutBelow(i_Element->object(), m_Root.get(), true);
    // The last user may have moved or scaled it, and Spawn resets neither, so it happens here.
    i_Element->transform().SetLocalPose({}, {});
    i_Element->transform().SetLocalScale(Vector3::One());
    m_Pool.push_back(i_Element);
}

bool UIPoolRef::Unload() {
    // After two loads the first unload leaves 1 and keeps the pool; the second leaves 0 and
    // empties it.
    if (--m_RefCount > 0) return false;
    m_Pool.Unload();
    return true;
}

void UIPools::Entry::Visit(Fields& v) {
    v("template", m_Prefab);
    v("size", m_Size);
}
void UIPools::Visit(Fields& v) {
    v("entries", m_Entries);
}

// --- shared pools ---

void UIPoolManager::OnCreated() {
    SceneObject* pools = SceneObject::Make("Pools", &object());
    pools->SetLayer(LayerUI);
    m_Root = &pools->transform();
    Register();
}
bool UIPoolManager::Register() {
    // The first to register wins; a second call returns false even for the holder itself.
    if (s_Instance) return false;
    s_Instance = this;
    return true;
}
void UIPoolManager::Unregister() {
    // A manager that never became the instance must not clear the one that did.
    if (IsActiveInstance()) s_Instance = nullptr;
}

UIPoolRef* UIPoolManager::GetPool(Visual* i_Prefab) const {
    auto it = IsActiveInstance() && i_Prefab ? m_Pools.find(Ref<Visual>(i_Prefab).identity()) : m_Pools.end();
    return it == m_Pools.end() ? nullptr : it->second.get();
}
UIPoolRef* UIPoolManager::GetPoolByInstance(Visual* i_Element) const {
    auto it = IsActiveInstance() && i_Element ? m_SpawnedObjects.find(Ref<Visual>(i_Element).identity())
                                              : m_SpawnedObjects.end();
    return it == m_SpawnedObjects.end() ? nullptr : it->second.pool.get();
}

UIPoolRef* UIPoolManager::LoadPool(Visual* i_Prefab, int i_Size, Transform* i_RootOverride) {
    if (!IsActiveInstance() || !i_Prefab) return nullptr;
    auto& pool = m_Pools[Ref<Visual>(i_Prefab).identity()];
    // The subscript above makes an empty slot for a template not seen before. The root override
    // matters only here; later loads keep the root.
    if (!pool) {
        pool = std::make_unique<UIPoolRef>();
        pool->SetRoot(i_RootOverride ? i_RootOverride : m_Root.get());
    }
    pool->Load(i_Prefab, i_Size);
    return pool.get();
}
void UIPoolManager::UnloadPool(Visual* i_Prefab) {
    // Erasing the pool turns the references to it in m_SpawnedObjects null, which is how Return
    // knows that an element has nowhere to go back to.
    if (UIPoolRef* pool = GetPool(i_Prefab); pool && pool->Unload()) m_Pools.erase(Ref<Visual>(i_Prefab).identity());
}
Visual* UIPoolManager::Retrieve(Visual* i_Prefab, Transform* i_Parent) {
    UIPoolRef* pool = GetPool(i_Prefab);
    // Loading on demand counts as a load like any other, so the pool stays until an UnloadPool
    // answers it.
    if (!pool) pool = LoadPool(i_Prefab, 1);
    Visual* element = pool ? pool->Spawn(i_Parent) : nullptr;
    if (element) m_SpawnedObjects[Ref<Visual>(element).identity()] = {element, pool};
    return element;
}
void UIPoolManager::Return(Visual* i_Element) {
    if (!IsActiveInstance() || !i_Element) return;
    // The record is taken out before recycling, so GetPoolByInstance finds only elements that are
    // handed out.
    auto record = m_SpawnedObjects.extract(Ref<Visual>(i_Element).identity());
    if (record && record.mapped().pool) return record.mapped().pool->Recycle(i_Element); // else its pool has ended
    i_Element->object().SetActive(false);
    i_Element->transform().SetParent(nullptr);
    Destroy(&i_Element->object());
}

void UIPoolUtility::LoadPools(const UIPools* i_Pools) {
    for (int i = 0; i_Pools && i < i_Pools->entryCount(); ++i) {
        const UIPools::Entry& entry = *i_Pools->GetEntry(i);
        if (entry.prefab()) LoadPool(entry.prefab(), std::max(0, entry.size()));
    }
}
void UIPoolUtility::UnloadPools(const UIPools* i_Pools) {
    // Runs backwards, 2, 1, 0 for three entries, and not at all for a null list. Each entry with a
    // widget gives back the one load that LoadPools made for it.
    for (int i = i_Pools ? i_Pools->entryCount() : 0; i-- > 0;)
        if (Visual* prefab = i_Pools->GetEntry(i)->prefab()) UnloadPool(prefab);
}

} // namespace framework

template struct engine::Class<framework::UIPools>;
template struct engine::Class<framework::UIPoolManager>;
