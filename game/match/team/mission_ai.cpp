/*
 * Holds what a mission is and answers whether it still makes sense and whether it is the same as
 * another one. Equality goes from type to target to rules, and compares content, so a mission
 * planned anew can be recognised as an old one. Targets are kept as Refs that may be empty, which
 * is why each is tested before use.
 */
#include "game/match/team/mission_ai.h"

#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"

namespace game {

const GroupObjective* MissionTarget::objective() const {
    if (controlPoint) return controlPoint.get();
    return groundTarget.get();
}
// The aircraft goes before the place, and the place before the enemies. Only the first enemy is
// looked at: if that one is gone, there is no transform, even when others are left.
const Transform* MissionTarget::transform() const {
    if (aircraft) return &aircraft->transform();
    if (const GroupObjective* place = objective()) return &place->transform();
    return !enemies.empty() && enemies[0] ? &enemies[0]->transform() : nullptr;
}
bool MissionTarget::IsEqualTo(const MissionTarget& i_Other) const {
    // An enemy that is gone matches anything, so his loss alone does not make a different mission.
    // As the sizes are compared first, looking in one direction is enough: {A, B} equals {B, A},
    // but neither {A, C} nor {A}.
    auto isAmongOthers = [&](const Ref<Aircraft>& i_Enemy) {
        return !i_Enemy || std::ranges::find(i_Other.enemies, i_Enemy) != i_Other.enemies.end();
    };
    return aircraft == i_Other.aircraft && controlPoint == i_Other.controlPoint &&
           groundTarget == i_Other.groundTarget && enemies.size() == i_Other.enemies.size() &&
           std::ranges::all_of(enemies, isAmongOthers);
}

bool MissionAi::IsMissionValid() const {
    // A ground target can still be there after its destruction, so being alive is asked for as
    // well.
    if (missionType == MissionType::DestroyGroundTarget) return target.groundTarget && target.groundTarget->bIsAlive();
    if (missionType == MissionType::Flee) return !target.enemies.empty();
    return target.aircraft || target.controlPoint;
}
bool MissionAi::IsEqualTo(const MissionAi& i_Other) const {
    // Missions that share their rules are settled by the pointer, without comparing rule by rule.
    return missionType == i_Other.missionType && target.IsEqualTo(i_Other.target) &&
           (rules == i_Other.rules || rules->IsEqualTo(*i_Other.rules));
}
std::string MissionAi::GetDescription() const {
    auto describe = [](const char* i_Verb, const std::string* i_Name) {
        return std::string(i_Verb) + " " + (i_Name ? *i_Name : "???");
    };
    const std::string* place = target.objective() ? &target.objective()->displayName() : nullptr;
    switch (missionType) {
        case MissionType::DestroyAircraft:
            return describe("Destroy", target.aircraft ? &target.aircraft->object().name() : nullptr);
        case MissionType::DestroyGroundTarget:
            return describe("Destroy", place);
        case MissionType::ConquerControlPoint:
            return describe("Conquer", place);
        case MissionType::DefendControlPoint:
            return describe("Defend", place);
        default:
            return NameOf(missionType);
    }
}
std::string MissionAi::Stringify() const {
    return "Mission: " + NameOf(missionType) + " ==> " + GetDescription();
}
void MissionAi::Clear() {
    missionType = MissionType::None;
    rules = nullptr;
    target.aircraft = nullptr;
    target.controlPoint = nullptr;
    target.groundTarget = nullptr;
    target.enemies.clear(); // the room is kept
}

} // namespace game
