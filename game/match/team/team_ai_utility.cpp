/*
 * Measures the strength of aircraft and the health of targets for the planning of a team. Where
 * the aircraft, the objective or the part of it that counts is missing, the answer is 0 or null,
 * so callers need not ask first. The bomb measures share ForBombs, and ComputeDamage weighs the
 * best bomb against the guns.
 */
#include "game/match/team/team_ai_utility.h"

#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/group_objective.h"
#include "game/match/combat/places/unit.h"

namespace game::TeamAiUtility {

// Passes over empty slots and whatever is no bomb. The static_cast rests on the type test: an
// armament of the type Bomb must be an ArmamentBomb.
template <class F>
static void ForBombs(const Aircraft* i_Aircraft, F i_Call) {
    const Armaments* armaments = i_Aircraft ? i_Aircraft->armamentsComponent() : nullptr;
    for (int i = 0; armaments && i < armaments->armamentCount(); ++i) {
        const Armament* armament = armaments->GetArmament(i);
        if (armament && armament->armamentType() == ArmamentType::Bomb)
            i_Call(static_cast<const ArmamentBomb&>(*armament));
    }
}

float ComputeAircraftDps(const Aircraft* i_Aircraft) {
    const Guns* guns = i_Aircraft ? i_Aircraft->gunsComponent() : nullptr;
    return guns ? guns->ComputeMachineGunsDps() : 0;
}
float ComputeAircraftGroundDamage(const Aircraft* i_Aircraft) {
    float best = 0;
    ForBombs(i_Aircraft, [&](const ArmamentBomb& i_Bomb) { best = std::max(best, i_Bomb.ComputeBombDamage()); });
    return best;
}
// Counts the bombs of a kind, where the function above takes the best one: 3 of 100 and 1 of 500
// give 800 here and 500 there.
float ComputeAircraftTotalBombDamage(const Aircraft* i_Aircraft) {
    float total = 0;
    ForBombs(i_Aircraft,
             [&](const ArmamentBomb& i_Bomb) { total += i_Bomb.ComputeBombDamage() * float(i_Bomb.armamentCount()); });
    return total;
}
// A bomb of 500 against guns with 60 a second over 10 seconds gives 600.
float ComputeDamage(const Aircraft* i_Aircraft, float i_DpsTime) {
    return std::max(ComputeAircraftGroundDamage(i_Aircraft), ComputeAircraftDps(i_Aircraft) * i_DpsTime);
}

float GetCurrentHealth(const Aircraft* i_Aircraft) {
    const EntityHealth* health = i_Aircraft ? i_Aircraft->entityHealthComponent() : nullptr;
    return health ? health->currentHealth() : 0;
}
float GetCurrentHealth(const GroupObjective* i_Objective) {
    float total = 0;
    float current = 0;
    if (i_Objective) i_Objective->ComputeTotalAndCurrentHealth(total, current);
    return current;
}
const Unit* GetStrongerUnit(const GroupObjective* i_Objective) {
    const UnitGroup* group = i_Objective ? i_Objective->referenceUnitGroup() : nullptr;
    const Unit* strongest = nullptr;
    // Starting at 0 drops units without health left; of equal ones the first stays.
    float best = 0;
    for (int i = 0; group && i < group->unitCount(); ++i) {
        const Unit* unit = group->GetUnit(i);
        const float health = unit && unit->entityHealth() ? unit->entityHealth()->currentHealth() : 0;
        if (health <= best) continue;
        best = health;
        strongest = unit;
    }
    return strongest;
}
// A unit that was found has health above 0, which means that its entityHealth is there.
float GetStrongerUnitCurrentHealth(const GroupObjective* i_Objective) {
    const Unit* unit = GetStrongerUnit(i_Objective);
    return unit ? unit->entityHealth()->currentHealth() : 0;
}

} // namespace game::TeamAiUtility
