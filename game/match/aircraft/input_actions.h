// InputActions hold what the pilot wants in the next step: the stick, the throttle, and two buttons that ask once. The
// player's controls, the assists and the bots all write here.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

#include <algorithm>

namespace game {

class InputActions {
public:
    const Vector3& control() const { return m_Control; } // x yaw, y pitch, z roll, -1 to 1
    void SetControl(const Vector3& c) {
        m_Control = {std::clamp(c.x, -1.f, 1.f), std::clamp(c.y, -1.f, 1.f), std::clamp(c.z, -1.f, 1.f)};
    }
    float throttle() const { return m_Throttle; }
    void SetThrottle(float i_Throttle) { m_Throttle = std::clamp(i_Throttle, 0.f, 1.f); }
    bool bWepRequested = false, bRollManeuverRequested = false;
    void Consume() { bWepRequested = bRollManeuverRequested = false; } // asked for once, and not kept for later
    void Clear() { *this = InputActions(); }

private:
    Vector3 m_Control;
    float m_Throttle = 1;
};

} // namespace game
