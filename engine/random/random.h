// Random numbers of our own, the same on every machine. What all peers must draw alike has a Random with its own seed;
// everything else shares Random::Shared(), which nobody reseeds.
#pragma once

#include "engine/math/quaternion.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace engine {

class Random {
public:
    explicit Random(int32_t i_Seed);

    uint32_t Next(); // 32 random bits
    // In [min, max); min = max gives min, and still takes one step.
    int32_t Range(int32_t i_Min, int32_t i_Max);
    float Range(float i_Min, float i_Max) { return i_Min + (i_Max - i_Min) * Value(); }
    float Value(); // in [0, 1], both ends possible
    Vector3 OnUnitSphere();
    Vector3 InsideUnitSphere();
    Vector2 InsideUnitCircle();
    Quaternion Rotation();

    template <class List>
    void Shuffle(List& io_List) { // one draw for each place, from the back
        for (int32_t n = int32_t(io_List.size()); n > 1;) {
            int32_t k = Range(0, n--);
            std::swap(io_List[size_t(k)], io_List[size_t(n)]);
        }
    }

    static Random& Shared();

private:
    uint64_t m_State;
};

std::vector<uint8_t> SecretBytes(size_t i_Count); // from the system: ids and tokens that nobody may guess
std::string SecretHex(size_t i_Bytes);

} // namespace engine
