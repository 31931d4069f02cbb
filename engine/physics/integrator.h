// The integrator moves a rigid body by one step. The world's bodies and the game's own re-simulated ones use this same
// code: a rollback measures the difference between the two, so free flight must agree to the bit.
#pragma once

#include "engine/math/quaternion.h"

namespace engine {

struct BodyState { // in the world; the position is that of the centre of mass
    Vector3 position;
    Quaternion rotation;
    Vector3 velocity, angularVelocity; // metres and radians a second
    float mass = 1;
    float drag = 0, angularDrag = 0; // the part lost a second
    Vector3 inertia;                 // principal moments
    Quaternion inertiaRotation;      // of the principal axes in the body's frame
    Vector3 force, torque;           // what was added since the last step
};

// Velocity first, then the pose with the new velocity. The damping is not clamped, and there is no gyroscopic term.
void EvolveVelocity(BodyState& io_State, float i_DeltaTime);
void EvolvePose(BodyState& io_State, float i_DeltaTime);
inline void Evolve(BodyState& io_State, float i_DeltaTime) {
    EvolveVelocity(io_State, i_DeltaTime);
    EvolvePose(io_State, i_DeltaTime);
    io_State.force = io_State.torque = {};
}

struct Matrix3 { // by columns
    Vector3 c[3];
    Vector3 operator*(const Vector3& v) const { return c[0] * v.x + c[1] * v.y + c[2] * v.z; }
};
Matrix3 RotationMatrix(const Quaternion& q);
Matrix3 TransformTensor(const Vector3& i_LocalTensor, const Quaternion& i_Rotation); // M D Mt
Matrix3 InverseWorldTensor(const BodyState& i_State);

} // namespace engine
