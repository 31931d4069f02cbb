/*
 * Keeps an object on a sphere about a pivot, described by yaw, pitch and distance, and computes
 * its pose from these late in the frame. Input turns the angles at once and notes the degrees in
 * m_Led. While a hand leads, these become a speed, which runs out as a glide after release and
 * then gives way to the drift. The shown distance trails the wanted one. EnableCamera derives
 * angles and distance from the present position, so the object must be put in place before that
 * call.
 */
#include "framework/graphics/menu_camera_orbit.h"

#include "engine/input/input.h"
#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"
#include "engine/ui/pointer.h"

#include <utility>

namespace framework {

// The limits of the pitch are read, but not whether they apply, which is true by default. Limits
// for the yaw have no name here and come through SetHorizontalClamp.
void MenuCameraOrbit::Visit(Fields& v) {
    v("pivot", m_Pivot);
    v("yaw", m_Yaw);
    v("pitch", m_Pitch);
    v("distance", m_Distance);
    v("nearest", m_Nearest);
    v("farthest", m_Farthest);
    v("drift", m_Drift);
    v("steered", m_bSteered);
    v("lowest", m_Pitches.least);
    v("highest", m_Pitches.most);
}
void MenuCameraOrbit::OnStart() {
    m_Camera = object().GetComponent<Camera>();
    m_ShownDistance = m_Distance;
}

void MenuCameraOrbit::EnableCamera(Transform* i_RotationPivot) {
    if (!i_RotationPivot) return;
    m_Pivot = i_RotationPivot;
    const Vector3 away = transform().position() - i_RotationPivot->position();
    m_Distance = m_ShownDistance = away.magnitude();
    m_Yaw = m_Pitch = 0;
    // The reverse of Place: an offset of (0, 2, -10) is 10.2 long and gives a pitch of 11.3 and a
    // yaw of 0. At the pivot itself there is no direction, so both angles stay 0.
    if (m_Distance > 1e-4f) {
        m_Pitch = std::asin(Clamp(away.y / m_Distance, -1, 1)) * c_RadToDeg;
        m_Yaw = std::atan2(-away.x, -away.z) * c_RadToDeg;
    }
    m_Glide = m_Led = {};
    SetEnabled(true);
    Place();
}
void MenuCameraOrbit::DisableCamera() {
    PauseCamera();
    m_Pivot = nullptr;
}
void MenuCameraOrbit::PauseCamera() {
    SetEnabled(false);
    m_Glide = m_Led = {};
    // A button still down after the pause must be pressed anew to lead; otherwise the way it went
    // meanwhile would turn the camera in one jump.
    m_bLeads = m_bHeld = false;
}
void MenuCameraOrbit::SetDistances(float i_Nearest, float i_Farthest) {
    m_Nearest = i_Nearest;
    m_Farthest = i_Farthest;
}

void MenuCameraOrbit::TurnBy(float i_Yaw, float i_Pitch) {
    // A free yaw wraps at 360. A clamped one must not: with limits of -30 and 30, a yaw of -10
    // would wrap to 350 and land on the wrong limit.
    m_Yaw = m_Yaws.bClamp ? m_Yaws.Keep(m_Yaw + i_Yaw) : Repeat(m_Yaw + i_Yaw, 360);
    m_Pitch = m_Pitches.Keep(m_Pitch + i_Pitch);
}
void MenuCameraOrbit::Turn(Vector2 i_Delta) {
    constexpr float c_YawPerUnit = 0.18f, c_PitchPerUnit = 0.1f;
    const Vector2 turn(i_Delta.x * c_YawPerUnit, -i_Delta.y * c_PitchPerUnit);
    TurnBy(turn.x, turn.y);
    m_Led += turn;
}
void MenuCameraOrbit::Approach(float i_Notches) {
    // Works by ratio, so a notch feels alike near and far: 100 becomes 90, then 81, and a notch
    // back undoes it. While m_Farthest is 0 the distance is fixed.
    if (m_Farthest > 0) m_Distance = Clamp(m_Distance * std::pow(0.9f, i_Notches), m_Nearest, m_Farthest);
}

void MenuCameraOrbit::HandleCameraInputs() {
    constexpr int c_Mouse = -1;
    constexpr float c_UnitsOfHeight = 1080;
    const auto& touches = Input::touches();
    const bool bMouse = touches.empty();
    const Vector2 place = bMouse ? Input::mousePosition() : touches[0].position;
    // Comes before the return below, as the wheel needs no button.
    if (bMouse && Input::wheel() != 0 && !Pointer::IsOverUI(place)) Approach(Input::wheel());
    if (bMouse && !Input::IsMouseHeld(0) && !Input::IsMouseHeld(1)) {
        m_bLeads = false;
        return;
    }
    const int finger = bMouse ? c_Mouse : touches[0].fingerId;
    const bool bPressed = Input::IsMousePressed(0) || Input::IsMousePressed(1);
    if (bMouse ? bPressed : touches[0].phase == TouchPhase::Began) {
        m_FingerId = finger;
        m_bLeads = !Pointer::IsOverUI(place);
    } else if (m_bLeads && m_FingerId == finger && place != m_LastPlace) {
        const float height = Window::height() > 0 ? float(Window::height()) : c_UnitsOfHeight;
        // Pixels become units of a screen 1080 high: 100 pixels in a window of 2160 count as 50,
        // so the same share of the height turns equally far.
        Turn((place - m_LastPlace) * (c_UnitsOfHeight / height));
    } else if (m_FingerId != finger) { // another one is the first now
        m_bLeads = false;
    }
    // Also noted while nothing leads, so that the next difference spans a single frame.
    m_LastPlace = place;
}

// What the hand did long ago counts for little: one that came to rest leaves no glide.
void MenuCameraOrbit::FollowHand(float i_Seconds) {
    constexpr float c_Memory = 0.05f; // s
    constexpr float c_Fastest = 150;  // degrees a second
    // Without time there is no speed; m_Led is kept and counts in the next frame.
    if (i_Seconds <= 0) return;
    const Vector2 speed = std::exchange(m_Led, {}) / i_Seconds;
    // The exponential makes the smoothing independent of the frame rate: at 60 frames a second the
    // glide closes 28 percent of the gap each time.
    m_Glide += (speed - m_Glide) * (1 - std::exp(-i_Seconds / c_Memory));
    if (m_Glide.magnitude() > c_Fastest) m_Glide *= c_Fastest / m_Glide.magnitude();
}
void MenuCameraOrbit::OnLateUpdate() {
    if (!m_Pivot) return;
    if (m_bSteered) HandleCameraInputs();
    const float seconds = Clock::unscaledDeltaTime;
    if (m_bLeads || m_bHeld || m_Led != Vector2()) {
        FollowHand(seconds);
    } else {
        m_Glide *= std::exp(-4 * seconds);
        // Decay alone would never quite end. The cut makes the glide exactly 0, which is also what
        // lets the drift set in; from 150 this takes about 1.4 seconds.
        if (m_Glide.magnitude() < 0.5f) m_Glide = {};
        const float drift = m_Glide != Vector2() ? 0 : m_Drift;
        TurnBy((m_Glide.x + drift) * seconds, m_Glide.y * seconds);
    }
    m_ShownDistance += (m_Distance - m_ShownDistance) * (1 - std::exp(-10 * seconds));
    Place();
}
void MenuCameraOrbit::Place() {
    // Steps back when the picture is narrower than 16:9, so that its width still holds the same
    // things: an aspect of 1 gives 1.78 times the distance. Aspects below 0.5 count as 0.5.
    const float narrower = m_Camera ? std::max(1.f, 16 / 9.f / std::max(m_Camera->aspect(), 0.5f)) : 1;
    const Quaternion view = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    transform().SetPose(m_Pivot->position() - view * Vector3(0, 0, m_ShownDistance * narrower), view);
    m_OnCameraUpdated.Raise();
}

} // namespace framework

template struct engine::Class<framework::MenuCameraOrbit>;
