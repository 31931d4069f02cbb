// A digest stands for a secret where the secret itself must not be: nobody gets back from it to the text.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string Digest(std::string_view i_Text); // SHA-256, as 64 hexadecimal digits

} // namespace engine
