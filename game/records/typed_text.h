// Texts of players are cleaned by rules that look at each letter. What is longer than anybody types is not looked at: at a host
// everybody else would wait meanwhile.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

inline bool CanBeTyped(const std::string& i_Text) {
    constexpr size_t c_Most = 8 << 10; // bytes
    return i_Text.size() <= c_Most;
}

} // namespace game
