// A name from outside that becomes part of a path or an address: letters, digits, - and _ only.
#pragma once

#include <algorithm>
#include <string_view>

namespace engine {

inline bool IsPlainName(std::string_view i_Name) { // also an empty one
    return std::ranges::all_of(i_Name, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_';
    });
}

} // namespace engine
