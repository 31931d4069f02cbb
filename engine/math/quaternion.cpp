/*
 * Builds unit rotations from angles, axes and directions, takes them apart again and blends them.
 * Angles are degrees outside and half angles in radians inside. q and -q are the same rotation, so
 * Angle and the blends look at the sign of the dot product to take the shorter way. A zero axis or
 * direction gives the identity.
 */
#include "engine/math/quaternion.h"

#include <algorithm>

namespace engine {

Quaternion Quaternion::AngleAxis(float i_Degrees, const Vector3& i_Axis) {
    Vector3 axis = i_Axis.normalized();
    if (axis == Vector3()) return {};
    // A quaternion holds half the angle: 90 degrees about y gives y = w = 0.7071.
    float half = i_Degrees * c_DegToRad * 0.5f;
    axis *= std::sin(half);
    return {axis.x, axis.y, axis.z, std::cos(half)};
}

Quaternion Quaternion::Euler(float i_X, float i_Y, float i_Z) {
    float x = i_X * c_DegToRad * 0.5f, y = i_Y * c_DegToRad * 0.5f, z = i_Z * c_DegToRad * 0.5f;
    // The rightmost factor turns first: z, then x, then y.
    return Quaternion(0, std::sin(y), 0, std::cos(y)) * Quaternion(std::sin(x), 0, 0, std::cos(x)) *
           Quaternion(0, 0, std::sin(z), std::cos(z));
}

Vector3 Quaternion::euler() const {
    auto positive = [](float i_Radians) {
        float degrees = i_Radians * c_RadToDeg;
        // -30 is told as 330. A tiny negative angle plus 360 rounds to 360 itself, which the next
        // line turns into 0.
        if (degrees < 0) degrees += 360.f;
        return degrees >= 360.f ? 0.f : degrees;
    };
    // Rounding can carry the sine past 1, where asin gives NaN.
    float sinX = Clamp(2 * (w * x - y * z), -1, 1);
    if (std::fabs(sinX) > 0.99999f) // straight up or down: roll and heading are one turn, told as heading
        return {positive(std::asin(sinX)), positive(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
    return {positive(std::asin(sinX)), positive(std::atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))),
            positive(std::atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)))};
}

Quaternion Quaternion::FromAxes(const Vector3& i_Right, const Vector3& i_Up, const Vector3& i_Forward) {
    Vector3 r = i_Right.normalized(), u = i_Up.normalized(), f = i_Forward.normalized();
    float trace = r.x + u.y + f.z;
    Quaternion q;
    // Each branch first finds a component that is not near zero; s is four times it, so dividing
    // by s stays accurate. A half turn about x has trace -1 and takes the second branch: s = 4, x
    // = 1, the rest 0.
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        q = {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
    } else if (r.x > u.y && r.x > f.z) {
        // Axes that are not perpendicular can make the sum negative; max keeps the root real, and
        // a division by 0 ends in the isfinite check below.
        float s = std::sqrt(std::max(1 + r.x - u.y - f.z, 0.f)) * 2;
        q = {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
    } else if (u.y > f.z) {
        float s = std::sqrt(std::max(1 + u.y - r.x - f.z, 0.f)) * 2;
        q = {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
    } else {
        float s = std::sqrt(std::max(1 + f.z - r.x - u.y, 0.f)) * 2;
        q = {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
    }
    return std::isfinite(q.x + q.y + q.z + q.w) ? q.normalized() : Quaternion();
}

Quaternion Quaternion::LookRotation(const Vector3& i_Forward, const Vector3& i_Up) {
    Vector3 forward = i_Forward.normalized();
    if (forward == Vector3()) return {};
    Vector3 right = Cross(i_Up.normalized(), forward).normalized();
    if (right == Vector3()) // looking along "up": any roll will do
        right = Cross(std::fabs(forward.y) > 0.9f ? Vector3(0, 0, -forward.y) : Vector3::Up(), forward).normalized();
    // Up is rebuilt from the other two, so i_Up need not be perpendicular to i_Forward.
    return FromAxes(right, Cross(forward, right), forward);
}

Quaternion Quaternion::FromToRotation(const Vector3& i_From, const Vector3& i_To) {
    Vector3 from = i_From.normalized(), to = i_To.normalized();
    if (from == Vector3() || to == Vector3()) return {};
    float dot = Dot(from, to);
    // For opposite directions the cross product and 1 + dot both vanish, so a half turn about a
    // perpendicular axis is used; if from lies along x, Up supplies that axis.
    if (dot < -0.999999f) {
        Vector3 axis = Cross(Vector3::Right(), from);
        if (axis.sqrMagnitude() < 1e-6f) axis = Cross(Vector3::Up(), from);
        return AngleAxis(180, axis);
    }
    Vector3 cross = Cross(from, to);
    // (sine * axis, 1 + cosine) points the same way as the half-angle quaternion: at 90 degrees it
    // is (axis, 1), normalised to 0.7071 each.
    return Quaternion(cross.x, cross.y, cross.z, 1 + dot).normalized();
}

float Angle(const Quaternion& a, const Quaternion& b) {
    float dot = std::min(std::fabs(Dot(a, b)), 1.f);
    // The dot is the cosine of half the angle, hence the 2. Turns below about 0.16 degrees count
    // as 0, since acos magnifies rounding there.
    return dot > 1 - 1e-6f ? 0.f : std::acos(dot) * 2 * c_RadToDeg;
}

Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t) {
    t = Clamp01(t);
    // A negative dot means that b lies on the far side; flipping its sign takes the shorter arc.
    float s = Dot(a, b) < 0 ? -t : t, r = 1 - t;
    return Quaternion(a.x * r + b.x * s, a.y * r + b.y * s, a.z * r + b.z * s, a.w * r + b.w * s).normalized();
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) {
    return SlerpUnclamped(a, b, Clamp01(t));
}

Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t) {
    float dot = Dot(a, b), sign = dot < 0 ? -1.f : 1.f;
    dot = std::fabs(dot);
    float r = 1 - t, s = t;
    // Near 1 the sine goes to 0 and the division breaks down; the plain weights 1 - t and t are
    // close enough there.
    if (dot < 0.9995f) {
        float angle = std::acos(dot), sine = std::sin(angle);
        r = std::sin(r * angle) / sine;
        s = std::sin(s * angle) / sine;
    }
    s *= sign;
    return Quaternion(a.x * r + b.x * s, a.y * r + b.y * s, a.z * r + b.z * s, a.w * r + b.w * s).normalized();
}

Quaternion RotateTowards(const Quaternion& i_From, const Quaternion& i_To, float i_MaxDegrees) {
    float angle = Angle(i_From, i_To);
    // With 90 degrees to go and 30 allowed, t is 1/3. An angle of 0 returns i_To and avoids the
    // division. A negative i_MaxDegrees turns away from i_To, as t has no lower bound.
    return angle == 0 ? i_To : SlerpUnclamped(i_From, i_To, std::min(1.f, i_MaxDegrees / angle));
}

void ToAngleAxis(const Quaternion& q, float& o_Degrees, Vector3& o_Axis) {
    Vector3 v(q.x, q.y, q.z);
    float sine = v.magnitude();
    // atan2 needs no unit length; a negative w gives angles above 180. Without a turn there is no
    // axis, and Right is returned.
    o_Degrees = 2 * std::atan2(sine, q.w) * c_RadToDeg;
    o_Axis = sine > c_Tiny ? v / sine : Vector3::Right();
}

} // namespace engine
