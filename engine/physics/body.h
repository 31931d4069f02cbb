// A rigid body: moved by forces, and by what it hits. Its pose is that of its object; the centre of mass may lie
// elsewhere, and setting it leaves the object where it is.
#pragma once

#include "engine/objects/component.h"
#include "engine/physics/integrator.h"

#include <memory>

namespace engine {

class Body : public Component {
public:
    Body();
    ~Body() override;

    float mass() const { return m_State.mass; }
    float drag() const { return m_State.drag; }
    float angularDrag() const { return m_State.angularDrag; }
    const Vector3& centerOfMass() const { return m_CenterOfMass; }
    const Vector3& inertiaTensor() const { return m_State.inertia; }
    const Quaternion& inertiaTensorRotation() const { return m_State.inertiaRotation; }
    Vector3 position() const; // of the object's origin
    const Quaternion& rotation() const;
    const Vector3& velocity() const { return m_State.velocity; }
    const Vector3& angularVelocity() const { return m_State.angularVelocity; }
    Vector3 worldCenterOfMass() const;

    void SetMass(float i_Mass);
    void SetDrag(float i_Drag) { m_State.drag = i_Drag; }
    void SetAngularDrag(float i_Drag) { m_State.angularDrag = i_Drag; }
    void SetCenterOfMass(const Vector3& i_Point);
    void SetInertiaTensor(const Vector3& i_Moments);
    void SetInertiaTensorRotation(const Quaternion& i_Rotation);
    void SetPosition(const Vector3& i_Position);
    void SetRotation(const Quaternion& i_Rotation); // about the origin
    void SetPose(const Vector3& i_Position, const Quaternion& i_Rotation);
    void SetVelocity(const Vector3& v) { m_State.velocity = v; }
    void SetAngularVelocity(const Vector3& v) { m_State.angularVelocity = v; }

    // The whole state as the integrator knows it, centre of mass included: what a rollback writes back.
    const BodyState& state() const;
    void SetState(const BodyState& i_State);

    // For the next step only.
    void AddForce(const Vector3& i_Force) { m_State.force += i_Force; }
    void AddTorque(const Vector3& i_Torque) { m_State.torque += i_Torque; }
    void AddForceAt(const Vector3& i_Force, const Vector3& i_WorldPoint);

    bool bUseGravity = true;
    bool bInterpolate = false;                        // shown between the last two steps
    bool IsKinematic() const { return m_bKinematic; } // moved by its transform, pushes others, is pushed by none
    void SetKinematic(bool i_bKinematic);
    void SetDetectCollisions(bool i_bDetect);
    void MovePosition(const Vector3& i_Position) { SetPosition(i_Position); }
    void MoveRotation(const Quaternion& i_Rotation) { SetRotation(i_Rotation); }

    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class PhysicsWorld;
    void TakeTransform() const; // when somebody moved the object
    void GiveTransform();

    mutable BodyState m_State;
    Vector3 m_CenterOfMass;
    bool m_bKinematic = false, m_bDetectCollisions = true, m_bOwnInertia = false;
    mutable uint32_t m_Seen = 0; // the transform's version that the state agrees with
    Vector3 m_LastPosition;      // before the last step, for interpolation
    Quaternion m_LastRotation;
    struct Proxy; // the solver's side
    std::unique_ptr<Proxy> m_Proxy;
};

} // namespace engine
