/*
 * Keeps the account of one attack pass: Plan sets the damage the target needs, and launches
 * reported by the armaments add to the damage on its way. Begin has to come first, then Plan for a
 * pass, then AimBomb before a drop, because a bomb is counted only if the latest impact was a hit.
 * SteerMark reads that same impact to shift the course.
 */
#include "game/match/ai/tasks/bombing.h"

#include "engine/random/random.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"

namespace game {

void Bombing::Begin(Armaments* i_Armaments) {
    // Drops the former subscription first, so that a second Begin does not hear of launches twice.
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
    constexpr float c_Worst = 100; // m
    // Squared below, so the error shrinks fast with skill: at 0.5 it is at most 100 * 0.25 = 25 m
    // either way.
    const float clumsiness = i_Pilot ? 1 - i_Pilot->aiSkill() : 0;
    m_Late = c_Worst * clumsiness * clumsiness * Random::Shared().Range(-1.f, 1.f);
    // If the target has no health component these stay 0, and HasLaunchedEnough holds at once.
    m_TargetHealth = m_PredictedDamage = m_Distance = 0;
    const auto* health = i_Target ? i_Target->GetComponent<EntityHealth>() : nullptr;
    if (!health) return;
    const UnitGroup* group = UnitManager::GetUnitGroupByUnitMain(i_Target->GetComponent<Unit>());
    const ControlPoint* point = ControlPointManager::GetControlPointByUnitGroupMain(group);
    float share = point && !point->referenceTeam() ? 0.5f : 1; // a neutral point is taken with half of it
    // With 1000 health, a neutral point and a tolerance of 0.1 this asks for 0.5 * 1000 * 1.1 =
    // 550.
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
    constexpr float c_Near = 0.3f; // of the hit: nobody does better
    impact.radius = Lerp(minRadius, maxRadius, i_Precision);
    // It falls where it comes nearest to the place that he takes for the right one.
    const Vector3 seen = i_Target + AircraftAIUtils::ComputeForwardOnGround(&m_Armaments->transform()) * m_Late;
    const float distance = AircraftAIUtils::ComputeDistanceOnGround(impact.point, seen);
    // The exchange stores the new distance and hands back the former one, so this turns true when
    // the mark moves away again.
    const bool bWasNearer = distance > std::exchange(m_Distance, distance);
    // With a radius of 50 m anything below 15 m counts at once; farther off it waits until the
    // nearest point has been passed.
    impact.bHits = impact.bKnown &&
                   (distance < c_Near * impact.radius || (bWasNearer && distance < std::max(maxRadius, minRadius)));
}
Vector3 Bombing::SteerMark(const Vector3& i_Target, const AircraftAI* i_Pilot) const {
    constexpr float c_Turned = 400; // m beside it: he still turns towards it
    constexpr float c_Haste = 4;    // how much farther than that he steers to the other side
    if (!impact.bKnown || !i_Pilot) return i_Target;
    const Vector3 heading = AircraftAIUtils::ComputeForwardOnGround(&m_Armaments->transform());
    Vector3 beside = impact.point - i_Target;
    beside.y = 0;
    // Takes out the part along the heading, since only the sideways error can be steered away.
    beside = beside - heading * Dot(beside, heading);
    // A mark 50 m to the right at skill 0.5 gives a point 100 m to the left of the target.
    return beside.magnitude() > c_Turned ? i_Target : i_Target - beside * (c_Haste * i_Pilot->aiSkill());
}
void Bombing::OnArmamentLaunched(Armament& i_Armament) {
    if (auto* bomb = dynamic_cast<ArmamentBomb*>(&i_Armament); bomb && impact.bHits)
        m_PredictedDamage += bomb->ComputeBombDamage() * bombContribution;
    else if (auto* rocket = dynamic_cast<ArmamentRocket*>(&i_Armament))
        m_PredictedDamage += rocket->ComputeRocketDamage() * rocketContribution;
}

} // namespace game
