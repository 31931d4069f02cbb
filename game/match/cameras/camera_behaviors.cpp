/*
 * Works out where an aircraft's camera stands, how it is turned and how wide it sees. Each Run
 * reads its tunables through data() and writes its part into o_View; what it leaves alone keeps
 * the value the caller put there. The smoothed ones go on from an earlier result: the third-person
 * view from its own m_To and m_Up, the arcade and death views from i_CurrentView. i_bFirstApply
 * cuts that link, so that nothing from an earlier use is blended in.
 */
#include "game/match/cameras/camera_behaviors.h"

#include "engine/math/smoothing.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "engine/physics/physics.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/cameras/vehicle_camera.h"

namespace game {

using View = VehicleCameraView;

// The part of the way that is gone after a time at so many a second: however long a frame takes, what follows ends at the
// same place.
static float Followed(float i_PerSecond, float i_DeltaTime) {
    // What is left multiplies from step to step: at 5 a second, two steps of 0.05 s leave 0.7788 *
    // 0.7788 = 0.6065, the same as one of 0.1 s. A time of 0 moves nothing, and a long one comes
    // close to 1 without overshooting.
    return 1 - std::exp(-i_PerSecond * i_DeltaTime);
}

void ThirdPersonCameraBehaviorData::Visit(Fields& v) {
    v("arm", arm);
    v("timeMult", timeMult);
    v("speed", speed);
    v("kV", kV);
    v("kCRU", kCRU);
    v("kY", kY);
    v("kRU", kRU);
}
void FirstPersonCameraBehaviorData::Visit(Fields& v) {
    v("arm", arm);
    v("seat", seat);
}
void FixedVehicleCameraBehaviorData::Visit(Fields& v) {
    // The keys differ from the members here, so a lookup by name needs "offset" and "angles"; a
    // member can be renamed freely, a key cannot.
    v("offset", localOffset);
    v("angles", localEulerAngles);
}
void CameraArmBehaviorData::Visit(Fields& v) {
    v("arm", arm);
    v("angles", armRot);
}
void ArcadeFlyCameraBehaviorData::Visit(Fields& v) {
    v("smoothSpeed", cameraSmoothSpeed);
}
void DeathCameraBehaviorData::Visit(Fields& v) {
    v("pitch", pitchAngle);
    v("speed", speed);
    v("minAltitude", minAltitude);
    v("distance", distance);
}
void BaseFovCameraBehaviorData::Visit(Fields& v) {
    v("fov", fov);
}

void ThirdPersonCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&,
                                    const View& i_CurrentView, bool i_bFirstApply, View& o_View) {
    SceneObject* target = i_Camera.targetVehicleGo();
    auto* body = target ? target->GetComponent<Body>() : nullptr;
    auto* physics = target ? target->GetComponent<AircraftPhysics>() : nullptr;
    // Leaving here keeps both o_View and the smoothed members as they were.
    if (!body || !physics) return;
    const ThirdPersonCameraBehaviorData& d = *data();
    const auto& simulation = physics->aircraftState().simulation;
    const Vector3 place = target->transform().position(), forward = target->transform().forward(),
                  up = target->transform().up();

    Vector3 level(forward.x, 0, forward.z);
    // The sum weighs nose, flight path and horizon: at 100 m/s a kV of 0.02 gives the path a
    // weight of 2 against the nose's 1. The level part is not normalized, so it fades as the nose
    // nears the vertical, and it is gone at an aeroFactor of 1.
    Vector3 lead = (forward + body->velocity() * d.kV + level * (d.kCRU * (1 - simulation.aeroFactor))).normalized();
    if (i_bFirstApply) {
        m_To = -lead;
        m_Up = up;
        m_RelativeX = m_RelativeY = 0;
    } else {
        // Direction and up share one rate, the gaze offsets below have a faster one: with the
        // defaults of 3 and 12, a frame of 1/60 s covers about 5% and 18% of the way.
        m_Up = Slerp(m_Up, up, Followed(d.timeMult, dt));
        m_To = Slerp(m_To, -lead, Followed(d.timeMult, dt));
        m_RelativeX += Followed(d.speed, dt) * (simulation.relativeSpeed.x - m_RelativeX);
        m_RelativeY += Followed(d.speed, dt) * (simulation.relativeSpeed.y - m_RelativeY);
    }
    Vector3 above = place + m_Up * (d.kY * d.arm.y);
    // arm.z is negative and m_To points backwards, so the minus puts the eye behind: with the
    // default arm 2.8 m up and 15 m back.
    o_View.position = above - m_To * d.arm.z;
    // The offsets are laid along the axes of the current view, because the new rotation is only
    // found from this point. With both at 0 the gaze runs exactly against m_To.
    Vector3 look = above - (i_CurrentView.rotation * Vector3::Right() * m_RelativeX +
                            i_CurrentView.rotation * Vector3::Up() * m_RelativeY) *
                               d.kRU;
    o_View.rotation = Quaternion::LookRotation((look - o_View.position).normalized(), m_Up);
}

void FirstPersonCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float, const View&, const View&, bool,
                                    View& o_View) {
    SceneObject* target = i_Camera.targetVehicleGo();
    SceneObject* seat = target && !data()->seat.empty() ? target->Find(data()->seat) : nullptr;
    // Only the position is written. A seat that is not named or not found adds nothing, and the
    // arm then begins at the aircraft's origin.
    o_View.position = data()->arm + (seat ? seat->transform().localPosition() : Vector3());
}
void FixedVehicleCameraBehavior::Run(const VehicleCameraComponent&, float, const View&, const View&, bool,
                                     View& o_View) {
    o_View = {data()->localOffset, Quaternion::Euler(data()->localEulerAngles)};
}
void CameraArmBehavior::Run(const VehicleCameraComponent&, float, const View&, const View&, bool, View& o_View) {
    o_View = {data()->arm, Quaternion::Euler(data()->armRot)};
}

Quaternion ArcadeFlyCameraBehavior::Damp(const Quaternion& a, const Quaternion& b, float i_Lambda, float dt) {
    return Slerp(a, b, Followed(i_Lambda, dt));
}
void ArcadeFlyCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&,
                                  const View& i_CurrentView, bool i_bFirstApply, View& o_View) {
    SceneObject* target = i_Camera.targetVehicleGo();
    if (!target) return;
    const Quaternion& wanted = target->transform().rotation();
    // The position is taken over at once and only the turn lags, so the pivot never trails behind
    // a fast aircraft.
    o_View = {target->transform().position(),
              i_bFirstApply ? wanted : Damp(i_CurrentView.rotation, wanted, data()->cameraSmoothSpeed, dt)};
}

void DeathCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&, const View& i_CurrentView,
                              bool i_bFirstApply, View& o_View) {
    constexpr float c_Sky = 5000, c_Room = 2; // m; the room is between the eye and a slope
    SceneObject* target = i_Camera.targetVehicleGo();
    auto* physics = target ? target->GetComponent<AircraftPhysics>() : nullptr;
    // Without a target the position that came in through o_View is used.
    if (target) o_View.position = target->transform().position();
    const Vector3 over(o_View.position.x, c_Sky, o_View.position.z);
    float surface = physics ? physics->aircraftState().environment.seaLevel : 0;
    RayHit hit;
    // The ray starts at 5000 m and is 10000 m long, so it also finds ground below zero. The sea
    // level stays the floor where the ground lies lower or none is hit.
    if (Physics::Raycast(over, -Vector3::Up(), 2 * c_Sky, hit, 1u << LayerGround))
        surface = std::max(surface, hit.point.y);
    o_View.position.y = std::max(o_View.position.y, surface + data()->minAltitude);
    // The first view has a fixed heading, whatever the wreck's attitude. Later turns are
    // multiplied from the left, about the world's up, so the pitch is kept; at 5 degrees a second
    // a frame of 0.02 s adds 0.1 degree.
    o_View.rotation = i_bFirstApply ? Quaternion::AngleAxis(data()->pitchAngle, Vector3::Right())
                                    : Quaternion::AngleAxis(data()->speed * dt, Vector3::Up()) * i_CurrentView.rotation;
    if (data()->distance <= 0) return;
    const Vector3 back = o_View.rotation * -Vector3::Forward();
    const bool bLand =
        Physics::SphereCast(o_View.position, c_Room, back, data()->distance, std::span(&hit, 1), 1u << LayerGround) > 0;
    // hit.distance is how far the sphere's centre went before it touched: a wall 15 m straight
    // behind stops the eye after 13 m.
    o_View.position += back * (bLand ? hit.distance : data()->distance);
}

void BaseFovCameraBehavior::Run(const VehicleCameraComponent&, float, const View&, const View&, bool, View& o_View) {
    o_View.fov = data()->fov;
}

} // namespace game

// Explicit instantiations have to stand in a namespace that encloses the template's own, hence
// outside of game.
template struct engine::Class<game::ThirdPersonCameraBehaviorData>;
template struct engine::Class<game::FirstPersonCameraBehaviorData>;
template struct engine::Class<game::FixedVehicleCameraBehaviorData>;
template struct engine::Class<game::CameraArmBehaviorData>;
template struct engine::Class<game::ArcadeFlyCameraBehaviorData>;
template struct engine::Class<game::DeathCameraBehaviorData>;
template struct engine::Class<game::ThirdPersonCameraBehavior>;
template struct engine::Class<game::FirstPersonCameraBehavior>;
template struct engine::Class<game::FixedVehicleCameraBehavior>;
template struct engine::Class<game::CameraArmBehavior>;
template struct engine::Class<game::ArcadeFlyCameraBehavior>;
template struct engine::Class<game::DeathCameraBehavior>;
template struct engine::Class<game::BaseFovCameraBehaviorData>;
template struct engine::Class<game::BaseFovCameraBehavior>;
