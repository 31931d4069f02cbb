/*
 * Turns window events and values fed by hand into one steady picture of the input for each frame.
 * Handle and the setters gather changes in the shared Devices record; Sample then moves them into
 * what the getters read, so presses, releases, deltas and typed text hold from one Sample to the
 * next. Actions are worked out last, from the buttons just taken over, the gamepad's present state
 * and the values set by hand. The mouse position and the device in use are exceptions: they change
 * as soon as their event arrives. Connect subscribes Handle to the window, and the first use of
 * the record subscribes Sample to the loop.
 */
#include "engine/input/input.h"

#include "engine/input/last_use.h"
#include "engine/math/shapes.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"

#include <SDL.h>

#include <algorithm>
#include <map>

namespace engine {

// One way to give an action: a key, a mouse button ("Mouse0"), a gamepad button ("Pad a") or axis ("Axis leftx").
struct Binding {
    std::string source;
    // A binding without a value gives 1 in x, which is what ActionValue reads. Four keys with
    // values such as (0, 1) and (-1, 0) make a direction.
    Vector2 value{1, 0}; // what it adds
    void Visit(Fields& v) {
        v("source", source);
        v("value", value);
    }
};
// The bindings add up, so opposite keys held together cancel out.
struct ActionBindings {
    std::string name;
    std::vector<Binding> bindings;
    void Visit(Fields& v) {
        v("name", name);
        v("bindings", bindings);
    }
};
class InputBindings : public SettingsAsset {
public:
    std::vector<ActionBindings> actions;
    void Visit(Fields& v) override { v("actions", actions); }
};

namespace {

using Names = std::vector<std::string>; // a handful at most
bool Contains(const Names& i_Names, std::string_view i_Name) {
    return std::find(i_Names.begin(), i_Names.end(), i_Name) != i_Names.end();
}

// A key or button that goes down and up between two frames still counts as held for one.
struct Buttons {
    Names held, pressed, released; // of this frame
    // down is the state after the latest event; wentDown keeps each press since the last Sample,
    // even if its release has come already.
    Names down, wentDown;          // as the events say

    void Set(std::string_view i_Name, bool i_bDown) {
        // Repeated downs of a held key end here, so key repeat makes no new presses.
        if (Contains(down, i_Name) == i_bDown) return;
        if (!i_bDown) {
            std::erase(down, i_Name);
            return;
        }
        down.emplace_back(i_Name);
        wentDown.emplace_back(i_Name);
    }
    void Sample() {
        // The order matters: released starts as the old held, before held is replaced, and loses
        // at the end whatever is still held. A tap between two frames is therefore pressed and
        // held in this frame and released in the next.
        released = held;
        pressed = wentDown;
        held = down;
        // pressed has its copy by now, so the names may be moved out.
        for (std::string& name : wentDown)
            if (!Contains(held, name)) held.push_back(std::move(name));
        wentDown.clear();
        std::erase_if(released, [&](const std::string& name) { return Contains(held, name); });
    }
};

struct Finger {
    Touch touch;
    // The system's id, to match later events; touch.fingerId is the small number that callers see.
    SDL_FingerID system = 0;
    Vector2 lastPosition; // in the frame before
    bool bLifted = false; // before any frame saw it: its end waits for the next one
};

// Fields named coming gather what arrives between frames, and Sample empties them into their
// partners. fingers is likewise the live state and touches the copy handed out for the frame.
struct Devices {
    std::vector<Touch> touches;
    std::vector<Finger> fingers;
    Vector2 lastTap;
    // Before any tap: at time 0 the distance is 1 s, over the 0.3 s of a double tap.
    double lastTapTime = -1;
    int tapCount = 0;
    Vector2 mouse, delta, comingDelta;
    Vector2 mousePlaces[2][2]; // where the left and the right button went up last, and where down
    float wheel = 0, comingWheel = 0;
    Buttons buttons; // keys and mouse buttons
    std::string text, comingText;
    std::map<std::string, Vector2, std::less<>> actions, lastActions, byHand;
    Ref<InputBindings> bindings;
    bool bBindingsRead = false;
    InputDevice device = InputDevice::Keys;
    double lastUse = 0;             // s
    int warpedX = -1, warpedY = -1; // where the gamepad has put the mouse
    bool bPadPresses = false;
};
// Kept out of Devices so that a reset does not lose the open controller.
SDL_GameController* s_Pad = nullptr;

Devices& TheDevices() {
    // The subscriptions are made once, at first use. A reset assigns fresh contents to the same
    // object, so references to it stay valid; it is never deleted.
    static Devices* devices = [] {
        Loop::On(FrameSlot::Input).Subscribe(&Input::Sample);
        Loop::AtReset([] { TheDevices() = {}; });
        return new Devices;
    }();
    return *devices;
}

const char* MouseButton(int i_Button) {
    static const char* const names[] = {"Mouse0", "Mouse1", "Mouse2", "Mouse3", "Mouse4"};
    return i_Button >= 0 && i_Button < 5 ? names[i_Button] : "";
}

void SetMouseButton(int i_Button, bool i_bDown, Vector2 i_Place) {
    Devices& d = TheDevices();
    // The place is noted only when the state changes, so a held button keeps the place where it
    // went down. This has to come before Set, which would hide the change. The second index is 0
    // for up and 1 for down.
    if (i_Button >= 0 && i_Button < int(std::size(d.mousePlaces)) &&
        Contains(d.buttons.down, MouseButton(i_Button)) != i_bDown)
        d.mousePlaces[i_Button][i_bDown] = i_Place;
    d.buttons.Set(MouseButton(i_Button), i_bDown);
}

// The system's points may be larger than pixels, and it counts from the top.
float PixelsPerPoint(SDL_Window* i_Window) {
    int width = 0, height = 0;
    if (i_Window) SDL_GetWindowSize(i_Window, &width, &height);
    return height > 0 ? float(Window::height()) / float(height) : 1;
}
Vector2 MousePlace(int i_X, int i_Y, uint32_t i_Window) {
    // In a window of 600 points and 1200 pixels the scale is 2, and y = 100 from the top becomes
    // 1200 - 200 = 1000 from the bottom.
    const float scale = PixelsPerPoint(SDL_GetWindowFromID(i_Window));
    return {float(i_X) * scale, float(Window::height()) - float(i_Y) * scale};
}

void OnFinger(const SDL_TouchFingerEvent& e) {
    Devices& d = TheDevices();
    // Finger events come as fractions of the window, from 0 to 1, counted from the top.
    Vector2 position(e.x * float(Window::width()), (1 - e.y) * float(Window::height()));
    // A finger that has ended but waits to be sampled does not match, so a quick new touch with
    // the same system id becomes a finger of its own.
    auto it = std::find_if(d.fingers.begin(), d.fingers.end(), [&](const Finger& f) {
        return f.system == e.fingerId && !f.bLifted && f.touch.phase < TouchPhase::Ended;
    });
    if (it == d.fingers.end()) {
        if (e.type != SDL_FINGERDOWN) return;
        int id = 0; // the lowest free one: the system counts on and on
        while (std::any_of(d.fingers.begin(), d.fingers.end(), [&](const Finger& f) { return f.touch.fingerId == id; }))
            ++id;
        // Another tap must begin within 0.3 s of the last one and within 5% of the height: 54
        // pixels at 1080.
        bool bAgain = Clock::unscaledTime - d.lastTapTime < 0.3 &&
                      Distance(position, d.lastTap) < 0.05f * float(Window::height());
        d.tapCount = bAgain ? d.tapCount + 1 : 1;
        d.lastTapTime = Clock::unscaledTime;
        d.lastTap = position;
        d.fingers.push_back({{id, position, {}, TouchPhase::Began, d.tapCount}, e.fingerId, position});
        return;
    }
    it->touch.position = position;
    // A finger no frame has seen yet must show Began first, so moving leaves its phase alone and
    // lifting is only noted. Sample turns the note into Ended for the following frame.
    if (it->touch.phase == TouchPhase::Began)
        it->bLifted = e.type == SDL_FINGERUP;
    else
        it->touch.phase = e.type == SDL_FINGERUP ? TouchPhase::Ended : TouchPhase::Moved;
}

Vector2 ValueOf(const Binding& i_Binding, const Devices& d) {
    if (i_Binding.source.starts_with("Pad ")) {
        // Asks the controller itself, not the sampled buttons; 4 is the length of the prefix.
        auto button = SDL_GameControllerGetButtonFromString(i_Binding.source.c_str() + 4);
        return s_Pad && SDL_GameControllerGetButton(s_Pad, button) ? i_Binding.value : Vector2();
    }
    if (i_Binding.source.starts_with("Axis ")) {
        auto axis = SDL_GameControllerGetAxisFromString(i_Binding.source.c_str() + 5);
        float value = s_Pad ? float(SDL_GameControllerGetAxis(s_Pad, axis)) / 32767.f : 0;
        constexpr float c_Dead = 0.12f; // sticks do not come back to the very middle
        // Stretches what lies beyond the dead zone back to 0 to 1, so nothing jumps at its edge:
        // 0.56 gives (0.56 - 0.12) / 0.88 = 0.5. The sign is put back last.
        return i_Binding.value * std::copysign(Clamp01((std::fabs(value) - c_Dead) / (1 - c_Dead)), value);
    }
    return Contains(d.buttons.held, i_Binding.source) ? i_Binding.value : Vector2();
}

const InputBindings* TheBindings() {
    Devices& d = TheDevices();
    // The flag is set before loading, so settings that could not be loaded are not tried again
    // each frame. A reset clears it.
    if (!std::exchange(d.bBindingsRead, true)) d.bindings = Assets::Load<InputBindings>("settings/input");
    return d.bindings.get();
}

Vector2 Action(const std::map<std::string, Vector2, std::less<>>& i_Actions, std::string_view i_Name) {
    auto it = i_Actions.find(i_Name);
    return it == i_Actions.end() ? Vector2() : it->second;
}
bool IsDown(Vector2 v) {
    // The squared length is compared: an action counts as down beyond half its full value.
    return v.sqrMagnitude() > 0.25f;
}

} // namespace

void Input::Connect() {
    static bool s_bOnce = false;
    if (std::exchange(s_bOnce, true)) return;
    TheDevices();
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    Window::onSystemEvent().Subscribe(&Input::Handle);
}

// Ctrl with A, C, X or V reaches a text field as the control character of that letter. Keyboards of other scripts have these
// letters at the same place.
static void AddEditing(const SDL_Keysym& i_Key, std::string& io_Text) {
    // Ctrl together with Alt is left out, since some systems report AltGr that way and it types
    // ordinary characters.
    if (!(i_Key.mod & KMOD_CTRL) || (i_Key.mod & KMOD_ALT)) return;
    const bool bLatin = i_Key.sym >= SDLK_a && i_Key.sym <= SDLK_z;
    // A Latin layout goes by the printed letter, another script by the key's place. Ctrl+C gives
    // letter 2 and so character 3.
    const int letter = bLatin ? i_Key.sym - SDLK_a : int(i_Key.scancode) - SDL_SCANCODE_A;
    for (const char known : {'a', 'c', 'x', 'v'})
        if (letter == known - 'a') io_Text += char(letter + 1);
}

// Sticks tremble and a mouse may be pushed by a sleeve: only what somebody means counts. Else the answer is false.
static bool FindDevice(const SDL_Event& e, InputDevice& o_Device) {
    constexpr int c_StickDead = 12000, c_MouseDead = 3;
    switch (e.type) {
        case SDL_FINGERDOWN:
            o_Device = InputDevice::Finger;
            return true;
        case SDL_CONTROLLERBUTTONDOWN:
            o_Device = InputDevice::Pad;
            return true;
        case SDL_CONTROLLERAXISMOTION:
            if (std::abs(int(e.caxis.value)) <= c_StickDead) return false;
            o_Device = InputDevice::Pad;
            return true;
        case SDL_KEYDOWN:
            o_Device = InputDevice::Keys;
            return true;
        case SDL_MOUSEBUTTONDOWN:
            // SDL also makes mouse events out of touches; counted here, they would turn a finger
            // into a mouse.
            if (e.button.which == SDL_TOUCH_MOUSEID) return false;
            o_Device = InputDevice::Keys;
            return true;
        case SDL_MOUSEMOTION:
            if (e.motion.which == SDL_TOUCH_MOUSEID || std::abs(e.motion.xrel) + std::abs(e.motion.yrel) <= c_MouseDead)
                return false;
            o_Device = InputDevice::Keys;
            return true;
    }
    return false;
}

void Input::Handle(const SDL_Event& e) {
    Devices& d = TheDevices();
    // Warping the pointer for the gamepad sends a motion event back. Taken as real, it would
    // switch the device to Keys and replace d.mouse by a place rounded to whole points, which
    // swallows slow pushes.
    const bool bWarped = e.type == SDL_MOUSEMOTION && e.motion.x == d.warpedX && e.motion.y == d.warpedY;
    if (!bWarped && FindDevice(e, d.device)) d.lastUse = Clock::unscaledTime;
    switch (e.type) {
        case SDL_MOUSEMOTION: {
            if (e.motion.which == SDL_TOUCH_MOUSEID || bWarped) break;
            d.mouse = MousePlace(e.motion.x, e.motion.y, e.motion.windowID);
            d.comingDelta += Vector2(float(e.motion.xrel), -float(e.motion.yrel)) *
                             PixelsPerPoint(SDL_GetWindowFromID(e.motion.windowID));
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            if (e.button.which == SDL_TOUCH_MOUSEID) break;
            // SDL counts left 1, middle 2, right 3; here they are 0, 2 and 1. The side buttons 4
            // and 5 become 3 and 4.
            int button = e.button.button == SDL_BUTTON_RIGHT    ? 1
                         : e.button.button == SDL_BUTTON_MIDDLE ? 2
                                                                : e.button.button - 1;
            SetMouseButton(button, e.type == SDL_MOUSEBUTTONDOWN,
                           MousePlace(e.button.x, e.button.y, e.button.windowID));
            break;
        }
        case SDL_MOUSEWHEEL:
            d.comingWheel += float(e.wheel.y);
            break;
        case SDL_KEYDOWN:
            // SDL does not send these keys as text, so they are put in as characters. Key repeat
            // passes through here, so holding Backspace goes on deleting.
            if (e.key.keysym.sym == SDLK_BACKSPACE) d.comingText += '\b';
            if (e.key.keysym.sym == SDLK_RETURN || e.key.keysym.sym == SDLK_KP_ENTER) d.comingText += '\n';
            AddEditing(e.key.keysym, d.comingText);
            [[fallthrough]];
        case SDL_KEYUP: {
            bool bBack = e.key.keysym.scancode == SDL_SCANCODE_AC_BACK;
            d.buttons.Set(bBack ? "Escape" : SDL_GetScancodeName(e.key.keysym.scancode), e.type == SDL_KEYDOWN);
            break;
        }
        case SDL_TEXTINPUT:
            d.comingText += e.text.text;
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            OnFinger(e.tfinger);
            break;
        case SDL_CONTROLLERDEVICEADDED:
            // The first controller is kept and others are ignored until it goes. For this event
            // which is a device index, for the removal below an instance id.
            if (!s_Pad) s_Pad = SDL_GameControllerOpen(e.cdevice.which);
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            if (s_Pad && SDL_GameControllerFromInstanceID(e.cdevice.which) == s_Pad) {
                SDL_GameControllerClose(std::exchange(s_Pad, nullptr));
                for (int i = 0; i < SDL_NumJoysticks() && !s_Pad; ++i) // another one may have waited
                    if (SDL_IsGameController(i)) s_Pad = SDL_GameControllerOpen(i);
            }
            break;
        case SDL_WINDOWEVENT:
            if (e.window.event != SDL_WINDOWEVENT_FOCUS_LOST) break;
            d.buttons.down.clear(); // their ups go to another window
            // Canceled is handed out by the next Sample, which then drops the finger.
            for (Finger& finger : d.fingers) finger.touch.phase = TouchPhase::Canceled;
            break;
    }
}

// Wherever the mouse is free, a gamepad moves it with the left stick and presses with A, so that it can use every screen.
static void MoveMouseByPad(Devices& d) {
    const bool bFree = s_Pad && Window::IsOpen() && !Window::IsOffscreen() && !Window::IsMouseCaptured();
    const bool bPresses = bFree && SDL_GameControllerGetButton(s_Pad, SDL_CONTROLLER_BUTTON_A);
    // Only a change is passed on; setting it every frame would release a button held on the real
    // mouse. Losing the free mouse while A is down also ends the press here.
    if (std::exchange(d.bPadPresses, bPresses) != bPresses) SetMouseButton(0, bPresses, d.mouse);
    if (!bFree) return;
    // SDL counts the stick's y downwards, hence the -1.
    const Vector2 push = ValueOf({"Axis leftx", {1, 0}}, d) + ValueOf({"Axis lefty", {0, -1}}, d);
    SDL_Window* window = SDL_GetMouseFocus() ? SDL_GetMouseFocus() : SDL_GetKeyboardFocus(); // it may lie beside it
    if (push == Vector2() || !window) return;
    constexpr float c_Speed = 0.9f; // heights of the screen a second; slow for a small push
    const float height = float(Window::height());
    // The push is multiplied by its own length: half a push moves at a quarter of the speed, 0.225
    // heights a second.
    d.mouse += push * (push.magnitude() * c_Speed * height * Clock::unscaledDeltaTime);
    // y counts from the bottom, so 1 to height matches the system's rows height - 1 to 0.
    d.mouse = {Clamp(d.mouse.x, 0, float(Window::width()) - 1), Clamp(d.mouse.y, 1, height)};
    int width = 0, points = 0; // the system's points may be larger than pixels
    SDL_GetWindowSize(window, &width, &points);
    const float scale = float(points) / height;
    // Noted before the warp, so that Handle can recognise the event it causes.
    d.warpedX = int(d.mouse.x * scale);
    d.warpedY = int((height - d.mouse.y) * scale);
    SDL_WarpMouseInWindow(window, d.warpedX, d.warpedY);
}

void Input::Sample() {
    Devices& d = TheDevices();
    // Comes before the buttons are sampled, so that a press of A shows in this very frame.
    MoveMouseByPad(d);
    d.buttons.Sample();
    d.delta = std::exchange(d.comingDelta, {});
    d.wheel = std::exchange(d.comingWheel, 0.f);
    d.text = std::exchange(d.comingText, {});

    d.touches.clear();
    for (Finger& finger : d.fingers) {
        // A new finger keeps its delta and lastPosition, so a move made before its first frame
        // shows in the delta of its second.
        if (finger.touch.phase != TouchPhase::Began)
            finger.touch.deltaPosition =
                finger.touch.position - std::exchange(finger.lastPosition, finger.touch.position);
        d.touches.push_back(finger.touch);
    }
    // Ended fingers go after they were handed out once, and before the phases are set anew: a
    // lifted finger marked Ended below must last until the next Sample.
    std::erase_if(d.fingers, [](const Finger& f) { return f.touch.phase >= TouchPhase::Ended; });
    for (Finger& finger : d.fingers)
        finger.touch.phase = std::exchange(finger.bLifted, false) ? TouchPhase::Ended : TouchPhase::Stationary;

    TheBindings();
    // Last frame's values are kept for IsActionPressed and IsActionReleased. The swapped-in map is
    // set to zero but keeps its names, so an action that is no longer fed reads as zero.
    std::swap(d.lastActions, d.actions);
    for (auto& entry : d.actions) entry.second = {};
    if (d.bindings)
        for (const ActionBindings& action : d.bindings->actions) {
            Vector2 value;
            for (const Binding& binding : action.bindings) value += ValueOf(binding, d);
            // Each axis is limited after adding, so a key and a stick together give no more than
            // 1. Values set by hand come on top, without a limit.
            d.actions[action.name] = {Clamp(value.x, -1, 1), Clamp(value.y, -1, 1)};
        }
    for (const auto& [name, value] : d.byHand) d.actions[name] += value;
}

const std::vector<Touch>& Input::touches() {
    return TheDevices().touches;
}
Vector2 Input::mousePosition() {
    return TheDevices().mouse;
}
Vector2 Input::mouseDelta() {
    return TheDevices().delta;
}
float Input::wheel() {
    return TheDevices().wheel;
}
bool Input::IsMouseHeld(int b) {
    return IsKeyHeld(MouseButton(b));
}
bool Input::IsMousePressed(int b) {
    return IsKeyPressed(MouseButton(b));
}
bool Input::IsMouseReleased(int b) {
    return Contains(TheDevices().buttons.released, MouseButton(b));
}
Vector2 Input::MousePlaceOf(int b, bool i_bDown) {
    // Places are kept for the left and right buttons alone, so other numbers are brought into 0 to
    // 1.
    return TheDevices().mousePlaces[std::clamp(b, 0, 1)][i_bDown];
}
bool Input::IsKeyHeld(std::string_view k) {
    return Contains(TheDevices().buttons.held, k);
}
bool Input::IsKeyPressed(std::string_view k) {
    return Contains(TheDevices().buttons.pressed, k);
}
const std::string& Input::typedText() {
    return TheDevices().text;
}
void Input::UseTextInput(bool i_bUse) {
    // SDL is called only on a change, so this may be asked for every frame.
    if (i_bUse != UsesTextInput()) i_bUse ? SDL_StartTextInput() : SDL_StopTextInput();
}
bool Input::UsesTextInput() {
    return SDL_IsTextInputActive() == SDL_TRUE;
}

Vector3 Input::acceleration() {
    // A full action leans by 45 degrees: (1, 0) gives about (0.71, 0, -0.71). The length stays 1
    // for every lean, as for a device at rest.
    Vector2 lean = ActionVector("Device/Tilt") * (45 * c_DegToRad);
    return {std::sin(lean.x), -std::cos(lean.x) * std::sin(lean.y), -std::cos(lean.x) * std::cos(lean.y)};
}

bool Input::HasTouchScreen() {
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
        if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT) return true;
    return device() == InputDevice::Finger;
}
double SecondsSinceLastUse() {
    // Before any use lastUse is 0, so this counts from the clock's zero. The setters below do not
    // renew it; only Handle does.
    return Clock::unscaledTime - TheDevices().lastUse;
}
InputDevice Input::device() {
    return TheDevices().device;
}
void Input::SetDevice(InputDevice i_Device) {
    TheDevices().device = i_Device;
}
std::string Input::SourceOf(std::string_view i_Action, InputDevice i_Device) {
    const InputBindings* bindings = TheBindings();
    if (!bindings || i_Device == InputDevice::Finger) return "";
    for (const ActionBindings& action : bindings->actions) {
        if (action.name != i_Action) continue;
        for (const Binding& binding : action.bindings) {
            const bool bPad = binding.source.starts_with("Pad ") || binding.source.starts_with("Axis ");
            // The first binding of the wanted kind wins, so its order in the settings decides what
            // is shown. Whatever is not a pad or axis belongs to Keys.
            if (bPad == (i_Device == InputDevice::Pad)) return binding.source;
        }
    }
    return "";
}

Vector2 Input::ActionVector(std::string_view a) {
    // An unknown name gives zero and so reads as not held.
    return Action(TheDevices().actions, a);
}
float Input::ActionValue(std::string_view a) {
    return ActionVector(a).x;
}
bool Input::IsActionHeld(std::string_view a) {
    return IsDown(ActionVector(a));
}
bool Input::IsActionPressed(std::string_view a) {
    return IsActionHeld(a) && !IsDown(Action(TheDevices().lastActions, a));
}
bool Input::IsActionReleased(std::string_view a) {
    return !IsActionHeld(a) && IsDown(Action(TheDevices().lastActions, a));
}

void Input::SetTouches(std::vector<Touch> i_Touches) {
    std::vector<Finger> fingers;
    // lastPosition is reckoned back so that Sample finds the given delta again; in the frame
    // after, it is zero. These fingers replace all present ones, and their fingerId also serves as
    // the system's id.
    for (Touch& touch : i_Touches) fingers.push_back({touch, touch.fingerId, touch.position - touch.deltaPosition});
    TheDevices().fingers = std::move(fingers);
}
void Input::SetMouse(Vector2 i_Position, bool i_bLeft, bool i_bRight) {
    Devices& d = TheDevices();
    // Taken before d.mouse is overwritten, or the movement would be zero.
    d.comingDelta += i_Position - d.mouse;
    d.mouse = i_Position;
    SetMouseButton(0, i_bLeft, i_Position);
    SetMouseButton(1, i_bRight, i_Position);
}
void Input::AddMouseMove(Vector2 i_Delta) {
    TheDevices().comingDelta += i_Delta;
}
void Input::SetKey(std::string_view i_Key, bool i_bDown) {
    TheDevices().buttons.Set(i_Key, i_bDown);
}
void Input::SetAction(std::string_view i_Action, Vector2 i_Value) {
    // Added in each Sample until it is replaced; a zero value ends it.
    TheDevices().byHand[std::string(i_Action)] = i_Value;
}

} // namespace engine

template struct engine::Class<engine::InputBindings>;
