// The page with which a player flies: stick, throttle, emergency power and the evasive roll go into the raw wishes of the
// aircraft, from where its next physics step takes them.
//
// The stick is a touch joystick, a touch pad, or the device itself that is tilted; keys, gamepad and mouse come through the
// action "Gameplay/Move" and are added to the first two.
#pragma once

#include "game/match/hud/ability_widgets.h"
#include "game/match/hud/input_page.h"
#include "game/match/hud/move_arrows.h"
#include "game/match/hud/touch_widgets.h"

namespace game {

class Aircraft;
class InputActions;

// What the hands do, as the aircraft's stick: x and z across (z the other way), y along. It keeps what it was, since pad and
// smoothing go on from there.
class FlightStick {
public:
    struct Touched {
        Vector2 axes;       // joystick: where it stands; pad: how far it moved
        Vector2 gain{1, 1}; // of the pad
        bool bInvertY = false;
    };
    const Vector3& control() const { return m_Control; }
    void Release() { m_Control = {}; }
    void Joystick(const Touched& i_Touched, Vector2 i_Keys);
    void Trackpad(const Touched& i_Touched, Vector2 i_Keys); // stays where it was pushed
    void Tilt(const Vector3& i_Acceleration, Vector2 i_Calibration, float i_Sensitivity);

private:
    void Approach(Vector2 i_Target, float i_PartAFrame);
    void Keep();
    Vector3 m_Control;
};

class UIPage_InputAircraftPhysics : public UIPage_Input {
public:
    void SetVirtualJoystickEnabled(bool i_bEnabled);
    void SetTrackpadEnabled(bool i_bEnabled);
    void SetThrottleEnabled(bool i_bEnabled);
    void SetRollEnabled(bool i_bEnabled);
    void SetVirtualJoystickAlwaysVisible(bool i_bVisible) {
        if (m_VirtualJoystick) m_VirtualJoystick->SetAlwaysVisible(i_bVisible);
    }
    void SetTrackpadAlwaysVisible(bool i_bVisible) {
        if (m_Trackpad) m_Trackpad->SetAlwaysVisible(i_bVisible);
    }
    void SetVirtualJoystickInvertY(bool i_bInvert) { m_bVirtualJoystickInvertY = i_bInvert; }
    void SetTrackpadInvertY(bool i_bInvert) { m_bTrackpadInvertY = i_bInvert; }
    const Vector3& control() const { return m_Stick.control(); }
    void Visit(Fields& v) override;

protected:
    void PreReferenceGoSet() override;
    void PostReferenceGoSet() override;
    void OnTakeControl() override;
    void OnReleaseControl() override;
    void OnControl() override;
    void OnDestroyCallback() override;

private:
    void OnThrottle(float i_Value) { m_ActualThrottle = i_Value; }
    void OnWepRequested() { m_bWepRequested = true; }
    void OnRollRequested() { m_bRollManeuverRequested = true; }
    void FollowAircraft(bool i_bFollow); // its engine moves the lever
    void SetLever(float i_Value);
    void ReadAxes();
    void ReadThrottle();
    void PassRequests();
    void UpdateAbilities();
    void Teach(float i_ThrottleBefore);
    InputActions* raw() const;
    void ReleaseAxes();

    Ref<UIElement_Throttle> m_Throttle;
    Ref<UIElement_Roll> m_Roll;
    Ref<UIElement_VirtualJoystick> m_VirtualJoystick;
    Ref<UIElement_Trackpad> m_Trackpad;
    float m_ThrottleUpRate = 1, m_ThrottleDownRate = 1; // a second
    float m_VirtualJoystickRadius = 200, m_TrackpadRadius = 200;
    Vector2 m_TrackpadHorizontalSensitivityRange{1, 1}, m_TrackpadVerticalSensitivityRange{1, 1};
    int32_t m_WepLockTier = 0, m_RollLockTier = 0; // the player's level from which they can be used
    bool m_bVirtualJoystickInvertY = false, m_bTrackpadInvertY = false;

    bool m_bVirtualJoystickEnabled = false, m_bTrackpadEnabled = false;
    FlightStick m_Stick;
    float m_ActualThrottle = 1;
    bool m_bWepRequested = false, m_bRollManeuverRequested = false;
    Ref<Aircraft> m_Aircraft;

    // In the very first battle, one after the other.
    enum class Lesson { Stick, Throttle, None };
    Lesson m_Lesson = Lesson::Stick;
    float m_LessonTime = 0; // s since he has begun to understand
    std::vector<Ref<UIElement_MoveArrows>> m_StickArrows, m_ThrottleArrows;
};

} // namespace game
