/*
 * Turns the rules named in a plan into functions, and asks them about aircraft and squads. The
 * tables tie each class name to its function and to the keys it reads; the constructor looks the
 * names up once, so that later questions only run through lists of function pointers. Every
 * function gives a float: the rank compares the values, while acceptance, fulfilment and exit take
 * anything above 0 as yes. The functions keep no state and work only from the rule's numbers, the
 * target and the aircraft or squad they are given.
 */
#include "game/match/team/mission_rules.h"

#include "engine/text/log.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/ground_attack_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/team/bot_ai.h"
#include "game/match/team/mission_ai.h"
#include "game/match/team/squad_ai.h"
#include "game/match/team/team_ai_utility.h"

#include <span>

namespace game {

using namespace TeamAiUtility;

namespace {

// Args are what a rule looks at besides its numbers, which keeps rules for aircraft and for squads
// apart by type. The function is a plain pointer, so lambdas in the tables cannot capture
// anything.
template <class... Args>
struct RuleKind {
    const char* className;
    const char* numbers;                           // its other keys, between spaces
    float (*function)(const RuleData& r, Args...); // a rank, or 1 for yes and 0 for no
};
using AircraftRuleKind = RuleKind<const MissionTarget&, const Aircraft&>;
using SquadRuleKind = RuleKind<const MissionTarget&, const SquadAi&>;
using Target = MissionTarget;

constexpr const char* c_Damage = "dpsTime threshold";
constexpr const char* c_GroundWay = "fighterMaxAltitudeFactor bomberMaxAltitudeFactor maxSpeedFactor";
constexpr const char* c_GroundWayWithin =
    "thresholdTime fighterMaxAltitudeFactor bomberMaxAltitudeFactor maxSpeedFactor";

// --- of a single aircraft ---

float Always(const RuleData&, const Target&, const Aircraft&) {
    return 1;
}
// As a rank it makes all aircraft equal, as an acceptance it lets nobody in, and as an exit
// condition it sends nobody away.
float Never(const RuleData&, const Target&, const Aircraft&) {
    return 0;
}
float IsFighter(const RuleData&, const Target&, const Aircraft& i_Aircraft) {
    return AircraftAIUtils::IsFighter(&i_Aircraft);
}
float IsBomber(const RuleData&, const Target&, const Aircraft& i_Aircraft) {
    return AircraftAIUtils::IsBomber(&i_Aircraft);
}
// An aircraft as target goes first, and the altitude factors do not matter then. For places, the
// transform is passed on untested, so both callers make sure beforehand that there is one.
float TimeToEngage(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    if (i_Target.aircraft)
        return AircraftAIUtils::ComputeTimeToEngageAircraft(&i_Aircraft, i_Target.aircraft.get(), r.maxSpeedFactor);
    const float altitude =
        AircraftAIUtils::IsBomber(&i_Aircraft) ? r.bomberMaxAltitudeFactor : r.fighterMaxAltitudeFactor;
    return AircraftAIUtils::ComputeTimeToEngageGroundTarget(&i_Aircraft, i_Target.transform(), altitude,
                                                            r.maxSpeedFactor);
}
// Negated because the highest rank wins: 10 s become -10 and beat 25 s, which become -25. When the
// target is gone, all get the same 0.
float IsThereFirst(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    return i_Target.transform() ? -TimeToEngage(r, i_Target, i_Aircraft) : 0;
}
float IsThereInTime(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    return i_Target.transform() && TimeToEngage(r, i_Target, i_Aircraft) < r.thresholdTime;
}

// A neutral point falls when half of it is destroyed.
float HealthToTake(const Target& i_Target, float i_Health) {
    // A neutral point with 1000 health counts as 500; points that belong to a team and ground
    // targets count in full.
    return i_Target.controlPoint && !i_Target.controlPoint->referenceTeam() ? i_Health / 2 : i_Health;
}
// The damage as a share of the health has to exceed the threshold: 50 dps over 10 s against 1000
// health is 0.5, which passes 0.4 but not 0.5. Without health the share is 0, which also avoids
// the division; IsEnough, for squads, says yes in that case.
float IsStrongEnough(const RuleData& r, float i_Damage, float i_Health) {
    return (i_Health > c_Tiny ? i_Damage / i_Health : 0) > r.threshold;
}
float HasDps(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    return IsStrongEnough(r, ComputeAircraftDps(&i_Aircraft) * r.dpsTime, GetCurrentHealth(i_Target.aircraft.get()));
}
// Measured against the health from GetStrongerUnitCurrentHealth, whereas CanTake measures a squad
// against GetCurrentHealth.
float HasGroundDamage(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    return IsStrongEnough(r, ComputeDamage(&i_Aircraft, r.dpsTime),
                          HealthToTake(i_Target, GetStrongerUnitCurrentHealth(i_Target.objective())));
}
// Will its bombs be ready when it arrives?
float HasBombsInTime(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    const AircraftSimulationParams* params = i_Aircraft.aircraftSimulationParams();
    const float speed = params ? AircraftPhysicsUtils::EstimateMaxSpeed(*params) * r.speedFactor : 0;
    // The test for speed also covers an aircraft without parameters and protects the division
    // below.
    if (!i_Target.transform() || speed < c_Tiny) return false;
    const float time =
        AircraftAIUtils::ComputeDistanceOnGround(i_Aircraft.transform().position(), i_Target.transform()->position()) /
        speed;
    const Armaments* armaments = i_Aircraft.armamentsComponent();
    bool bHasBombs = false;
    for (int i = 0; armaments && i < armaments->armamentCount(); ++i) {
        const Armament* bomb = armaments->GetArmament(i);
        if (!bomb || bomb->armamentType() != ArmamentType::Bomb) continue;
        bHasBombs = true;
        // One bomb in time is enough: a distance of 3000 at a speed of 100 takes 30, so a timer of
        // 20 passes and one of 40 does not. A negative timer counts as ready.
        if (std::max(bomb->magazineRechargeTimer(), 0.f) < time) return true;
    }
    // An aircraft that carries no bombs at all is let through; the rule only holds back those
    // whose bombs would come too late.
    return !bHasBombs;
}
// The cosine of the angle between the nose and the way to the target: 1 straight ahead, 0 abeam,
// -1 straight behind. It needs a transform, which both callers test first.
float ShareAhead(const Target& i_Target, const Aircraft& i_Aircraft) {
    const Vector3 way = i_Target.transform()->position() - i_Aircraft.transform().position();
    return Dot(way.normalized(), i_Aircraft.transform().forward());
}
float IsAhead(const RuleData&, const Target& i_Target, const Aircraft& i_Aircraft) {
    return i_Target.transform() && ShareAhead(i_Target, i_Aircraft) > c_Tiny;
}
// A target exactly abeam counts as behind. One that is gone is neither ahead nor behind, so this
// rule does not make a bot leave for it.
float IsBehind(const RuleData&, const Target& i_Target, const Aircraft& i_Aircraft) {
    return i_Target.transform() && ShareAhead(i_Target, i_Aircraft) < c_Tiny;
}
// By the bombs that are falling already.
float WillFall(const RuleData&, const Target& i_Target, const Aircraft& i_Aircraft) {
    return AircraftAIUtils::WillControlPointBeConqueredBy(&i_Aircraft, i_Target.controlPoint.get()) ||
           AircraftAIUtils::WillGroundTargetBeDestroyedBy(&i_Aircraft, i_Target.groundTarget.get());
}
// More than the opposite of WillFall: without a place the answer is no, as there is nothing that
// could stand.
float WillStand(const RuleData& r, const Target& i_Target, const Aircraft& i_Aircraft) {
    return i_Target.objective() && !WillFall(r, i_Target, i_Aircraft);
}

// Four families share this table because their functions look at the same things. Add tells them
// apart by the end of the class name, so a new line needs a name with the right ending, and one
// that is not in the table yet, since the first match is taken. The keys listed have to be those
// that the function reads.
constexpr AircraftRuleKind c_AircraftRules[] = {
    // Who is best at it: the highest.
    {"NullPriorityCriteria", "", Never},
    {"MaxDpsPriorityCriteria", "",
     [](const RuleData&, const Target&, const Aircraft& i_Aircraft) { return ComputeAircraftDps(&i_Aircraft); }},
    {"MaxGroundDamagePriorityCriteria", "dpsTime",
     [](const RuleData& r, const Target&, const Aircraft& i_Aircraft) {
         return ComputeDamage(&i_Aircraft, r.dpsTime);
     }},
    {"TimeToEngageControlPointPriorityCriteria", c_GroundWay, IsThereFirst},
    {"TimeToEngageGroundTargetPriorityCriteria", c_GroundWay, IsThereFirst},
    {"TimeToEngageAircraftPriorityCriteria", "maxSpeedFactor", IsThereFirst},

    // May it join?
    {"NullAcceptance", "", Always},
    {"DpsThresholdAcceptance", c_Damage, HasDps},
    {"GroundDamageThresholdAcceptance", c_Damage, HasGroundDamage},
    {"FighterAcceptance", "", IsFighter},
    {"BomberAcceptance", "", IsBomber},
    {"GroundDamageRechargeAcceptance", "speedFactor", HasBombsInTime},
    {"RejectEverythingAcceptance", "", Never},
    {"GroundTargetDamageThresholdAcceptance", c_Damage, HasGroundDamage},
    {"FrontArchAcceptance", "", IsAhead},
    {"TimeToEngageControlPointAcceptance", c_GroundWayWithin, IsThereInTime},
    {"TimeToEngageGroundTargetAcceptance", c_GroundWayWithin, IsThereInTime},
    {"TimeToEngageAircraftAcceptance", "thresholdTime maxSpeedFactor", IsThereInTime},
    {"ControlPointWillNotBeConqueredAcceptance", "", WillStand},
    {"GroundTargetWillNotBeDestroyedAcceptance", "", WillStand},

    // How well does it suit one that is free?
    {"NullAffinity", "", Always},
    {"BomberAffinity", "", IsBomber},
    {"FighterAffinity", "", IsFighter},
    {"ArmamentsAffinity", "",
     [](const RuleData&, const Target&, const Aircraft& i_Aircraft) {
         // Having any armament is enough; whether it is loaded is not asked.
         const Armaments* armaments = i_Aircraft.armamentsComponent();
         return armaments && armaments->armamentCount() > 0 ? 1.f : 0.f;
     }},

    // Does it have to leave?
    {"NullExitCondition", "", Never},
    {"BackArchExitCondition", "", IsBehind},
    {"ControlPointWillBeConqueredExitCondition", "", WillFall},
    {"GroundTargetWillBeDestroyedExitCondition", "", WillFall},
};

// --- of a squad ---

// Do they take the whole health in that time?
template <class F>
float IsEnough(const RuleData& r, float i_Health, const SquadAi& i_Squad, F i_DamageOf) {
    // When there is no health left to take, any squad is enough, even an empty one; this also
    // keeps the division below from a divisor near zero.
    if (i_Health <= c_Tiny) return true;
    float share = 0;
    // The shares of all bots add up: with 1000 health, 10 s and two bots of 60 dps each, 0.6 + 0.6
    // = 1.2 exceeds a threshold of 1. A bot without an aircraft adds nothing.
    for (int i = 0; i < i_Squad.botCount(); ++i)
        if (const Aircraft* aircraft = i_Squad.GetBotByIndex(i)->aircraft())
            share += i_DamageOf(aircraft, r.dpsTime) / i_Health;
    return share > r.threshold;
}
float CanDestroy(const RuleData& r, const Target& i_Target, const SquadAi& i_Squad) {
    return IsEnough(r, GetCurrentHealth(i_Target.aircraft.get()), i_Squad,
                    [](const Aircraft* i_Aircraft, float i_Time) { return ComputeAircraftDps(i_Aircraft) * i_Time; });
}
// Half the health is enough for a neutral point here too, so that squad and single aircraft are
// measured by the same rule.
float CanTake(const RuleData& r, const Target& i_Target, const SquadAi& i_Squad) {
    return IsEnough(r, HealthToTake(i_Target, GetCurrentHealth(i_Target.objective())), i_Squad, ComputeDamage);
}

// All rules of a mission must agree, so NullFullFillment, which says 0, keeps a squad open
// whatever the others say.
constexpr SquadRuleKind c_FullFillments[] = {
    // are there enough?
    {"NullFullFillment", "", [](const RuleData&, const Target&, const SquadAi&) { return 0.f; }},
    {"DestroyEntityFullFillment", c_Damage, CanDestroy},
    {"GroundDamageFullFillment", c_Damage, CanTake},
    {"NumAircraftsFullFillment", "numAircrafts",
     [](const RuleData& r, const Target&, const SquadAi& i_Squad) {
         // Bots are counted whether or not they have an aircraft at the moment, unlike in the
         // rules that add up damage.
         return i_Squad.botCount() >= r.numAircrafts ? 1.f : 0.f;
     }},
    {"DestroyAircraftFullFillment", "dpsTime threshold numAssignedAircrafts",
     [](const RuleData& r, const Target& i_Target, const SquadAi& i_Squad) {
         // Either is enough, the number or the damage: with numAssignedAircrafts at 3, three bots
         // fill the squad however weak they are, and a single one does if it is strong enough.
         return i_Squad.botCount() >= r.numAssignedAircrafts ? 1.f : CanDestroy(r, i_Target, i_Squad);
     }},
    {"GroundTargetDamageFullFillment", "dpsTime threshold numAssignedAircrafts",
     [](const RuleData& r, const Target& i_Target, const SquadAi& i_Squad) {
         return i_Squad.botCount() >= r.numAssignedAircrafts ? 1.f : CanTake(r, i_Target, i_Squad);
     }},
};

// Comparing with a string_view compares the text and not the pointers. The result points into a
// constant table and so stays valid.
template <class... Args>
const RuleKind<Args...>* Find(std::span<const RuleKind<Args...>> i_Kinds, std::string_view i_ClassName) {
    auto found = std::ranges::find(i_Kinds, i_ClassName, &RuleKind<Args...>::className);
    return found == i_Kinds.end() ? nullptr : &*found;
}
// Find deduces Args from a span, which does not work when it is given the bare array; hence these
// two.
constexpr std::span<const AircraftRuleKind> c_OfAircraft = c_AircraftRules;
constexpr std::span<const SquadRuleKind> c_OfSquads = c_FullFillments;

// The last word of its name says what a rule is for.
template <class Kinds, class Rules>
void Add(const RuleData& i_Data, std::string_view i_Family, const Kinds& i_Kinds, Rules& o_Rules) {
    // An empty name means that the plan sets no such rule, which deserves no warning.
    if (i_Data.className.empty()) return;
    // The ending is tested before the lookup because the types would not notice a mix-up:
    // BomberAcceptance as an affinity would be found and would fit.
    const auto* kind = i_Data.className.ends_with(i_Family) ? Find(i_Kinds, i_Data.className) : nullptr;
    if (kind)
        o_Rules.push_back({i_Data, kind->function});
    else
        Log::Warning("A team's plan has a rule that is no {}: {}", i_Family, i_Data.className);
}
// Order counts: the same rules listed differently are not equal. The functions need no comparison,
// since they were chosen by the class name in the data.
template <class Rules>
bool AreEqual(const Rules& a, const Rules& b) {
    return std::ranges::equal(a, b, [](const auto& x, const auto& y) { return x.data.IsEqualTo(y.data); });
}

} // namespace

// The config has a single entry for priority and affinity, so these lists hold one rule at most.
// Each list keeps a copy of its rule's data.
MissionRules::MissionRules(const OperationConfig& i_Config) {
    Add(i_Config.priorityCriteria, "PriorityCriteria", c_OfAircraft, m_PriorityCriteria);
    Add(i_Config.affinity, "Affinity", c_OfAircraft, m_Affinity);
    for (const RuleData& rule : i_Config.acceptance) Add(rule, "Acceptance", c_OfAircraft, m_Acceptances);
    for (const RuleData& rule : i_Config.fullFillment) Add(rule, "FullFillment", c_OfSquads, m_FullFillments);
    for (const RuleData& rule : i_Config.exitCondition) Add(rule, "ExitCondition", c_OfAircraft, m_ExitConditions);
}
// A class without numbers gives an empty string, an unknown one null, so callers have to tell the
// two apart.
const char* MissionRules::NumbersOf(std::string_view i_ClassName) {
    if (const AircraftRuleKind* kind = Find(c_OfAircraft, i_ClassName)) return kind->numbers;
    const SquadRuleKind* kind = Find(c_OfSquads, i_ClassName);
    return kind ? kind->numbers : nullptr;
}
bool MissionRules::IsEqualTo(const MissionRules& i_Other) const {
    return AreEqual(m_PriorityCriteria, i_Other.m_PriorityCriteria) && AreEqual(m_Affinity, i_Other.m_Affinity) &&
           AreEqual(m_Acceptances, i_Other.m_Acceptances) && AreEqual(m_FullFillments, i_Other.m_FullFillments) &&
           AreEqual(m_ExitConditions, i_Other.m_ExitConditions);
}

// The loop returns in its first round and merely stands for "if there is one". Without a rule all
// aircraft rank alike at 0.
float MissionRules::Rank(const MissionTarget& i_Target, const Aircraft& i_Aircraft) const {
    for (const auto& rule : m_PriorityCriteria) return rule.function(rule.data, i_Target, i_Aircraft);
    return 0;
}
// Without any such rule everybody may join. The first no ends the questions, so cheap rules are
// best listed before costly ones.
bool MissionRules::Accepts(const MissionTarget& i_Target, const Aircraft& i_Aircraft) const {
    return std::ranges::all_of(m_Acceptances,
                               [&](const auto& rule) { return rule.function(rule.data, i_Target, i_Aircraft) > 0; });
}
bool MissionRules::IsFullFilled(const MissionTarget& i_Target, const SquadAi& i_Squad) const {
    // The test for empty is needed because all_of says yes to an empty list, and the squad would
    // then count as full before its first bot.
    return !m_FullFillments.empty() && std::ranges::all_of(m_FullFillments, [&](const auto& rule) {
        return rule.function(rule.data, i_Target, i_Squad) > 0;
    });
}
// The rule is given an empty target, so an affinity can judge only the aircraft itself, as those
// in the table do. Without a rule, every aircraft suits fully.
float MissionRules::EvaluateAffinity(const Aircraft& i_Aircraft) const {
    for (const auto& rule : m_Affinity) return rule.function(rule.data, {}, i_Aircraft);
    return 1;
}
// A single yes is enough, unlike with acceptance; without exit conditions no bot has to leave.
bool MissionRules::MustLeave(const MissionTarget& i_Target, const Aircraft& i_Aircraft) const {
    return std::ranges::any_of(m_ExitConditions,
                               [&](const auto& rule) { return rule.function(rule.data, i_Target, i_Aircraft) > 0; });
}

} // namespace game
