/*
 * Answers questions of geometry and performance from transforms, points and an aircraft's
 * simulation parameters, and keeps no state between calls. Small estimators at the top read speed,
 * turn, roll and ceiling. Climb, turn radius and approach distance are built on these, and the
 * altitude pickers and CanAssault are built on those in turn. A change to one estimate therefore
 * shifts many answers at once. The random altitudes and EvaluateChance draw from the shared
 * generator, so repeated calls with the same input may differ.
 */
#include "game/match/ai/aircraft_ai_utils.h"

#include "engine/math/smoothing.h"
#include "engine/physics/physics.h"
#include "engine/random/random.h"
#include "framework/core/vector_libraries.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/teams.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/match_rules.h"

namespace game::AircraftAIUtils {

namespace {

constexpr float c_Cruise = 0.8f;        // of the top speed: what an aircraft keeps up while it climbs and turns
constexpr float c_HighestShare = 0.95f; // of its greatest altitude that it is sent to

// What an aircraft can do, as its present equipment and damage multipliers have it.
const AircraftSimulationParams* ParamsOf(const Aircraft* i_Aircraft) {
    return i_Aircraft ? i_Aircraft->aircraftSimulationParams() : nullptr;
}
// Without an aircraft or its parameters the estimate is 0, which is why the formulas below put a
// small floor under every speed or time they divide by.
template <class F>
float Estimate(const Aircraft* i_Aircraft, F i_Estimate) {
    const AircraftSimulationParams* params = ParamsOf(i_Aircraft);
    return params ? i_Estimate(*params) : 0;
}
float MaxSpeed(const Aircraft* i_Aircraft) {
    return Estimate(i_Aircraft, [](auto& p) { return AircraftPhysicsUtils::EstimateMaxSpeed(p); });
}
float TurnTime(const Aircraft* i_Aircraft) {
    return Estimate(i_Aircraft, [](auto& p) { return AircraftPhysicsUtils::EstimateTurnTime(p); });
}
float RollTime(const Aircraft* i_Aircraft) {
    return Estimate(i_Aircraft, [](auto& p) { return AircraftPhysicsUtils::EstimateRollTime(p); });
}
// The floor of 0.1 holds for an aircraft with parameters; without them the ceiling is 0.
float MaxAltitude(const Aircraft* i_Aircraft) {
    return Estimate(i_Aircraft, [](auto& p) { return std::max(p.aeroAltitude, 0.1f); });
}

Vector3 OnGround(const Vector3& v) {
    return {v.x, 0, v.z};
}
// Dereferences its argument unchecked, so callers test for null first.
const Vector3& PositionOf(const Aircraft* i_Aircraft) {
    return i_Aircraft->transform().position();
}
// The outer minimum decides when the two limits clash: with a safe altitude of 300 and a ceiling
// of 200 the result is 190, not 300.
float WithinReach(const Aircraft* i_Aircraft, float i_Altitude) { // above the hills, and not where the air ends
    return std::min(ComputeSafeAltitude(i_Altitude), c_HighestShare * MaxAltitude(i_Aircraft));
}

} // namespace

// --- distances and directions ---

Vector3 ComputeDirection(const Vector3& i_From, const Vector3& i_To) {
    Vector3 way = i_To - i_From;
    // Compares squares, so points closer than about 3 cm count as one. Normalising so short a way
    // would give a direction made of rounding noise, or none.
    return way.sqrMagnitude() > 0.001f ? way.normalized() : Vector3::Forward();
}
Vector3 ComputeDirectionOnGround(const Vector3& i_From, const Vector3& i_To) {
    return ComputeDirection(OnGround(i_From), OnGround(i_To));
}
Vector3 ComputeForwardOnGround(const Quaternion& i_Rotation) {
    Vector3 forward = i_Rotation * Vector3::Forward();
    if (Vector3 flat = OnGround(forward).normalized(); flat != Vector3()) return flat;
    return OnGround(i_Rotation * Vector3::Up() * (forward.y >= 0 ? 1.f : -1.f)).normalized();
}
Vector3 ComputeForwardOnGround(const Transform* i_Source) {
    return i_Source ? ComputeForwardOnGround(i_Source->rotation()) : Vector3::Forward();
}

// --- places, as seen from somewhere ---

static bool IsInBand(const Vector3& i_Offset, float i_Min, float i_Max) {
    // Works on squares to spare the root. Both ends belong to the band, and a negative limit acts
    // like its positive value.
    float squared = i_Offset.sqrMagnitude();
    return squared >= i_Min * i_Min && squared <= i_Max * i_Max;
}
bool IsInFront(const Transform* i_Source, const Vector3& i_Target, float i_MinDistance, float i_MaxDistance,
               float i_Radius, float& o_Offset) {
    // Stays 0 when there is no source or the distance is outside the band. Past that it holds the
    // distance from the nose axis, even when the radius test then fails.
    o_Offset = 0;
    if (!i_Source) return false;
    Vector3 local = i_Source->InverseTransformPoint(i_Target);
    if (!IsInBand(local, i_MinDistance, i_MaxDistance)) return false;
    o_Offset = local.xy().magnitude();
    return o_Offset < std::max(i_Radius, 0.001f);
}
bool IsInSightOnGround(const Transform* i_Source, const Vector3& i_Target, float i_MinDistance, float i_MaxDistance,
                       float i_HalfAngle) {
    if (!i_Source) return false;
    Vector3 offset = OnGround(i_Target - i_Source->position());
    // Both vectors are flattened and then brought to unit length, so the dot product is the cosine
    // of the angle between the headings. A half angle of 60 degrees asks for more than 0.5.
    return IsInBand(offset, i_MinDistance, i_MaxDistance) &&
           std::cos(i_HalfAngle * c_DegToRad) < Dot(offset.normalized(), OnGround(i_Source->forward()).normalized());
}
bool IsTargetable(const Transform* i_Source, const Vector3& i_Target, Vector2 i_YawRange, Vector2 i_PitchRange,
                  float i_MaxDistance) {
    if (!i_Source || Distance(i_Source->position(), i_Target) > i_MaxDistance) return false;
    Vector3 way = i_Source->InverseTransformDirection(ComputeDirection(i_Source->position(), i_Target));
    float yaw = std::atan2(way.x, way.z) * c_RadToDeg;
    // Up is negative: a local direction with y = 0.5 gives a pitch of -30, so i_PitchRange must be
    // given in that sense. The clamp keeps asin defined when rounding pushes y just past 1.
    float pitch = -std::asin(Clamp(way.y, -1, 1)) * c_RadToDeg;
    return i_YawRange.x < yaw && yaw < i_YawRange.y && i_PitchRange.x < pitch && pitch < i_PitchRange.y;
}
bool IsBehind(const Transform* i_Source, const Vector3& i_Target, float i_Tolerance) {
    // The dot product is metres along the nose. With a tolerance of 50, a target 40 m behind does
    // not count yet.
    return i_Source && Dot(i_Target - i_Source->position(), i_Source->forward()) < -i_Tolerance;
}
// The flattened nose is normalised again, or a steep climb would shorten it and the tolerance
// would no longer be in metres.
bool IsBehindOnGround(const Transform* i_Source, const Vector3& i_Target, float i_Tolerance) {
    return i_Source &&
           Dot(OnGround(i_Target - i_Source->position()), OnGround(i_Source->forward()).normalized()) < -i_Tolerance;
}
bool HasReachedPosition(const Transform* i_Source, const Vector3& i_Target, float i_Threshold) {
    // The comparison is strict, so a threshold of 0 is never reached either.
    return i_Source && i_Threshold >= 0 && Distance(i_Source->position(), i_Target) < i_Threshold;
}
bool IsOutOfBounds(const Transform* i_Source, float i_BoundsMultiplier) {
    if (!i_Source) return true;
    // While no rules are available, an existing source counts as inside. A multiplier below 1
    // draws the border closer to the map centre.
    auto rules = GamePlayFab::Get<PTD_GameplaySettings>();
    return rules && ComputeDistanceOnGround(i_Source->position(), MapReferences::mapCenterMain()) >
                        rules->maxDistanceFromCombatXZ * i_BoundsMultiplier;
}

// --- who, and with what ---

static bool DifferInTeam(const TeamComponent* a, const TeamComponent* b) {
    // A missing component stands for one shared name. Two objects without a team are therefore no
    // opponents, while one without is an opponent of whoever has a different name.
    static const std::string s_None;
    return (a ? a->teamName() : s_None) != (b ? b->teamName() : s_None);
}
bool AreOpponents(const SceneObject* a, const SceneObject* b) {
    return a && b && a != b && DifferInTeam(a->GetComponent<TeamComponent>(), b->GetComponent<TeamComponent>());
}
bool AreOpponents(const Aircraft* a, const Aircraft* b) {
    return a && b && a != b && DifferInTeam(a->teamComponent(), b->teamComponent());
}
bool IsAlive(const EntityHealth* i_Health) {
    return i_Health && i_Health->bIsAlive();
}
bool IsAlive(const SceneObject* i_Object) {
    return i_Object && IsAlive(i_Object->GetComponent<EntityHealth>());
}
bool IsAlive(const Aircraft* i_Aircraft) {
    return i_Aircraft && IsAlive(i_Aircraft->entityHealthComponent());
}
bool IsFiring(const Guns* i_Guns) {
    if (!i_Guns) return false;
    // One firing gun is enough, and empty mounts are skipped.
    for (const auto& mounted : i_Guns->machineGuns())
        if (mounted.gun && mounted.gun->bReallyFiring()) return true;
    return false;
}
// Takes the target as a fixed point, so any lead for its movement must already be in i_Target.
bool CanHit(const Guns* i_Guns, const Vector3& i_Target, float i_TargetRadius) {
    if (!i_Guns) return false;
    Vector3 local = i_Guns->convergenceSource().InverseTransformPoint(i_Target);
    float distance = local.magnitude();
    // Rejects points beside or behind the guns, and those too near to give a usable angle.
    if (local.z < c_Tiny || distance < 0.1f) return false;
    float time = 0;
    // Only the gun whose bullet arrives first is judged, by its own range and bullet radius; the
    // others are not tried.
    const Gun* soonest = i_Guns->ComputeMachineGunMinTimeToReach(distance, time);
    if (!soonest || !soonest->tdGunMatch() || distance > soonest->ComputeRange()) return false;
    float ahead = std::max(local.z, 0.1f);
    float cone = std::atan((soonest->tdGunMatch()->bulletRadius + i_TargetRadius) / ahead);
    // Height and side are tested separately, so the accepted area is a square. With radii of 0.5
    // and 4.5 at 500 m ahead, a point 4 m aside passes and one 6 m aside fails, while 4 m up and 4
    // m aside passes too.
    return std::abs(std::atan(local.y / ahead)) < cone && std::abs(std::atan(local.x / ahead)) < cone;
}
bool EvaluateChance(float i_Chance) {
    return Random::Shared().Value() <= Clamp01(i_Chance);
}
bool IsBomber(const Aircraft* i_Aircraft) {
    return i_Aircraft && i_Aircraft->entityRole() == IEntityAircraft::Role::Bomber;
}
// An aircraft of unknown role is neither fighter nor bomber.
bool IsFighter(const Aircraft* i_Aircraft) {
    return i_Aircraft && i_Aircraft->entityRole() != IEntityAircraft::Role::Unknown && !IsBomber(i_Aircraft);
}

// --- heights ---

float ComputeAltitude(const Aircraft* i_Aircraft) {
    return i_Aircraft ? ComputeAltitude(PositionOf(i_Aircraft)) : 0;
}
float ComputeMaxHeight(const Aircraft* i_Aircraft) {
    // Without an aircraft this is the world's zero, not sea level.
    return i_Aircraft ? ConvertToHeight(MaxAltitude(i_Aircraft)) : 0;
}
bool IsTargetReachable(const Aircraft* i_Aircraft, const Vector3& i_Target, float i_Threshold) {
    return i_Aircraft && IsUnderAltitude(i_Target, MaxAltitude(i_Aircraft) * i_Threshold);
}
// Plain shares of the ceiling: unlike WithinReach, this does not lift the result above the hills.
void ComputeAltitudeRange(const Aircraft* i_Aircraft, float i_MinPercentage, float i_MaxPercentage, float& o_Min,
                          float& o_Max) {
    o_Min = MaxAltitude(i_Aircraft) * i_MinPercentage;
    o_Max = MaxAltitude(i_Aircraft) * i_MaxPercentage;
}
float ComputeClampedAltitude(const Aircraft* i_Aircraft, float i_Altitude, float i_MinPercentage,
                             float i_MaxPercentage) {
    float min = 0, max = 0;
    ComputeAltitudeRange(i_Aircraft, i_MinPercentage, i_MaxPercentage, min, max);
    return Clamp(i_Altitude, min, max);
}
// Adds the climb possible on the way to the present altitude, then limits it. From 1000 with a
// climb of 400 and a ceiling of 1200 it gives 1140, provided the hills are lower.
float ComputeMaxReachableAltitude(const Aircraft* i_Aircraft, float i_Distance) {
    if (!i_Aircraft) return 0;
    return WithinReach(i_Aircraft, ComputeAltitude(i_Aircraft) + ComputeMaxClimb(i_Aircraft, i_Distance));
}
float ComputeRandomAltitude(const Aircraft* i_Aircraft, float i_Distance, float i_Down, float i_Up) {
    if (!i_Aircraft) return 0;
    // i_Down and i_Up are shares of the possible climb, and sinking is reckoned at the same rate.
    // At 2000 with a climb of 500, shares of 0.5 and 1 give 1750 to 2500 before the limits.
    float share = Random::Shared().Range(-i_Down, i_Up);
    return WithinReach(i_Aircraft, ComputeAltitude(i_Aircraft) + share * ComputeMaxClimb(i_Aircraft, i_Distance));
}
float ComputeRandomAltitude(const Aircraft* i_Aircraft, float i_MinPercentage, float i_MaxPercentage) {
    if (!i_Aircraft) return 0;
    float share = Clamp01(Random::Shared().Range(i_MinPercentage, i_MaxPercentage));
    // Ignores where the aircraft is now. The safe altitude is applied last here, so it wins even
    // over the ceiling, the reverse of WithinReach.
    return ComputeSafeAltitude(c_HighestShare * MaxAltitude(i_Aircraft) * share);
}
float ComputeAdaptiveRandomAltitude(const Aircraft* i_Aircraft, float i_Distance, float i_MinPercentage,
                                    float i_MaxPercentage) {
    if (!i_Aircraft) return 0;
    float top = c_HighestShare * MaxAltitude(i_Aircraft);
    float altitude = ComputeAltitude(i_Aircraft);
    float min = Clamp01(i_MinPercentage);
    // Never below min, so the band cannot turn over.
    float max = Clamp(i_MaxPercentage, min, 1);
    float now = Clamp01(altitude / std::max(top, 0.1f));
    // An empty band would divide by zero; it counts as flying at the bottom, which leaves only
    // climbing.
    float height = min == max ? 0 : Clamp01((now - min) / (max - min)); // where it flies within the band
    // The range is always 1 wide and slides down as the aircraft rises. With a top of 9500, an
    // altitude of 7125 is 0.75, which in the band 0.3 to 0.9 is again 0.75, so the share lies
    // between -0.75 and 0.25. Below the band it can only climb, above it only sink. The band
    // steers the draw but does not limit the result.
    float share = Random::Shared().Range(-height, 1 - height);
    return WithinReach(i_Aircraft, altitude + share * ComputeMaxClimb(i_Aircraft, i_Distance));
}
float ComputeAdaptiveRandomAltitude(const Aircraft* i_Aircraft, const Vector3& i_Target) {
    return i_Aircraft
               ? ComputeAdaptiveRandomAltitude(i_Aircraft, ComputeDistanceOnGround(PositionOf(i_Aircraft), i_Target))
               : 0;
}

// --- what the aircraft can do ---

float ComputeMaxClimb(const Aircraft* i_Aircraft, float i_Distance) {
    float climb = Estimate(i_Aircraft, [](auto& p) { return AircraftPhysicsUtils::EstimateRateOfClimb(p); });
    // Time on the way at cruising speed, times the rate of climb. At a top speed of 200, 1600 m
    // take 10 s, and a rate of 20 gives 200 m.
    return climb * i_Distance / std::max(c_Cruise * MaxSpeed(i_Aircraft), 0.01f);
}
bool CanClimbTowards(const Aircraft* i_Aircraft, const Vector3& i_Target) {
    if (!i_Aircraft) return false;
    const Vector3& from = PositionOf(i_Aircraft);
    // A lower target needs no climb. The comparison is strict, so straight above or below, where
    // the way on the ground is 0, the answer is false.
    return std::max(i_Target.y - from.y, 0.f) < ComputeMaxClimb(i_Aircraft, ComputeDistanceOnGround(from, i_Target));
}
float ComputeTurnRadius(const Aircraft* i_Aircraft) {
    if (!ParamsOf(i_Aircraft)) return 0;
    // Speed divided by turn rate, where the turn time is that of a full circle: 200 m/s and 20 s
    // give about 637 m.
    return MaxSpeed(i_Aircraft) / std::max(2 * c_Pi / std::max(TurnTime(i_Aircraft), 0.01f), 0.01f);
}
bool CanTurnTowards(const Transform* i_Source, float i_Radius, const Vector3& i_Target, float i_Tolerance) {
    if (!i_Source) return false;
    Vector3 right = Cross(Vector3::Up(), ComputeForwardOnGround(i_Source));
    // Picks the turning circle on the target's side. Dead ahead falls to the left, which changes
    // nothing, since both centres are then equally far.
    float side = Dot(OnGround(i_Target - i_Source->position()), right) > 0 ? 1.f : -1.f;
    Vector3 center = i_Source->position() + right * (i_Radius * side);
    // A steady turn cannot reach what lies inside its own circle. With a radius of 600 and a
    // tolerance of 0.1 the target must be 660 m from the centre: 300 m abeam fails, 1300 m abeam
    // passes.
    return ComputeDistanceOnGround(i_Target, center) >= (1 + i_Tolerance) * i_Radius;
}
bool CanTurnTowards(const Aircraft* i_Aircraft, const Vector3& i_Target, float i_Tolerance) {
    return i_Aircraft && CanTurnTowards(&i_Aircraft->transform(), ComputeTurnRadius(i_Aircraft), i_Target, i_Tolerance);
}
float ComputeTurnManeuverTime(const Aircraft* i_Aircraft, float i_Radians) {
    // The angle's share of a full circle, whichever way it goes: a quarter turn at 20 s per circle
    // takes 5 s.
    return std::abs(i_Radians) * TurnTime(i_Aircraft) / (2 * c_Pi);
}
float ComputeRollManeuverTime(const Aircraft* i_Aircraft, float i_Radians) {
    return std::abs(i_Radians) * RollTime(i_Aircraft) / (2 * c_Pi);
}
float ComputeSafetyDistance(const Aircraft* i_Aircraft) {
    // The diameter of the tightest circle reckoned with, enough room to turn round.
    return 2 * ComputeTurnRadius(i_Aircraft);
}
float ComputeApproachDistanceAtAltitude(const Aircraft* i_Aircraft, float i_Altitude) {
    // Free fall without drag: 2000 m at a gravity of 10 take 20 s. The altitude must not be
    // negative, or the root is not a number.
    float fallTime = std::sqrt(2 * i_Altitude / std::max(std::abs(Physics::gravity.y), 0.01f));
    return ComputeSafetyDistance(i_Aircraft) + fallTime * c_Cruise * MaxSpeed(i_Aircraft);
}
float ComputeApproachDistance(const Aircraft* i_Aircraft, float i_MaxAltitudeFactor) {
    // A negative factor is raised to 0 to keep that root defined.
    return ComputeApproachDistanceAtAltitude(i_Aircraft, std::max(i_MaxAltitudeFactor, 0.f) * MaxAltitude(i_Aircraft));
}
float ComputeTimeToReach(const Aircraft* i_Aircraft, const Vector3& i_Target) {
    // The largest float rather than 0, so that nothing compares as later than any real arrival.
    // The time itself is for a straight way at top speed, without turns or climb.
    if (!i_Aircraft) return std::numeric_limits<float>::max();
    return ComputeDistanceOnGround(PositionOf(i_Aircraft), i_Target) / std::max(MaxSpeed(i_Aircraft), 0.01f);
}
float ComputeTimeToReach(const Aircraft* i_Aircraft, const Transform* i_Target) {
    return i_Target ? ComputeTimeToReach(i_Aircraft, i_Target->position()) : std::numeric_limits<float>::max();
}
bool CanAssault(const Aircraft* i_Aircraft, const Vector3& i_Target, float i_MaxAltitudePercentage, float i_Angle) {
    if (!i_Aircraft) return false;
    const Vector3& from = PositionOf(i_Aircraft);
    float distance = ComputeDistanceOnGround(from, i_Target);
    // The dive begins from what it can climb to on the way, held between 5 percent of the ceiling
    // and the caller's share.
    float altitude = ComputeClampedAltitude(i_Aircraft, ComputeMaxReachableAltitude(i_Aircraft, distance), 0.05f,
                                            i_MaxAltitudePercentage);
    float angle = i_Angle * c_DegToRad;
    float speed = MaxSpeed(i_Aircraft);
    float diveTime = (altitude - ComputeAltitude(i_Target)) / std::max(std::sin(angle) * speed, 0.01f);
    // Ground covered while pitching into the dive and then in it. At 200 m/s, 30 degrees, 1000 m
    // above the target and 24 s per circle, this is 400 m plus about 1732 m.
    float runIn = speed * ComputeTurnManeuverTime(i_Aircraft, angle) + std::cos(angle) * speed * diveTime;
    // Cosine of the angle between heading and target. The clamp keeps acos defined and treats a
    // target behind like one abeam.
    float ahead =
        Clamp01(Dot(ComputeForwardOnGround(&i_Aircraft->transform()), ComputeDirectionOnGround(from, i_Target)));
    // Room to turn onto the target: nothing dead ahead, one radius at 30 degrees off, the whole
    // diameter from 90 degrees on.
    float aside = std::sin(std::acos(ahead)) * 2 * ComputeTurnRadius(i_Aircraft);
    // The larger need decides, not their sum. The run-in goes negative when the target lies high
    // enough above the starting altitude, hence the 0.
    return distance > std::max({runIn, aside, 0.f});
}

} // namespace game::AircraftAIUtils
