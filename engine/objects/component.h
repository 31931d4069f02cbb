// What a scene object can do is the sum of its components. A component overrides the hooks that it wants; the engine
// keeps a flat list for each hook, so those that are not overridden cost nothing.
//
//   class Propeller : public Component {
//   public:
//       void Visit(Fields& v) override { v("speed", m_Speed), v("hub", m_Hub); }   // what templates can bind
//   protected:
//       void OnUpdate() override { m_Hub->Turn(...); }
//   };
//   template struct engine::Class<game::Propeller>;     // in the .cpp, outside all namespaces
//
// Errors thrown by a hook are logged, and the frame goes on.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/ref.h"
#include "engine/objects/routine.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class Collider;
class Fields;
class SceneObject;
class Transform;
struct Contact;

class Component : public Tracked {
public:
    Component() = default;
    Component(const Component&) = delete;

    SceneObject& object() const { return *m_Object; }
    Transform& transform() const;
    const std::string& name() const; // its object's

    bool enabled() const { return m_bEnabled; }
    void SetEnabled(bool i_bEnabled);
    bool IsActiveAndEnabled() const { return m_bLive; }

    // On the same object, in children (own object first, depth-first), in parents (own object first). Bases and
    // interfaces match. The plural forms list all. Defined in scene_object.h.
    template <class T>
    T* GetComponent() const;
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T* GetComponentInChildren(bool i_bInactiveToo = false) const;
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool i_bInactiveToo = false) const;
    template <class T>
    T* GetComponentInParent(bool i_bInactiveToo = false) const;

    // The routine ends right after this component's disable hook, or with UntilDestroyed after its destroy hook.
    // On an inactive host an error is logged and nothing runs.
    RoutineHandle StartRoutine(Routine i_Routine, RoutineLife i_Life = RoutineLife::UntilDisabled);
    void StartRoutine(Routine i_Routine, RoutineHandle& o_Handle, RoutineLife i_Life = RoutineLife::UntilDisabled);
    void StopAllRoutines();

    virtual void Visit(Fields&) {} // the fields that templates bind and copies take over

protected:
    friend class World;
    friend class SceneObject;
    friend class TemplateReader;
    friend class RoutineList;

    virtual void OnTemplateSetup(); // after binding: fill references that are still empty from the own object
    virtual void OnCreated();       // once, as soon as the object is live
    virtual void OnEnabled();
    virtual void OnStart(); // once, before the first update of any kind
    virtual void OnFixedTick();
    virtual void OnUpdate();
    virtual void OnLateUpdate();
    virtual void OnGuiPass();
    virtual void OnDisabled();
    virtual void OnDestroyed();
    virtual void OnChildrenChanged();
    virtual void OnParentChanged(); // it, or an object above it, has another parent now
    virtual void OnAppPaused(bool i_bPaused);
    virtual void OnAppQuit();
    virtual void OnCollisionEnter(const Contact&);
    virtual void OnCollisionStay(const Contact&);
    virtual void OnCollisionExit(const Contact&);
    virtual void OnTriggerEnter(Collider&);
    virtual void OnTriggerStay(Collider&);
    virtual void OnTriggerExit(Collider&);

private:
    enum State : uint8_t { Silent, Created, Gone };

    SceneObject* m_Object = nullptr;
    uint32_t m_Hooks = 0; // which frame hooks the class overrides
    State m_State = Silent;
    bool m_bEnabled = true;
    bool m_bLive = false; // between the enable and the disable hook
    bool m_bStarted = false;
    bool m_bDestroying = false;
};

} // namespace engine
