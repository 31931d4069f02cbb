/*
 * Draws repeatable numbers from a 64-bit state: Next adds a fixed step and mixes the sum, and
 * ranges, points and rotations are built on it, so the same seed and the same calls give the same
 * results. Shared takes its seed from the system, or 1 if that fails. SecretBytes and SecretHex
 * bypass the state and read the system's generator directly.
 */
#include "engine/random/random.h"

#include <sys/random.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

// A 64-bit counter whose steps are mixed well enough for dice and scatter.
static uint64_t Mix(uint64_t z) {
    z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9u;
    z = (z ^ z >> 27) * 0x94d049bb133111ebu;
    return z ^ z >> 31;
}

Random::Random(int32_t i_Seed) : m_State(Mix(uint32_t(i_Seed) + 0x9e3779b97f4a7c15u)) {}

uint32_t Random::Next() {
    return uint32_t(Mix(m_State += 0x9e3779b97f4a7c15u) >> 32);
}

int32_t Random::Range(int32_t i_Min, int32_t i_Max) {
    // Drawn before the bounds are compared, so equal bounds still use up one step.
    uint64_t bits = Next();
    if (i_Min == i_Max) return i_Min;
    if (i_Min > i_Max) std::swap(i_Min, i_Max);
    uint64_t width = uint32_t(i_Max) - uint32_t(i_Min);
    // The upper half of the product scales the draw: with bounds -2 and 3 the width is 5, bits of
    // 0x80000000 give 2, and the result is 0.
    return int32_t(uint32_t(i_Min) + uint32_t(bits * width >> 32));
}

float Random::Value() {
    // 24 bits fit a float exactly, and dividing by the greatest such number makes 1 reachable.
    return float(Next() >> 8) / float((1 << 24) - 1);
}

// Points are drawn in a square or cube until one lies inside. Sine and cosine would differ in the last bit between
// machines; these operations don't.
Vector2 Random::InsideUnitCircle() {
    while (true) {
        float x = Range(-1.f, 1.f), y = Range(-1.f, 1.f);
        if (x * x + y * y <= 1) return {x, y};
    }
}
Vector3 Random::InsideUnitSphere() {
    while (true) {
        float x = Range(-1.f, 1.f), y = Range(-1.f, 1.f), z = Range(-1.f, 1.f);
        if (x * x + y * y + z * z <= 1) return {x, y, z};
    }
}
Vector3 Random::OnUnitSphere() {
    while (true)
        if (Vector3 point = InsideUnitSphere(); point.sqrMagnitude() > 0.01f) return point.normalized();
}
Quaternion Random::Rotation() {
    Vector2 a, b;
    do a = InsideUnitCircle();
    while (a == Vector2());
    do b = InsideUnitCircle();
    while (b == Vector2());
    // Makes the four squares add up to 1; b must not be zero here.
    float scale = std::sqrt((1 - a.sqrMagnitude()) / b.sqrMagnitude());
    return Quaternion(a.x, a.y, b.x * scale, b.y * scale).normalized();
}

Random& Random::Shared() {
    static Random shared([] {
        uint32_t seed = 0;
        return getrandom(&seed, sizeof seed, 0) == sizeof seed ? int32_t(seed) : 1;
    }());
    return shared;
}

std::vector<uint8_t> SecretBytes(size_t i_Count) {
    std::vector<uint8_t> bytes(i_Count);
    for (size_t done = 0; done < i_Count;) {
        // One call may give fewer bytes than asked, so the loop asks for the rest.
        ssize_t got = getrandom(bytes.data() + done, i_Count - done, 0);
        if (got <= 0) throw std::runtime_error("the system gives no random bytes");
        done += size_t(got);
    }
    return bytes;
}
std::string SecretHex(size_t i_Bytes) {
    std::string text;
    for (uint8_t byte : SecretBytes(i_Bytes)) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

} // namespace engine
