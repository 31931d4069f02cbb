// Directions with safe defaults, angles in fixed conventions, tolerant comparisons, and rotations and matrices taken apart
// and blended.
#pragma once

#include "engine/math/matrix.h"
#include "framework/core/math_library.h"

namespace engine {
// LookAt takes this type by pointer, so a declaration is enough and the header of the scene
// objects stays out.
class Transform;
}

namespace framework {

namespace ZoVector2FunctionLibrary { // angles in degrees, measured from up (0, 1)
// Works on x and y apart, so the direction may change: (3, 0.5) between 0 and 1 becomes (1, 0.5).
// Where the direction must stay, ClampMagnitude is the one to use.
inline Vector2 Clamp(Vector2 i_V, float i_Min, float i_Max) {
    return {engine::Clamp(i_V.x, i_Min, i_Max), engine::Clamp(i_V.y, i_Min, i_Max)};
}
inline Vector2 Clamp01(Vector2 i_V) {
    return Clamp(i_V, 0, 1);
}
Vector2 Rotate(Vector2 v, float degrees);  // counter-clockwise
float GetAngle(Vector2 v);                 // left is positive, -180 to 180
float GetAngleCounterClockwise(Vector2 v); // 0 to 360
float GetAngleClockwise(Vector2 v);
// Subtracts two signed angles without wrapping the result: 170 and -170 give 340, although the
// shorter way is 20.
inline float GetAngleBetween(Vector2 i_From, Vector2 i_To) {
    return std::abs(GetAngle(i_From) - GetAngle(i_To)); // may be the longer way
}
float GetAngleCounterClockwiseBetween(Vector2 i_From, Vector2 i_To);
float GetAngleClockwiseBetween(Vector2 i_From, Vector2 i_To);
// The squared length is held against c_Tiny, so the shortest vector that still counts is as long
// as the root of c_Tiny. Below that up is returned, which is the zero of the angles here, and
// nothing is divided by a length near 0.
inline Vector2 GetDirection(Vector2 i_Vector) {
    return i_Vector.sqrMagnitude() > c_Tiny ? i_Vector.normalized() : Vector2(0, 1);
}
// Two places that coincide, or nearly, give up (0, 1) instead of an undefined direction.
inline Vector2 DirectionFromTo(Vector2 i_From, Vector2 i_To) {
    return GetDirection(i_To - i_From);
}
bool ApproximatelyEqualWithFixedTolerance(Vector2 i_A, Vector2 i_B, float i_XTolerance, float i_YTolerance);
bool ApproximatelyEqualWithPercentageTolerance(Vector2 i_A, Vector2 i_B, float i_XTolerance, float i_YTolerance);
// Squares are compared, so a root is taken only when something has to be shortened: (3, 4) with a
// limit of 2 has 25 > 4 and becomes (1.2, 1.6). A zero vector fails the strict comparison and
// comes back as it is, without a division by 0.
inline Vector2 ClampMagnitude(Vector2 v, float i_Magnitude) {
    return v.sqrMagnitude() > i_Magnitude * i_Magnitude ? v / v.magnitude() * i_Magnitude : v;
}
} // namespace ZoVector2FunctionLibrary

namespace ZoVector3FunctionLibrary {
inline Vector3 Clamp(const Vector3& v, float min, float max) {
    return {engine::Clamp(v.x, min, max), engine::Clamp(v.y, min, max), engine::Clamp(v.z, min, max)};
}
inline Vector3 Clamp01(const Vector3& v) {
    return Clamp(v, 0, 1);
}
bool ApproximatelyEqualWithFixedTolerance(const Vector3& i_A, const Vector3& i_B, float i_XTolerance,
                                          float i_YTolerance, float i_ZTolerance);
inline bool ApproximatelyEqual(const Vector3& i_A, const Vector3& i_B) {
    return ApproximatelyEqualWithFixedTolerance(i_A, i_B, c_Tiny, c_Tiny, c_Tiny);
}
bool ApproximatelyEqualWithPercentageTolerance(const Vector3& i_A, const Vector3& i_B, float i_XTolerance,
                                               float i_YTolerance, float i_ZTolerance);
// Takes away the part of v that runs along the normal: (1, 2, 3) on the plane of (0, 1, 0) leaves
// (1, 0, 3). The length of the normal enters twice, so one of length 2 would take away four times
// too much.
inline Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal) {
    return v - normal * Dot(v, normal); // of unit length
}
// Like the flat version, but what is too short to have a direction yields Vector3::Forward().
inline Vector3 GetDirection(const Vector3& v) {
    return v.sqrMagnitude() > c_Tiny ? v.normalized() : Vector3::Forward();
}
inline Vector3 DirectionFromTo(const Vector3& i_From, const Vector3& i_To) {
    return GetDirection(i_To - i_From);
}
// The z difference is dropped before the length is made 1, so the result is a full unit long
// within the plane. Places that differ in z alone leave nothing to normalize and give
// Vector3::Forward(). The two functions below do the same for their own axes.
inline Vector3 DirectionFromToXY(const Vector3& i_From, const Vector3& i_To) {
    return GetDirection({i_To.x - i_From.x, i_To.y - i_From.y, 0});
}
inline Vector3 DirectionFromToXZ(const Vector3& i_From, const Vector3& i_To) {
    return GetDirection({i_To.x - i_From.x, 0, i_To.z - i_From.z});
}
inline Vector3 DirectionFromToYZ(const Vector3& i_From, const Vector3& i_To) {
    return GetDirection({0, i_To.y - i_From.y, i_To.z - i_From.z});
}
constexpr Vector2 GetVector2XY(const Vector3& v) {
    return {v.x, v.y};
}
// The z of space becomes the y of the result; whoever turns it back must put y into z again.
constexpr Vector2 GetVector2XZ(const Vector3& v) {
    return {v.x, v.z};
}
constexpr Vector2 GetVector2YZ(const Vector3& v) {
    return {v.y, v.z};
}
float GetAngleBetween(Vector3 i_From, Vector3 i_To, const Vector3& i_Normal); // signed radians about the (unit) normal
} // namespace ZoVector3FunctionLibrary

namespace ZoQuaternionFunctionLibrary {
bool ApproximatelyEqualWithFixedTolerance(const Quaternion& i_A, const Quaternion& i_B, float i_XTolerance,
                                          float i_YTolerance, float i_ZTolerance, float i_WTolerance);
inline bool ApproximatelyEqual(const Quaternion& i_A, const Quaternion& i_B) {
    return ApproximatelyEqualWithFixedTolerance(i_A, i_B, c_Tiny, c_Tiny, c_Tiny, c_Tiny);
}
bool ApproximatelyEqualWithPercentageTolerance(const Quaternion& i_A, const Quaternion& i_B, float i_XTolerance,
                                               float i_YTolerance, float i_ZTolerance, float i_WTolerance);
constexpr Vector3 GetForward(const Quaternion& q) {
    return q * Vector3::Forward();
}
constexpr Vector3 GetRight(const Quaternion& q) {
    return q * Vector3::Right();
}
constexpr Vector3 GetUp(const Quaternion& q) {
    return q * Vector3::Up();
}
// A rotation is linear, so the turned opposite of an axis is the opposite of the turned axis, and
// one negation is enough.
constexpr Vector3 GetLeft(const Quaternion& q) {
    return -GetRight(q);
}
constexpr Vector3 GetDown(const Quaternion& q) {
    return -GetUp(q);
}
// Turns v and nothing more: no place and no scale is applied, so it suits directions and offsets,
// not points of a scaled or moved object.
constexpr Vector3 LocalToWorld(const Quaternion& q, const Vector3& v) {
    return q * v;
}
// A quaternion and its negative stand for the same rotation, but blending towards the wrong one
// goes the long way round. With i_Other as identity, (0, 0, 0, -1) has a dot of -1 and becomes (0,
// 0, 0, 1). A dot of exactly 0 is negated as well.
constexpr Quaternion EnforceShortestArcWith(const Quaternion& q, const Quaternion& i_Other) {
    return Dot(q, i_Other) > 0 ? q : Quaternion(-q.x, -q.y, -q.z, -q.w);
}
Vector3 ComputeRotationDelta(const Quaternion& i_Quaternion, const Quaternion& i_TargetRotation,
                             bool i_bUseShortestArc = true); // axis times radians
Quaternion FromDirections(const Vector3& i_Right, const Vector3& i_Up, const Vector3& i_Forward,
                          bool i_bNormalize = false);
Quaternion RemovePitch(const Quaternion& q);
Quaternion RemoveYaw(const Quaternion& q);
Quaternion RemoveRoll(const Quaternion& q);
Quaternion Integrate(const Quaternion& i_Rotation, const Vector3& i_RadAngularVelocity,
                     float i_DeltaTime); // in world axes
} // namespace ZoQuaternionFunctionLibrary

namespace ZoMatrix4x4FunctionLibrary {
Matrix4 FromDirections(const Vector3& i_Right, const Vector3& i_Up, const Vector3& i_Forward,
                       bool i_bNormalize = false);
// Columns 0 to 2 hold the axes with their scale in them, column 3 the place; the getters below
// rest on this layout.
inline Vector3 GetTranslation(const Matrix4& mat) {
    return mat.column(3).xyz();
}
inline Quaternion GetRotation(const Matrix4& mat) {
    return mat.rotation();
}
// Lengths carry no sign, so a mirrored axis is not seen: a scale of -2 along x is reported as 2.
inline Vector3 GetScale(const Matrix4& mat) {
    return {mat.column(0).xyz().magnitude(), mat.column(1).xyz().magnitude(), mat.column(2).xyz().magnitude()};
}
// Normalizing takes the scale out of the axis. A column of length 0 has no direction to give, so
// the matrix must not be flattened along that axis; the same holds for GetUp and GetForward.
inline Vector3 GetRight(const Matrix4& mat) {
    return mat.column(0).xyz().normalized();
}
inline Vector3 GetUp(const Matrix4& mat) {
    return mat.column(1).xyz().normalized();
}
inline Vector3 GetForward(const Matrix4& mat) {
    return mat.column(2).xyz().normalized();
}
void SetTranslation(Matrix4& mat, const Vector3& i_Translation);
Matrix4 LookAt(const Matrix4& i_From, const Vector3& i_To); // keeps place and scale
Matrix4 LookAt(const Matrix4& i_From, const Transform* i_To);
Matrix4 LerpUnclamped(const Matrix4& i_A, const Matrix4& i_B, float i_T);
// Holds i_T between 0 and 1, so 1.5 gives the same as 1. LerpUnclamped takes 1.5 as it is and is
// meant for going beyond the ends.
inline Matrix4 Lerp(const Matrix4& i_A, const Matrix4& i_B, float i_T) {
    return LerpUnclamped(i_A, i_B, engine::Clamp01(i_T));
}
inline Matrix4 LerpTo(const Matrix4& mat, const Matrix4& i_Target, float i_T) {
    return Lerp(mat, i_Target, i_T);
}
inline Matrix4 LerpUnclampedTo(const Matrix4& mat, const Matrix4& i_Target, float i_T) {
    return LerpUnclamped(mat, i_Target, i_T);
}
} // namespace ZoMatrix4x4FunctionLibrary

} // namespace framework
