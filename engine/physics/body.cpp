/*
 * Keeps a body's physical state in step with its Transform. The state holds the position of the
 * center of mass, the Transform that of the origin, and the two are converted on the way in and
 * out. Readers first call TakeTransform, which works only if the Transform's version has moved;
 * writers end in GiveTransform. While the body has a proxy, changes to its properties are passed
 * on to PhysicsWorld.
 */
#include "engine/physics/body.h"

#include "engine/objects/fields.h"
#include "engine/objects/transform.h"
#include "engine/physics/physics_world.h"

namespace engine {

Body::Body() {
    m_State.inertia = {1, 1, 1};
}
Body::~Body() = default;

void Body::TakeTransform() const {
    const Transform& place = transform();
    if (m_Seen == place.version()) return;
    m_Seen = place.version();
    m_State.rotation = place.rotation();
    // With the origin at (1,0,0), a half turn about y and a center of mass of (0,0,2), the state's
    // position is (1,0,-2).
    m_State.position = place.position() + place.rotation() * m_CenterOfMass;
}
void Body::GiveTransform() {
    transform().SetPose(m_State.position - m_State.rotation * m_CenterOfMass, m_State.rotation);
    // Noting the new version keeps TakeTransform from reading back what was just written.
    m_Seen = transform().version();
}

const BodyState& Body::state() const {
    TakeTransform();
    return m_State;
}
void Body::SetState(const BodyState& i_State) {
    m_State = i_State;
    GiveTransform();
    if (m_Proxy) PhysicsWorld::Get().Refresh(*this);
}

Vector3 Body::position() const {
    TakeTransform();
    return m_State.position - m_State.rotation * m_CenterOfMass;
}
const Quaternion& Body::rotation() const {
    TakeTransform();
    return m_State.rotation;
}
Vector3 Body::worldCenterOfMass() const {
    TakeTransform();
    return m_State.position;
}

void Body::SetMass(float i_Mass) {
    m_State.mass = i_Mass;
    if (m_Proxy) PhysicsWorld::Get().Refresh(*this);
}
void Body::SetCenterOfMass(const Vector3& i_Point) {
    if (m_CenterOfMass == i_Point) return; // or the solver would put the body together anew
    // The origin is taken with the old center, before that changes. The object stays where it is
    // and only the state's position moves, so the Transform needs no write.
    Vector3 origin = position();
    m_CenterOfMass = i_Point;
    m_State.position = origin + m_State.rotation * i_Point;
    if (m_Proxy) m_Proxy->bStale = PhysicsWorld::s_bStale = true;
}
void Body::SetInertiaTensor(const Vector3& i_Moments) {
    m_State.inertia = i_Moments;
    // From now on the moments count as set by hand; setting the rotation of the tensor does the
    // same.
    m_bOwnInertia = true;
    if (m_Proxy) PhysicsWorld::Get().Refresh(*this);
}
void Body::SetInertiaTensorRotation(const Quaternion& i_Rotation) {
    m_State.inertiaRotation = i_Rotation;
    m_bOwnInertia = true;
    if (m_Proxy) m_Proxy->bStale = PhysicsWorld::s_bStale = true;
}
void Body::SetPosition(const Vector3& i_Position) {
    // Without this, a rotation set on the Transform since the last look would be overwritten with
    // the old one.
    TakeTransform();
    m_State.position = i_Position + m_State.rotation * m_CenterOfMass;
    GiveTransform();
}
void Body::SetRotation(const Quaternion& i_Rotation) {
    // Keeping position() makes the body turn about its origin, not its center of mass.
    SetPose(position(), i_Rotation);
}
void Body::SetPose(const Vector3& i_Position, const Quaternion& i_Rotation) {
    m_State.rotation = i_Rotation;
    m_State.position = i_Position + i_Rotation * m_CenterOfMass;
    GiveTransform();
}

void Body::AddForceAt(const Vector3& i_Force, const Vector3& i_WorldPoint) {
    AddForce(i_Force);
    // A force through the center of mass gives no torque. With the center at zero, the force
    // (0,1,0) at (1,0,0) gives (0,0,1).
    AddTorque(Cross(i_WorldPoint - worldCenterOfMass(), i_Force));
}

void Body::SetKinematic(bool i_bKinematic) {
    m_bKinematic = i_bKinematic;
    if (m_Proxy) PhysicsWorld::Get().Refresh(*this);
}
void Body::SetDetectCollisions(bool i_bDetect) {
    m_bDetectCollisions = i_bDetect;
    if (m_Proxy) m_Proxy->bStale = PhysicsWorld::s_bStale = true;
}

void Body::OnCreated() {
    TakeTransform();
}
void Body::OnEnabled() {
    PhysicsWorld::Get().Add(*this);
}
void Body::OnDisabled() {
    PhysicsWorld::Get().Remove(*this);
}

// The pose is not among the fields, as it is taken from the Transform.
void Body::Visit(Fields& v) {
    v("mass", m_State.mass);
    v("drag", m_State.drag);
    v("angularDrag", m_State.angularDrag);
    v("centerOfMass", m_CenterOfMass);
    v("inertiaTensor", m_State.inertia);
    v("inertiaTensorRotation", m_State.inertiaRotation);
    v("ownInertia", m_bOwnInertia); // false: computed from the colliders
    v("gravity", bUseGravity);
    v("interpolate", bInterpolate);
    v("kinematic", m_bKinematic);
    v("detectCollisions", m_bDetectCollisions);
}

} // namespace engine

template struct engine::Class<engine::Body>;
