#include "engine/udp/making_room.h"

#include <unordered_map>
#include <utility>

namespace engine {

std::optional<size_t> NextToGo(std::span<const Guest> i_Guests) {
    // Made-up addresses are one crowd, since any number of them may be of one sender. While it is the smaller part, whoever sits at a
    // real one and has most company there makes room.
    size_t unproven = 0, proven = 0;
    std::unordered_map<uint32_t, size_t> company;
    for (const Guest& guest : i_Guests) {
        unproven += guest.standing == Guest::Unproven;
        if (guest.standing != Guest::Proven) continue;
        ++proven;
        ++company[guest.address];
    }
    const size_t ofUnproven = unproven > proven ? i_Guests.size() : 0;

    std::optional<size_t> next;
    std::pair<size_t, uint32_t> most; // company, and of those the longest wait
    for (size_t i = 0; i < i_Guests.size(); ++i) {
        const Guest& guest = i_Guests[i];
        if (guest.standing == Guest::Stays) continue;
        const std::pair reason(guest.standing == Guest::Proven ? company[guest.address] : ofUnproven, guest.waited);
        if (next && reason <= most) continue;
        next = i;
        most = reason;
    }
    return next;
}

} // namespace engine
