#include "framework/graphics/menu_camera_orbit.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/render/window.h"
#include "engine/ui/pointer.h"
#include "framework/core/vector_libraries.h"

namespace framework {

using ZoVector2FunctionLibrary::ClampMagnitude;

void MenuCameraOrbit::Visit(Fields& v) {
    v("horizontalUnit", m_CameraHorizontalRotationUnit);
    v("verticalUnit", m_CameraVerticalRotationUnit);
    v("decelerationUnit", m_CameraDecelerationUnit);
    v("maxVelocity", m_CameraMaxVelocity);
    v("maxAcceleration", m_CameraMaxAcceleration);
    v("deceleration", m_CameraDeceleration);
}
void MenuCameraOrbit::OnCreated() {
    m_Screen = {float(Window::width()), float(Window::height())};
}

void MenuCameraOrbit::EnableCamera(Transform* i_RotationPivot) {
    if (!i_RotationPivot) return;
    m_CameraRotationPivot = i_RotationPivot;
    m_Polar = m_Elevation = m_Radius = 0;
    transform().LookAt(i_RotationPivot->position());
    SetupCoordinates();
    SetEnabled(true);
}
void MenuCameraOrbit::DisableCamera() {
    PauseCamera();
    m_CameraRotationPivot = nullptr;
    m_Elevations = m_Polars = {};
    m_Polar = m_Elevation = m_Radius = 0;
}
void MenuCameraOrbit::PauseCamera() {
    SetEnabled(false);
    m_Velocity = m_Acceleration = {};
}

void MenuCameraOrbit::SetupCoordinates() {
    if (!m_CameraRotationPivot) return;
    Vector3 d = transform().position() - m_CameraRotationPivot->position();
    m_Radius = d.magnitude();
    if (d.sqrMagnitude() <= c_Tiny) {
        m_Radius = m_Polar = m_Elevation = 0;
        return;
    }
    if (std::abs(d.x) > c_Tiny)
        m_Polar = std::atan(d.z / d.x) + (d.x < 0 ? c_Pi : 0);
    else if (std::abs(d.z) > c_Tiny) // straight before or behind it
        m_Polar = std::copysign(c_Pi / 2, d.z);
    m_Elevation = std::asin(Clamp(d.y / m_Radius, -1, 1));
}

void MenuCameraOrbit::HandleCameraInputs() {
    const auto& touches = Input::touches();
    if (touches.empty() && !Input::IsMouseHeld(0)) {
        m_IsTouching = m_IsOnUI = false;
        return;
    }
    if (!touches.empty()) {
        if (m_IsTouching && touches[0].fingerId != m_FingerId) { // another finger is the first one now
            m_IsTouching = m_IsOnUI = false;
            return;
        }
        m_FingerId = touches[0].fingerId;
    }
    Vector2 pixel = touches.empty() ? Input::mousePosition() : touches[0].position;
    Vector2 place(m_Screen.x > 0 ? pixel.x / m_Screen.x : 0, m_Screen.y > 0 ? pixel.y / m_Screen.y : 0);
    if (touches.empty() ? Input::IsMousePressed(0) : touches[0].phase == TouchPhase::Began) {
        m_IsOnUI = Pointer::IsOverUI(pixel);
        m_IsTouching = !m_IsOnUI;
        m_TouchInitialPosition = m_TouchFinalPosition = place;
        m_TouchInitialTime = m_TouchFinalTime = Clock::time;
        m_Acceleration = {};
    } else if (m_IsTouching && !m_IsOnUI) {
        m_TouchFinalPosition = place;
        m_TouchFinalTime = Clock::time;
        float seconds = float(m_TouchFinalTime - m_TouchInitialTime);
        m_Velocity =
            seconds > 0 ? ClampMagnitude((m_TouchFinalPosition - m_TouchInitialPosition) / seconds, m_CameraMaxVelocity)
                        : Vector2();
        m_Acceleration = seconds > 0 ? ClampMagnitude(m_Velocity / seconds, m_CameraMaxAcceleration) : Vector2();
    }
}

// A glide slows down to rest and never turns back.
float MenuCameraOrbit::ComputeInputRotationDelta(float i_Velocity, float i_Acceleration, float i_RotationUnit) const {
    float next =
        i_Velocity + i_Acceleration * (m_IsTouching ? i_RotationUnit : m_CameraDecelerationUnit) * Clock::deltaTime;
    if ((next >= 0) != (i_Velocity >= 0) || (i_Velocity == 0 && !m_IsTouching)) return 0;
    return next;
}

void MenuCameraOrbit::OrbitPolar(float dx, float dy) {
    if (!m_CameraRotationPivot) return;
    m_Polar = m_Polars.Keep(m_Polar - Clock::deltaTime * dx);
    m_Elevation = m_Elevations.Keep(m_Elevation + Clock::deltaTime * dy);
    Vector3 pivot = m_CameraRotationPivot->position();
    float flat = m_Radius * std::cos(m_Elevation);
    transform().SetPosition(
        pivot + Vector3(flat * std::cos(m_Polar), m_Radius * std::sin(m_Elevation), flat * std::sin(m_Polar)));
    transform().LookAt(pivot);
}

void MenuCameraOrbit::OnUpdate() {
    HandleCameraInputs();
    // A press that turned nothing has no acceleration: then the glide that it met slows down by itself.
    Vector2 way = m_Acceleration == Vector2() ? m_Velocity : m_Acceleration;
    Vector2 acceleration = m_IsTouching ? m_Acceleration : way.normalized() * m_CameraDeceleration;
    Vector2 delta(ComputeInputRotationDelta(m_Velocity.x, acceleration.x, m_CameraHorizontalRotationUnit),
                  ComputeInputRotationDelta(m_Velocity.y, acceleration.y, m_CameraVerticalRotationUnit));
    OrbitPolar(delta.x, -delta.y);
    m_TouchInitialPosition = m_TouchFinalPosition;
    m_TouchInitialTime = m_TouchFinalTime;
    m_Velocity = ClampMagnitude(delta, m_CameraMaxVelocity);
}

} // namespace framework

template struct engine::Class<framework::MenuCameraOrbit>;
