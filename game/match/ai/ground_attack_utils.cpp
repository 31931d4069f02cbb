/*
 * Answers a bot's questions about attacks on the ground: which bomb or rocket is ready or does the
 * most damage, where it comes down, which unit to go for, and whether the bombs already falling
 * will do the job. Templates over the kind of armament do the work, and the public functions only
 * choose the bomb or the rocket version. Results go into out parameters, which are set even on
 * failure. The predictions for falling bombs share one list, built at the first question of a
 * physics frame and filtered by side for each question.
 */
#include "game/match/ai/ground_attack_utils.h"

#include "framework/runtime/physics_manager.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/armaments/armaments_network_helper.h"
#include "game/match/combat/armaments/armaments_utility.h"
#include "game/match/combat/armaments/bomb.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"

namespace game::AircraftAIUtils {

namespace {

// --- what hangs below the wings: bombs and rockets alike ---

const ArmamentBomb* As(const Armament* i_Armament, const ArmamentBomb*) {
    // The unnamed second parameter only selects the overload; Find passes a typed null for it. A
    // bomb without its match data counts as no bomb at all, so whoever gets a pointer from here
    // may use tdBombMatch() without a test, as ComputeBombImpactPoint does.
    auto* bomb = dynamic_cast<const ArmamentBomb*>(i_Armament);
    return bomb && bomb->tdBombMatch() ? bomb : nullptr;
}
const ArmamentRocket* As(const Armament* i_Armament, const ArmamentRocket*) {
    auto* rocket = dynamic_cast<const ArmamentRocket*>(i_Armament);
    return rocket && rocket->tdRocketMatch() ? rocket : nullptr;
}
float DamageOfOne(const ArmamentBomb& i_Bomb) {
    return i_Bomb.ComputeBombDamage();
}
float DamageOfOne(const ArmamentRocket& i_Rocket) {
    return i_Rocket.ComputeRocketDamage();
}
template <class Kind>
const Kind* Find(const Armaments* i_Armaments, int i_Index) {
    // Null covers three cases at once: no armaments, another kind at this index, or one without
    // match data. The callers need only one test.
    return i_Armaments ? As(i_Armaments->GetArmament(i_Index), static_cast<const Kind*>(nullptr)) : nullptr;
}

template <class Kind>
bool IsReady(const Armaments* i_Armaments, int i_Index) {
    const Kind* found = Find<Kind>(i_Armaments, i_Index);
    return found && found->magazine() > 0 && !found->bIsMagazineRecharging();
}
template <class Kind>
bool SelectReady(const Armaments* i_Armaments, int& o_Index) {
    // The out parameter is itself the loop counter, so on success it already holds the first ready
    // index. Without armaments the loop does not run and the result is -1.
    for (o_Index = 0; i_Armaments && o_Index < i_Armaments->armamentCount(); ++o_Index)
        if (IsReady<Kind>(i_Armaments, o_Index)) return true;
    o_Index = -1;
    return false;
}
template <class Kind>
bool Damage(const Armaments* i_Armaments, float i_LookAheadTime, int i_Index, float& o_Damage) {
    const Kind* found = Find<Kind>(i_Armaments, i_Index);
    o_Damage = 0;
    if (!found) return false;
    // Counts what can be dropped by then. While the magazine recharges it counts as
    // armamentCount() if the timer runs out before the look-ahead time, else as nothing: with a
    // count of 4 and 6 s left, a look-ahead of 10 s gives 4, and one of 6 s still gives 0.
    int count = !found->bIsMagazineRecharging()                    ? found->magazine()
                : i_LookAheadTime > found->magazineRechargeTimer() ? found->armamentCount()
                                                                   : 0;
    o_Damage = DamageOfOne(*found) * float(count);
    return true;
}
template <class Kind>
bool TotalDamage(const Armaments* i_Armaments, float i_LookAheadTime, float& o_Damage) {
    o_Damage = 0;
    for (int i = 0; i_Armaments && i < i_Armaments->armamentCount(); ++i) {
        float damage = 0;
        // The result can be ignored: for another kind Damage sets its output to 0, which adds
        // nothing to the sum.
        Damage<Kind>(i_Armaments, i_LookAheadTime, i, damage);
        o_Damage += damage;
    }
    return i_Armaments != nullptr;
}
template <class Kind>
bool SelectBest(const Armaments* i_Armaments, float i_LookAheadTime, int& o_Index) {
    o_Index = -1;
    // Starting at 0 with a strict comparison means that an armament without damage is not chosen,
    // and that the first of two equals wins.
    float best = 0;
    for (int i = 0; i_Armaments && i < i_Armaments->armamentCount(); ++i)
        if (float damage = 0; Damage<Kind>(i_Armaments, i_LookAheadTime, i, damage) && damage > best) {
            best = damage;
            o_Index = i;
        }
    // True only says that there were armaments. If none of them can do damage the index is still
    // -1, so callers must test the index too.
    return i_Armaments != nullptr;
}

} // namespace

// Works for an armament of whatever kind, and so asks the list directly instead of going through
// Find.
bool ComputeArmamentImpactPoint(const Armaments* i_Armaments, int i_Index, Vector3& o_Point) {
    const Armament* armament = i_Armaments ? i_Armaments->GetArmament(i_Index) : nullptr;
    o_Point = armament ? armament->ComputeImpactPoint() : Vector3();
    return armament != nullptr;
}
bool SelectAvailableBombs(const Armaments* i_Armaments, int& o_Index) {
    return SelectReady<ArmamentBomb>(i_Armaments, o_Index);
}
bool SelectAvailableRockets(const Armaments* i_Armaments, int& o_Index) {
    return SelectReady<ArmamentRocket>(i_Armaments, o_Index);
}
bool HasAvailableBombs(const Armaments* i_Armaments, int i_Index) {
    return IsReady<ArmamentBomb>(i_Armaments, i_Index);
}
bool HasAvailableRockets(const Armaments* i_Armaments, int i_Index) {
    return IsReady<ArmamentRocket>(i_Armaments, i_Index);
}
bool ComputeBombDamage(const Armaments* i_Armaments, float i_LookAheadTime, int i_Index, float& o_Damage) {
    return Damage<ArmamentBomb>(i_Armaments, i_LookAheadTime, i_Index, o_Damage);
}
bool ComputeRocketDamage(const Armaments* i_Armaments, float i_LookAheadTime, int i_Index, float& o_Damage) {
    return Damage<ArmamentRocket>(i_Armaments, i_LookAheadTime, i_Index, o_Damage);
}
bool ComputeTotalBombDamage(const Armaments* i_Armaments, float i_LookAheadTime, float& o_Damage) {
    return TotalDamage<ArmamentBomb>(i_Armaments, i_LookAheadTime, o_Damage);
}
bool ComputeTotalRocketDamage(const Armaments* i_Armaments, float i_LookAheadTime, float& o_Damage) {
    return TotalDamage<ArmamentRocket>(i_Armaments, i_LookAheadTime, o_Damage);
}
bool SelectBestBomb(const Armaments* i_Armaments, float i_LookAheadTime, int& o_Index) {
    return SelectBest<ArmamentBomb>(i_Armaments, i_LookAheadTime, o_Index);
}
bool SelectBestRocket(const Armaments* i_Armaments, float i_LookAheadTime, int& o_Index) {
    return SelectBest<ArmamentRocket>(i_Armaments, i_LookAheadTime, o_Index);
}
bool ComputeBombImpactPoint(const Armaments* i_Armaments, int i_Index, Vector3& o_Point, float& o_MinRadius,
                            float& o_MaxRadius, float& o_Damage) {
    const auto* bomb = Find<ArmamentBomb>(i_Armaments, i_Index);
    o_Point = {};
    o_MinRadius = o_MaxRadius = o_Damage = 0;
    if (!bomb) return false;
    // ComputeImpactPoint fills in the time of the fall as well. When that is not positive, o_Point
    // has already been written while the radii and the damage are still 0, so a caller must go by
    // the returned bool and not by the point.
    float time = 0;
    o_Point = bomb->ComputeImpactPoint(time);
    if (time <= 0) return false; // it would come down nowhere
    const float radii[] = {bomb->tdBombMatch()->minDamageRadius, bomb->tdBombMatch()->maxDamageRadius};
    // Sorted here, so o_MinRadius is not above o_MaxRadius whichever way round the match data has
    // them.
    o_MinRadius = std::min(radii[0], radii[1]);
    o_MaxRadius = std::max(radii[0], radii[1]);
    o_Damage = bomb->ComputeBombDamage();
    return true;
}

// --- whom to attack ---

template <class F>
static bool FindNearest(const Aircraft* i_Aircraft, float i_MinDistance, float i_MaxDistance, F i_Accepts,
                        Unit*& o_Unit) {
    o_Unit = nullptr;
    if (!i_Aircraft) return false;
    // The best distance starts at the far limit and shrinks with each find, so one comparison
    // serves both the range and the search. Both limits are exclusive: with 500 and 3000, a unit
    // at exactly 500 or exactly 3000 is passed over.
    float best = i_MaxDistance;
    for (int group = 0; group < UnitManager::unitGroupCountMain(); ++group)
        if (const UnitGroup* units = UnitManager::GetUnitGroupByIndexMain(group))
            units->ForAll([&](Unit& i_Unit) {
                const Vector3& position = i_Unit.transform().position();
                float distance = ComputeDistanceOnGround(position, i_Aircraft->transform().position());
                // i_Accepts stands last, so it is asked only about living opponents that are
                // nearer than the best so far.
                if (distance <= i_MinDistance || distance >= best || !IsAlive(&i_Unit.object()) ||
                    !AreOpponents(&i_Unit.object(), &i_Aircraft->object()) || !i_Accepts(position))
                    return;
                best = distance;
                o_Unit = &i_Unit;
            });
    return o_Unit != nullptr;
}
bool FindNearestUnit(const Aircraft* i_Aircraft, float i_MinDistance, float i_MaxDistance,
                     float i_MaxAltitudePercentage, float i_Angle, Unit*& o_Unit) {
    // Captures the aircraft without testing it. That holds because FindNearest returns on a null
    // aircraft before it calls the predicate.
    auto canAssault = [&](const Vector3& i_Position) {
        return CanAssault(i_Aircraft, i_Position, i_MaxAltitudePercentage, i_Angle);
    };
    return FindNearest(i_Aircraft, i_MinDistance, i_MaxDistance, canAssault, o_Unit);
}
bool FindNearestUnit(const Aircraft* i_Aircraft, float i_MinDistance, float i_MaxDistance, Unit*& o_Unit) {
    auto canTurn = [&](const Vector3& i_Position) { return CanTurnTowards(i_Aircraft, i_Position, 0); };
    return FindNearest(i_Aircraft, i_MinDistance, i_MaxDistance, canTurn, o_Unit);
}
bool FindNearestUnitInsideUnitGroup(const Unit* i_Unit, Unit*& o_Nearest) {
    o_Nearest = nullptr;
    const UnitGroup* group = i_Unit ? UnitManager::GetUnitGroupByUnitMain(i_Unit) : nullptr;
    if (!group) return false;
    // There is no range limit here, unlike in FindNearest: the group itself bounds the search. A
    // unit that is alone in its group finds nothing, and the result is false.
    float best = std::numeric_limits<float>::max();
    group->ForAll([&](Unit& i_Other) {
        float distance = Distance(i_Other.transform().position(), i_Unit->transform().position());
        if (&i_Other == i_Unit || distance >= best) return;
        best = distance;
        o_Nearest = &i_Other;
    });
    return o_Nearest != nullptr;
}
bool ComputeGroundAttackPosition(const Aircraft* i_Aircraft, const Unit* i_Unit, Vector3& o_Position) {
    o_Position = {};
    const UnitGroup* group = i_Unit ? UnitManager::GetUnitGroupByUnitMain(i_Unit) : nullptr;
    if (!i_Aircraft || !group) return false;
    const Vector3& from = i_Aircraft->transform().position();
    // The line of attack runs from the aircraft towards the group's own transform, not towards
    // i_Unit, so every member of a group yields the same position.
    Vector3 way = ComputeDirectionOnGround(from, group->transform().position());
    float nearest = std::numeric_limits<float>::max();
    group->ForAll([&](Unit& i_Member) {
        // Projects each member onto that line; one behind the aircraft comes out negative. The
        // comparison is by absolute value but the sign is kept: members at 800, 650 and -900 give
        // 650, while 800 and -300 give -300, a point behind the aircraft.
        float along = Dot(i_Member.transform().position() - from, way);
        if (std::abs(along) < std::abs(nearest)) nearest = along;
    });
    // Starts from the point at height 0 below the aircraft, so the aircraft's altitude does not
    // enter the result. Sideways offsets of the members are dropped too, as the point stays on the
    // line.
    o_Position = Vector3(from.x, 0, from.z) + way * nearest;
    return true;
}

// --- what the bombs in the air will do ---

namespace {

// One predicted hit. The bomb is kept beside its damage so that DamagesOfFriends can ask later
// whose it is.
struct Falling {
    Ref<Bomb> bomb;
    GroupObjective::PredictDamageInput damage;
};

const std::vector<Falling>& DamagesInTheAir() {
    static std::vector<Falling> s_All;
    static int s_Frame = -1;
    // The list holds the bombs of both sides and does not depend on who asks, so one prediction
    // per physics frame serves all bots. Bombs dropped later in the same frame appear only in the
    // next one.
    if (s_Frame == framework::ZoPhysicsManager::physicsFrameMain()) return s_All;
    s_Frame = framework::ZoPhysicsManager::physicsFrameMain();
    s_All.clear();
    for (int i = 0; i < ArmamentsNetworkHelper::bombCountMain(); ++i) {
        Bomb* bomb = ArmamentsNetworkHelper::Bomb_GetByIndexMain(i);
        EntityHealthDamageSource source;
        EntityHealthNetworkHelper::Damages damages;
        if (!bomb || !bomb->PredictDamage(source, damages)) continue;
        // A bomb that hurts three entities makes three entries, each with the same source.
        for (int d = 0; d < damages.damageCount(); ++d)
            s_All.push_back({bomb, {damages.GetEntityHealth(d), source, *damages.GetDamage(d)}});
    }
    return s_All;
}
std::vector<GroupObjective::PredictDamageInput>& DamagesOfFriends(const Aircraft& i_Aircraft) {
    // One buffer is reused for all calls, and the next call overwrites it. The reference is good
    // only for immediate use, as in the two functions below; do not keep it or hold two results
    // side by side.
    static std::vector<GroupObjective::PredictDamageInput> s_Inputs;
    s_Inputs.clear();
    for (const Falling& falling : DamagesInTheAir())
        if (falling.bomb && ArmamentsUtility::IsAlly(falling.bomb.get(), &i_Aircraft))
            s_Inputs.push_back(falling.damage);
    return s_Inputs;
}

} // namespace

bool WillControlPointBeConqueredBy(const Aircraft* i_ReferenceAircraft, const ControlPoint* i_ControlPoint) {
    if (!i_ReferenceAircraft || !i_ControlPoint || !i_ControlPoint->referenceUnitGroup()) return false;
    // The aircraft serves twice: its team is the one that would conquer, and its allies' bombs are
    // the ones that count. A control point without a reference unit group has been answered with
    // false above.
    return i_ControlPoint->WillBeConqueredBy(i_ReferenceAircraft->team(), DamagesOfFriends(*i_ReferenceAircraft));
}
bool WillGroundTargetBeDestroyedBy(const Aircraft* i_ReferenceAircraft, const GroundTarget* i_GroundTarget) {
    if (!i_ReferenceAircraft || !i_GroundTarget || !i_GroundTarget->referenceUnitGroup()) return false;
    // No team is passed here, because the choice of friendly bombs has already settled whose
    // attack is meant.
    return i_GroundTarget->WillBeDestroyedBy(DamagesOfFriends(*i_ReferenceAircraft));
}

} // namespace game::AircraftAIUtils
