#include "game/match/ai/tasks/skill.h"

#include "game/match/ai/aircraft_ai.h"

namespace game::AiSkill {

bool IsHuman(const SceneObject* i_Target) {
    auto* ai = i_Target ? i_Target->GetComponent<AircraftAI>() : nullptr;
    return ai && ai->aiMode() == AiMode::Disabled;
}
float Against(const AircraftAI* i_Source, const SceneObject* i_Target) {
    if (!i_Target) return 0;
    return i_Source ? i_Source->aiSkill() : 1;
}

} // namespace game::AiSkill
