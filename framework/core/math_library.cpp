/*
 * Computes shares, angles, distances, intersections and blends on plain values, with no state but
 * the shared random source behind Perturbation. The bells and the threshold curve shape the
 * clamped percentage, and each higher bell is built on the one below it. The intersection and
 * tangent functions clear their output before they test, so a false answer leaves nothing from an
 * earlier call.
 */
#include "framework/core/math_library.h"

#include "engine/random/random.h"

namespace framework::ZoMath {

float GetPercentage(float value, float min, float max) {
    if (std::abs(max - min) < 1e-5f) return value > max ? 1.f : 0.f;
    return (value - min) / (max - min);
}
float GetPercentageRepeat(float i_Value, float i_Min, float i_Max) {
    float p = GetPercentage(i_Value, i_Min, i_Max);
    // floor, unlike a cast, also brings shares below 0 into the cycle: -1 over 0 to 4 is -0.25 and
    // becomes 0.75. The upper bound itself gives 0.
    return p - std::floor(p);
}
int32_t IntLerp(int32_t i_A, int32_t i_B, float i_P) {
    // The span is subtracted as unsigned because signed overflow is undefined. It then passes
    // through float, exact for all whole numbers only up to 2^24, so a longer span can miss i_B
    // slightly.
    return WrapAdd(i_A, RoundToInt(Clamp01(i_P) * float(int32_t(uint32_t(i_B) - uint32_t(i_A)))));
}
bool ApproximatelyEqualWithPercentageTolerance(float i_A, float i_B, float i_Tolerance) {
    float room = Clamp01(i_Tolerance) * i_B;
    return i_B - room <= i_A && i_A <= i_B + room;
}

float GetBellInterpolation2(float i_Value, float i_T0, float i_T1) {
    return 1 - Square(2 * GetClampedPercentage(i_Value, i_T0, i_T1) - 1);
}
float GetBellInterpolation4(float i_Value, float i_T0, float i_T1) {
    return 1 - Square(GetBellInterpolation2(i_Value, i_T0, i_T1));
}
float GetBellInterpolation8(float i_Value, float i_T0, float i_T1) {
    // A quarter of the way in, the three bells give 0.75, 0.4375 and about 0.81.
    return 1 - Square(GetBellInterpolation4(i_Value, i_T0, i_T1));
}
float InterpolateBetweenThresholds(float v, float i_T0, float i_T1, float i_T2, float i_T3) {
    if (v <= i_T0 || v > i_T3) return 0;
    if (v <= i_T1) return GetClampedPercentage(v, i_T0, i_T1);
    if (v <= i_T2) return 1;
    return std::abs(i_T3 - i_T2) < 1e-5f ? 0 : Clamp01((i_T3 - v) / (i_T3 - i_T2));
}
float Hermite(float i_Start, float i_End, float v) {
    return Lerp(i_Start, i_End, v * v * (3 - 2 * v));
}

float GetNormalizedAngle(float i_Angle) {
    // -90 becomes 270. The clamp catches rounding; a tiny negative angle can still come out as
    // 360.
    return engine::Clamp(i_Angle - std::floor(i_Angle / 360) * 360, 0, 360);
}
float WrapAngle(float i_Angle) {
    return i_Angle > 180 ? i_Angle - 360 : i_Angle < -180 ? i_Angle + 360 : i_Angle;
}
float ClampAngle(float i_Angle, float i_Min, float i_Max) {
    // The bounds meet an angle already brought to 0 to 360, so -10 is compared as 350.
    return engine::Clamp(GetNormalizedAngle(i_Angle), i_Min, i_Max);
}

float TruncateFloat(float i_Value, int32_t i_Precision) {
    float factor = std::pow(10.f, float(i_Precision));
    return std::floor(i_Value * factor) / factor;
}
float RoundFloat(float i_Value) {
    return RoundHalfEven(i_Value * 10) / 10;
}

void ClosestPtPointSegment(const Vector3& i_C, const Vector3& i_A, const Vector3& i_B, float& o_Time,
                           Vector3& o_Point) {
    Vector3 ab = i_B - i_A;
    o_Time = Clamp01(Dot(i_C - i_A, ab) / Dot(ab, ab));
    o_Point = i_A + ab * o_Time;
}
float SqDistPointSegment(const Vector3& i_A, const Vector3& i_B, const Vector3& i_C) {
    Vector3 ab = i_B - i_A, ac = i_C - i_A;
    float e = Dot(ac, ab), f = ab.sqrMagnitude();
    // Nearest to i_A. A segment of no length also ends here, since e is then 0, which keeps f
    // above 0 in the last division.
    if (e <= 0) return ac.sqrMagnitude();
    if (e >= f) return (i_C - i_B).sqrMagnitude();
    return ac.sqrMagnitude() - e * e / f;
}
bool IntersectRaySphere(const Vector3& i_P, const Vector3& i_D, const Vector3& i_Center, float i_Radius,
                        Vector3& o_Point) {
    o_Point = {};
    Vector3 m = i_P - i_Center;
    float a = Dot(i_D, i_D), b = 2 * Dot(i_D, m), c = Dot(m, m) - i_Radius * i_Radius;
    float discriminant = b * b - 4 * a * c;
    if (discriminant < 0) return false;
    float root = std::sqrt(discriminant), divisor = std::max(2 * a, 0.001f);
    float far = (root - b) / divisor, near = (-b - root) / divisor;
    if (far < 0 && near < 0) return false; // behind
    // The nearer hit ahead, or the exit when the ray starts inside. From (0, 0, -5) along z to a
    // radius of 2 at the origin, near is 3 and far 7, giving (0, 0, -3).
    o_Point = i_P + i_D * (near > 0 && far > 0 ? near : std::max(near, far));
    return true;
}
Vector3 GetDirection(const Vector3& i_From, const Vector3& i_To) {
    Vector3 way = i_To - i_From;
    return way.sqrMagnitude() > 0.001f ? way.normalized() : Vector3::Forward();
}
Vector3 TransformPoint(const Vector3& i_TransformPos, const Quaternion& i_TransformRot, const Vector3& i_TransformScale,
                       const Vector3& i_LocalPoint) {
    return i_TransformPos + i_TransformRot * (i_TransformScale * i_LocalPoint);
}
Vector3 InverseTransformPoint(const Vector3& i_TransformPos, const Quaternion& i_TransformRot,
                              const Vector3& i_TransformScale, const Vector3& i_WorldPoint) {
    Vector3 v = i_TransformRot.inverse() * (i_WorldPoint - i_TransformPos);
    // An axis scaled to nearly 0 cannot be undone, so its coordinate stays undivided.
    auto divide = [](float part, float scale) { return std::abs(scale) > c_Tiny ? part / scale : part; };
    return {divide(v.x, i_TransformScale.x), divide(v.y, i_TransformScale.y), divide(v.z, i_TransformScale.z)};
}

float SqDistPointAABB(Vector2 i_Point, Vector2 i_AreaMin, Vector2 i_AreaMax) {
    auto outside = [](float p, float min, float max) { return p < min ? min - p : p > max ? p - max : 0.f; };
    return Vector2(outside(i_Point.x, i_AreaMin.x, i_AreaMax.x), outside(i_Point.y, i_AreaMin.y, i_AreaMax.y))
        .sqrMagnitude();
}
bool CirclesIntersections(Vector2 i_C1, float i_R1, Vector2 i_C2, float i_R2, std::vector<Vector2>* o_Intersections) {
    if (o_Intersections) o_Intersections->clear();
    if (i_R1 < c_Tiny || i_R2 < c_Tiny) return false;
    Vector2 way = i_C2 - i_C1;
    float distance = way.magnitude();
    if (distance > i_R1 + i_R2 || distance < std::abs(i_R1 - i_R2)) return false;
    // True with an empty list therefore means one shared circle, not a miss.
    if ((i_R1 == i_R2 && distance < c_Tiny) || !o_Intersections) return true; // the same circle meets itself everywhere
    Vector2 u = way.normalized();
    // a is the way from i_C1 to the chord and h half the chord: radii of 5 at distance 6 give 3
    // and 4.
    float a = (i_R1 * i_R1 - i_R2 * i_R2 + distance * distance) / (2 * distance);
    float h = std::sqrt(std::max(i_R1 * i_R1 - a * a, 0.f)); // touching circles round to just below 0
    Vector2 p = i_C1 + u * a;
    o_Intersections->push_back({p.x + h * u.y, p.y - h * u.x});
    o_Intersections->push_back({p.x - h * u.y, p.y + h * u.x});
    return true;
}
bool CircleLineIntersections(Vector2 i_Center, float i_Radius, Vector2 i_P1, Vector2 i_P2, Vector2& o_A, Vector2& o_B) {
    o_A = o_B = {};
    Vector2 p1 = i_P1 - i_Center, p2 = i_P2 - i_Center, d = p2 - p1;
    float sqrLength = d.sqrMagnitude(), cross = p1.x * p2.y - p2.x * p1.y;
    float discriminant = i_Radius * i_Radius * sqrLength - cross * cross;
    if (discriminant < 0) return false;
    // sign makes o_A the hit with the lower y, whichever way round the two points are given; on a
    // level line the order follows d.
    float root = std::sqrt(discriminant), sign = d.y < 0 ? -1.f : 1.f;
    Vector2 middle(cross * d.y, -cross * d.x), side(sign * d.x * root, std::abs(d.y) * root);
    o_A = (middle - side) / sqrLength + i_Center;
    o_B = (middle + side) / sqrLength + i_Center;
    return true;
}
bool CircleTangentsPointsGivenPoint(Vector2 i_Center, float i_Radius, Vector2 i_Point, Vector2& o_A, Vector2& o_B) {
    o_A = o_B = {};
    Vector2 v = i_Point - i_Center;
    float radius = std::max(i_Radius, 0.001f), sqrDistance = v.sqrMagnitude();
    if (sqrDistance < radius * radius) return false;
    // Radius 3 at distance 5 gives k 0.6 and h 0.48, so the points lie 1.8 along v and 2.4 to
    // either side.
    float k = radius / std::sqrt(sqrDistance), h = k * std::sqrt(std::max(1 - k * k, 0.f));
    Vector2 base = i_Center + v * (k * k), side = Vector2(-v.y, v.x) * h;
    o_A = base + side;
    o_B = base - side;
    return true;
}

float Perturbation(float i_Value, float i_Percentage) {
    // Two draws per call, the sign first, even for a share of 0; changing that shifts what the
    // shared generator gives next.
    float sign = Random::Shared().Value() >= 0.5f ? 1.f : -1.f, amount = Random::Shared().Value();
    return i_Value + std::abs(i_Value) * Clamp01(i_Percentage) * sign * amount;
}
float BilinearInterpolation(float x, float x1, float x2, float y, float y1, float y2, float v11, float v12, float v21,
                            float v22) {
    bool bOneX = std::abs(x1 - x2) <= c_Tiny, bOneY = std::abs(y1 - y2) <= c_Tiny;
    if (bOneX && bOneY) return v11;
    if (bOneX) return Lerp(v11, v12, (y - y1) / (y2 - y1));
    if (bOneY) return Lerp(v11, v21, (x - x1) / (x2 - x1));
    float area = (x2 - x1) * (y2 - y1);
    if (std::abs(area) <= c_Tiny) return 0;
    // Each corner weighs as much as the area opposite to it, so the middle gives the plain
    // average.
    return ((x2 - x) * (y2 - y) * v11 + (x2 - x) * (y - y1) * v12 + (x - x1) * (y2 - y) * v21 +
            (x - x1) * (y - y1) * v22) /
           area;
}

} // namespace framework::ZoMath
