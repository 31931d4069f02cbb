// Bytes as letters: the standard alphabet, padded, on one line. It hides nothing.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string ToBase64(std::string_view i_Bytes);
bool FromBase64(std::string_view i_Text, std::string& o_Bytes); // blanks and line breaks are allowed

} // namespace engine
