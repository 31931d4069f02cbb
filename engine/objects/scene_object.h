// Objects of the scene: a name, a place, children, and components that give them behaviour.
//
//   SceneObject* plane = SceneObject::Make("Plane");
//   auto* body = plane->AddComponent<Body>();          // created and enabled hooks have run here
//   SceneObject* copy = Instantiate(*someTemplate, parent);
//   Destroy(plane);                                    // present until the end of the frame
//
// The hierarchy owns its objects; everybody else holds a Ref.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/objects/transform.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace engine {

enum HideFlags : uint32_t { HideNone = 0, HideInHierarchy = 1, DontSave = 52 };

class SceneObject final : public Tracked {
public:
    // A new object is live at once; without a parent it is a root of the active scene.
    static SceneObject* Make(std::string i_Name, SceneObject* i_Parent = nullptr);

    const std::string& name() const { return m_Name; }
    void SetName(std::string i_Name) { m_Name = std::move(i_Name); }
    const std::string& tag() const { return m_Tag; }
    void SetTag(std::string i_Tag) { m_Tag = std::move(i_Tag); }
    int layer() const { return m_Layer; }
    void SetLayer(int i_Layer) { s_LayerChanges += uint32_t(std::exchange(m_Layer, i_Layer) != i_Layer); }
    static inline uint32_t s_LayerChanges = 0; // for who sorts by layer and wants to know whether to do it again
    uint32_t hideFlags = HideNone;
    mutable uint32_t mark = 0; // a note of whoever walks the hierarchy: good until the next walk

    bool activeSelf() const { return m_bActive; }
    bool activeInHierarchy() const { return m_bActiveInHierarchy; }
    void SetActive(bool i_bActive); // runs the hooks of everything that becomes active or inactive

    Transform& transform() const { return *m_Transform; }
    SceneObject* parent() const { return m_Parent; }
    SceneObject& top(); // the root of its hierarchy
    const std::vector<SceneObject*>& children() const { return m_Children; }
    SceneObject* Find(std::string_view i_Path); // "a" or "a/b" below it
    void SurviveSceneLoads();                   // a root object that no scene load takes away
    bool IsBeingDestroyed() const { return m_bDestroying; }

    template <class T>
    T* AddComponent() {
        return static_cast<T*>(AddComponent(ClassOf<T>()));
    }
    Component* AddComponent(const ClassInfo& i_Class);
    template <class T>
    T* GetOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }
    const std::vector<Component*>& components() const { return m_Components; } // the transform is the first

    template <class T>
    T* GetComponent() const {
        for (Component* c : m_Components)
            if (T* t = As<T>(c)) return t;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponents() const {
        std::vector<T*> found;
        for (Component* c : m_Components)
            if (T* t = As<T>(c)) found.push_back(t);
        return found;
    }
    template <class T>
    T* GetComponentInChildren(bool i_bInactiveToo = false) const {
        if (!i_bInactiveToo && !m_bActiveInHierarchy) return nullptr;
        if (T* t = GetComponent<T>()) return t;
        for (SceneObject* child : m_Children)
            if (T* t = child->GetComponentInChildren<T>(i_bInactiveToo)) return t;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool i_bInactiveToo = false) const {
        std::vector<T*> found;
        Collect(found, i_bInactiveToo);
        return found;
    }
    template <class T>
    T* GetComponentInParent(bool i_bInactiveToo = false) const {
        for (const SceneObject* o = this; o; o = o->m_Parent)
            if (i_bInactiveToo || o->m_bActiveInHierarchy)
                if (T* t = o->GetComponent<T>()) return t;
        return nullptr;
    }

private:
    friend class World;
    friend class Transform;
    friend class Component;
    friend class TemplateReader;

    SceneObject() = default;
    ~SceneObject() override = default;

    // A dynamic_cast that remembers its answers: within one class a base or interface always lies at the same distance.
    template <class T>
    static T* As(Component* i_Component) {
        struct Answer {
            const std::type_info* type;
            ptrdiff_t distance;
        };
        static constexpr ptrdiff_t c_IsNone = PTRDIFF_MIN;
        static thread_local constinit Answer s_Answers[16] = {};
        const std::type_info* type = &typeid(*i_Component);
        Answer& answer = s_Answers[(uintptr_t(type) >> 4 ^ uintptr_t(type) >> 8) % 16];
        char* at = reinterpret_cast<char*>(i_Component);
        if (answer.type != type) {
            T* t = dynamic_cast<T*>(i_Component);
            answer = {type, t ? reinterpret_cast<char*>(t) - at : c_IsNone};
        }
        return answer.distance == c_IsNone ? nullptr : reinterpret_cast<T*>(at + answer.distance);
    }

    template <class T>
    void Collect(std::vector<T*>& o_Found, bool i_bInactiveToo) const {
        if (!i_bInactiveToo && !m_bActiveInHierarchy) return;
        for (Component* c : m_Components)
            if (T* t = As<T>(c)) o_Found.push_back(t);
        for (SceneObject* child : m_Children) child->Collect(o_Found, i_bInactiveToo);
    }

    std::string m_Name, m_Tag;
    SceneObject* m_Parent = nullptr;
    Transform* m_Transform = nullptr;
    std::vector<SceneObject*> m_Children;
    std::vector<Component*> m_Components;
    int m_Scene = 0; // of a root: which scene holds it
    int m_Layer = 0;
    bool m_bActive = true;
    bool m_bActiveInHierarchy = false;
    bool m_bDestroying = false;
};

// Takes effect at the end of the frame: disable hook, destroy hook, then every reference reads as absent. An absent
// target is ignored.
void Destroy(SceneObject* i_Object);
void Destroy(Component* i_Component);
template <class T>
void Destroy(const Ref<T>& i_Target) {
    Destroy(i_Target.get());
}

// A copy with all its children and components; references inside the original point inside the copy. Its hooks run
// before the call returns, unless the original's own active flag is off.
SceneObject* Instantiate(const SceneObject& i_Original, SceneObject* i_Parent = nullptr);
SceneObject* Instantiate(const SceneObject& i_Original, const Vector3& i_Position, const Quaternion& i_Rotation,
                         SceneObject* i_Parent = nullptr);
// Silent until its first SetActive(true): pools and networked objects write pose and parameters in that state.
SceneObject* InstantiateInactive(const SceneObject& i_Original, SceneObject* i_Parent = nullptr);

// Over all loaded scenes and what survives them, in hierarchy order; active objects only.
SceneObject* FindObject(std::string_view i_Name);
SceneObject* FindObjectWithTag(std::string_view i_Tag);
std::vector<SceneObject*> RootObjects(); // all of them, inactive ones too
template <class T>
T* FindComponent(bool i_bInactiveToo = false) {
    for (SceneObject* root : RootObjects())
        if (T* t = root->GetComponentInChildren<T>(i_bInactiveToo)) return t;
    return nullptr;
}
template <class T>
std::vector<T*> FindComponents(bool i_bInactiveToo = false) {
    std::vector<T*> all;
    for (SceneObject* root : RootObjects())
        for (T* t : root->GetComponentsInChildren<T>(i_bInactiveToo)) all.push_back(t);
    return all;
}

template <class T>
T* Component::GetComponent() const {
    return object().GetComponent<T>();
}
template <class T>
std::vector<T*> Component::GetComponents() const {
    return object().GetComponents<T>();
}
template <class T>
T* Component::GetComponentInChildren(bool i_bInactiveToo) const {
    return object().GetComponentInChildren<T>(i_bInactiveToo);
}
template <class T>
std::vector<T*> Component::GetComponentsInChildren(bool i_bInactiveToo) const {
    return object().GetComponentsInChildren<T>(i_bInactiveToo);
}
template <class T>
T* Component::GetComponentInParent(bool i_bInactiveToo) const {
    return object().GetComponentInParent<T>(i_bInactiveToo);
}

} // namespace engine
