// Some editors and spreadsheets begin a text with three bytes that say it is UTF-8. Whoever reads what people have written skips
// them here, or they would stick to the first name in it.
#pragma once

#include <string_view>

namespace engine {

inline std::string_view WithoutMark(std::string_view i_Text) {
    constexpr std::string_view c_Mark = "\xEF\xBB\xBF";
    return i_Text.starts_with(c_Mark) ? i_Text.substr(c_Mark.size()) : i_Text;
}

} // namespace engine
