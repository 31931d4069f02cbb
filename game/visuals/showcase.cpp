/*
 * Moves the scene's objects each frame: the patrol computes its place on a circle from an angle it
 * adds up, and the camera places itself around its target in the late update. The parked aircraft
 * acts once, at its start. Patrol and parking look for an AircraftModel on their own object and do
 * without it if there is none.
 */
#include "game/visuals/showcase.h"

#include "engine/input/input.h"
#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/pointer.h"
#include "game/visuals/aircraft_builder.h"

namespace game {

void PatrolFlight::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("speed", speed);
    v("phase", phase);
}

void PatrolFlight::OnUpdate() {
    // Speed over radius is the angle per second: 95 / 1200 is 0.079 radians, so a round takes
    // about 79 seconds. The radius must not be zero.
    m_Angle += speed / radius * Clock::deltaTime;
    float a = m_Angle + phase * c_DegToRad, t = float(Clock::time);
    Vector3 at = center + Vector3(std::sin(a) * radius, std::sin(t * 0.23f) * 9, std::cos(a) * radius);
    Vector3 ahead(std::cos(a), std::cos(t * 0.23f) * 0.03f, -std::sin(a));
    // The bank of a level turn, atan(v² / (r g)): 95 and 1200 give about 37 degrees, with a slight
    // sway on top.
    float bank = std::atan(speed * speed / (radius * 9.81f)) * c_RadToDeg + std::sin(t * 0.7f) * 1.6f;
    m_Wag = std::max(0.f, m_Wag - Clock::deltaTime / 2.4f);
    // While m_Wag runs from 1 to 0 in 2.4 seconds, the sine makes three full swings that shrink
    // from 24 degrees to nothing.
    bank += std::sin(m_Wag * 6 * c_Pi) * 24 * m_Wag;
    transform().SetPose(at, Quaternion::LookRotation(ahead) * Quaternion::AngleAxis(-bank, Vector3::Forward()));
    m_Propeller = Repeat(m_Propeller + 2200 * Clock::deltaTime, 360);
    if (auto* model = GetComponent<AircraftModel>()) model->SetPropeller(0, m_Propeller, 1);
}

void ParkedAircraft::OnStart() {
    // Only the heading is handed over, not the object's pitch or roll.
    if (auto* model = GetComponent<AircraftModel>())
        model->Stand(transform().position(), transform().rotation().euler().y);
}

void OrbitCamera::Visit(Fields& v) {
    v("target", target);
    v("distance", distance);
    v("yaw", yaw);
    v("pitch", pitch);
    v("drift", drift);
    v("aside", aside);
    v("offset", offset);
}

void OrbitCamera::OnLateUpdate() {
    if (!target) return;
    if (Input::IsMouseHeld(0) && !Pointer::selected())
        m_Spin = Input::mouseDelta() * 0.25f;
    else
        m_Spin *= std::exp(-5 * Clock::unscaledDeltaTime);
    yaw = Repeat(yaw + m_Spin.x + (m_Spin.magnitude() < 0.01f ? drift * Clock::deltaTime : 0), 360);
    pitch = Clamp(pitch - m_Spin.y, -25, 80);
    distance = Clamp(distance * std::pow(0.9f, Input::wheel()), 9, 120);
    Vector3 middle = target->position() + offset;
    Quaternion turn = Quaternion::Euler(pitch, yaw, 0);
    auto* camera = GetComponent<Camera>();
    // The picture's width at the target's distance, so that aside keeps its meaning while the
    // wheel zooms. Without a camera it is 0 and aside has no effect.
    float width = camera ? 2 * distance * std::tan(camera->fieldOfView * c_DegToRad / 2) * camera->aspect() : 0;
    transform().SetPose(middle - turn * Vector3(aside * width, 0, distance), turn);
}

} // namespace game

template struct engine::Class<game::PatrolFlight>;
template struct engine::Class<game::OrbitCamera>;
template struct engine::Class<game::ParkedAircraft>;
