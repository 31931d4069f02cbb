// For tests: what a broken or lying peer makes of a message: other bits and bytes, numbers at their limits, pieces that are missing
// or come twice.
#pragma once

#include "engine/random/random.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <limits>
#include <vector>

namespace game {

inline void DamageOnce(std::vector<uint8_t>& io_Bytes, size_t i_From, Random& io_Random) {
    using Float = std::numeric_limits<float>;
    static constexpr uint32_t c_Extremes[] = {
        0,
        uint32_t(-1),
        0x7fffffff,
        0x80000000,
        0x7ffffff0,
        std::bit_cast<uint32_t>(Float::quiet_NaN()),
        std::bit_cast<uint32_t>(Float::infinity()),
        std::bit_cast<uint32_t>(-Float::infinity()),
        std::bit_cast<uint32_t>(Float::max()),
        std::bit_cast<uint32_t>(1e30f),
        std::bit_cast<uint32_t>(-1e30f),
        std::bit_cast<uint32_t>(1e7f),
        std::bit_cast<uint32_t>(-5000.f),
    };
    const auto at = i_From + size_t(io_Random.Range(0, int32_t(io_Bytes.size() - i_From)));
    const auto place = io_Bytes.begin() + long(at);
    const size_t length = std::min(size_t(io_Random.Range(1, 9)), io_Bytes.size() - at);
    switch (io_Random.Range(0, 8)) {
        case 0:
            *place = uint8_t(io_Random.Next());
            break;
        case 1:
            *place ^= uint8_t(1 << io_Random.Range(0, 8));
            break;
        case 2:
            io_Bytes.resize(at);
            break;
        case 3:
            io_Bytes.insert(place, length, uint8_t(io_Random.Next()));
            break;
        case 4:
            io_Bytes.erase(place, place + long(length));
            break;
        case 5: { // twice
            const std::vector<uint8_t> piece(place, place + long(length));
            io_Bytes.insert(place, piece.begin(), piece.end());
            break;
        }
        default:
            std::memcpy(&*place, &c_Extremes[io_Random.Range(0, int32_t(std::size(c_Extremes)))],
                        std::min<size_t>(4, io_Bytes.size() - at));
    }
}
// The first bytes may stay as they are: they say what it is, and mostly nobody reads on when they are wrong.
inline void Damage(std::vector<uint8_t>& io_Bytes, size_t i_From, Random& io_Random) {
    for (int changes = io_Random.Range(1, 6); changes > 0 && io_Bytes.size() > i_From; --changes)
        DamageOnce(io_Bytes, i_From, io_Random);
}

} // namespace game
