// Small functions over numbers, angles, circles and points that the whole game computes with. Angles in degrees unless the
// name says otherwise.
#pragma once

#include "engine/math/smoothing.h"
#include "framework/core/namespace.h"

#include <concepts>
#include <vector>

namespace framework {

namespace ZoMath {

// Where a value lies between two bounds. Bounds that are (nearly) one give 1 above them and 0 otherwise.
float GetPercentage(float value, float min, float max);
inline float GetClampedPercentage(float value, float min, float max) {
    return Clamp01(GetPercentage(value, min, max));
}
inline float GetClampedPercentage(float value, Vector2 range) {
    return GetClampedPercentage(value, range.x, range.y);
}
float GetPercentageRepeat(float i_Value, float i_Min, float i_Max);
inline float GetMappedRangeValueClamped(Vector2 i_InputRange, Vector2 i_OutputRange, float i_Value) {
    return Lerp(i_OutputRange.x, i_OutputRange.y, GetClampedPercentage(i_Value, i_InputRange));
}
constexpr float Clamp(float i_Value, Vector2 i_Range) {
    return engine::Clamp(i_Value, i_Range.x, i_Range.y);
}
int32_t IntLerp(int32_t i_A, int32_t i_B, float i_P);
constexpr float Square(float i_Value) {
    return i_Value * i_Value;
}

// The second value is the reference. A share of a negative reference leaves no room at all.
inline bool ApproximatelyEqualWithFixedTolerance(float i_A, float i_B, float i_Tolerance) {
    return std::abs(i_A - i_B) <= i_Tolerance;
}
inline bool ApproximatelyEqual(float i_A, float i_B) {
    return ApproximatelyEqualWithFixedTolerance(i_A, i_B, c_Tiny);
}
bool ApproximatelyEqualWithPercentageTolerance(float i_A, float i_B, float i_Tolerance);

// Bells over [t0, t1]: 2 is a parabola, 8 the same with a flat top, and 4 is the valley between them: 1 at the ends.
float GetBellInterpolation2(float i_Value, float i_T0, float i_T1);
float GetBellInterpolation4(float i_Value, float i_T0, float i_T1);
float GetBellInterpolation8(float i_Value, float i_T0, float i_T1);
float InterpolateBetweenThresholds(float i_Value, float i_T0, float i_T1, float i_T2, float i_T3); // up, level, down
float Hermite(float i_Start, float i_End, float i_Value);

float GetNormalizedAngle(float i_Angle); // 0 to 360
float WrapAngle(float i_Angle);          // one turn towards [-180, 180]
float ClampAngle(float i_Angle, float i_Min, float i_Max);

float TruncateFloat(float i_Value, int32_t i_Precision); // towards minus infinity
float RoundFloat(float i_Value);                         // to one decimal

void ClosestPtPointSegment(const Vector3& i_C, const Vector3& i_A, const Vector3& i_B, float& o_Time, Vector3& o_Point);
float SqDistPointSegment(const Vector3& i_A, const Vector3& i_B, const Vector3& i_C);
bool IntersectRaySphere(const Vector3& i_P, const Vector3& i_D, const Vector3& i_Center, float i_Radius,
                        Vector3& o_IntersectionPoint);
Vector3 GetDirection(const Vector3& i_From, const Vector3& i_To); // forward when they are (nearly) one point
Vector3 TransformPoint(const Vector3& i_TransformPos, const Quaternion& i_TransformRot, const Vector3& i_TransformScale,
                       const Vector3& i_LocalPoint);
Vector3 InverseTransformPoint(const Vector3& i_TransformPos, const Quaternion& i_TransformRot,
                              const Vector3& i_TransformScale, const Vector3& i_WorldPoint);

float SqDistPointAABB(Vector2 i_Point, Vector2 i_AreaMin, Vector2 i_AreaMax);
bool CirclesIntersections(Vector2 i_C1, float i_R1, Vector2 i_C2, float i_R2, std::vector<Vector2>* o_Intersections);
bool CircleLineIntersections(Vector2 i_Center, float i_Radius, Vector2 i_P1, Vector2 i_P2, Vector2& o_A, Vector2& o_B);
bool CircleTangentsPointsGivenPoint(Vector2 i_Center, float i_Radius, Vector2 i_Point, Vector2& o_A, Vector2& o_B);
inline bool CircleContains(Vector2 i_Center, float i_Radius, Vector2 i_Point) {
    return (i_Point - i_Center).sqrMagnitude() < i_Radius * i_Radius;
}

inline float InterpInputValue(float i_Current, float i_Target, float i_MaxIncreaseDelta, float i_MaxDecreaseDelta) {
    return i_Current + engine::Clamp(i_Target - i_Current, -i_MaxDecreaseDelta, i_MaxIncreaseDelta);
}
inline float InterpInputValue(float i_Current, float i_Target, float i_MaxDelta) {
    return InterpInputValue(i_Current, i_Target, i_MaxDelta, i_MaxDelta);
}
float Perturbation(float i_Value, float i_Percentage); // up to this share more or less, from the shared dice
float BilinearInterpolation(float i_X, float i_X1, float i_X2, float i_Y, float i_Y1, float i_Y2, float i_Value11,
                            float i_Value12, float i_Value21, float i_Value22);

// Of any number of values, from left to right.
template <class T, std::same_as<T>... R>
constexpr T Min(T i_First, R... i_Others) {
    ((i_First = i_First < i_Others ? i_First : i_Others), ...);
    return i_First;
}
template <class T, std::same_as<T>... R>
constexpr T Max(T i_First, R... i_Others) {
    ((i_First = i_First > i_Others ? i_First : i_Others), ...);
    return i_First;
}

} // namespace ZoMath

namespace MathHelper {
inline constexpr float Pi = 3.14159274f, HalfPi = 1.57079637f;
constexpr float Lerp(double from, double to, double step) {
    return float((to - from) * step + from);
}
} // namespace MathHelper

} // namespace framework
