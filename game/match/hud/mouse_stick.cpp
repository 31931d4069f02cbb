/*
 * Turns the movement of a captured mouse into a lever and into game actions. Two flags share the
 * work: m_bWanted says what the player asked for, m_bCaptured what holds right now, and Hold
 * brings the second in line. OnUpdate then moves the lever or the look, and Feed sends all actions
 * anew, so that none stays set after a release.
 */
#include "game/match/hud/mouse_stick.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"
#include "engine/ui/pointer.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/game_input.h"
#include "game/common/game_options.h"

#include <cmath>

namespace game {

using Action = GameInput::Action;

void MouseStick::Visit(Fields& v) {
    v("reach", m_Reach);
    v("centering", m_Centering);
    v("dead", m_Dead);
    v("mark", m_Mark);
    v("markReach", m_MarkReach);
    v("freeHint", m_FreeHint);
}
// What lies under a point of the screen and wants the mouse for itself: not the open areas, on which a finger steers.
static bool IsTakenAt(Vector2 i_Pixel) {
    SceneObject* hit = Pointer::HitAt(i_Pixel);
    if (!hit) return false;
    // A handler that is no listener takes the mouse. Otherwise a listener leaves it free, and a
    // plain picture with neither blocks it.
    for (Component* c : hit->components())
        if (dynamic_cast<PointerHandler*>(c) && !dynamic_cast<PointerListener*>(c)) return true;
    return !hit->GetComponent<PointerListener>();
}
void MouseStick::OnEnabled() {
    if (Window::IsOpen() && !Window::IsOffscreen()) Capture(true);
}
void MouseStick::Hold(bool i_bHold) {
    // Only a change gets past here, so the call in each frame does not throw the lever back to its
    // middle.
    if (std::exchange(m_bCaptured, i_bHold) == i_bHold) return;
    Window::CaptureMouse(i_bHold);
    m_Lever = m_Look = {};
    m_bFresh = true; // the click that takes it does not fire, and the jump to the middle steers nothing
    Feed();
}
void MouseStick::Feed() {
    // The dead zone is cut out and the rest stretched, so nothing jumps at its edge: with 0.03 a
    // push of 0.515 gives 0.5, and 1 stays 1.
    float push = m_Lever.magnitude(), used = Clamp01((push - m_Dead) / (1 - m_Dead));
    Input::SetAction(GameInput::GetActionName(Action::Move), push > 0 ? m_Lever * (used / push) : Vector2());
    auto button = [&](Action i_Action, int i_Button) {
        Input::SetAction(GameInput::GetActionName(i_Action),
                         {m_bCaptured && !m_bFresh && Input::IsMouseHeld(i_Button) ? 1.f : 0.f, 0});
    };
    button(Action::MachineGunFire, 0);
    button(Action::ArmamentLaunch, 2);
    const float wheel = m_bCaptured ? Input::wheel() : 0;
    Input::SetAction(GameInput::GetActionName(Action::ArmamentPrev), {wheel > 0 ? 1.f : 0.f, 0});
    Input::SetAction(GameInput::GetActionName(Action::ArmamentNext), {wheel < 0 ? 1.f : 0.f, 0});
    Input::SetAction(GameInput::GetActionName(Action::CameraMove), m_Look);
}
float MouseStick::Reach() const { // from double to half of it, as the player likes
    // Settings of 0, 0.5 and 1 give 2, 1 and 0.5 times m_Reach.
    return m_Reach * std::exp2(1 - 2 * Clamp01(GameOptions::option_SensitivityMain()));
}
void MouseStick::OnUpdate() {
    const Vector2 middle(float(Window::width()) / 2, float(Window::height()) / 2);
    if (m_bCaptured && Input::IsKeyPressed("Escape"))
        Capture(false);
    else if (!m_bWanted && Input::IsMousePressed(0) && Input::touches().empty() && !IsTakenAt(Input::mousePosition()))
        m_bWanted = true;
    // While something covers the middle the mouse is let go, but m_bWanted stays, so it is taken
    // again without a click.
    Hold(m_bWanted && !IsTakenAt(middle));
    UIBinder::BindActive(m_Mark, m_bCaptured);
    UIBinder::BindActive(m_FreeHint, !m_bWanted && !Window::IsOffscreen()); // there nobody clicks
    if (!m_bCaptured) return;
    const bool bLooks = Input::IsMouseHeld(1);
    Vector2& pushed = bLooks ? m_Look : m_Lever;
    if (m_bFresh)
        m_bFresh = Input::IsMouseHeld(0);
    else
        pushed += Input::mouseDelta() / (Reach() * float(Window::height()));
    if (pushed.magnitude() > 1) pushed = pushed.normalized();
    if (!bLooks) { // meanwhile the stick stays where it was
        m_Look = {};
        // The decay does not depend on the frame rate: at 0.4 about 67 % of the lever is left
        // after a second.
        m_Lever *= std::exp(-m_Centering * Clock::deltaTime);
    }
    Feed();
    if (m_Mark) m_Mark->transform().SetLocalPosition(m_Lever * m_MarkReach);
}

} // namespace game

template struct engine::Class<game::MouseStick>;
