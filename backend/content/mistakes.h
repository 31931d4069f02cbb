// What somebody has mistyped in the documents. The game reads past a setting that it does not know, a reward that nobody can be
// given is sold and brings nothing, and a name without words shows as its key: so whoever writes documents is told.
#pragma once

#include "backend/content/content.h"

namespace backend {

// A line for each, with the file and the line where it stands. The folders are those that the documents came from.
std::vector<std::string> FindMistakes(const Content& i_Content, const std::vector<std::string>& i_Folders);

} // namespace backend
