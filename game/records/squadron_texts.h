// SquadronTexts says what players may write in squadrons. The fields clean what is typed by these rules, and the
// backend does it once more.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::SquadronTexts {

std::string CleanName(const std::string& i_Typed);        // letters of any script, digits, _ and -; single blanks
std::string CleanDescription(const std::string& i_Typed); // and , . ! ? ; :
// One line that cannot change what stands around it: line breaks become blanks, and marks that nobody sees go.
std::string CleanMessage(const std::string& i_Typed);

} // namespace game::SquadronTexts
