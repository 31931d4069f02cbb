// For developers: shows without a network how others see an aircraft. A copy flies beside the real one, or rather in it, from
// samples that are taken now and then and arrive late; another body is let go after each sample and shows how far plain
// physics drifts from the flight model.
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/body_motion.h"

#include <deque>

namespace game {

// Flies the copy, on whose object it stands.
class AircraftLocalReplica : public Component, public IZoPhysicsObject {
public:
    float interval = 0.1f, delay = 0.1f; // s between two samples, and until one arrives
    bool bSmoothReconciliation = false;  // steers to where it should be instead of jumping there
    Reconciliation reconciliation;
    void SetSourceAircraft(AircraftPhysics* i_Source) { m_SourceAircraft = i_Source; }
    void PhysicsStep(float i_DeltaTime) override;

protected:
    void OnCreated() override { m_Aircraft = GetComponent<AircraftPhysics>(); }
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }

private:
    struct Sample {
        BodyMotion motion;
        float timestamp;
    };
    void TakeArrived(float i_DeltaTime);
    Ref<AircraftPhysics> m_SourceAircraft, m_Aircraft;
    std::deque<Sample> m_Buffer; // on their way, the oldest first
    AircraftKinematicState m_Target;
    float m_TargetEvolutionTime = 0, m_ElapsedTime = 0, m_Timer = 0;
    bool m_bReceived = false;
};

// In a scene: one key gives the aircraft flown here a replica, another one a ghost, and each takes it away again.
class AircraftLocalReplicaHandler : public Component {
public:
    SceneObject* SpawnReplica(SceneObject& i_Source) const;
    SceneObject* SpawnGhost(SceneObject& i_Source) const;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    using Spawn = SceneObject* (AircraftLocalReplicaHandler::*)(SceneObject&) const;
    void Toggle(Ref<SceneObject>& io_Copy, Spawn i_Spawn) const;
    std::string m_Key, m_GhostKey;
    Ref<SceneObject> m_Replica, m_Ghost;
    float m_Interval = 0.1f, m_Delay = 0.1f;
    bool m_bSmoothReconciliation = false;
    Reconciliation m_Reconciliation;
};

// Lets the ghost go anew, now and then.
class AircraftGhostManager : public Component, public IZoPhysicsObject {
public:
    void Follow(AircraftPhysics* i_Aircraft, Body* i_Ghost) {
        m_AircraftPhysics = i_Aircraft;
        m_Ghost = i_Ghost;
    }
    void Sync();
    void PhysicsStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }

private:
    Ref<AircraftPhysics> m_AircraftPhysics;
    Ref<Body> m_Ghost;
    float m_SyncInterval = 1, m_RemainingTime = 0; // s
};

} // namespace game
