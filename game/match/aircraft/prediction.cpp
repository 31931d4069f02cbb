/*
 * Works out where to aim at a moving target and whether it can be hit from here. An attack
 * position is found in two steps: first the flight time of the bullets or the shell, then the
 * place where the target's predictor puts it after that time. The predictor answers from a motion
 * stored by ClearPredictions, so its answers stay the same until that is called again. The range
 * checks stand apart from this: they take a point and compare distance and angles with what the
 * weapon can do.
 */
#include "game/match/aircraft/prediction.h"

#include "engine/objects/scene_object.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/altimetry.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

// ClearPredictions reads this reference. Without a body it takes the aircraft as standing still at
// its transform.
void AircraftPredictorComponent::OnCreated() {
    m_AircraftRigidbody = GetComponent<Body>();
}
void AircraftPredictorComponent::ClearPredictions() {
    const Body* body = m_AircraftRigidbody.get();
    if (body)
        m_Motion = {body->position(), body->rotation(), body->velocity(), body->angularVelocity()};
    else
        m_Motion = {transform().position(), transform().rotation(), {}, {}};
}
void AircraftPredictorComponent::Predict(float i_Time, Vector3& o_Position) const {
    Quaternion rotation;
    Predict(i_Time, o_Position, rotation);
}
// Times outside 0 to 4 s are pulled to the nearer end: asking for 6 s gives the pose at 4 s. Only
// the stored motion is read, so the order of questions does not matter.
void AircraftPredictorComponent::Predict(float i_Time, Vector3& o_Position, Quaternion& o_Rotation) const {
    const BodyMotion then = m_Motion.After(Clamp(i_Time, 0, s_MaxSimulatedTime));
    o_Position = then.position;
    o_Rotation = then.rotation;
}

namespace AircraftPredictionUtils {

namespace {

// The nearest distance that counts as in sight. The range checks also use it as a floor for the
// far limit, so that a range of 0 cannot put the far limit before the near one.
constexpr float c_Near = 0.1f;

Vector3 VelocityOf(const SceneObject& i_Object) {
    const Body* body = i_Object.GetComponent<Body>();
    return body ? body->velocity() : Vector3();
}
const Gun* TurretOf(const Guns* i_Guns, int i_Index) {
    return i_Guns && i_Index >= 0 && i_Index < int(i_Guns->turrets().size())
               ? i_Guns->turrets()[size_t(i_Index)].gun.get()
               : nullptr;
}

// A cast of null gives null, so callers may hand over an armament that was not found.
const PTD_FlakMatch* FlakOf(const Armament* i_Armament) {
    const auto* flak = dynamic_cast<const ArmamentFlak*>(i_Armament);
    return flak ? flak->tdFlakMatch() : nullptr;
}

// The target is taken to come closer, or to run away, along the way of the bullets.
float TimeToMeet(const Vector3& i_ShooterVelocity, const Vector3& i_Muzzle, const Vector3& i_Aim, float i_BulletSpeed,
                 const SceneObject& i_Target) {
    // With the shooter at 100 m/s and bullets at 800 m/s along the same line, the bullets fly at
    // 900. A target that runs away at 100 m/s leaves 800 to close the gap, one that comes closer
    // at 100 leaves 1000. Its sideways motion is left out here; the predictor accounts for that in
    // Aim.
    const Vector3 bullets = i_ShooterVelocity + i_Aim * i_BulletSpeed;
    const Vector3 way = bullets.normalized();
    const Vector3 closing = bullets - way * Dot(VelocityOf(i_Target), way);
    float time = 0;
    Gun::ComputeTimeToReach(closing.magnitude(), Distance(i_Muzzle, i_Target.transform().position()), time);
    return time;
}

// A target without a predictor is aimed at where it stands, and o_TargetPoint keeps the zero that
// the callers put there. With one, a time of 1.5 s and a look-ahead of 0.5 s ask for the poses at
// 1.5 and 2 s. Once i_Time reaches the predictor's limit of 4 s, both points are the same.
void Aim(const SceneObject& i_Target, float i_Time, float i_LookAheadTime, Vector3& o_Position,
         Vector3& o_TargetPoint) {
    o_Position = i_Target.transform().position();
    const auto* predictor = i_Target.GetComponent<AircraftPredictorComponent>();
    if (!predictor) return;
    predictor->Predict(i_Time, o_Position);
    predictor->Predict(i_Time + i_LookAheadTime, o_TargetPoint);
}

} // namespace

bool ComputeMachineGunsPredictionTime(const SceneObject* i_Source, const SceneObject* i_Target, float& o_Time) {
    o_Time = 0;
    const Guns* guns = i_Source ? i_Source->GetComponent<Guns>() : nullptr;
    if (!guns || !i_Target || !i_Target->GetComponent<Body>()) return false;
    const Transform& muzzle = guns->convergenceSource();
    const Gun* fastest = nullptr;
    // One time stands for the whole set, that of the fastest gun; among equals the first stays. A
    // gun whose bullet speed is not above c_Tiny is passed over, and if no other is left the
    // function fails.
    for (const auto& mounted : guns->machineGuns())
        if (const Gun* gun = mounted.gun.get(); gun && gun->bulletSpeed() > (fastest ? fastest->bulletSpeed() : c_Tiny))
            fastest = gun;
    if (!fastest) return false;
    o_Time = TimeToMeet(VelocityOf(*i_Source), muzzle.position(), muzzle.forward(), fastest->bulletSpeed(), *i_Target);
    return true;
}
bool ComputeTurretPredictionTime(const SceneObject* i_Source, int i_TurretIndex, const SceneObject* i_Target,
                                 float& o_Time) {
    o_Time = 0;
    const Gun* turret = TurretOf(i_Source ? i_Source->GetComponent<Guns>() : nullptr, i_TurretIndex);
    if (!turret || !i_Target || !i_Target->GetComponent<Body>()) return false;
    const Transform& muzzle = turret->fireSource();
    o_Time = TimeToMeet(VelocityOf(*i_Source), muzzle.position(), muzzle.forward(), turret->bulletSpeed(), *i_Target);
    return true;
}
bool ComputeFlakCannonPredictionTime(const SceneObject* i_Source, int i_ArmamentIndex, const SceneObject* i_Target,
                                     float& o_Time) {
    o_Time = 0;
    const Armaments* armaments = i_Source ? i_Source->GetComponent<Armaments>() : nullptr;
    const Armament* armament = armaments ? armaments->GetArmament(i_ArmamentIndex) : nullptr;
    const PTD_FlakMatch* data = FlakOf(armament);
    const ArmamentSocket* socket = armament ? armament->socket() : nullptr;
    if (!data || !i_Target || !socket || !socket->pivot()) return false;
    // Straight distance over shell speed; neither the shooter's motion nor the target's is
    // counted, which is why no Body is asked for. 1000 m at 500 m/s gives 2 s. The floor keeps a
    // speed of 0 from dividing by zero.
    o_Time = Distance(i_Target->transform().position(), socket->pivot()->position()) / std::max(data->speedMS, 0.01f);
    return true;
}

bool ComputeMachineGunsAttackPosition(const Guns* i_Source, const SceneObject* i_Target, float i_LookAheadTime,
                                      Vector3& o_Position, Vector3& o_TargetPoint) {
    o_Position = o_TargetPoint = {};
    if (!i_Source || !i_Target) return false;
    float time;
    // The result is not looked at, because a failure leaves the time at 0 and Aim then takes the
    // target where it is now. So true means that source and target exist, not that a gun was
    // found. The turret and flak versions below do the same.
    ComputeMachineGunsPredictionTime(&i_Source->object(), i_Target, time);
    Aim(*i_Target, time, i_LookAheadTime, o_Position, o_TargetPoint);
    return true;
}
bool ComputeTurretAttackPosition(const Guns* i_Source, int i_TurretIndex, const SceneObject* i_Target,
                                 float i_LookAheadTime, Vector3& o_Position, Vector3& o_TargetPoint) {
    o_Position = o_TargetPoint = {};
    if (!i_Source || !i_Target) return false;
    float time;
    ComputeTurretPredictionTime(&i_Source->object(), i_TurretIndex, i_Target, time);
    Aim(*i_Target, time, i_LookAheadTime, o_Position, o_TargetPoint);
    return true;
}
bool ComputeFlakCannonAttackPosition(const Armaments* i_Source, int i_ArmamentIndex, const SceneObject* i_Target,
                                     float i_LookAheadTime, Vector3& o_Position, Vector3& o_TargetPoint) {
    o_Position = o_TargetPoint = {};
    if (!i_Source || !i_Target) return false;
    float time;
    ComputeFlakCannonPredictionTime(&i_Source->object(), i_ArmamentIndex, i_Target, time);
    Aim(*i_Target, time, i_LookAheadTime, o_Position, o_TargetPoint);
    return true;
}

bool ComputeMachineGunsFiringRange(const Guns* i_Source, float& o_Range) {
    o_Range = i_Source ? i_Source->ComputeMachineGunZeroDamageDistance() : 0;
    return i_Source != nullptr;
}
bool ComputeTurretFiringRange(const Gun* i_Source, float& o_Range) {
    o_Range = i_Source ? i_Source->ComputeRange() : 0;
    return i_Source != nullptr;
}
bool ComputeFlakCannonFiringRange(const Armament* i_Source, float& o_MinAltitude, float& o_Range) {
    const PTD_FlakMatch* data = FlakOf(i_Source);
    o_MinAltitude = data ? data->minAltitude : 0;
    o_Range = data ? data->range : 0;
    return data != nullptr;
}
bool IsInMachineGunsFiringRange(const Guns* i_Source, const Vector3& i_Target, float i_Angle, float i_Tolerance) {
    float range;
    // The range comes first because it is false for a null source, and that keeps the next line
    // from reading through it. The tolerance stretches the range: 1000 m at 1.2 reaches to 1200 m.
    return ComputeMachineGunsFiringRange(i_Source, range) &&
           IsInSight(&i_Source->convergenceSource(), i_Target, c_Near, std::max(range * i_Tolerance, c_Near), i_Angle,
                     i_Angle);
}
bool IsInTurretFiringRange(const Guns* i_Source, int i_TurretIndex, const Vector3& i_Target, float i_Angle,
                           float i_Tolerance) {
    const Gun* turret = TurretOf(i_Source, i_TurretIndex);
    float range;
    // TurretOf gives null for a missing source, a bad index or an empty mount; the range check
    // then fails before the turret is used.
    return ComputeTurretFiringRange(turret, range) &&
           IsInSight(&turret->fireSource(), i_Target, c_Near, std::max(range * i_Tolerance, c_Near), i_Angle, i_Angle);
}
bool IsInFlakCannonFiringRange(const Armaments* i_Source, int i_ArmamentIndex, const Vector3& i_Target, float i_Angle,
                               float i_Tolerance) {
    const Armament* armament = i_Source ? i_Source->GetArmament(i_ArmamentIndex) : nullptr;
    float minAltitude, range;
    // The order guards the pointers: a range only comes from an existing flak armament, and the
    // socket is checked before it is asked whether it operates. The height is the target's above
    // the sea, not above the gun.
    return ComputeFlakCannonFiringRange(armament, minAltitude, range) && armament->socket() &&
           armament->socket()->bOperating() && IsOverAltitude(i_Target, minAltitude) &&
           IsInSight(&armament->fireSource(), i_Target, c_Near, std::max(range * i_Tolerance, c_Near), i_Angle,
                     i_Angle);
}

bool IsInSight(const Transform* i_Source, const Vector3& i_Target, float i_MinDistance, float i_MaxDistance,
               float i_AngleY, float i_AngleX) {
    if (!i_Source) return false;
    const Vector3 local = i_Source->InverseTransformPoint(i_Target);
    // This is the square of the distance, so the limits are squared as well.
    const float distance = local.sqrMagnitude();
    if (distance < i_MinDistance * i_MinDistance || distance > i_MaxDistance * i_MaxDistance) return false;
    // Each angle is checked on its own against half the given width: with 30 degrees, a target
    // 1000 m ahead may lie up to about 268 m to the side. A target 500 m behind and 20 m beside
    // gets 0.01 for its z, and so an angle of almost 90 degrees. It would also keep a z of 0 from
    // dividing by zero.
    const float ahead = std::max(local.z, 0.01f); // what is behind counts as beside
    return std::abs(std::atan(local.y / ahead)) < i_AngleX * c_DegToRad / 2 &&
           std::abs(std::atan(local.x / ahead)) < i_AngleY * c_DegToRad / 2;
}

float ConvertToAltitude(float i_Y) {
    // On a map without altimetry the sea lies at y = 0.
    const AltimetryManager* altimetry = AltimetryManager::instance();
    return i_Y - (altimetry ? altimetry->envSeaLevel() : 0);
}

} // namespace AircraftPredictionUtils

} // namespace game

// An explicit instantiation has to stand in a namespace that encloses its template, so it cannot
// move up into game.
template struct engine::Class<game::AircraftPredictorComponent>;
