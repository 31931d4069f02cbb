// Who has to go when somebody new comes and all places are taken. Nobody can tell yet whether he is one who wants to play, so he is
// given the place of one of whom there are too many: a single newcomer is safe beside any crowd.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>

namespace engine {

struct Guest {
    enum Standing : uint8_t {
        Unproven, // has only greeted, and may have made up his address
        Proven,   // has heard an answer there
        Stays
    } standing = Unproven;
    uint32_t address = 0, waited = 0; // how long, in any measure that all share
};

std::optional<size_t> NextToGo(std::span<const Guest> i_Guests); // none: all of them stay

} // namespace engine
