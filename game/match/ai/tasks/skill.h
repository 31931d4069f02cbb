// These functions say how much of its skill a bot shows against somebody: against people another share than against
// other bots.
#pragma once

#include "game/common/namespace.h"

namespace engine {
class SceneObject;
}

namespace game {

class AircraftAI;

namespace AiSkill {
bool IsHuman(const SceneObject* i_Target);                              // flown by a person, not by the machine
float Against(const AircraftAI* i_Source, const SceneObject* i_Target); // 0 to 1
} // namespace AiSkill

} // namespace game
