// Calls that the game can answer for a developer without the backend: its pages can be seen with what they rarely get, and the
// player loses nothing. What has changed is as it was again when the backend tells of it next.
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

#include <string>

namespace game::OwnAnswers {

bool Knows(const std::string& i_Function);
Json Make(const std::string& i_Function, const Json& i_Parameters); // null: the call names nothing that there is

} // namespace game::OwnAnswers
