// Input knows what the player's hands do: touches, mouse, keys, gamepad, and the game's named actions over all of them.
// It is sampled once a frame from the window's events; tests and a game that plays by itself feed it by hand.
#pragma once

#include "engine/math/vector.h"
#include "engine/text/enum.h"

#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

namespace engine {

enum class TouchPhase : int32_t { Began, Moved, Stationary, Ended, Canceled };

struct Touch { // positions in pixels from the bottom left
    int fingerId = 0;
    Vector2 position, deltaPosition;
    TouchPhase phase = TouchPhase::Began;
    int tapCount = 1;
};

enum class InputDevice : int32_t { Keys, Pad, Finger }; // the mouse belongs to the keys
ENUM_NAMES(InputDevice, {InputDevice::Keys, "keys"}, {InputDevice::Pad, "pad"}, {InputDevice::Finger, "finger"})

class Input {
public:
    static void Connect();                      // listens to the window; once
    static const std::vector<Touch>& touches(); // of this frame, in order of arrival; a mouse is none

    static Vector2 mousePosition();
    static Vector2 mouseDelta(); // since the last frame; goes on while the mouse is captured
    static float wheel();
    static bool IsMouseHeld(int i_Button);    // 0 left, 1 right, 2 middle
    static bool IsMousePressed(int i_Button); // went down in this frame
    static bool IsMouseReleased(int i_Button);
    static Vector2 MousePlaceOf(int i_Button,
                                bool i_bDown); // where it went down, or up, last: the mouse has moved since

    // Keys by what is printed there on a US keyboard, so that W, A, S and D keep their places on every other one:
    // "Space", "W", "Left", "Left Shift", "F1", "Escape" (the back key of a phone too).
    static bool IsKeyHeld(std::string_view i_Key);
    static bool IsKeyPressed(std::string_view i_Key);
    static const std::string& typedText(); // of this frame
    static void UseTextInput(bool i_bUse); // letters come only while it is used; Pointer decides that every frame
    static bool UsesTextInput();

    // In g; (0, 0, -1) is lying flat, as a desktop does. The action "Device/Tilt" leans it: x to the right, y towards you.
    static Vector3 acceleration();

    // Actions such as "Gameplay/Move", bound in content/settings/input.xml.
    static Vector2 ActionVector(std::string_view i_Action);
    static float ActionValue(std::string_view i_Action);
    static bool IsActionHeld(std::string_view i_Action);
    static bool IsActionPressed(std::string_view i_Action);
    static bool IsActionReleased(std::string_view i_Action);

    static bool HasTouchScreen();
    static InputDevice device(); // what the player has used last; what is shown goes by it
    static void SetDevice(InputDevice i_Device);
    // What does it there, as in the bindings: "Space", "Pad a", "Axis righttrigger"; empty: nothing.
    static std::string SourceOf(std::string_view i_Action, InputDevice i_Device);

    // By hand: it shows in the next frame, and lasts until it is set to something else.
    static void SetTouches(std::vector<Touch> i_Touches);
    static void SetMouse(Vector2 i_Position, bool i_bLeft, bool i_bRight = false);
    static void AddMouseMove(Vector2 i_Delta);
    static void SetKey(std::string_view i_Key, bool i_bDown);
    static void SetAction(std::string_view i_Action, Vector2 i_Value); // added to what the devices say
    static void Handle(const SDL_Event& i_Event);
    static void Sample(); // closes the frame; the loop calls it
};

} // namespace engine
