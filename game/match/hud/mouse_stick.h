// A mouse as a stick: captured, it stands for a lever that stays where it is pushed and slowly finds back to its middle. It
// feeds the same actions as keys and gamepad: the left button fires, the middle one launches, and while the right one is
// held the mouse looks around instead; the wheel selects bombs and rockets. Flying begins with it; Escape sets it free, a click beside the buttons takes it
// again. While a popup or a screen lies over the match, the hand is free for it.
#pragma once

#include "engine/ui/visual.h"
#include "game/common/namespace.h"

namespace game {

class MouseStick : public Component {
public:
    void Capture(bool i_bCapture) { Hold(m_bWanted = i_bCapture); }
    const Vector2& lever() const { return m_Lever; } // within a circle of 1
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override { Capture(false); }
    void OnAppPaused(bool i_bPaused) override {
        if (i_bPaused) Capture(false);
    }

private:
    void Hold(bool i_bHold);
    void Feed();
    float Reach() const;
    float m_Reach = 0.22f;                   // how far the mouse goes for everything, in heights of the screen
    float m_Centering = 0.4f;                // a second: a turn is held without pushing on
    float m_Dead = 0.03f, m_MarkReach = 150; // units on the screen
    Ref<Visual> m_Mark, m_FreeHint;          // where the lever stands; what is seen while the mouse is free
    bool m_bWanted = false, m_bCaptured = false, m_bFresh = false;
    Vector2 m_Lever, m_Look;
};

} // namespace game
