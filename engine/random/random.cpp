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

uint32_t Random::Next() { return uint32_t(Mix(m_State += 0x9e3779b97f4a7c15u) >> 32); }

int32_t Random::Range(int32_t i_Min, int32_t i_Max) {
    uint64_t bits = Next();
    if (i_Min == i_Max) return i_Min;
    if (i_Min > i_Max) std::swap(i_Min, i_Max);
    uint64_t width = uint32_t(i_Max) - uint32_t(i_Min);
    return int32_t(uint32_t(i_Min) + uint32_t(bits * width >> 32));
}

float Random::Value() { return float(Next() >> 8) / float((1 << 24) - 1); }

Vector3 Random::OnUnitSphere() {
    float z = Range(-1.f, 1.f), angle = Range(0.f, 2 * c_Pi), r = std::sqrt(std::max(0.f, 1 - z * z));
    return {r * std::cos(angle), r * std::sin(angle), z};
}
Vector3 Random::InsideUnitSphere() { return OnUnitSphere() * std::cbrt(Value()); }
Vector2 Random::InsideUnitCircle() {
    float angle = Range(0.f, 2 * c_Pi), r = std::sqrt(Value());
    return {r * std::cos(angle), r * std::sin(angle)};
}
Quaternion Random::Rotation() {
    Vector3 axis = OnUnitSphere();
    return Quaternion::AngleAxis(Range(0.f, 360.f), axis);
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
