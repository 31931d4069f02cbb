// These limits say what a player may ask whoever runs his host.
#pragma once

#include "game/common/namespace.h"

namespace game {

namespace Support {
inline constexpr int c_QuestionsPerDay = 5, c_LongestQuestion = 1000, c_LongestMachine = 200; // UTF-16 units
}
namespace BrokenRules {
inline constexpr const char* EnoughAsked = "EnoughAskedException";
}

} // namespace game
