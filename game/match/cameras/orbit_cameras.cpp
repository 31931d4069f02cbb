/*
 * Keeps a camera on a sphere about a target, looking at its middle, with the angles coming from
 * the mouse or from the clock. Both components keep their own yaw and, late in each frame, pass it
 * with pitch and distance to Place, which overwrites the whole pose; turning the object by other
 * means therefore does not last.
 */
#include "game/match/cameras/orbit_cameras.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"

namespace game {

static void Place(Transform& o_Camera, const Transform* i_Target, float i_Yaw, float i_Pitch, float i_Distance) {
    const Quaternion rotation = Quaternion::Euler(i_Pitch, i_Yaw, 0);
    // Stepping back along the camera's own forward axis is what keeps the target in the centre of
    // the view.
    o_Camera.SetPose((i_Target ? i_Target->position() : Vector3()) + rotation * Vector3(0, 0, -i_Distance), rotation);
}

void CameraMouseOrbit::Visit(Fields& v) {
    v("target", m_Target);
    v("distance", m_Distance);
    v("speedX", m_SpeedX);
    v("speedY", m_SpeedY);
    v("minPitch", m_MinLimitY);
    v("maxPitch", m_MaxLimitY);
    v("minDistance", m_DistanceMin);
    v("maxDistance", m_DistanceMax);
}
void CameraMouseOrbit::OnStart() {
    // Starts from the authored rotation, so the first frame does not swing the view round to zero.
    const Vector3 angles = transform().rotation().euler();
    m_X = angles.y;
    m_Y = angles.x;
}
void CameraMouseOrbit::OnLateUpdate() {
    constexpr float c_PerPixel = 0.02f * 0.1f; // a mouse axis counts tenths of pixels
    if (Input::IsMouseHeld(1)) {
        // Yaw grows with the distance, pitch does not: at speed 120 and distance 5, a movement of
        // 10 turns 10 * 120 * 5 * 0.002 = 12 degrees, but pitches only 2.4.
        m_X += Input::mouseDelta().x * m_SpeedX * m_Distance * c_PerPixel;
        // The remainder must come before the clamp: 350 becomes -10 and stays within the default
        // limits, where clamping 350 itself would give 80.
        m_Y =
            Clamp(std::remainder(m_Y - Input::mouseDelta().y * m_SpeedY * c_PerPixel, 360.f), m_MinLimitY, m_MaxLimitY);
    }
    m_Distance = Clamp(m_Distance - Input::wheel() * 0.5f, m_DistanceMin, m_DistanceMax);
    Place(transform(), m_Target.get(), m_X, m_Y, m_Distance);
    // Raised after the pose is set, so that listeners find the camera in its new place.
    m_OnCameraUpdated.Raise();
}

void CameraOrbit::Visit(Fields& v) {
    v("target", m_Target);
    v("distance", m_Distance);
    v("speed", m_Speed);
    v("angle", m_Angle);
}
void CameraOrbit::OnLateUpdate() {
    // Wrapped at a full turn, so the angle stays small and keeps its precision however long it
    // runs.
    m_X = std::fmod(m_X + m_Speed * Clock::deltaTime, 360.f);
    Place(transform(), m_Target.get(), m_X, m_Angle, m_Distance);
}

} // namespace game

template struct engine::Class<game::CameraMouseOrbit>;
template struct engine::Class<game::CameraOrbit>;
