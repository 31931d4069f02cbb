// Colours, rectangles and boxes.
#pragma once

#include "engine/math/vector.h"

#include <algorithm>
#include <cstdint>

namespace engine {

struct Color { // as authored and shown (not linear), 0..1
    float r = 1, g = 1, b = 1, a = 1;
    constexpr Color() = default;
    constexpr Color(float i_R, float i_G, float i_B, float i_A = 1) : r(i_R), g(i_G), b(i_B), a(i_A) {}
    constexpr bool operator==(const Color&) const = default;
    // Sums and products are not clamped, so a part may leave 0..1; the conversion to Color32
    // clamps it.
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color WithAlpha(float i_A) const { return {r, g, b, i_A}; }
};
constexpr Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr bool operator==(const Color32&) const = default;
    Color32() = default;
    constexpr Color32(uint8_t i_R, uint8_t i_G, uint8_t i_B, uint8_t i_A = 255) : r(i_R), g(i_G), b(i_B), a(i_A) {}
    // Converts implicitly, as does the way back. A byte that becomes a Color and returns keeps its
    // value; a Color that becomes bytes loses its finer steps.
    Color32(const Color& c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}
    operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }

private:
    // Clamps first, since a float outside the byte's range has no defined conversion: 1.5 gives
    // 255, and 0.5 gives 127.5, rounded to 128.
    static uint8_t Byte(float f) { return uint8_t(std::nearbyint(Clamp01(f) * 255)); }
};

struct Rect { // y grows upwards
    float x = 0, y = 0, width = 0, height = 0;
    constexpr bool operator==(const Rect&) const = default;
    constexpr float xMax() const { return x + width; }
    constexpr float yMax() const { return y + height; }
    constexpr Vector2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 size() const { return {width, height}; }
    // The left and lower edges belong to the rectangle, the right and upper ones do not: with x =
    // 0 and width = 10, 0 is inside and 10 is not.
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < xMax() && p.y >= y && p.y < yMax(); }
    // Strict comparisons: rectangles that only share an edge do not overlap.
    constexpr bool Overlaps(const Rect& o) const {
        return o.xMax() > x && o.x < xMax() && o.yMax() > y && o.y < yMax();
    }
};

struct Bounds { // a box along the axes
    // The extents are half the size: from 2 to 10 the centre is 6 and the extent 4.
    Vector3 center, extents;
    constexpr bool operator==(const Bounds&) const = default;
    constexpr Vector3 min() const { return center - extents; }
    constexpr Vector3 max() const { return center + extents; }
    constexpr Vector3 size() const { return extents * 2; }
    static constexpr Bounds MinMax(const Vector3& i_Min, const Vector3& i_Max) {
        return {(i_Min + i_Max) / 2, (i_Max - i_Min) / 2};
    }
    // Reads both corners before *this is overwritten. A default Bounds already holds the origin,
    // so begin with a box at the first point to keep the origin out.
    constexpr void Encapsulate(const Vector3& p) {
        Vector3 lo = min(), hi = max();
        *this = MinMax({std::min(lo.x, p.x), std::min(lo.y, p.y), std::min(lo.z, p.z)},
                       {std::max(hi.x, p.x), std::max(hi.y, p.y), std::max(hi.z, p.z)});
    }
    constexpr void Encapsulate(const Bounds& b) {
        Encapsulate(b.min());
        Encapsulate(b.max());
    }
    // Unlike Rect, the faces count as inside on both sides.
    constexpr bool Contains(const Vector3& p) const {
        Vector3 d = p - center;
        return std::abs(d.x) <= extents.x && std::abs(d.y) <= extents.y && std::abs(d.z) <= extents.z;
    }
};

} // namespace engine
