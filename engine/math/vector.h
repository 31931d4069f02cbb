// Vectors of 32-bit floats. The world is left-handed: +x right, +y up, +z forward; one unit is one metre.
#pragma once

#include <cmath>

namespace engine {

// The smallest positive float. Thresholds of the game mean this one, not FLT_EPSILON and not FLT_MIN, so the build
// must never flush subnormal numbers to zero.
inline constexpr float c_Tiny = 1.4e-45f;
inline constexpr float c_Pi = 3.14159265358979f;
// Multiply degrees by this to get radians, as the standard trigonometric functions want them: 180
// becomes c_Pi.
inline constexpr float c_DegToRad = c_Pi / 180.f;
inline constexpr float c_RadToDeg = 180.f / c_Pi;

// The compound operators go through the plain ones, so each formula stands in one place. A default
// vector is zero.
struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2() = default;
    constexpr Vector2(float i_X, float i_Y) : x(i_X), y(i_Y) {}

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    // Multiplies part by part; for the scalar product use Dot.
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr Vector2& operator/=(float f) { return *this = *this / f; }
    // Compares exactly, without tolerance: results that differ in the last bit are unequal, and a
    // vector holding not-a-number does not equal itself.
    constexpr bool operator==(const Vector2&) const = default;

    // Saves the root when lengths are only compared; compare it with the square of the limit.
    // Squaring narrows the range: lengths above about 1.8e19 overflow to infinity, and parts below
    // about 1e-23 become 0.
    constexpr float sqrMagnitude() const { return x * x + y * y; }
    float magnitude() const { return std::sqrt(sqrMagnitude()); }
    // (3, 4) has length 5 and gives (0.6, 0.8). A length of 1e-5 or less gives zero instead of a
    // division by next to nothing, so callers must expect a result without direction.
    Vector2 normalized() const {
        float length = magnitude();
        return length > 1e-5f ? *this / length : Vector2();
    }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float i_X, float i_Y, float i_Z = 0) : x(i_X), y(i_Y), z(i_Z) {}
    // Not explicit, so a Vector2 can be passed where a Vector3 is wanted; z is then 0.
    constexpr Vector3(Vector2 v, float i_Z = 0) : x(v.x), y(v.y), z(i_Z) {}

    static constexpr Vector3 One() { return {1, 1, 1}; }
    static constexpr Vector3 Right() { return {1, 0, 0}; }
    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }

    constexpr Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator*(const Vector3& o) const { return {x * o.x, y * o.y, z * o.z}; } // each part on its own
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    constexpr Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
    constexpr Vector3& operator*=(float f) { return *this = *this * f; }
    constexpr Vector3& operator/=(float f) { return *this = *this / f; }
    constexpr bool operator==(const Vector3&) const = default;

    constexpr Vector2 xy() const { return {x, y}; }
    // The part on the ground, as y points up. The old z becomes the y of the result.
    constexpr Vector2 xz() const { return {x, z}; }
    constexpr float sqrMagnitude() const { return x * x + y * y + z * z; }
    float magnitude() const { return std::sqrt(sqrMagnitude()); }
    Vector3 normalized() const { // too short a vector has no direction: zero
        float length = magnitude();
        return length > 1e-5f ? *this / length : Vector3();
    }
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr Vector4() = default;
    constexpr Vector4(float i_X, float i_Y, float i_Z, float i_W) : x(i_X), y(i_Y), z(i_Z), w(i_W) {}
    // w has no default, so a Vector3 does not turn into a Vector4 unasked.
    constexpr Vector4(const Vector3& v, float i_W) : x(v.x), y(v.y), z(v.z), w(i_W) {}
    constexpr Vector4 operator+(const Vector4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
    constexpr Vector4 operator-(const Vector4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
    constexpr Vector4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
    constexpr bool operator==(const Vector4&) const = default;
    // Drops w without dividing by it.
    constexpr Vector3 xyz() const { return {x, y, z}; }
};

// Lets the factor stand on the left as well.
constexpr Vector2 operator*(float f, Vector2 v) {
    return v * f;
}
constexpr Vector3 operator*(float f, const Vector3& v) {
    return v * f;
}

constexpr float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
// Positive when the angle between the two is below 90 degrees, 0 when they are square to each
// other, negative beyond; for unit vectors it is the cosine.
constexpr float Dot(const Vector3& a, const Vector3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
// The order matters: Cross(Right, Up) is Forward, and swapping the two negates it. Parallel
// vectors give zero.
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector2 a, Vector2 b) {
    return (a - b).magnitude();
}
inline float Distance(const Vector3& a, const Vector3& b) {
    return (a - b).magnitude();
}

// Not-a-number fails both comparisons and comes back unchanged, so a caller who converts the
// result to an integer must test for it first.
constexpr float Clamp(float f, float i_Min, float i_Max) {
    return f < i_Min ? i_Min : f > i_Max ? i_Max : f;
}
constexpr float Clamp01(float f) {
    return Clamp(f, 0, 1);
}
// t is held to 0..1: from 10 to 20, a t of 1.5 gives 20, where LerpUnclamped gives 25. As the end
// is computed as a + (b - a), rounding can make it differ slightly from b.
constexpr float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * Clamp01(t);
}
constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float t) {
    return a + (b - a) * Clamp01(t);
}
// Goes on along the line beyond both ends when t lies outside 0..1.
constexpr float LerpUnclamped(float a, float b, float t) {
    return a + (b - a) * t;
}
constexpr Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t) {
    return a + (b - a) * t;
}

} // namespace engine
