// GameInput stands between the devices and the game: actions by name, the touches of every frame since somebody last
// looked, the layout of the controls, and how the device lies in the hands.
#pragma once

#include "engine/input/input.h"
#include "engine/objects/component.h"
#include "game/common/game_definitions.h"

namespace game {

struct GameInput {
    enum class Action : int32_t {
        None,
        Move,
        ThrottleUp,
        ThrottleDown,
        WEP,
        Roll,
        MachineGunFire,
        ArmamentLaunch,
        ArmamentPrev,
        ArmamentNext,
        CameraMove,
        CameraSwitch,
        RadarZoom
    };
    static constexpr int actionCount = 13;
    static std::string_view GetActionName(Action i_Action) { return GetActionNameByIndex(int(i_Action)); }
    static std::string_view GetActionNameByIndex(int i_Index); // empty outside the table
    static Vector2 GetVector2(Action i_Action) { return Input::ActionVector(GetActionName(i_Action)); }
    static float GetAxis(Action i_Action) { return Input::ActionValue(GetActionName(i_Action)); }
    static bool GetButton(Action i_Action) { return Input::IsActionHeld(GetActionName(i_Action)); }
    static bool GetButtonDown(Action i_Action) { return Input::IsActionPressed(GetActionName(i_Action)); }
    static bool GetButtonUp(Action i_Action) { return Input::IsActionReleased(GetActionName(i_Action)); }
};

class InputHelper : public Component { // who swipes faster than the camera looks loses nothing
public:
    bool bInputAllowed() const { return m_bInputAllowed; }
    void SetInputAllowed(bool i_bAllowed); // forgets what was kept
    int frameCount();
    int GetFrameTouchCount(int i_FrameIndex, int* o_Frame = nullptr);
    bool TryGetTouch(int i_FrameIndex, int i_TouchIndex, Touch& o_Touch, int* o_Frame = nullptr);
    void Consume(int i_FrameIndex);
    void ConsumeAll() { m_Frames.clear(); }
    void Collect(); // once a frame, whoever asks first

protected:
    void OnUpdate() override { Collect(); }

private:
    struct Frame {
        int64_t number;
        std::vector<Touch> touches;
    };
    const Frame* At(int i_FrameIndex);
    bool m_bInputAllowed = true;
    int64_t m_LastFrame = -1;
    std::vector<Frame> m_Frames;
};

struct InputUtility {
    static bool HasTilt();                   // something has leaned the device by now: a desktop stands where it stands
    static FlightInputMethod FlightMethod(); // as the player likes it, and as far as this device can do it
    static std::string SelectLayout();       // as the player's options say: "Default_A_Thr2"
    static std::string SelectLayout(bool i_bUseAltInputLayout, bool i_bUseAltWeaponLayout,
                                    bool i_bUseAltThrottleLayout);
    static void UpdateCalibration(); // as it lies in the hands now, that is straight ahead
};

} // namespace game
