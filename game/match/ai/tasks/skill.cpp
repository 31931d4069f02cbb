#include "game/match/ai/tasks/skill.h"

#include "game/match/ai/aircraft_ai.h"
#include "game/titledata/match/ai_settings.h"

namespace game::AiSkill {

bool IsHuman(const SceneObject* i_Target) {
    auto* ai = i_Target ? i_Target->GetComponent<AircraftAI>() : nullptr;
    return ai && ai->aiMode() == AiMode::Disabled;
}
float Against(const AircraftAI* i_Source, const SceneObject* i_Target) {
    if (!i_Target) return 0;
    const auto& shown = GamePlayFab::Get<PTD_AISettings>()->evade;
    const float share = Clamp01(IsHuman(i_Target) ? shown.humanSkillFactor : shown.aiSkillFactor);
    return i_Source ? Lerp(1, i_Source->aiSkill(), share) : 1;
}

} // namespace game::AiSkill
