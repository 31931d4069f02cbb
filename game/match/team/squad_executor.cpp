/*
 * Turns a squad's mission into moves, attacks, assaults or a position to defend. Execute picks the
 * way from the mission's type and target, and the methods behind it write the orders straight into
 * the bots. What has to last until the next step lies in the members' place and time, or in the
 * order that a bot already has; m_Units and m_FreeBots are filled anew and just keep their room.
 */
#include "game/match/team/squad_executor.h"

#include "engine/random/random.h"
#include "framework/core/math_library.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/places/unit.h"
#include "game/match/team/bot_ai.h"
#include "game/match/team/mission_ai.h"
#include "game/match/team/reuse.h"
#include "game/match/team/team_ai_utility.h"
#include "game/titledata/match/ai_settings.h"
#include "game/titledata/match/match_rules.h"

namespace game {

// The squad must have a mission by now, and one of the type DefendControlPoint needs a control
// point as its target. That type is tested before the objective, so defending bots get no assault
// orders here.
void SquadAiExecutor::Execute(SquadAi& io_Squad, float i_DeltaTime) {
    const MissionAi& mission = *io_Squad.mission();
    const MissionTarget& target = mission.target;
    if (mission.missionType == MissionType::Flee) Flee(io_Squad);
    if (target.aircraft) DestroyAircraft(io_Squad, *target.aircraft, i_DeltaTime);
    if (mission.missionType == MissionType::DefendControlPoint)
        Defend(io_Squad, *target.controlPoint);
    else if (target.objective())
        DestroyUnits(io_Squad, *target.objective());
}

// --- an aircraft ---

// One second's flight towards where the enemy will be, and to one side.
static Vector3 ComputeSeparatingTarget(const Aircraft& i_Source, const Aircraft& i_Enemy,
                                       const AISettings::DestroyAircraftExecutor& i_Settings) {
    auto velocityOf = [](const Aircraft& i_Aircraft) {
        return i_Aircraft.aircraftPhysics() ? i_Aircraft.aircraftPhysics()->aircraftState().kinematics.velocity
                                            : Vector3();
    };
    const Vector3& from = i_Source.transform().position();
    const Vector3 enemy = i_Enemy.transform().position() + velocityOf(i_Enemy) * i_Settings.separationTime;
    const Vector3 way = AircraftAIUtils::ComputeDirectionOnGround(from, enemy);
    const float aside = Random::Shared().Range(-i_Settings.separationTargetOffset, i_Settings.separationTargetOffset);
    // (-z, x) is the direction turned by a right angle. Heading along (0, 0, 1) at a speed of 150,
    // with aside at 40, the point lies 150 ahead in z and 40 towards negative x.
    return from + way * velocityOf(i_Source).magnitude() + Vector3(-way.z, 0, way.x) * aside;
}
void SquadAiExecutor::DestroyAircraft(SquadAi& io_Squad, Aircraft& i_Target, float i_DeltaTime) {
    const auto& settings = GamePlayFab::Get<PTD_AISettings>()->destroyAircraftExecutor;
    const Aircraft* strongest = nullptr; // it leads, and never breaks away
    // Starts below zero, so that an aircraft without guns can lead too; of equals the first one
    // stays. If any member has an aircraft there is thus a strongest one, and the second loop
    // relies on that.
    float best = -1;
    for (const SquadAi::Member& member : io_Squad.members()) {
        const float dps = TeamAiUtility::ComputeAircraftDps(member.bot->aircraft());
        if (!member.bot->aircraft() || dps <= best) continue;
        best = dps;
        strongest = member.bot->aircraft();
    }
    for (SquadAi::Member& member : io_Squad.members()) {
        const Aircraft* aircraft = member.bot->aircraft();
        auto isWithin = [&](const Vector3& i_Point, float i_Distance) {
            return Distance(aircraft->transform().position(), i_Point) < i_Distance;
        };
        // The time means two things: with a place, how long the bot has been flying there; without
        // one, how long it has been within groupRadius of the leader. When either state ends, it
        // returns to 0. With groupDetectionTime 2, separationTime 3 and steps of 0.5, a crowded
        // bot gets its place in the fifth step (2.5 > 2), flies on for six more (3.0 <= 3) and
        // then attacks again, unless it arrives earlier.
        const bool bGoesOn = aircraft && aircraft != strongest &&
                             (member.place ? member.time + i_DeltaTime <= settings.separationTime &&
                                                 !isWithin(*member.place, settings.separationTargetReachThreshold)
                                           : isWithin(strongest->transform().position(), settings.groupRadius));
        member.time = bGoesOn ? member.time + i_DeltaTime : 0;
        if (!bGoesOn) member.place.reset();
        // Without an aircraft the time is 0 here, so a detection time that is not negative keeps
        // such a member out.
        if (!member.place && member.time > settings.groupDetectionTime) {
            member.place = ComputeSeparatingTarget(*aircraft, i_Target, settings);
            member.time = 0;
        }
        if (member.place) {
            member.bot->SetMoveTarget(*member.place);
            member.bot->SetSelectedAction(AircraftAction::Move);
        } else {
            member.bot->SetAttackTarget(&i_Target.transform());
            member.bot->SetSelectedAction(AircraftAction::Attack);
        }
    }
}

// --- a place ---

// The weakest bombers take the weakest units. Who has one keeps it until it is destroyed.
void SquadAiExecutor::DestroyUnits(SquadAi& io_Squad, const GroupObjective& i_Objective) {
    m_Units.clear();
    m_FreeBots.clear();
    if (const UnitGroup* group = i_Objective.referenceUnitGroup())
        group->ForAll([&](Unit& i_Unit) {
            if (AircraftAIUtils::IsAlive(i_Unit.entityHealth())) m_Units.push_back(&i_Unit);
        });
    // Compares addresses without reading the old target. A bot whose unit is no longer alive
    // becomes free in this way, as does one that is not in an assault.
    auto isOneOfThem = [&](const Transform* i_Target) {
        return std::ranges::any_of(m_Units, [&](const Unit* i_Unit) { return &i_Unit->transform() == i_Target; });
    };
    for (const SquadAi::Member& member : io_Squad.members())
        if (!member.bot->IsDoing(AircraftAction::Assault) || !isOneOfThem(member.bot->GetAssaultTarget()))
            m_FreeBots.push_back(member.bot);
    if (m_FreeBots.empty()) return;
    SortInPlace(m_Units, [](const Unit* a, const Unit* b) {
        return a->entityHealth()->currentHealth() < b->entityHealth()->currentHealth();
    });
    SortInPlace(m_FreeBots, [](const BotAi* a, const BotAi* b) {
        return TeamAiUtility::ComputeAircraftTotalBombDamage(a->aircraft()) <
               TeamAiUtility::ComputeAircraftTotalBombDamage(b->aircraft());
    });
    // With more bots than units the list starts over: five bots on three units take 0, 1, 2, 0, 1.
    // Units that other bots have kept are dealt out as well. When no unit is alive, action and
    // target are taken away.
    for (size_t i = 0; i < m_FreeBots.size(); ++i) {
        m_FreeBots[i]->SetSelectedAction(m_Units.empty() ? AircraftAction::None : AircraftAction::Assault);
        m_FreeBots[i]->SetAssaultTarget(m_Units.empty() ? nullptr : &m_Units[i % m_Units.size()]->transform());
    }
}
void SquadAiExecutor::Defend(SquadAi& io_Squad, const ControlPoint& i_Point) {
    // When the point belongs to nobody or to another team, the bots lose their action instead of
    // staying with it.
    const bool bHeld = i_Point.referenceTeam() == m_Match.referenceTeam;
    for (const SquadAi::Member& member : io_Squad.members()) {
        member.bot->SetSelectedAction(bHeld ? AircraftAction::Defend : AircraftAction::None);
        member.bot->SetDefendTarget(bHeld ? i_Point.transform().position() : Vector3());
    }
}

// --- away from all of them, to the border of the battle and along it ---

static float ComputeWorldRadius() {
    const float radius = GamePlayFab::Get<PTD_GameplaySettings>()->maxDistanceFromCombatXZ;
    return radius < std::numeric_limits<float>::max() ? 0.9f * radius : 8000; // there is no limit yet
}
// Averages over the opponents that have an aircraft now. Without one the result is the world's
// origin, and fleeing then leads away from there.
Vector3 SquadAiExecutor::ComputeOpponentCentre() const {
    Vector3 sum;
    int count = 0;
    for (const auto& player : m_Match.opponentPlayers) {
        if (!player.aircraft) continue;
        sum += player.aircraft->transform().position();
        ++count;
    }
    return count > 0 ? sum / float(count) : Vector3();
}
Vector3 SquadAiExecutor::ComputeFleeTarget(const Aircraft& i_Aircraft) const {
    const Vector3 center = MapReferences::mapCenterMain();
    const Vector3& position = i_Aircraft.transform().position();
    // Relative to the map's centre, because the sphere below has its centre at zero; the centre is
    // added again at the end. In x and z, with the centre at (1000, 1000), the aircraft at (1000,
    // 4000), opponents at (1000, 2000) and a radius of 9000, the ray runs from (0, 3000) to (0,
    // 9000), which makes the target (1000, 10000).
    const Vector3 from(position.x - center.x, 0, position.z - center.z);
    const Vector3 way = AircraftAIUtils::ComputeDirectionOnGround(ComputeOpponentCentre(), position);
    Vector3 border;
    if (!ZoMath::IntersectRaySphere(from, way, {}, ComputeWorldRadius(), border)) border = from;
    const float altitude = AircraftAIUtils::ComputeMaxReachableAltitude(&i_Aircraft, Distance(from, border));
    return {center.x + border.x, 0.9f * altitude, center.z + border.z};
}
Vector3 SquadAiExecutor::ComputeNextFleeTarget(const Aircraft& i_Aircraft, const Vector3& i_Current) const {
    using namespace AircraftAIUtils;
    constexpr float c_Reached = 100;
    const Vector3& position = i_Aircraft.transform().position();
    if (ComputeDistanceOnGround(position, i_Current) >= c_Reached) return i_Current;
    const Vector3 center = MapReferences::mapCenterMain();
    // With x before z the angle is 0 towards positive z, which is why computePoint uses the sine
    // for x. From angle 0 and a radius of 9000 the candidates are about (6364, 6364) and (-6364,
    // 6364) from the centre; with opponents at (3000, 0) the left one is farther away and is
    // taken.
    const float angle = std::atan2(i_Current.x - center.x, i_Current.z - center.z);
    auto computePoint = [&](float i_Turn) {
        return center + Vector3(std::sin(angle + i_Turn), 0, std::cos(angle + i_Turn)) * ComputeWorldRadius();
    };
    const Vector3 opponents = ComputeOpponentCentre();
    const Vector3 right = computePoint(c_Pi / 4);
    const Vector3 left = computePoint(-c_Pi / 4);
    Vector3 next = ComputeDistanceOnGround(left, opponents) < ComputeDistanceOnGround(right, opponents) ? right : left;
    next.y = ConvertToHeight(ComputeMaxReachableAltitude(&i_Aircraft, ComputeDistanceOnGround(position, next)));
    return next;
}
// The stored place tells the first step, which heads for the border, from later ones, which go on
// along it.
void SquadAiExecutor::Flee(SquadAi& io_Squad) {
    for (SquadAi::Member& member : io_Squad.members()) {
        const Aircraft* aircraft = member.bot->aircraft();
        if (!aircraft) continue;
        member.place = member.place ? ComputeNextFleeTarget(*aircraft, *member.place) : ComputeFleeTarget(*aircraft);
        member.bot->SetMoveTarget(*member.place);
        member.bot->SetSelectedAction(AircraftAction::Move);
    }
}

} // namespace game
