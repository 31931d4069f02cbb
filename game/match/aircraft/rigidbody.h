// The flight model flies on either of two bodies: the one in the physics world, and one of its own for steps that are flown
// again. Both keep the position of the centre of mass, and copies are exact: turning it into the body's origin and back
// would cost a bit now and then, and a rollback would see a difference where there is none.
#pragma once

#include "engine/physics/body.h"
#include "game/common/namespace.h"

namespace game {

struct AircraftSimulationParams;
enum class AircraftSimulationMode : int32_t { Disabled, Kinematic, Enabled };

class IRigidbody {
public:
    virtual const BodyState& state() const = 0;
    virtual void SetState(const BodyState& i_State) = 0;
    virtual const Vector3& centerOfMass() const = 0;          // from the origin, in the body's frame
    virtual void SetCenterOfMass(const Vector3& i_Point) = 0; // the origin stays where it is
    virtual void AddForce(const Vector3& i_Force) = 0;        // for the next step
    virtual void AddTorque(const Vector3& i_Torque) = 0;

    Vector3 position() const { return state().position - state().rotation * centerOfMass(); } // of the origin
    const Quaternion& rotation() const { return state().rotation; }
    const Vector3& velocity() const { return state().velocity; }
    const Vector3& angularVelocity() const { return state().angularVelocity; }
    float mass() const { return state().mass; }
    void SetPose(const Vector3& i_Origin, const Quaternion& i_Rotation, const Vector3& i_Velocity,
                 const Vector3& i_AngularVelocity);

protected:
    ~IRigidbody() = default;
};

// The body of the scene's object; without one it reads as nothing and ignores what is done to it.
class AircraftRigidbody final : public IRigidbody {
public:
    AircraftRigidbody() = default;
    explicit AircraftRigidbody(Body* i_Body);
    const BodyState& state() const override;
    void SetState(const BodyState& i_State) override;
    const Vector3& centerOfMass() const override;
    void SetCenterOfMass(const Vector3& i_Point) override;
    void AddForce(const Vector3& i_Force) override;
    void AddTorque(const Vector3& i_Torque) override;
    void SetSimulationEnabled(AircraftSimulationMode i_Mode);

private:
    Ref<Body> m_Rigidbody;
    float m_CachedDrag = 0, m_CachedAngularDrag = 0;
};

// A body for itself, moved by the same function as those of the physics world.
class DynamicBody final : public IRigidbody {
public:
    const BodyState& state() const override { return m_State; }
    void SetState(const BodyState& i_State) override { m_State = i_State; }
    const Vector3& centerOfMass() const override { return m_CenterOfMass; }
    void SetCenterOfMass(const Vector3& i_Point) override;
    void AddForce(const Vector3& i_Force) override { m_State.force += i_Force; }
    void AddTorque(const Vector3& i_Torque) override { m_State.torque += i_Torque; }
    void Evolve(float i_DeltaTime) { engine::Evolve(m_State, i_DeltaTime); }
    void Copy(const IRigidbody& i_Other) {
        m_State = i_Other.state();
        m_CenterOfMass = i_Other.centerOfMass();
    }
    void ApplyTo(IRigidbody& o_Target) const;

private:
    BodyState m_State;
    Vector3 m_CenterOfMass;
};

namespace RigidbodyUtils {
Vector3 ComputeInertiaTensor(float i_Mass, const Vector3& i_InertiaTensor,
                             const Vector3& i_Euler); // moments about the body's own axes
void UpdateRigidbody(IRigidbody& io_Body, const AircraftSimulationParams& i_Params);
} // namespace RigidbodyUtils

namespace PhysicsUnitConversionUtils {
constexpr float FromMsToKmH(float ms) {
    return ms * 3.6f;
}
constexpr float FromKmHToMs(float kmh) {
    return kmh / 3.6f;
}
constexpr float FromMsToKnots(float ms) {
    return ms * 1.94f;
}
constexpr float FromMetersToFeet(float m) {
    return m * 3.28f;
}
} // namespace PhysicsUnitConversionUtils

} // namespace game
