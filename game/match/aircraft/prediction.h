// The predictor answers where an aircraft will be, and where to shoot so that it is hit. An aircraft is taken to hold
// its controls: who turns goes on turning, who climbs goes on climbing, for four seconds at most.
#pragma once

#include "engine/objects/component.h"
#include "game/match/aircraft/body_motion.h"

namespace game {

class Armament;
class Armaments;
class Gun;
class Guns;

// Answers for its own aircraft, as it was when the manager began the step: all who ask in one step are told the same.
class AircraftPredictorComponent : public Component {
public:
    static constexpr float s_MaxSimulatedTime = 4;
    void ClearPredictions(); // looks at the aircraft anew
    void Predict(float i_Time, Vector3& o_Position) const;
    void Predict(float i_Time, Vector3& o_Position, Quaternion& o_Rotation) const;

protected:
    void OnCreated() override;
    void OnEnabled() override { ClearPredictions(); }

private:
    Ref<Body> m_AircraftRigidbody;
    BodyMotion m_Motion;
};

// Positions in the world, seconds, metres, degrees across the whole cone. A function that fails leaves zero.
namespace AircraftPredictionUtils {

// The place where the bullets meet the target, and the one that it reaches a little later.
bool ComputeMachineGunsAttackPosition(const Guns* i_Source, const SceneObject* i_Target, float i_LookAheadTime,
                                      Vector3& o_Position, Vector3& o_TargetPoint);
bool ComputeTurretAttackPosition(const Guns* i_Source, int i_TurretIndex, const SceneObject* i_Target,
                                 float i_LookAheadTime, Vector3& o_Position, Vector3& o_TargetPoint);
bool ComputeFlakCannonAttackPosition(const Armaments* i_Source, int i_ArmamentIndex, const SceneObject* i_Target,
                                     float i_LookAheadTime, Vector3& o_Position, Vector3& o_TargetPoint);

// How long the bullets, or the shell, take to it.
bool ComputeMachineGunsPredictionTime(const SceneObject* i_Source, const SceneObject* i_Target, float& o_Time);
bool ComputeTurretPredictionTime(const SceneObject* i_Source, int i_TurretIndex, const SceneObject* i_Target,
                                 float& o_Time);
bool ComputeFlakCannonPredictionTime(const SceneObject* i_Source, int i_ArmamentIndex, const SceneObject* i_Target,
                                     float& o_Time);

bool IsInMachineGunsFiringRange(const Guns* i_Source, const Vector3& i_Target, float i_Angle, float i_Tolerance);
bool IsInTurretFiringRange(const Guns* i_Source, int i_TurretIndex, const Vector3& i_Target, float i_Angle,
                           float i_Tolerance);
bool IsInFlakCannonFiringRange(const Armaments* i_Source, int i_ArmamentIndex, const Vector3& i_Target, float i_Angle,
                               float i_Tolerance); // it cannot reach what flies low
bool ComputeMachineGunsFiringRange(const Guns* i_Source, float& o_Range);
bool ComputeTurretFiringRange(const Gun* i_Source, float& o_Range);
bool ComputeFlakCannonFiringRange(const Armament* i_Source, float& o_MinAltitude, float& o_Range);

bool IsInSight(const Transform* i_Source, const Vector3& i_Target, float i_MinDistance, float i_MaxDistance,
               float i_AngleY, float i_AngleX);

// Above the sea of the map.
float ConvertToAltitude(float i_Y);
inline float ComputeAltitude(const Vector3& i_Source) {
    return ConvertToAltitude(i_Source.y);
}
inline bool IsOverAltitude(const Vector3& i_Target, float i_Altitude) {
    return i_Altitude <= ComputeAltitude(i_Target);
}

} // namespace AircraftPredictionUtils

} // namespace game
