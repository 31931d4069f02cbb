/*
 * Makes glass copies of the player's own aircraft at the press of a key, to watch how motion looks
 * when it comes late or seldom. The replica records the source's motion, takes each sample after a
 * delay, carries it on to the present and applies it, either directly or through Steer. The ghost
 * just takes over the source's motion at intervals. Both start in Toggle and get their looks from
 * MakeCopy.
 */
#include "game/match/aircraft/developer/local_replica.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/visuals/aircraft_builder.h"

#include <cmath>

namespace game {

// The order matters: record, take what has arrived, carry the target on, then move the body.
// m_TargetEvolutionTime grows by each step, and Evolve uses up the whole steps in it and leaves
// the rest.
void AircraftLocalReplica::PhysicsStep(float i_DeltaTime) {
    if (!m_SourceAircraft || !m_Aircraft) return;
    m_ElapsedTime += i_DeltaTime;
    m_Timer += i_DeltaTime;
    m_TargetEvolutionTime += i_DeltaTime;
    if (m_Timer > interval) {
        // A timer of 0.25 with an interval of 0.1 goes back to 0.05: the intervals that were
        // missed give one sample, not two. With an interval of zero there is nothing to divide by,
        // and a sample is taken in each step.
        if (interval > 0) m_Timer -= std::floor(m_Timer / interval) * interval;
        m_Buffer.push_back({BodyMotion::Of(m_SourceAircraft->aircraftRigidBody()), m_ElapsedTime});
    }
    TakeArrived(i_DeltaTime);
    if (!m_bReceived) return;
    m_TargetEvolutionTime = m_Target.Evolve(m_TargetEvolutionTime, i_DeltaTime);
    BodyMotion applied = m_Target.motion();
    if (bSmoothReconciliation) {
        // Steering starts from where the replica's body is now, not from the target, so that an
        // error fades instead of vanishing at once.
        applied = BodyMotion::Of(m_Aircraft->aircraftRigidBody());
        reconciliation.Steer(applied, m_Target.motion());
    }
    applied.ApplyTo(m_Aircraft->aircraftRigidBody());
}
void AircraftLocalReplica::TakeArrived(float i_DeltaTime) {
    // With a delay of 0.2 a sample from 1.0 has arrived once the clock is past 1.2.
    auto arrived = [this](const Sample& i_Sample) { return i_Sample.timestamp + delay < m_ElapsedTime; };
    while (m_Buffer.size() > 1 && arrived(m_Buffer[1])) m_Buffer.pop_front(); // only the newest of them counts
    if (m_Buffer.empty() || !arrived(m_Buffer.front())) return;
    m_Target = AircraftKinematicState(m_Buffer.front().motion);
    // The sample is as old as its delay or older, and that age is made up for at once: 0.25 s in
    // steps of 0.02 s are twelve steps, with 0.01 s left. The assignment also drops the time that
    // was gathered for the former target.
    m_TargetEvolutionTime = m_Target.Evolve(m_ElapsedTime - m_Buffer.front().timestamp, i_DeltaTime);
    m_Buffer.pop_front();
    m_bReceived = true;
}

void AircraftLocalReplicaHandler::Visit(Fields& v) {
    v("key", m_Key);
    v("ghostKey", m_GhostKey);
    v("interval", m_Interval);
    v("delay", m_Delay);
    v("smoothReconciliation", m_bSmoothReconciliation);
    m_Reconciliation.Visit(v);
}
void AircraftLocalReplicaHandler::OnUpdate() {
    // An empty key turns its copy off.
    if (!m_Key.empty() && Input::IsKeyPressed(m_Key)) Toggle(m_Replica, &AircraftLocalReplicaHandler::SpawnReplica);
    if (!m_GhostKey.empty() && Input::IsKeyPressed(m_GhostKey))
        Toggle(m_Ghost, &AircraftLocalReplicaHandler::SpawnGhost);
}
// Takes away the copy if there is one, otherwise copies the first aircraft that is the player's
// own and not flown by the machine. If the spawn gives null, io_Copy stays null and the next press
// tries again.
void AircraftLocalReplicaHandler::Toggle(Ref<SceneObject>& io_Copy, Spawn i_Spawn) const {
    if (io_Copy) return Destroy(io_Copy);
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i)
        if (Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
            aircraft && aircraft->bIsMine() && !aircraft->settings().bAi) {
            io_Copy = (this->*i_Spawn)(aircraft->object());
            return;
        }
}
// It only looks like the aircraft, as if made of glass, and takes no part in anything.
static SceneObject* MakeCopy(const char* i_Name, SceneObject& i_Source) {
    const auto* look = i_Source.GetComponent<AircraftModel>();
    if (!look || !i_Source.GetComponent<AircraftPhysics>()) return nullptr;
    SceneObject* copy = SceneObject::Make(i_Name);
    copy->transform().SetPose(i_Source.transform().position(), i_Source.transform().rotation());
    auto* body = copy->AddComponent<Body>();
    // The copy overlaps its source at the start, so its body must not collide. Gravity is off
    // because the motion comes from the source.
    body->SetDetectCollisions(false);
    body->bUseGravity = false;
    auto* model = copy->AddComponent<AircraftModel>();
    model->shape = look->shape;
    model->Build();
    const auto glass = std::make_shared<engine::Material>("glass");
    glass->queue = 3000;
    // Done after Build, so that the parts it makes are covered too. They all share one material.
    for (MeshRenderer* renderer : copy->GetComponentsInChildren<MeshRenderer>(true)) renderer->SetMaterial(glass);
    return copy;
}
// The settings are copied at the spawn, so a later change in the handler does not reach a replica
// that already flies.
SceneObject* AircraftLocalReplicaHandler::SpawnReplica(SceneObject& i_Source) const {
    SceneObject* copy = MakeCopy("LocalReplica", i_Source);
    if (!copy) return nullptr;
    copy->AddComponent<AircraftPhysics>();
    auto* replica = copy->AddComponent<AircraftLocalReplica>();
    replica->SetSourceAircraft(i_Source.GetComponent<AircraftPhysics>());
    replica->interval = m_Interval;
    replica->delay = m_Delay;
    replica->bSmoothReconciliation = m_bSmoothReconciliation;
    replica->reconciliation = m_Reconciliation;
    return copy;
}
// Unlike the replica it gets no AircraftPhysics; the bare body is enough for the manager to move.
SceneObject* AircraftLocalReplicaHandler::SpawnGhost(SceneObject& i_Source) const {
    SceneObject* copy = MakeCopy("Ghost", i_Source);
    if (copy)
        copy->AddComponent<AircraftGhostManager>()->Follow(i_Source.GetComponent<AircraftPhysics>(),
                                                           copy->GetComponent<Body>());
    return copy;
}

void AircraftGhostManager::Visit(Fields& v) {
    v("aircraft", m_AircraftPhysics);
    v("ghost", m_Ghost);
    v("interval", m_SyncInterval);
}
void AircraftGhostManager::OnEnabled() {
    // With no time left, the first physics step brings the ghost into place at once.
    m_RemainingTime = 0;
    if (m_Ghost) m_Ghost->SetDetectCollisions(false);
    ZoPhysicsManager::RegisterObjectMain(this);
}
// With an interval of 0.05 and steps of 0.02 it syncs in every third step. The time is set anew
// rather than added to, so what went past zero is dropped, and an interval of zero syncs in each
// step.
void AircraftGhostManager::PhysicsStep(float i_DeltaTime) {
    m_RemainingTime -= i_DeltaTime;
    if (m_RemainingTime >= 0) return;
    Sync();
    m_RemainingTime = m_SyncInterval;
}
void AircraftGhostManager::Sync() {
    if (!m_AircraftPhysics || !m_Ghost) return;
    // The wrapper lets the plain body take a BodyMotion, with the velocities as well as the pose.
    AircraftRigidbody ghost(m_Ghost.get());
    BodyMotion::Of(m_AircraftPhysics->aircraftRigidBody()).ApplyTo(ghost);
}

} // namespace game

template struct engine::Class<game::AircraftLocalReplica>;
template struct engine::Class<game::AircraftLocalReplicaHandler>;
template struct engine::Class<game::AircraftGhostManager>;
