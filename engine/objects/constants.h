// Values that all of the content shares, written down once in content/settings/look.xml: colours, sizes, times. Templates,
// scenes and settings name them: color="$accent", left="0 $gap", color="$(ink)CC".
#pragma once

#include <string>
#include <string_view>

namespace engine {

// Throws FormatError for a name that is not there. A sign that no name follows stays as it is.
std::string ExpandConstants(std::string_view i_Text);

} // namespace engine
