/*
 * Turns mouse, wheel and time into yaw, pitch and distance, then places the object behind its
 * target, in the late update.
 */
#include "game/visuals/orbit_camera.h"

#include "engine/input/input.h"
#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/transform.h"
#include "engine/time/clock.h"
#include "engine/ui/pointer.h"

namespace game {

void OrbitCamera::Visit(Fields& v) {
    v("target", target);
    v("distance", distance);
    v("yaw", yaw);
    v("pitch", pitch);
    v("drift", drift);
}

void OrbitCamera::OnLateUpdate() {
    if (!target) return;
    if (Input::IsMouseHeld(0) && !Pointer::selected())
        m_Spin = Input::mouseDelta() * 0.25f;
    else
        m_Spin *= std::exp(-5 * Clock::unscaledDeltaTime);
    // A released spin fades by unscaled time; only below 0.01 does the drift set in, which follows
    // scaled time.
    yaw = Repeat(yaw + m_Spin.x + (m_Spin.magnitude() < 0.01f ? drift * Clock::deltaTime : 0), 360);
    pitch = Clamp(pitch - m_Spin.y, -25, 80);
    // One wheel step takes a tenth off: 19 becomes 17.1.
    distance = Clamp(distance * std::pow(0.9f, Input::wheel()), 9, 120);
    const Quaternion turn = Quaternion::Euler(pitch, yaw, 0);
    transform().SetPose(target->position() - turn * Vector3(0, 0, distance), turn);
}

} // namespace game

template struct engine::Class<game::OrbitCamera>;
