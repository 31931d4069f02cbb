// The code by which a player takes his account along to another machine: twelve letters, of which no two look alike. It is
// shown in groups of four; whoever types it may do as he likes.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::DeviceCode {

inline constexpr char c_Letters[] = "ABCDEFGHJKLMNPQRSTUVWXYZ"; // an I is a 1 to some, and an O a 0
inline constexpr int c_Length = 12;

std::string Clean(const std::string& i_Typed); // "abcd-efgh " is "ABCDEFGH"; cut to the longest
inline bool IsWhole(const std::string& i_Typed) {
    return int(Clean(i_Typed).size()) == c_Length;
}
std::string Format(const std::string& i_Code); // "ABCD-EFGH-JKLM"

} // namespace game::DeviceCode
