// A gift code as it counts: letters of any script and digits. Whoever types it may add blanks or hyphens.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::GiftCode {

std::string Clean(const std::string& i_Typed);

} // namespace game::GiftCode
