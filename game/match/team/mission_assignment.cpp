/*
 * Turns wishes for missions into missions with targets. Want piles up one entry of rules per
 * mission and type; Assign then sorts the possible targets of each kind, gives the n-th wish of a
 * type the n-th target of its list, and forgets the wishes. The sorted lists are members that are
 * refilled each time. The rules are kept as pointers and passed on to the missions, so they have
 * to outlive both.
 */
#include "game/match/team/mission_assignment.h"

#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/rules/player_instance.h"
#include "game/match/team/team_ai_utility.h"
#include "game/titledata/match/ai_settings.h"

namespace game {

// A count of 3 adds the same rules three times, once for each mission; a negative count adds
// nothing.
void MissionAssignment::Want(MissionType i_Type, const MissionRules& i_Rules, int i_Count) {
    std::vector<const MissionRules*>& wanted = m_Wanted[size_t(i_Type)];
    wanted.insert(wanted.end(), size_t(std::max(i_Count, 0)), &i_Rules);
}

void MissionAssignment::SortOpponentsForBestDamage(const StrategyTreeRuntimeInput& i_Input, float i_DpsTime) {
    m_Opponents.clear();
    float least = std::numeric_limits<float>::max();
    float most = 0;
    int humans = 0;
    for (const auto& player : i_Input.opponentPlayers) {
        // People without an aircraft count too, so the weight below does not jump whenever one of
        // them is shot down.
        humans += !player.instance->competitor().bIsAI;
        if (!player.aircraft) continue;
        const float damage = TeamAiUtility::ComputeDamage(player.aircraft, i_DpsTime);
        m_Opponents.emplace_back(damage, player.aircraft);
        least = std::min(least, damage);
        most = std::max(most, damage);
    }
    const int others = int(i_Input.opponentPlayers.size()) - 1;
    // From 1 for a single person down to 0 when all are people: 2 among 5 opponents give 1 - 1/4 =
    // 0.75. A lone opponent gets 0, as there is nobody to put him before or behind.
    const float weight = humans > 0 && others > 0 ? 1 - float(humans - 1) / float(others) : 0;
    // Players without an aircraft have no entry in m_Opponents, so next counts the entries on its
    // own. This works only while they are still in the order of the players, hence before the
    // sorting.
    for (size_t i = 0, next = 0; i < i_Input.opponentPlayers.size() && weight > 0; ++i) {
        const auto& player = i_Input.opponentPlayers[i];
        if (!player.aircraft) continue;
        float& damage = m_Opponents[next++].first;
        if (player.instance->competitor().bIsAI) continue;
        const float share = Clamp(weight * player.instance->competitor().aiAggressivity, -1, 1);
        // A share of 1 puts the person just above the strongest, -1 just below the weakest. With a
        // damage of 100, a highest of 200 and a share of 0.75, he gets 100 + 0.75 * (210 - 100) =
        // 182.5. From here on the number is a rank and no longer a real damage.
        damage = Lerp(damage, share < 0 ? least * 0.95f : most * 1.05f, std::abs(share));
    }
    SortInPlace(m_Opponents, [](const auto& a, const auto& b) { return a.first > b.first; });
}
void MissionAssignment::CollectTargets(const StrategyTreeRuntimeInput& i_Input) {
    auto isNearer = [&](const GroupObjective* a, const GroupObjective* b) {
        auto distance = [&](const GroupObjective* i_Place) {
            return AircraftAIUtils::ComputeDistanceOnGround(i_Input.teamSpawnPosition, i_Place->transform().position());
        };
        return distance(a) < distance(b);
    };
    // Otherwise the old list stays as it is, which does no harm here: AssignOne leaves before it
    // reads targets of a type that nobody wants.
    if (!Wanted(MissionType::DestroyAircraft).empty() || !Wanted(MissionType::Flee).empty())
        SortOpponentsForBestDamage(i_Input, GamePlayFab::Get<PTD_AISettings>()->strategy.opponentAircraftsSortDpsTime);
    m_OwnPoints.clear();
    m_OtherPoints.clear();
    for (ControlPoint* point : i_Input.controlPoints)
        (point->referenceTeam() == i_Input.referenceTeam ? m_OwnPoints : m_OtherPoints).push_back(point);
    SortInPlace(m_OwnPoints, isNearer);
    // Distance decides only between two neutral points or two that are not; this keeps the order
    // consistent for the sort.
    SortInPlace(m_OtherPoints, [&](const ControlPoint* a, const ControlPoint* b) { // the neutral ones first
        const bool bNeutral = !a->referenceTeam();
        return bNeutral == !b->referenceTeam() ? isNearer(a, b) : bNeutral;
    });
    m_GroundTargets.clear();
    for (GroundTarget* target : i_Input.opponentGroundTargets)
        if (target->bIsAlive()) m_GroundTargets.push_back(target);
    SortInPlace(m_GroundTargets, isNearer);
}

bool MissionAssignment::TakeTarget(MissionType i_Type, size_t i_Index, MissionTarget& o_Target) const {
    auto take = [&](const auto& i_Targets, auto& o_Place) {
        if (i_Index < i_Targets.size()) o_Place = i_Targets[i_Index];
        return i_Index < i_Targets.size();
    };
    switch (i_Type) {
        case MissionType::DestroyAircraft:
            if (i_Index < m_Opponents.size()) o_Target.aircraft = m_Opponents[i_Index].second;
            return i_Index < m_Opponents.size();
        case MissionType::ConquerControlPoint:
            return take(m_OtherPoints, o_Target.controlPoint);
        case MissionType::DefendControlPoint:
            return take(m_OwnPoints, o_Target.controlPoint);
        case MissionType::DestroyGroundTarget:
            return take(m_GroundTargets, o_Target.groundTarget);
        case MissionType::Flee:
            // Fleeing is from everybody, so the index plays no part and each such mission gets the
            // whole list in its sorted order.
            for (const auto& [damage, aircraft] : m_Opponents) o_Target.enemies.push_back(aircraft);
            return !m_Opponents.empty();
        default:
            return false;
    }
}
void MissionAssignment::AssignOne(MissionType i_Type, size_t i_Index, MissionList& io_Output) {
    if (i_Index >= Wanted(i_Type).size()) return;
    std::unique_ptr<MissionAi> mission = m_Spares.New();
    mission->missionType = i_Type;
    mission->rules = Wanted(i_Type)[i_Index];
    // With 3 wishes and 2 targets, the third mission goes straight back to the spares.
    if (TakeTarget(i_Type, i_Index, mission->target))
        io_Output.push_back(std::move(mission));
    else
        m_Spares.Recycle(std::move(mission));
}
void MissionAssignment::Assign(const StrategyTreeRuntimeInput& i_Input, bool i_bMixed, MissionList& io_Output) {
    constexpr MissionType c_Attacks[] = {MissionType::ConquerControlPoint, MissionType::DestroyGroundTarget,
                                         MissionType::DestroyAircraft};
    CollectTargets(i_Input);
    size_t most = 0;
    // The longest list sets the length of all loops below; AssignOne skips the types that have
    // fewer wishes.
    for (const auto& wanted : m_Wanted) most = std::max(most, wanted.size());
    // With two points and two aircraft wanted, mixed gives point, aircraft, point, aircraft;
    // otherwise both points come before both aircraft.
    if (i_bMixed)
        for (size_t i = 0; i < most; ++i)
            for (MissionType type : c_Attacks) AssignOne(type, i, io_Output);
    else
        for (MissionType type : c_Attacks)
            for (size_t i = 0; i < most; ++i) AssignOne(type, i, io_Output);
    // Defence and flight come after all attacks, mixed or not.
    for (MissionType type : {MissionType::DefendControlPoint, MissionType::Flee})
        for (size_t i = 0; i < most; ++i) AssignOne(type, i, io_Output);
    // Without this, the wishes of this step would be added to those of the next.
    for (auto& wanted : m_Wanted) wanted.clear();
}

} // namespace game
