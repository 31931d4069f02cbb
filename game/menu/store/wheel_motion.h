// WheelMotion turns the wheel of fortune: at full speed until it is known where it stops, then it brakes evenly, and
// comes to rest exactly there, however long a frame takes. Angles are in degrees; the pieces lie clockwise and the
// wheel turns the other way, so piece i is above at i times its width.
//
//   motion.Start();                              // turns until told more
//   motion.StopAt(angle);                        // the next place; several wait for their turn
//   if (motion.Step(seconds)) ...                // true in the frame in which it has come to one of them
#pragma once

#include "game/common/namespace.h"

#include <deque>

namespace game {

class WheelMotion {
public:
    void Start();
    void StopAt(float i_Angle) { m_Stops.push_back(i_Angle); }
    bool Step(float i_Seconds);
    void Hurry(); // to the last place at once; the next step comes to it
    void Reset(); // at rest, as at the beginning

    bool IsTurning() const { return m_bTurning; }
    bool IsWaitingForMore() const { return m_bTurning && m_Stops.empty(); } // nobody said yet where to stop
    float angle() const { return m_Angle; }                                 // 0 to 360
    float speed() const { return m_Speed; }                                 // degrees a second

private:
    void Aim();
    std::deque<float> m_Stops;
    bool m_bTurning = false, m_bAimed = false, m_bFirst = true;
    float m_Angle = 0, m_Speed = 0, m_Left = 0, m_Pause = 0;
};

} // namespace game
