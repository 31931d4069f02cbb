/*
 * Flies one aircraft through the phases of the physics and writes each finished step into two
 * histories. Inject collects the elements of the flight model; OnPhysicsStep chooses the input,
 * lets the elements work and hands the collected forces to the body; OnPostPhysicsStep records the
 * result under the next frame number. RunSimulationStep goes through the same order on a body and
 * state of the caller's, without touching the frame count or the histories.
 */
#include "game/match/aircraft/aircraft_physics.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/aircraft/aircraft_network_state.h"
#include "game/match/combat/physics_clock.h"
#include "game/match/network/network_object.h"

namespace game {

void AircraftPhysics::Visit(Fields& v) {
    v("rigidBody", m_RigidBody);
}
void AircraftPhysics::OnCreated() {
    // A body set in the content wins; only without one is the object's own looked up.
    if (!m_RigidBody) m_RigidBody = GetComponent<Body>();
    m_AircraftRigidbody = AircraftRigidbody(m_RigidBody.get());
    m_NetworkObject = GetComponent<NetworkObject>();
}
void AircraftPhysics::Inject(EntityContainer& i_Container) {
    m_SimulationParams = i_Container.GetComponent<AircraftSimulationParams>();
    m_Modules = i_Container.GetAll<IAircraftPhysicsElement>();
}
void AircraftPhysics::Initialize() {
    // Needs Inject to have run, which is where the parameters come from; without them the body
    // keeps its own values.
    if (m_SimulationParams) RigidbodyUtils::UpdateRigidbody(m_AircraftRigidbody, *m_SimulationParams);
}

void AircraftPhysics::SetSimulationEnabled(AircraftSimulationMode i_Mode) {
    m_AircraftState.settings.simulationMode = i_Mode;
    m_AircraftRigidbody.SetSimulationEnabled(i_Mode);
}
void AircraftPhysics::ResetRigidbody(float i_Speed) {
    ResetRigidbody(transform().position(), transform().rotation(), i_Speed);
}
void AircraftPhysics::ResetRigidbody(const Vector3& i_Position, const Quaternion& i_Rotation, float i_Speed) {
    // This comes first because it works out the velocity from rotation and speed, which the body
    // is given below. The spin of the body is kept.
    m_AircraftState.kinematics.SetState(i_Position, i_Rotation, i_Speed, ZoPhysicsManager::stepTime());
    transform().SetPose(i_Position, i_Rotation);
    if (m_RigidBody)
        m_AircraftRigidbody.SetPose(i_Position, i_Rotation, m_AircraftState.kinematics.velocity,
                                    m_AircraftRigidbody.angularVelocity());
}
bool AircraftPhysics::IsMine() const {
    // An aircraft without a network object belongs to whoever flies it here.
    return !m_NetworkObject || m_NetworkObject->bIsMine();
}

// Both histories start out with the same entry. Later corrections by the replication go into
// m_History, while m_LocalHistory keeps what was flown here.
void AircraftPhysics::Remember(int i_Frame) {
    m_LocalHistory.Set(i_Frame, m_AircraftRigidbody, m_AircraftState);
    m_History.Set(i_Frame, m_AircraftRigidbody, m_AircraftState);
}

static const AircraftPhysicsHistory::Entry* Find(AircraftPhysicsHistory& i_History, int i_Frame, bool i_bOrLast) {
    const auto* entry = i_History.GetEntryByFrame(i_Frame);
    return entry || !i_bOrLast ? entry : i_History.Last();
}
AircraftValues::Input AircraftPhysics::ComputeInput(int i_Frame, bool i_bFallbackOnLast) {
    const auto* entry = Find(m_History, i_Frame, i_bFallbackOnLast);
    return entry ? entry->aircraftState.input : AircraftValues::Input();
}
AircraftValues::InputExtra AircraftPhysics::ComputeInputExtra(int i_Frame, bool i_bFallbackOnLast) {
    // Taken from the local history, since a flight flown again needs the damage as it stood here
    // at that frame, not what a correction has written since.
    const auto* entry = Find(m_LocalHistory, i_Frame, i_bFallbackOnLast);
    return entry ? entry->aircraftState.inputExtra : AircraftValues::InputExtra();
}
AircraftValues::Input AircraftPhysics::ComputeRemoteInput(int i_Frame, bool i_bFallbackOnLast) const {
    const auto* entry = m_RemoteInputBuffer.GetEntryByFrame(i_Frame);
    if (!entry && i_bFallbackOnLast) entry = m_RemoteInputBuffer.Last();
    return entry ? entry->input : AircraftValues::Input();
}

void AircraftPhysics::OnPreparePhysics() {
    // The exchange gives the old flag, so this happens once: the state before the first step is
    // stored, and a replay of step 1 has something to start from.
    if (!std::exchange(m_bInitialStateSaved, true)) Remember(m_SimulatedFrames);
}
void AircraftPhysics::OnBeginPhysics() {
    m_AircraftState.dynamics.ClearForces();
    ForElements([this](auto& e) { e.OnBeginPhysics(m_AircraftRigidbody, m_AircraftState); });
}
void AircraftPhysics::OnPhysicsStep(float i_DeltaTime) {
    // The count goes up only after the step, so the step now flown is m_SimulatedFrames + 1. With
    // 41 steps done the input of frame 42 is wanted; if it has not arrived, the last one known is
    // flown on.
    if (IsMine())
        m_AircraftState.input.ImportFrom(m_RawActions);
    else
        m_AircraftState.input = ComputeRemoteInput(m_SimulatedFrames + 1, true);
    // Only after ImportFrom, which must still see the wishes, and also when the input came from
    // another peer.
    m_RawActions.Consume();
    ForElements([=, this](auto& e) { e.OnPhysicsStep(m_AircraftRigidbody, m_AircraftState, i_DeltaTime); });
    m_AircraftState.dynamics.ApplyForces(m_AircraftRigidbody);
}
void AircraftPhysics::OnPostPhysicsStep(float i_DeltaTime) {
    ForElements([=, this](auto& e) { e.OnPostPhysicsStep(m_AircraftRigidbody, m_AircraftState, i_DeltaTime); });
    // Counted up before it is stored, and after the elements, so the entry holds what they changed
    // in this phase: the first step after frame 0 is kept as frame 1.
    Remember(++m_SimulatedFrames);
}

// The caller sets the input in io_State beforehand. Evolve moves the body here, between the step
// and its aftermath, because no physics engine does it for a body that is only reckoned.
void AircraftPhysics::RunSimulationStep(DynamicBody& io_Body, AircraftState& io_State) {
    const float dt = ZoPhysicsManager::stepTime();
    // A state copied from a history may still hold the forces of its own step, and they would act
    // twice.
    io_State.dynamics.ClearForces();
    ForElements([&](auto& e) { e.OnBeginPhysics(io_Body, io_State); });
    ForElements([&](auto& e) { e.OnPhysicsStep(io_Body, io_State, dt); });
    io_State.dynamics.ApplyForces(io_Body);
    io_Body.Evolve(dt);
    ForElements([&](auto& e) { e.OnPostPhysicsStep(io_Body, io_State, dt); });
}
// Going from 100 to 103 stores the present state as frames 101, 102 and 103, so the histories have
// no gap. A leap of 1000 fills only the last 256.
void AircraftPhysics::ForcePhysicsFrame(int i_Frame) {
    // Who comes back after minutes need not write what nobody can remember.
    for (int missing = std::min(i_Frame - m_SimulatedFrames, c_Frames); missing > 0; --missing)
        Remember(i_Frame - missing + 1);
    // Going back from 103 to 100 takes the three newest entries off both histories, because those
    // frames will be flown again.
    for (int frame = std::min(m_SimulatedFrames - i_Frame, c_Frames); frame > 0; --frame) {
        m_LocalHistory.RemoveLast();
        m_History.RemoveLast();
    }
    m_SimulatedFrames = i_Frame;
}

void AircraftPhysics::Extract(ResyncableDataWriter& io_Writer) {
    // ApplyState reads in this same order, the frame first and then the state.
    io_Writer.WriteParam(int32_t(m_SimulatedFrames));
    io_Writer.WriteParam(std::make_shared<AircraftNetworkState>(
        AircraftNetworkState::Of(BodyMotion::Of(m_AircraftRigidbody), m_AircraftState)));
}
void AircraftPhysics::ApplyState(float, ResyncableDataReader& io_Reader) {
    const int32_t frame = io_Reader.ReadNextParam<int32_t>();
    // Tested before it is stored, because the frame count is the base for every history entry that
    // follows.
    if (frame < 0 || frame > PhysicsHelper::c_LastFrame) throw WireError("a frame that no aircraft has reached");
    m_SimulatedFrames = frame;
    auto state = io_Reader.ReadNextParam<std::shared_ptr<AircraftNetworkState>>();
    // Without a state only the frame count is taken over; motion and values stay.
    if (!state) return;
    state->body.ApplyTo(m_AircraftRigidbody);
    state->WriteTo(m_AircraftState);
}

} // namespace game

template struct engine::Class<game::AircraftPhysics>;
