// Whose an address is, wherever something is counted by address. A short one (IPv4) is a household of its own. Of the long ones
// (IPv6) a household is given thousands at once, all of which begin alike: limits for one of them alone would be none.
#pragma once

#include <cstddef>
#include <string>

namespace engine {

// By which the long addresses of one household begin. Some providers give each the narrower share, so that up to 256 of them lie
// in a wider one.
constexpr size_t c_HouseholdBytes = 6, c_NarrowHouseholdBytes = 7;

// "2001:db8:5::" for "2001:db8:5:6::7"; all others as they are
std::string HouseholdOf(const std::string& i_Address, size_t i_Bytes = c_HouseholdBytes);
inline bool IsLongAddress(const std::string& i_Numeric) { // IPv6
    return i_Numeric.find(':') != i_Numeric.npos;
}

} // namespace engine
