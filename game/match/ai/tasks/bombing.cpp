#include "game/match/ai/tasks/bombing.h"

#include "engine/random/random.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/combat/armament_kinds.h"
#include "game/match/combat/armaments.h"
#include "game/match/combat/control_point.h"
#include "game/match/combat/entity_health.h"
#include "game/match/combat/unit.h"
#include "game/match/combat/unit_groups.h"

namespace game {

void Bombing::Begin(Armaments* i_Armaments) {
    End();
    m_Armaments = i_Armaments;
    selection = -1;
    selectionTimer = 0;
    impact = {};
    if (m_Armaments) m_Armaments->onArmamentLaunchedEvent().Subscribe(this, &Bombing::OnArmamentLaunched);
}
void Bombing::End() {
    if (m_Armaments) m_Armaments->onArmamentLaunchedEvent().Unsubscribe(this, &Bombing::OnArmamentLaunched);
    m_Armaments = nullptr;
}
void Bombing::Plan(const SceneObject* i_Target, float i_DamageTolerance, const AircraftAI* i_Pilot) {
    static const float c_Worst = getenv("WORST") ? std::atof(getenv("WORST")) : 320, c_Power = getenv("POWER") ? std::atof(getenv("POWER")) : 2;
    m_Late = i_Pilot ? c_Worst * std::pow(1 - i_Pilot->aiSkill(), c_Power) * Random::Shared().Range(-1.f, 1.f) : 0;
    m_TargetHealth = m_PredictedDamage = 0;
    const auto* health = i_Target ? i_Target->GetComponent<EntityHealth>() : nullptr;
    if (!health) return;
    const UnitGroup* group = UnitManager::GetUnitGroupByUnitMain(i_Target->GetComponent<Unit>());
    const ControlPoint* point = ControlPointManager::GetControlPointByUnitGroupMain(group);
    float share = point && !point->referenceTeam() ? 0.5f : 1; // a neutral point is taken with half of it
    m_TargetHealth = share * health->totalHealth() * (1 + i_DamageTolerance);
}
void Bombing::AimBomb(const Vector3& i_Target, float i_Precision) {
    impact = {};
    float minRadius = 0;
    float maxRadius = 0;
    float damage = 0;
    if (!AircraftAIUtils::HasAvailableBombs(m_Armaments.get(), selection)) return;
    impact.bKnown = AircraftAIUtils::ComputeBombImpactPoint(m_Armaments.get(), selection, impact.point, minRadius,
                                                            maxRadius, damage);
    impact.radius = Lerp(minRadius, maxRadius, i_Precision);
    const Vector3 seen = i_Target + AircraftAIUtils::ComputeForwardOnGround(&m_Armaments->transform()) * m_Late;
    impact.bHits = impact.bKnown && AircraftAIUtils::IsWithinOnGround(impact.point, seen, impact.radius);
}
void Bombing::OnArmamentLaunched(Armament& i_Armament) {
    if (auto* bomb = dynamic_cast<ArmamentBomb*>(&i_Armament); bomb && impact.bHits)
        m_PredictedDamage += bomb->ComputeBombDamage() * bombContribution;
    else if (auto* rocket = dynamic_cast<ArmamentRocket*>(&i_Armament))
        m_PredictedDamage += rocket->ComputeRocketDamage() * rocketContribution;
}

} // namespace game
