// The questions a pilot asks about places, other aircraft and what his own can do: how far, in sight, in range, how high, how
// soon there. Trees, autopilot, gunners, missions and the player's aim assist share them.
//
// "On ground" leaves heights out. An altitude counts from the sea, a height from the world's zero. Aircraft are estimated by
// what they can do at full power. Distances in metres, angles in degrees, times in seconds. What is asked about nothing
// answers false, 0 or a zero vector. Main thread only.
#pragma once

#include "engine/math/quaternion.h"
#include "engine/objects/ref.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/places/altimetry.h"

#include <limits>

namespace engine {
class SceneObject;
class Transform;
} // namespace engine

namespace game {

class Aircraft;
class EntityHealth;
class Guns;

namespace AircraftAIUtils {

using AircraftPredictionUtils::ComputeAltitude;
using AircraftPredictionUtils::ConvertToAltitude;
using AircraftPredictionUtils::IsInSight;
using AircraftPredictionUtils::IsOverAltitude;

// --- distances and directions ---

inline float ComputeDistance(const Vector3& a, const Vector3& b) {
    return Distance(a, b);
}
inline float ComputeDistanceOnGround(const Vector3& a, const Vector3& b) {
    return Distance(a.xz(), b.xz());
}
Vector3 ComputeDirection(const Vector3& i_From, const Vector3& i_To); // forward when they are nearly one
Vector3 ComputeDirectionOnGround(const Vector3& i_From, const Vector3& i_To);
Vector3 ComputeForwardOnGround(
    const Quaternion& i_Rotation); // of a nose that points straight up: where the belly looks
Vector3 ComputeForwardOnGround(const Transform* i_Source);

// --- places, as seen from somewhere ---

inline bool IsInsideCircle(const Vector3& i_Point, const Vector3& i_Center, float i_Radius) {
    return (i_Point - i_Center).xz().sqrMagnitude() < i_Radius * i_Radius;
}
bool IsInFront(const Transform* i_Source, const Vector3& i_Target, float i_MinDistance, float i_MaxDistance,
               float i_Radius, float& o_Offset); // within a tube around the nose
bool IsInSightOnGround(const Transform* i_Source, const Vector3& i_Target, float i_MinDistance, float i_MaxDistance,
                       float i_HalfAngle);
bool IsTargetable(const Transform* i_Source, const Vector3& i_Target, Vector2 i_YawRange, Vector2 i_PitchRange,
                  float i_MaxDistance); // by a mount that turns so far
inline bool IsWithin(const Vector3& a, const Vector3& b, float i_Threshold) {
    return ComputeDistance(a, b) <= i_Threshold;
}
inline bool IsWithinOnGround(const Vector3& a, const Vector3& b, float i_Threshold) {
    return ComputeDistanceOnGround(a, b) <= i_Threshold;
}
inline bool IsBetween(const Vector3& a, const Vector3& b, float i_Min, float i_Max) {
    return i_Min < ComputeDistance(a, b) && ComputeDistance(a, b) < i_Max;
}
inline bool IsBetweenOnGround(const Vector3& a, const Vector3& b, float i_Min, float i_Max) {
    return i_Min < ComputeDistanceOnGround(a, b) && ComputeDistanceOnGround(a, b) < i_Max;
}
bool IsBehind(const Transform* i_Source, const Vector3& i_Target, float i_Tolerance);
bool IsBehindOnGround(const Transform* i_Source, const Vector3& i_Target, float i_Tolerance);
bool HasReachedPosition(const Transform* i_Source, const Vector3& i_Target, float i_Threshold);
bool IsOutOfBounds(const Transform* i_Source, float i_BoundsMultiplier = 1); // sideways; nothing is always outside

// --- who, and with what ---

bool AreOpponents(const SceneObject* a, const SceneObject* b);
bool AreOpponents(const Aircraft* a, const Aircraft* b); // the same, at once
bool IsAlive(const EntityHealth* i_Health);
bool IsAlive(const SceneObject* i_Object); // also of an aircraft or a unit
bool IsAlive(const Aircraft* i_Aircraft);
bool IsFiring(const Guns* i_Guns); // its machine guns
inline bool IsInFiringRange(const Guns* i_Guns, const Vector3& i_Target, float i_Angle, float i_Tolerance) {
    return AircraftPredictionUtils::IsInMachineGunsFiringRange(i_Guns, i_Target, i_Angle, i_Tolerance);
}
bool CanHit(const Guns* i_Guns, const Vector3& i_Target, float i_TargetRadius);
inline bool ComputeFiringRange(const Guns* i_Guns, float& o_Range) {
    return AircraftPredictionUtils::ComputeMachineGunsFiringRange(i_Guns, o_Range);
}
bool EvaluateChance(float i_Chance);
bool IsBomber(const Aircraft* i_Aircraft);
bool IsFighter(const Aircraft* i_Aircraft); // whatever is no bomber

// --- heights ---

inline float SeaLevel() {
    return AltimetryManager::envSeaLevelMain();
}
inline float SafeAltitude() { // above every hill
    return AltimetryManager::envSafeFlightAltitudeMain();
}
inline float ConvertToHeight(float i_Altitude) {
    return SeaLevel() + i_Altitude;
}
float ComputeAltitude(const Aircraft* i_Aircraft);
inline bool IsUnderAltitude(const Vector3& i_Point, float i_Altitude) {
    return ComputeAltitude(i_Point) < i_Altitude;
}
inline float ComputeSafeAltitude(float i_Altitude) {
    return std::fmax(i_Altitude, SafeAltitude());
}
inline float ComputeSafeHeight(float i_Height) {
    return std::fmax(i_Height, ConvertToHeight(SafeAltitude()));
}
float ComputeMaxHeight(const Aircraft* i_Aircraft);
bool IsTargetReachable(const Aircraft* i_Aircraft, const Vector3& i_Target, float i_Threshold);
// Shares of the greatest altitude that the aircraft reaches.
void ComputeAltitudeRange(const Aircraft* i_Aircraft, float i_MinPercentage, float i_MaxPercentage, float& o_Min,
                          float& o_Max);
float ComputeClampedAltitude(const Aircraft* i_Aircraft, float i_Altitude, float i_MinPercentage,
                             float i_MaxPercentage);
float ComputeMaxReachableAltitude(const Aircraft* i_Aircraft, float i_Distance); // by the end of that way
float ComputeRandomAltitude(const Aircraft* i_Aircraft, float i_Distance, float i_Down, float i_Up);
float ComputeRandomAltitude(const Aircraft* i_Aircraft, float i_MinPercentage, float i_MaxPercentage);
// The higher it is already, the more likely a lower one.
float ComputeAdaptiveRandomAltitude(const Aircraft* i_Aircraft, float i_Distance, float i_MinPercentage = 0.3f,
                                    float i_MaxPercentage = 0.9f);
float ComputeAdaptiveRandomAltitude(const Aircraft* i_Aircraft, const Vector3& i_Target);

// --- what the aircraft can do ---

float ComputeMaxClimb(const Aircraft* i_Aircraft, float i_Distance);
bool CanClimbTowards(const Aircraft* i_Aircraft, const Vector3& i_Target);
float ComputeTurnRadius(const Aircraft* i_Aircraft);
bool CanTurnTowards(const Transform* i_Source, float i_Radius, const Vector3& i_Target, float i_Tolerance);
bool CanTurnTowards(const Aircraft* i_Aircraft, const Vector3& i_Target, float i_Tolerance);
float ComputeTurnManeuverTime(const Aircraft* i_Aircraft, float i_Radians);
float ComputeRollManeuverTime(const Aircraft* i_Aircraft, float i_Radians);
float ComputeSafetyDistance(const Aircraft* i_Aircraft);
float ComputeApproachDistanceAtAltitude(const Aircraft* i_Aircraft, float i_Altitude);
float ComputeApproachDistance(const Aircraft* i_Aircraft, float i_MaxAltitudeFactor = 0.8f);
float ComputeTimeToReach(const Aircraft* i_Aircraft, const Vector3& i_Target);
float ComputeTimeToReach(const Aircraft* i_Aircraft, const Transform* i_Target);
// Can it dive onto a target on the ground from where it is?
bool CanAssault(const Aircraft* i_Aircraft, const Vector3& i_Target, float i_MaxAltitudePercentage, float i_Angle);

// --- where to fly ---

// Where the target will be when bullets arrive, and the look-ahead later.
inline bool ComputeAttackPosition(const Guns* i_Guns, const SceneObject* i_Target, float i_LookAheadTime,
                                  Vector3& o_Position, Vector3& o_AimPoint) {
    return AircraftPredictionUtils::ComputeMachineGunsAttackPosition(i_Guns, i_Target, i_LookAheadTime, o_Position,
                                                                     o_AimPoint);
}
// Beside or behind somebody, in his own frame; the less skilled keep more to where they fly anyway.
bool ComputeEvadePosition(const Transform* i_Source, const Transform* i_Target, const Vector3& i_Direction,
                          float i_Radius, float i_Altitude, float i_Skill, Vector3& o_Position);
// Where to begin a run at a target on the ground, so that the turn ends far enough away.
bool ComputePointOfApproach(const Aircraft* i_Aircraft, const Transform* i_Target, float i_MaxAltitudeFactor,
                            Vector3& o_Point);
// The shortest way on the ground: a turn, then straight on. It arrives with the given heading.
float ComputeDistanceToReach(const Vector3& i_Position, const Quaternion& i_Rotation, float i_Radius,
                             const Vector3& i_Target, Vector3& o_ExpectedForward);
float ComputeDistanceToReach(const Transform* i_Source, float i_Radius, const Vector3& i_Target,
                             Vector3& o_ExpectedForward);
float ComputeDistanceToReach(const Aircraft* i_Aircraft, const Vector3& i_Target, Vector3& o_ExpectedForward);
float ComputeTimeToEngageGroundTarget(const Aircraft* i_Aircraft, const Transform* i_Target, float i_MaxAltitudeFactor,
                                      float i_MaxSpeedFactor);
float ComputeTimeToEngageAircraft(const Aircraft* i_Aircraft, const Aircraft* i_Other, float i_MaxSpeedFactor);
void ComputeMapFocusAndRadius(Vector3& o_Focus, float& o_Radius); // of the fight

} // namespace AircraftAIUtils

} // namespace game
