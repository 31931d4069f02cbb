/*
 * Gives the flight code one way to handle a body, whether it is a Body of the engine or a
 * DynamicBody that only holds numbers. AircraftRigidbody passes calls on and does without a body
 * when there is none; DynamicBody can be written into another body with ApplyTo. In both, a
 * state's position is the centre of mass and not the origin, which decides the order of several
 * steps below.
 */
#include "game/match/aircraft/rigidbody.h"

#include "game/match/aircraft/aircraft_params.h"

namespace game {

void IRigidbody::SetPose(const Vector3& i_Origin, const Quaternion& i_Rotation, const Vector3& i_Velocity,
                         const Vector3& i_AngularVelocity) {
    // Starts from a copy so that mass, drag and inertia stay. With the centre of mass at (0, 0,
    // 1), an unturned body with its origin at (0, 1000, 0) gets the position (0, 1000, 1).
    BodyState changed = state();
    changed.rotation = i_Rotation; // first: the centre of mass lies where the turned body has it
    changed.position = i_Origin + i_Rotation * centerOfMass();
    changed.velocity = i_Velocity;
    changed.angularVelocity = i_AngularVelocity;
    SetState(changed);
}

AircraftRigidbody::AircraftRigidbody(Body* i_Body) : m_Rigidbody(i_Body) {
    if (i_Body) {
        // Kept because SetSimulationEnabled sets both to 0 outside Enabled and needs them to go
        // back.
        m_CachedDrag = i_Body->drag();
        m_CachedAngularDrag = i_Body->angularDrag();
    }
}
const BodyState& AircraftRigidbody::state() const {
    static const BodyState s_None = [] {
        BodyState none;
        none.mass = 0;
        return none;
    }();
    return m_Rigidbody ? m_Rigidbody->state() : s_None;
}
void AircraftRigidbody::SetState(const BodyState& i_State) {
    if (m_Rigidbody) m_Rigidbody->SetState(i_State);
}
const Vector3& AircraftRigidbody::centerOfMass() const {
    static const Vector3 s_None;
    return m_Rigidbody ? m_Rigidbody->centerOfMass() : s_None;
}
void AircraftRigidbody::SetCenterOfMass(const Vector3& i_Point) {
    if (m_Rigidbody) m_Rigidbody->SetCenterOfMass(i_Point);
}
void AircraftRigidbody::AddForce(const Vector3& i_Force) {
    if (m_Rigidbody) m_Rigidbody->AddForce(i_Force);
}
void AircraftRigidbody::AddTorque(const Vector3& i_Torque) {
    if (m_Rigidbody) m_Rigidbody->AddTorque(i_Torque);
}
void AircraftRigidbody::SetSimulationEnabled(AircraftSimulationMode i_Mode) {
    if (!m_Rigidbody) return;
    bool bEnabled = i_Mode == AircraftSimulationMode::Enabled, bKinematic = i_Mode == AircraftSimulationMode::Kinematic;
    m_Rigidbody->SetDrag(bEnabled ? m_CachedDrag : 0);
    m_Rigidbody->SetAngularDrag(bEnabled ? m_CachedAngularDrag : 0);
    m_Rigidbody->SetKinematic(bKinematic);
    m_Rigidbody->bInterpolate = !bKinematic;
    m_Rigidbody->bUseGravity = false; // the flight model has its own
}

void DynamicBody::SetCenterOfMass(const Vector3& i_Point) {
    // Moves the position along with the centre, so that the origin stays where it is: from (0, 0,
    // 0) to (0, 0, 1) an unturned body's position goes 1 m forward.
    m_State.position += m_State.rotation * (i_Point - m_CenterOfMass);
    m_CenterOfMass = i_Point;
}
void DynamicBody::ApplyTo(IRigidbody& o_Target) const {
    // The centre goes first, since setting it can shift the position; the state then has the last
    // word.
    o_Target.SetCenterOfMass(m_CenterOfMass);
    o_Target.SetState(m_State);
}

namespace RigidbodyUtils {

Vector3 ComputeInertiaTensor(float i_Mass, const Vector3& i_InertiaTensor, const Vector3& i_Euler) {
    return Quaternion::Euler(i_Euler.x, i_Euler.y, i_Euler.z) * (i_InertiaTensor * i_Mass);
}
void UpdateRigidbody(IRigidbody& io_Body, const AircraftSimulationParams& p) {
    // Before the state is read: a copy taken earlier would write back the position that belongs to
    // the old centre.
    io_Body.SetCenterOfMass(p.centerOfMass);
    BodyState state = io_Body.state();
    state.mass = p.mass;
    state.drag = p.drag;
    state.angularDrag = p.angularDrag;
    // Grows with the mass, so the two have to change together.
    state.inertia = p.inertiaTensor * p.mass;
    state.inertiaRotation =
        Quaternion::Euler(p.inertiaTensorRotation.x, p.inertiaTensorRotation.y, p.inertiaTensorRotation.z);
    io_Body.SetState(state);
}

} // namespace RigidbodyUtils

} // namespace game
