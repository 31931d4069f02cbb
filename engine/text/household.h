// Whose an address is, wherever something is counted by address. A short one (IPv4) is a household of its own. Of the long ones
// (IPv6) a household is given thousands at once, all of which begin alike: limits for one of them alone would be none.
#pragma once

#include <cstddef>
#include <string>

namespace engine {

constexpr size_t c_HouseholdBytes = 6; // by which the long addresses of one household begin

std::string HouseholdOf(const std::string& i_Address); // "2001:db8:5::" for "2001:db8:5:6::7"; all others as they are
inline bool IsLongAddress(const std::string& i_Numeric) { // IPv6
    return i_Numeric.find(':') != i_Numeric.npos;
}

} // namespace engine
