// What a player may call himself. The game cleans what is typed by it, and the backend accepts nothing else.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::PlayerNameRule {

inline constexpr int c_MinLength = 3, c_MaxLength = 16; // in UTF-16 units

std::string Clean(const std::string& i_Typed); // letters of any script, digits, _ and -; cut to the longest
bool IsGood(const std::string& i_Name);

} // namespace game::PlayerNameRule
