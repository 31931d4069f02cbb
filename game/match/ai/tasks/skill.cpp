/*
 * Blends a bot's skill between 1 and its own aiSkill(), by a share that depends on whether IsHuman
 * holds for the target.
 */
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
    if (!i_Source) return 1;
    const auto& factors = GamePlayFab::Get<PTD_AISettings>()->evade; // the same for attacks
    float factor = IsHuman(i_Target) ? factors.humanSkillFactor : factors.aiSkillFactor;
    // Factor 0 gives 1, factor 1 gives aiSkill() itself; skill 0.6 with factor 0.5 gives 1 - 0.4 *
    // 0.5 = 0.8.
    return 1 + (i_Source->aiSkill() - 1) * Clamp01(factor);
}

} // namespace game::AiSkill
