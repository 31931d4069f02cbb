/*
 * Looks names and values up in a table, entry by entry, and falls back to plain numbers in both
 * directions where the table has no match.
 */
#include "engine/text/enum.h"

#include "engine/text/text.h"

#include <algorithm>

namespace engine {

std::string EnumNameOf(std::span<const EnumName> i_Names, int64_t i_Value) {
    // Where two names share a value, the first one listed is shown.
    for (const EnumName& entry : i_Names)
        if (entry.value == i_Value) return std::string(entry.name);
    return std::to_string(i_Value);
}

bool EnumFromName(std::span<const EnumName> i_Names, std::string_view i_Text, int64_t& o_Value) {
    int64_t all = 0;
    while (true) {
        std::string_view part = Trim(i_Text.substr(0, i_Text.find(',')));
        int64_t value = 0;
        auto named =
            std::find_if(i_Names.begin(), i_Names.end(), [&](const EnumName& entry) { return entry.name == part; });
        if (named != i_Names.end())
            value = named->value;
        else if (!ReadNumber(part, value))
            return false;
        // Names for 1 and 4 together give 5.
        all |= value;
        size_t comma = i_Text.find(',');
        if (comma == i_Text.npos) break;
        i_Text.remove_prefix(comma + 1);
    }
    // Set only once every part has been read, so a failure leaves the caller's value alone.
    o_Value = all;
    return true;
}

} // namespace engine
