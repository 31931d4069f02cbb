// A function of the backend by the name that it knows, and the word that chooses the text of its error popup. Those that the game
// calls stand in game/requests/functions, a file for each feature:
//
//   inline constexpr CloudScriptFunctionKey BuySlot{"BuySlot", "ERR_PURCHASE"};
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

struct CloudScriptFunctionKey {
    const char* name = "";
    const char* errorCategory = "";
    constexpr CloudScriptFunctionKey(const char* i_Name, const char* i_ErrorCategory = "")
        : name(i_Name), errorCategory(i_ErrorCategory) {}
    operator std::string() const { return name; }
};

} // namespace game
