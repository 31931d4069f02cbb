// These rules say what a player may call himself. The game cleans what is typed by it, and the backend accepts nothing
// else.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::PlayerNameRule {

inline constexpr int c_MinLength = 3, c_MaxLength = 16; // in UTF-16 units

// Characters that count as letters or marks, and that nobody sees: with them a name could be empty, or look like another one.
// They stand between the brackets of a pattern.
inline constexpr const char* c_Unseen =
    "\\x{034F}\\x{115F}\\x{1160}\\x{17B4}\\x{17B5}\\x{180B}-\\x{180F}\\x{3164}\\x{FE00}-\\x{FE0F}\\x{FFA0}\\x{E0100}-"
    "\\x{E01EF}";

std::string Clean(const std::string& i_Typed); // letters of any script, digits, _ and -; cut to the longest
bool IsGood(const std::string& i_Name);        // nor is it like that of those who have chosen none

} // namespace game::PlayerNameRule
