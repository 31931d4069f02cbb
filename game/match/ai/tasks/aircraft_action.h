// These are the orders that a team's mind can give a bot, and the names under which its tree knows them.
#pragma once

#include "engine/text/enum.h"
#include "game/common/namespace.h"

namespace game {

enum class AircraftAction : int32_t { None, Evade, Attack, Assault, Patrol, Move, Defend };
ENUM_NAMES(AircraftAction)

namespace AiVariable {
inline constexpr const char* SelectedAction = "SelectedAction"; // int: an AircraftAction
inline constexpr const char* AttackTarget = "Attack_Target";    // transform of an aircraft
inline constexpr const char* AssaultTarget = "Assault_Target";  // transform of a unit
inline constexpr const char* MoveTarget = "Move_Target";        // vector
inline constexpr const char* DefendTarget = "Defend_Target";    // vector
inline constexpr const char* ShouldEvade = "ShouldEvade";       // bool: breaks away from who shoots at it
} // namespace AiVariable

} // namespace game
