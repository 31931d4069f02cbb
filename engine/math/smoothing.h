// Values that follow others smoothly, angles, and rounding by name. The simulation uses these: the same input gives the
// same bits on every peer.
#pragma once

#include "engine/math/quaternion.h"

#include <cstdint>

namespace engine {

// Critically damped: reaches the target in about i_SmoothTime and never passes it. The caller holds the velocity; a time
// step of 0 changes nothing.
float SmoothDamp(float i_Current, float i_Target, float& io_Velocity, float i_SmoothTime, float i_DeltaTime,
                 float i_MaxSpeed = INFINITY);
Vector3 SmoothDamp(const Vector3& i_Current, const Vector3& i_Target, Vector3& io_Velocity, float i_SmoothTime,
                   float i_DeltaTime, float i_MaxSpeed = INFINITY);

float MoveTowards(float i_Current, float i_Target, float i_MaxStep);
Vector3 MoveTowards(const Vector3& i_Current, const Vector3& i_Target, float i_MaxStep);
float DeltaAngle(float i_From, float i_To);              // the short way, degrees in (-180, 180]
float Repeat(float i_Value, float i_Length);             // in [0, length)
float Angle(const Vector3& i_From, const Vector3& i_To); // degrees, 0 to 180
float SignedAngle(const Vector3& i_From, const Vector3& i_To, const Vector3& i_Axis);
Vector3 ProjectOnPlane(const Vector3& v, const Vector3& i_Normal);
// The direction turns, the length blends linearly; defined for zero, unequal and opposite vectors too.
Vector3 Slerp(const Vector3& a, const Vector3& b, float t);

float RoundHalfEven(float f); // what "round" means in the game's rules
float RoundHalfAway(float f);
int32_t RoundToInt(double d);        // half-even; out of range clamps, not-a-number gives 0
int32_t RoundToIntChecked(double d); // half-even; throws OverflowError
int64_t RoundToLongChecked(double d);
constexpr int32_t WrapAdd(int32_t a, int32_t b) {
    return int32_t(uint32_t(a) + uint32_t(b));
}
constexpr int32_t WrapMultiply(int32_t a, int32_t b) {
    return int32_t(uint32_t(a) * uint32_t(b));
}

} // namespace engine
