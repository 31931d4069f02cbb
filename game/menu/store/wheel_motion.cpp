#include "game/menu/store/wheel_motion.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float c_FullSpeed = 720, c_Acceleration = 1800; // degrees a second
static constexpr float c_Braking = 720;                          // degrees before its end at which it begins to brake

static float Around(float i_Angle) {
    const float rest = std::fmod(i_Angle, 360.f);
    return rest < 0 ? rest + 360 : rest;
}

void WheelMotion::Start() {
    m_bTurning = m_bFirst = true;
    m_bAimed = false;
    m_Stops.clear();
    m_Speed = m_Pause = 0;
}
void WheelMotion::Reset() {
    *this = {};
}
void WheelMotion::Hurry() {
    if (m_Stops.empty()) return;
    m_Stops.erase(m_Stops.begin(), m_Stops.end() - 1);
    m_Angle = Around(m_Stops.back());
    m_bAimed = true;
    m_Left = m_Pause = 0;
}

void WheelMotion::Aim() {
    const float ahead = Around(m_Stops.front() - m_Angle);
    m_Left = ahead + (m_bFirst ? 1080 : 360); // whole turns, or it would seem to know its place from the start
    m_bAimed = true;
    m_bFirst = false;
}
bool WheelMotion::Step(float i_Seconds) {
    if (!m_bTurning) return false;
    if (m_Pause > 0) {
        m_Pause -= i_Seconds;
        return false;
    }
    if (!m_Stops.empty() && !m_bAimed) Aim();
    m_Speed = std::min(m_Speed + c_Acceleration * i_Seconds, c_FullSpeed);
    if (!m_bAimed) {
        m_Angle = Around(m_Angle + m_Speed * i_Seconds);
        return false;
    }
    constexpr float c_Near = 0.1f, c_Slowest = 12; // or the last degree would take for ever
    m_Speed = std::min(m_Speed, std::max(c_FullSpeed * std::sqrt(m_Left / c_Braking), c_Slowest));
    const float step = std::min(m_Speed * i_Seconds, m_Left);
    m_Angle = Around(m_Angle + step);
    m_Left -= step;
    if (m_Left > c_Near) return false;

    m_Angle = Around(m_Stops.front());
    m_Stops.pop_front();
    m_bAimed = false;
    m_Speed = 0;
    constexpr float c_Look = 0.8f; // s, at each one before it goes on
    m_Pause = c_Look;
    m_bTurning = !m_Stops.empty();
    return true;
}

} // namespace game
