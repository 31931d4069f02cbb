/*
 * Shortens an IPv6 address to its first i_Bytes bytes; whatever inet_pton does not read as IPv6
 * comes back unchanged.
 */
#include "engine/text/household.h"

#include <arpa/inet.h>

#include <algorithm>
#include <iterator>

namespace engine {

std::string HouseholdOf(const std::string& i_Address, size_t i_Bytes) {
    in6_addr address{};
    if (inet_pton(AF_INET6, i_Address.c_str(), &address) != 1) return i_Address;
    // i_Bytes must not exceed 16, the size of the address.
    std::fill(std::begin(address.s6_addr) + i_Bytes, std::end(address.s6_addr), uint8_t(0));
    char text[INET6_ADDRSTRLEN] = "";
    inet_ntop(AF_INET6, &address, text, sizeof text);
    return text;
}

} // namespace engine
