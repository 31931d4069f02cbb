/*
 * Moves values towards a target over time, measures and blends directions, and rounds
 * floating-point numbers to whole ones. The scalar SmoothDamp runs through the vector one, so both
 * obey the same formula; DeltaAngle builds on Repeat and SignedAngle on Angle. Nothing is
 * remembered between calls: the velocity is state of the caller, who must pass the same variable
 * at each step.
 */
#include "engine/math/smoothing.h"

#include "engine/text/errors.h"

#include <algorithm>

namespace engine {

float SmoothDamp(float i_Current, float i_Target, float& io_Velocity, float i_SmoothTime, float i_DeltaTime,
                 float i_MaxSpeed) {
    Vector3 velocity(io_Velocity, 0, 0);
    float result = SmoothDamp({i_Current, 0, 0}, {i_Target, 0, 0}, velocity, i_SmoothTime, i_DeltaTime, i_MaxSpeed).x;
    io_Velocity = velocity.x;
    return result;
}

Vector3 SmoothDamp(const Vector3& i_Current, const Vector3& i_Target, Vector3& io_Velocity, float i_SmoothTime,
                   float i_DeltaTime, float i_MaxSpeed) {
    if (i_DeltaTime <= 0) return i_Current;
    // Keeps the division below from meeting zero.
    i_SmoothTime = std::max(0.0001f, i_SmoothTime);
    float omega = 2 / i_SmoothTime, x = omega * i_DeltaTime;
    // With a smooth time of 0.5 and a step of 0.25, x is 1 and decay 1 / 2.715 = 0.3683; exp(-1)
    // is 0.3679.
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x); // close to exp(-x), and monotonous
    Vector3 offset = i_Current - i_Target;
    // Limits the speed by shortening the offset: 10 per second over 0.5 s allows 5, so an offset
    // of 20 is scaled by 0.25.
    float most = i_MaxSpeed * i_SmoothTime, length = offset.magnitude();
    if (length > most) offset *= most / length;
    Vector3 reachable = i_Current - offset;
    Vector3 drive = (io_Velocity + offset * omega) * i_DeltaTime;
    io_Velocity = (io_Velocity - drive * omega) * decay;
    Vector3 result = reachable + (offset + drive) * decay;
    if (Dot(i_Target - i_Current, result - i_Target) > 0) { // passed it
        result = i_Target;
        io_Velocity = {};
    }
    return result;
}

float MoveTowards(float i_Current, float i_Target, float i_MaxStep) {
    float way = i_Target - i_Current;
    return std::fabs(way) <= i_MaxStep ? i_Target : i_Current + std::copysign(i_MaxStep, way);
}
Vector3 MoveTowards(const Vector3& i_Current, const Vector3& i_Target, float i_MaxStep) {
    Vector3 way = i_Target - i_Current;
    float length = way.magnitude();
    // The test for 0 matters with a negative step, which would otherwise divide by zero.
    return length <= i_MaxStep || length == 0 ? i_Target : i_Current + way * (i_MaxStep / length);
}
float Repeat(float i_Value, float i_Length) {
    // floor makes negative values wrap upwards: -90 in 360 gives 270. The clamp catches rounding
    // errors.
    return Clamp(i_Value - std::floor(i_Value / i_Length) * i_Length, 0, i_Length);
}
float DeltaAngle(float i_From, float i_To) {
    // From 10 to 350 gives 340, hence -20.
    float delta = Repeat(i_To - i_From, 360);
    return delta > 180 ? delta - 360 : delta;
}
float Angle(const Vector3& i_From, const Vector3& i_To) {
    float lengths = std::sqrt(i_From.sqrMagnitude() * i_To.sqrMagnitude());
    // Rounding can lift the quotient just above 1, where acos gives not-a-number.
    return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(i_From, i_To) / lengths, -1, 1)) * c_RadToDeg;
}
float SignedAngle(const Vector3& i_From, const Vector3& i_To, const Vector3& i_Axis) {
    float angle = Angle(i_From, i_To);
    return Dot(i_Axis, Cross(i_From, i_To)) < 0 ? -angle : angle;
}
Vector3 ProjectOnPlane(const Vector3& v, const Vector3& i_Normal) {
    float square = i_Normal.sqrMagnitude();
    // Dividing by the square lets the normal have a length other than 1.
    return square < c_Tiny ? v : v - i_Normal * (Dot(v, i_Normal) / square);
}

Vector3 Slerp(const Vector3& a, const Vector3& b, float t) {
    t = Clamp01(t);
    float lengthA = a.magnitude(), lengthB = b.magnitude();
    if (lengthA < 1e-5f || lengthB < 1e-5f) return Lerp(a, b, t);
    Vector3 from = a / lengthA, to = b / lengthB;
    float dot = Clamp(Dot(from, to), -1, 1);
    if (dot > 0.99999f) return Lerp(a, b, t);
    Vector3 side = to - from * dot; // square to "from", in the plane of both
    if (dot < -0.99999f) {          // opposite: any way round
        // Up is no help when "from" nearly points along it, as their cross product would vanish.
        side = Cross(from, std::fabs(from.y) < 0.9f ? Vector3::Up() : Vector3::Right());
        dot = -1;
    }
    float angle = std::acos(dot) * t;
    return (from * std::cos(angle) + side.normalized() * std::sin(angle)) * Lerp(lengthA, lengthB, t);
}

float RoundHalfEven(float f) {
    return std::nearbyint(f);
}
float RoundHalfAway(float f) {
    return std::round(f);
}
int32_t RoundToInt(double d) {
    return std::isnan(d) ? 0 : int32_t(std::clamp(std::nearbyint(d), -2147483648.0, 2147483647.0));
}
int32_t RoundToIntChecked(double d) {
    double whole = std::nearbyint(d);
    // Written as a negation so that not-a-number, which fails both comparisons, throws too.
    if (!(whole >= -2147483648.0 && whole <= 2147483647.0)) throw OverflowError("the number does not fit 32 bits");
    return int32_t(whole);
}
int64_t RoundToLongChecked(double d) {
    double whole = std::nearbyint(d);
    // The upper bound is exclusive: 2^63 is exact as a double, but one more than int64_t holds.
    if (!(whole >= -9223372036854775808.0 && whole < 9223372036854775808.0))
        throw OverflowError("the number does not fit 64 bits");
    return int64_t(whole);
}

} // namespace engine
