// Widgets that screens show in numbers are taken from pools and given back. Shared pools belong to a template: who needs
// one loads it, and the last one to unload it ends it. UIPrefabPool is a screen's own.
//
//   UIPoolUtility::LoadPool(&rowTemplate, 10);
//   auto* row = UIPoolUtility::Retrieve<UIElement_Row>(&rowTemplate, &list->transform());
//   UIPoolUtility::Return(row);
#pragma once

#include "engine/objects/template.h"
#include "engine/ui/visual.h"
#include "framework/core/namespace.h"

#include <map>

namespace framework {

class UIPool {
public:
    void SetRoot(Transform* i_Root) { m_Root = i_Root; } // idle ones rest there
    void Load(Visual* i_Prefab, int i_Size);
    void Unload(); // those that were handed out stay
    Visual* Spawn(Transform* i_Parent);
    void Recycle(Visual* i_Element);
    Visual* NewElement(Transform* i_Parent) const; // inactive
    int count() const { return int(m_Pool.size()); }

private:
    Ref<Transform> m_Root;
    Ref<Visual> m_Prefab;
    std::vector<Ref<Visual>> m_Pool;
    bool m_bInit = false;
};

// A pool, and how many want it.
class UIPoolRef : public Tracked {
public:
    int refCount() const { return m_RefCount; }
    int count() const { return m_Pool.count(); }
    void SetRoot(Transform* i_Root) { m_Pool.SetRoot(i_Root); }
    void Load(Visual* i_Prefab, int i_Size) {
        ++m_RefCount;
        m_Pool.Load(i_Prefab, i_Size);
    }
    bool Unload(); // true when nobody wants it any more
    Visual* Spawn(Transform* i_Parent) { return m_Pool.Spawn(i_Parent); }
    void Recycle(Visual* i_Element) { m_Pool.Recycle(i_Element); }

private:
    int m_RefCount = 0;
    UIPool m_Pool;
};

// A list of what is to be made before it is needed.
class UIPools : public SettingsAsset {
public:
    struct Entry {
        Ref<Template> m_Prefab;
        int32_t m_Size = 0;
        Visual* prefab() const { return m_Prefab ? m_Prefab->root().GetComponent<Visual>() : nullptr; }
        int size() const { return m_Size; }
        void Visit(Fields& v);
    };
    int entryCount() const { return int(m_Entries.size()); }
    const Entry* GetEntry(int i_Index) const {
        return i_Index >= 0 && i_Index < entryCount() ? &m_Entries[size_t(i_Index)] : nullptr;
    }
    void Visit(Fields& v) override;
    std::vector<Entry> m_Entries;
};

// Keeps the pools. It stands on the root of the interface; of several the first one counts.
class UIPoolManager : public Component {
public:
    static UIPoolManager* instance() { return s_Instance.get(); }
    bool IsActiveInstance() const { return s_Instance == this; }
    bool Register();
    void Unregister();

    UIPoolRef* LoadPool(Visual* i_Prefab, int i_Size, Transform* i_RootOverride = nullptr);
    void UnloadPool(Visual* i_Prefab);
    Visual* Retrieve(Visual* i_Prefab, Transform* i_Parent);
    void Return(Visual* i_Element); // one that no pool knows is destroyed
    UIPoolRef* GetPool(Visual* i_Prefab) const;
    UIPoolRef* GetPoolByInstance(Visual* i_Element) const;

protected:
    void OnCreated() override;
    void OnDestroyed() override { Unregister(); }

private:
    static inline Ref<UIPoolManager> s_Instance;
    Ref<Transform> m_Root;
    struct Spawned {
        Ref<Visual> element; // keeps its identity from being given to another
        Ref<UIPoolRef> pool;
    };
    std::map<const void*, std::unique_ptr<UIPoolRef>> m_Pools; // by the template's identity
    std::map<const void*, Spawned> m_SpawnedObjects;           // by the element's
};

// A template or element may be named by its object or by any component of it.
namespace UIPoolUtility {

inline Visual* WidgetOf(SceneObject* i_Object) {
    return i_Object ? i_Object->GetComponent<Visual>() : nullptr;
}
inline Visual* WidgetOf(Component* i_Component) {
    return i_Component ? WidgetOf(&i_Component->object()) : nullptr;
}
inline Visual* WidgetOf(Visual* i_Widget) {
    return i_Widget;
}

void LoadPools(const UIPools* i_Pools);
void UnloadPools(const UIPools* i_Pools);
template <class P>
void LoadPool(P* i_Prefab, int i_Size, Transform* i_RootOverride = nullptr) {
    if (auto* manager = UIPoolManager::instance()) manager->LoadPool(WidgetOf(i_Prefab), i_Size, i_RootOverride);
}
template <class P>
void UnloadPool(P* i_Prefab) {
    if (auto* manager = UIPoolManager::instance()) manager->UnloadPool(WidgetOf(i_Prefab));
}
template <class P>
void Return(P* i_Element) {
    if (auto* manager = UIPoolManager::instance()) manager->Return(WidgetOf(i_Element));
}
template <class T = Visual, class P>
T* Retrieve(P* i_Prefab, Transform* i_Parent) {
    auto* manager = UIPoolManager::instance();
    Visual* element = manager ? manager->Retrieve(WidgetOf(i_Prefab), i_Parent) : nullptr;
    T* found = element ? element->template GetComponent<T>() : nullptr;
    if (element && !found) manager->Return(element);
    return found;
}

} // namespace UIPoolUtility

template <class T>
class UIPrefabPool {
public:
    UIPrefabPool() = default;
    UIPrefabPool(T* i_Prefab, Transform* i_ActiveParent, Transform* i_InactiveParent, int i_Size)
        : m_Prefab(i_Prefab), m_ActiveParent(i_ActiveParent), m_InactiveParent(i_InactiveParent) {
        for (int i = 0; i < i_Size; ++i)
            if (T* item = CreateItem(i_InactiveParent, false)) m_Pool.push_back(item);
    }

    T* CreateItem(Transform* i_Parent, bool i_bActive = true) {
        if (!m_Prefab) return nullptr;
        SceneObject* made = CopyBelow(m_Prefab->object(), i_Parent);
        made->transform().SetLocalPose({}, {});
        made->SetActive(i_bActive);
        return made->GetComponent<T>();
    }
    T* SpawnItem() {
        bool bNew;
        return SpawnItem(bNew);
    }
    T* SpawnItem(bool& o_bNewlyCreated) {
        T* item = nullptr;
        while (!item && !m_Pool.empty()) {
            item = m_Pool.back().get();
            m_Pool.pop_back(); // some may have been destroyed
        }
        o_bNewlyCreated = !item;
        if (item) {
            Place(*item, m_ActiveParent.get());
            item->object().SetActive(true);
        } else
            item = CreateItem(m_ActiveParent.get());
        if (item) m_ActiveItems.push_back(item);
        return item;
    }
    void RecycleItem(T* i_Item) {
        auto it = std::find(m_ActiveItems.begin(), m_ActiveItems.end(), i_Item);
        if (!i_Item || it == m_ActiveItems.end()) return;
        m_ActiveItems.erase(it);
        Place(*i_Item, m_InactiveParent.get());
        i_Item->object().SetActive(false);
        m_Pool.push_back(i_Item);
    }
    void RecycleAll() {
        std::erase_if(m_ActiveItems, [](const auto& item) { return !item; });
        while (!m_ActiveItems.empty()) RecycleItem(m_ActiveItems.front().get());
    }
    const std::vector<Ref<T>>& activeItems() const { return m_ActiveItems; }

private:
    static void Place(T& i_Item, Transform* i_Parent) {
        i_Item.transform().SetLocalPose({}, {});
        PutBelow(i_Item.object(), i_Parent, false);
    }
    Ref<T> m_Prefab;
    Ref<Transform> m_ActiveParent, m_InactiveParent;
    std::vector<Ref<T>> m_Pool, m_ActiveItems;
};

} // namespace framework
