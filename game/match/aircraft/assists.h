// Helpers of a pilot: each is a component of the aircraft that may change his wishes for one step, before flight and guns
// take them. They help whoever flies by hand on this machine, never a bot, an aircraft from afar, or a wreck.
//
//   pilot ---> AircraftAimAssist ---> AircraftRollAssist ---> ... ---> flight and guns
//                     \___________________\____ see also what the pilot himself wanted
#pragma once

#include "game/match/aircraft/input_actions.h"
#include "game/match/combat/guns/guns.h"

namespace game {

class AircraftPhysics;
class EntityHealth;
class MachinePilot;

class AircraftAssist : public Component {
public:
    struct Wishes {
        InputActions physics;
        Guns::Actions guns;
    };
    float assistIntensity() const { return m_AssistIntensity; }
    bool bAssistEnabled() const { return m_AssistIntensity > c_Tiny; }
    void SetAssistIntensity(float i_Intensity); // 0 to 1

    // Once a step; changes the wishes of the assists before it.
    virtual void Run(float i_DeltaTime, const Wishes& i_Pilot, Wishes& io_Wishes) = 0;
    virtual void Step(float) {} // every frame
    virtual void LateStep(float) {}
    void Visit(Fields& v) override;

protected:
    virtual void OnAssistIntensityChanged(float /*i_Previous*/, float /*i_New*/) {}

private:
    float m_AssistIntensity = 0;
};

class AircraftAssists : public Component,
                        public IInjectable,
                        public IPostInitializable,
                        public ISteppable,
                        public IPhysicsComponent {
public:
    int assistCount() const { return int(m_Assists.size()); }
    AircraftAssist* GetAssistByIndex(int i_Index) const {
        return i_Index >= 0 && i_Index < assistCount() ? m_Assists[size_t(i_Index)].get() : nullptr;
    }
    template <class T>
    T* GetAssistByType() const { // the first
        for (const auto& assist : m_Assists)
            if (auto* found = dynamic_cast<T*>(assist.get())) return found;
        return nullptr;
    }
    bool AreAssistsEnabled() const;

    void Inject(EntityContainer& i_Container) override;
    void PostInitialize() override;
    void Step(float i_DeltaTime) override;
    void LateStep(float i_DeltaTime) override;
    void OnPrePhysicsStep(float i_DeltaTime) override;

private:
    Ref<EntityHealth> m_EntityHealth;
    Ref<NetworkObject> m_NetworkObject;
    Ref<MachinePilot> m_MachinePilot;
    Ref<AircraftPhysics> m_AircraftPhysics;
    Ref<Guns> m_Guns;
    std::vector<Ref<AircraftAssist>> m_Assists;
    AircraftAssist::Wishes m_Pilot, m_Wishes; // kept, so that a step allocates nothing
};

} // namespace game
