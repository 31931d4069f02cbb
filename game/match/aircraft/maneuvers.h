// Two things that an aircraft can do once in a while: a burst of emergency power, and an evasive roll that flies itself.
// Both go the same way. The pilot asks; the deciding side names a moment a little ahead, so that everybody begins together;
// it runs for its time, and then it has to rest.
#pragma once

#include "game/match/aircraft/physics_elements.h"

#include <optional>

namespace game {

class AircraftAssists;
class AircraftPhysics;
class EntityHealth;
class NetworkObject;
struct NetworkObjectEvent;

struct AircraftWEPParams : Tracked {
    bool bEnabled = false;
    float boost = 0, duration = 0, cooldownTime = 0; // of the power; seconds
    void Visit(Fields& v);
};
struct AircraftRollParams : Tracked {
    bool bEnabled = false;
    float minSpeed = 70;                   // m/s, indicated
    float rollTime = 4, turnTime = 4;      // s for a full circle, while it lasts
    float rollAngle = 90, turnAngle = 180; // how far it goes
    float cooldownTime = 2, damageReduction = 0;
    float aeroLevelRMultiplier = 0, aeroLevelPMultiplier = 0; // how much the aircraft levels itself meanwhile
    float rollDuration() const { return rollTime * std::clamp(rollAngle / 360, 0.f, 1.f); }
    float turnDuration() const { return turnTime * std::clamp(turnAngle / 360, 0.f, 1.f); }
    void Visit(Fields& v);
};
class AircraftWEPData final : public AircraftParamsData<AircraftWEPParams> {};
class AircraftRollData final : public AircraftParamsData<AircraftRollParams> {};
class AircraftWEP : public Component {
public:
    Ref<AircraftWEPData> m_Defaults;
    std::shared_ptr<AircraftWEPParams> CreateParameters() const;
    void Visit(Fields& v) override;
};
class AircraftRoll : public Component {
public:
    Ref<AircraftRollData> m_Defaults;
    std::shared_ptr<AircraftRollParams> CreateParameters() const;
    void Visit(Fields& v) override;
};

// The part of emergency power in the flight model, also when a step is flown again.
class AircraftWEPElement final : public IAircraftPhysicsElement {
public:
    void Inject(EntityContainer& i_Container) override { m_WepParams = i_Container.GetComponent<AircraftWEPParams>(); }
    void OnPhysicsStep(IRigidbody&, AircraftState& io_State, float) override;

private:
    const AircraftWEPParams* m_WepParams = nullptr;
};
// The part of the evasive roll.
class AircraftRollElement final : public IAircraftPhysicsElement {
public:
    void Inject(EntityContainer& i_Container) override;
    void OnPhysicsStep(IRigidbody&, AircraftState& io_State, float) override;

private:
    const AircraftSimulationParams* m_SimulationParams = nullptr;
    const AircraftRollParams* m_RollParams = nullptr;
};

// How long a manoeuvre still runs, or has to rest: for who comes meanwhile.
struct ManeuverTimers {
    float runs = 0, rests = 0;
    void Age(float i_Seconds);
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.runs, s.rests);
    }
};

class AircraftWepNetwork final : public Tracked, public IInjectable, public IPhysicsComponent {
public:
    ManeuverTimers timers; // s
    bool CanPerform() const;
    void OnAircraftWEPRequested(float i_RequestTime); // the deciding side
    void OnAircraftWEP(float i_StartTime);            // everybody; one that waits already stays
    auto& onWepStartedEvent() { return m_OnWepStartedEvent.port(); }
    auto& onWepEndedEvent() { return m_OnWepEndedEvent.port(); }

    void Inject(EntityContainer& i_Container) override;
    void OnPhysicsStep(float i_DeltaTime) override;

private:
    void OnRequestEvent(const NetworkObjectEvent& i_Event);
    void OnStartEvent(const NetworkObjectEvent& i_Event);
    void StartWep();
    void EndWep();
    Ref<AircraftPhysics> m_Physics;
    Ref<NetworkObject> m_NetworkObject; // none: everything happens here, and at once
    const AircraftWEPParams* m_WepParams = nullptr;
    std::optional<float> m_RequestedStartTime;
    Event<> m_OnWepStartedEvent, m_OnWepEndedEvent;
};

class AircraftRollNetwork final : public Tracked, public IInjectable, public IPhysicsComponent {
public:
    bool bIsAvailable() const { return m_bIsAvailable; } // fast enough
    ManeuverTimers timers;                               // s
    bool CanPerform() const;
    void OnAircraftRollManeuverRequested(float i_RequestTime, float i_Direction);
    void OnAircraftRollManeuver(float i_StartTime, float i_Direction); // 1: to the left, -1: to the right

    void Inject(EntityContainer& i_Container) override;
    void OnPhysicsStep(float i_DeltaTime) override;

private:
    void OnRequestEvent(const NetworkObjectEvent& i_Event);
    void OnStartEvent(const NetworkObjectEvent& i_Event);
    void StartRoll(float i_Direction);
    void EndRoll();
    void SetDamageReduction(float i_Reduction); // of bullets: who rolls is hard to hit
    Ref<AircraftAssists> m_Assists;
    Ref<AircraftPhysics> m_Physics;
    Ref<EntityHealth> m_EntityHealth;
    Ref<NetworkObject> m_NetworkObject; // none: everything happens here, and at once
    const AircraftRollParams* m_RollParams = nullptr;
    struct Start {
        float time, direction;
    };
    std::optional<Start> m_Requested;
    bool m_bIsAvailable = false;
};

} // namespace game
