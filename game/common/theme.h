// What comes round again and again, events, seasons and passes, has ids of a theme and a number: "ships_12" is the twelfth event,
// and about ships. Texts, pictures and contents belong to the theme, what a player did or saw belongs to the whole id.
#pragma once

#include "game/common/namespace.h"

#include <string_view>

namespace game {

inline std::string_view ThemeOf(std::string_view i_Id) { // an id without a number is all theme
    const size_t number = i_Id.find_last_not_of("0123456789") + 1;
    return number > 1 && number < i_Id.size() && i_Id[number - 1] == '_' ? i_Id.substr(0, number - 1) : i_Id;
}

} // namespace game
