#include "engine/text/enum.h"

#include <charconv>

namespace engine {

std::string EnumNameOf(std::span<const EnumName> i_Names, int64_t i_Value) {
    for (const EnumName& entry : i_Names)
        if (entry.value == i_Value) return entry.name;
    return std::to_string(i_Value);
}

bool EnumFromName(std::span<const EnumName> i_Names, std::string_view i_Text, int64_t& o_Value) {
    for (const EnumName& entry : i_Names)
        if (entry.name == i_Text) {
            o_Value = entry.value;
            return true;
        }
    int64_t value = 0;
    auto [end, error] = std::from_chars(i_Text.data(), i_Text.data() + i_Text.size(), value);
    if (i_Text.empty() || error != std::errc() || end != i_Text.data() + i_Text.size()) return false;
    o_Value = value;
    return true;
}

} // namespace engine
