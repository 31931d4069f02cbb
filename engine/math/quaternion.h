// Rotations. q * v turns a vector; (a * b) turns by b first, then by a.
#pragma once

#include "engine/math/vector.h"

namespace engine {

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr Quaternion() = default;
    constexpr Quaternion(float i_X, float i_Y, float i_Z, float i_W) : x(i_X), y(i_Y), z(i_Z), w(i_W) {}

    constexpr bool operator==(const Quaternion&) const = default;
    constexpr Quaternion operator*(const Quaternion& o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
                w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vector3 operator*(const Vector3& v) const {
        Vector3 u(x, y, z);
        Vector3 t = Cross(u, v) * 2.f;
        return v + t * w + Cross(u, t);
    }
    constexpr Quaternion inverse() const { return {-x, -y, -z, w}; } // of a unit rotation
    float magnitude() const { return std::sqrt(x * x + y * y + z * z + w * w); }
    Quaternion normalized() const { // shorter than c_Tiny: the identity
        float length = magnitude();
        return length < c_Tiny ? Quaternion() : Quaternion(x / length, y / length, z / length, w / length);
    }

    Vector3 euler() const; // degrees in [0, 360)

    static Quaternion Euler(float i_X, float i_Y, float i_Z); // degrees; turns about z, then x, then y
    static Quaternion Euler(const Vector3& i_Degrees) { return Euler(i_Degrees.x, i_Degrees.y, i_Degrees.z); }
    static Quaternion AngleAxis(float i_Degrees, const Vector3& i_Axis);
    static Quaternion LookRotation(const Vector3& i_Forward, const Vector3& i_Up = Vector3::Up());
    static Quaternion FromToRotation(const Vector3& i_From, const Vector3& i_To);
    // From three body axes; tolerates axes that are not of unit length.
    static Quaternion FromAxes(const Vector3& i_Right, const Vector3& i_Up, const Vector3& i_Forward);
};

constexpr float Dot(const Quaternion& a, const Quaternion& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
float Angle(const Quaternion& a, const Quaternion& b); // degrees, 0 to 180
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t);
Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t); // normalised blend on the shorter arc
Quaternion RotateTowards(const Quaternion& i_From, const Quaternion& i_To, float i_MaxDegrees);
void ToAngleAxis(const Quaternion& q, float& o_Degrees, Vector3& o_Axis);

} // namespace engine
