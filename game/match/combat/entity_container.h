// The container ties the many components of an aircraft or a unit together. The host registers them in a fixed order,
// which is the order of everything that follows, binds once, and from then on hands each phase to all who take part in
// it.
//
//   m_Container.Register(physics), m_Container.Keep(std::make_shared<AircraftSimulationElement>());
//   m_Container.Bind();                                  // everybody may look up the others now
//   m_Container.OnPhysicsStep(dt);
//
// Scene components live as long as the host's object; plain ones are kept by the container. Nothing is ever taken out.
#pragma once

#include "engine/objects/ref.h"
#include "game/common/namespace.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class EntityContainer;
enum class TargetProperty : int32_t;

struct IInjectable {
    virtual void Inject(EntityContainer& i_Container) = 0;

protected:
    ~IInjectable() = default;
};
struct IInitializable {
    virtual void Initialize() = 0;

protected:
    ~IInitializable() = default;
};
struct IPostInitializable {
    virtual void PostInitialize() = 0;

protected:
    ~IPostInitializable() = default;
};
// A component that is stepped in every frame.
struct ISteppable {
    virtual void Step(float) {}
    virtual void LateStep(float) {}

protected:
    ~ISteppable() = default;
};
// A component that takes part in the phases of a fixed step.
struct IPhysicsComponent {
    virtual void OnPreparePhysics() {}
    virtual void OnBeginPhysics() {}
    virtual void OnPrePhysicsStep(float) {}
    virtual void OnPhysicsStep(float) {}
    virtual void OnPostPhysicsStep(float) {}
    virtual void OnEndPhysics() {}

protected:
    ~IPhysicsComponent() = default;
};
struct IDestroyable {
    virtual void Destroy() = 0;

protected:
    ~IDestroyable() = default;
};

struct IEntity {
    enum class Category : int32_t { Unknown, Aircraft, Unit };
    virtual std::string entityId() const = 0;
    virtual Category entityCategory() const = 0;

protected:
    ~IEntity() = default;
};
struct IEntityAircraft : IEntity {
    enum class Role : int32_t { Unknown, Fighter, LightFighter, Multirole, Attacker, Bomber };
    virtual Role entityRole() const = 0;
    virtual const std::string& ownerPlayerId() const = 0;
    virtual float ComputeTotalModifierValue(TargetProperty) const { return 0; } // of what its pilot brought along
    static Role GetRole(std::string_view i_Tag);                                // "lf"

protected:
    ~IEntityAircraft() = default;
};
struct IEntityUnit : IEntity {
protected:
    ~IEntityUnit() = default;
};

class EntityContainer {
public:
    void Register(Tracked* i_Component) {
        if (i_Component) m_Components.push_back(i_Component);
    }
    template <class T>
    T* Keep(std::shared_ptr<T> i_Component) {
        if (!i_Component) return nullptr;
        m_Kept.push_back(i_Component);
        Register(i_Component.get());
        return i_Component.get();
    }
    void Bind();

    template <class T>
    T* GetComponent() const { // the first of its kind
        for (Tracked* component : m_Components)
            if (T* found = dynamic_cast<T*>(component)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> all;
        for (Tracked* component : m_Components)
            if (T* found = dynamic_cast<T*>(component)) all.push_back(found);
        return all;
    }

    void Initialize() {
        ForAll(m_Initializables, [](auto& c) { c.Initialize(); });
    }
    void PostInitialize() {
        ForAll(m_PostInitializables, [](auto& c) { c.PostInitialize(); });
    }
    void Step(float dt) {
        ForAll(m_Steppables, [dt](auto& c) { c.Step(dt); });
    }
    void LateStep(float dt) {
        ForAll(m_Steppables, [dt](auto& c) { c.LateStep(dt); });
    }
    void OnPreparePhysics() {
        ForAll(m_PhysicsComponents, [](auto& c) { c.OnPreparePhysics(); });
    }
    void OnBeginPhysics() {
        ForAll(m_PhysicsComponents, [](auto& c) { c.OnBeginPhysics(); });
    }
    void OnPrePhysicsStep(float dt) {
        ForAll(m_PhysicsComponents, [dt](auto& c) { c.OnPrePhysicsStep(dt); });
    }
    void OnPhysicsStep(float dt) {
        ForAll(m_PhysicsComponents, [dt](auto& c) { c.OnPhysicsStep(dt); });
    }
    void OnPostPhysicsStep(float dt) {
        ForAll(m_PhysicsComponents, [dt](auto& c) { c.OnPostPhysicsStep(dt); });
    }
    void OnEndPhysics() {
        ForAll(m_PhysicsComponents, [](auto& c) { c.OnEndPhysics(); });
    }
    void Destroy() {
        ForAll(m_Destroyables, [](auto& c) { c.Destroy(); });
    }

private:
    template <class T, class F>
    static void ForAll(const std::vector<T*>& i_List, F i_Call) {
        for (size_t i = 0, count = i_List.size(); i < count; ++i) i_Call(*i_List[i]);
    }
    // Plain pointers: all of them end with the host, and these lists are walked for every entity in every step.
    std::vector<Tracked*> m_Components;
    std::vector<std::shared_ptr<Tracked>> m_Kept;
    std::vector<IInitializable*> m_Initializables;
    std::vector<IPostInitializable*> m_PostInitializables;
    std::vector<ISteppable*> m_Steppables;
    std::vector<IPhysicsComponent*> m_PhysicsComponents;
    std::vector<IDestroyable*> m_Destroyables;
};

} // namespace game
