// What pilots are called whom no person flies, and where they come from. Each number has its own.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

struct PilotName {
    static constexpr int c_Count = 325;
    std::string name, countryCode; // "Nora Marsh", "GB"
    static PilotName Of(int i_Number);
};

} // namespace game
