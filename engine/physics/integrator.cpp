/*
 * Turns force and torque into velocity, and velocity into a new pose. The two steps share only the
 * BodyState they are given and leave its force and torque standing, so whoever calls them singly
 * must clear these.
 */
#include "engine/physics/integrator.h"

namespace engine {

// Each inner brace is a column. The quaternion must have length 1.
Matrix3 RotationMatrix(const Quaternion& q) {
    float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
    return {{{1 - 2 * (yy + zz), 2 * (q.x * q.y + q.w * q.z), 2 * (q.x * q.z - q.w * q.y)},
             {2 * (q.x * q.y - q.w * q.z), 1 - 2 * (xx + zz), 2 * (q.y * q.z + q.w * q.x)},
             {2 * (q.x * q.z + q.w * q.y), 2 * (q.y * q.z - q.w * q.x), 1 - 2 * (xx + yy)}}};
}

Matrix3 TransformTensor(const Vector3& i_LocalTensor, const Quaternion& i_Rotation) {
    Matrix3 m = RotationMatrix(i_Rotation);
    Vector3 x = m.c[0] * i_LocalTensor.x, y = m.c[1] * i_LocalTensor.y, z = m.c[2] * i_LocalTensor.z;
    return {{x * m.c[0].x + y * m.c[1].x + z * m.c[2].x, x * m.c[0].y + y * m.c[1].y + z * m.c[2].y,
             x * m.c[0].z + y * m.c[1].z + z * m.c[2].z}};
}

Matrix3 InverseWorldTensor(const BodyState& i_State) {
    const Vector3& i = i_State.inertia;
    // No moment may be zero, since each is divided by.
    return TransformTensor({1 / i.x, 1 / i.y, 1 / i.z}, i_State.rotation * i_State.inertiaRotation);
}

void EvolveVelocity(BodyState& s, float i_DeltaTime) {
    s.velocity += s.force * i_DeltaTime / s.mass;
    // Drag also takes its part of the velocity just gained: drag 0.5 over 0.02 s leaves 0.99 of
    // it.
    s.velocity *= 1 - s.drag * i_DeltaTime;
    s.angularVelocity += InverseWorldTensor(s) * s.torque * i_DeltaTime;
    s.angularVelocity *= 1 - s.angularDrag * i_DeltaTime;
}

void EvolvePose(BodyState& s, float i_DeltaTime) {
    s.position += s.velocity * i_DeltaTime;
    float square = s.angularVelocity.sqrMagnitude();
    // Guards the division by speed; written this way, it also stops at NaN.
    if (!(square > c_Tiny)) return;
    float speed = std::sqrt(square), half = speed * i_DeltaTime / 2;
    Vector3 axis = s.angularVelocity / speed * std::sin(half);
    // Multiplied from the left because angular velocity is in world axes; normalizing stops drift.
    s.rotation = (Quaternion(axis.x, axis.y, axis.z, std::cos(half)) * s.rotation).normalized();
}

} // namespace engine
