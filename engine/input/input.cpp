#include "engine/input/input.h"

#include "engine/math/shapes.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/render/window.h"
#include "engine/text/text.h"

#include <SDL.h>

#include <algorithm>
#include <map>
#include <set>

namespace engine {

// One way to give an action: a key, a mouse button ("Mouse0"), a gamepad button ("Pad a") or axis ("Axis leftx").
struct Binding {
    std::string source;
    Vector2 value{1, 0}; // what it adds
    void Visit(Fields& v) { v("source", source), v("value", value); }
};
struct ActionBindings {
    std::string name;
    std::vector<Binding> bindings;
    void Visit(Fields& v) { v("name", name), v("bindings", bindings); }
};
class InputBindings : public SettingsAsset {
public:
    std::vector<ActionBindings> actions;
    void Visit(Fields& v) override { v("actions", actions); }
};

namespace {

struct Devices {
    std::vector<Touch> touches, coming;
    Vector2 mouse, delta, comingDelta;
    float wheel = 0, comingWheel = 0;
    uint32_t buttons = 0, lastButtons = 0, comingButtons = 0;
    std::set<std::string, std::less<>> keys, lastKeys, comingKeys;
    std::string text, comingText;
    std::map<std::string, Vector2, std::less<>> actions, lastActions, byHand;
    SDL_GameController* pad = nullptr;
    bool bBindingsRead = false;
    Ref<InputBindings> bindings;
};
Devices& TheDevices() {
    static auto* devices = new Devices;
    return *devices;
}

void OnSystemEvent(const SDL_Event& e) {
    Devices& d = TheDevices();
    float height = float(Window::height());
    switch (e.type) {
        case SDL_MOUSEMOTION:
            if (e.motion.which == SDL_TOUCH_MOUSEID) break;
            d.mouse = {float(e.motion.x), height - float(e.motion.y)};
            d.comingDelta += Vector2(float(e.motion.xrel), -float(e.motion.yrel));
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            if (e.button.which == SDL_TOUCH_MOUSEID) break;
            uint32_t bit = 1u << (e.button.button == SDL_BUTTON_LEFT ? 0 : e.button.button == SDL_BUTTON_RIGHT ? 1 : 2);
            d.comingButtons = e.type == SDL_MOUSEBUTTONDOWN ? d.comingButtons | bit : d.comingButtons & ~bit;
            break;
        }
        case SDL_MOUSEWHEEL: d.comingWheel += float(e.wheel.y); break;
        case SDL_KEYDOWN:
            d.comingKeys.insert(SDL_GetKeyName(e.key.keysym.sym));
            if (e.key.keysym.sym == SDLK_BACKSPACE) d.comingText += '\b';
            if (e.key.keysym.sym == SDLK_RETURN) d.comingText += '\n';
            break;
        case SDL_KEYUP: d.comingKeys.erase(SDL_GetKeyName(e.key.keysym.sym)); break;
        case SDL_TEXTINPUT: d.comingText += e.text.text; break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            Touch touch;
            touch.fingerId = int(e.tfinger.fingerId & 0x7fffffff);
            touch.position = {e.tfinger.x * float(Window::width()), (1 - e.tfinger.y) * height};
            touch.deltaPosition = {e.tfinger.dx * float(Window::width()), -e.tfinger.dy * height};
            touch.phase = e.type == SDL_FINGERDOWN ? TouchPhase::Began : e.type == SDL_FINGERUP ? TouchPhase::Ended : TouchPhase::Moved;
            auto it = std::find_if(d.coming.begin(), d.coming.end(), [&](const Touch& t) { return t.fingerId == touch.fingerId; });
            if (it == d.coming.end()) d.coming.push_back(touch);
            else if (it->phase == TouchPhase::Began && touch.phase == TouchPhase::Moved) it->position = touch.position;
            else *it = touch;
            break;
        }
        case SDL_CONTROLLERDEVICEADDED:
            if (!d.pad) d.pad = SDL_GameControllerOpen(e.cdevice.which);
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            if (d.pad) SDL_GameControllerClose(std::exchange(d.pad, nullptr));
            break;
        case SDL_WINDOWEVENT:
            if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) d.comingKeys.clear(), d.comingButtons = 0; // nothing stays pressed
            break;
    }
}

Vector2 ValueOf(const Binding& b, Devices& d) {
    if (b.source.starts_with("Mouse")) return d.buttons & 1u << (b.source.back() - '0') ? b.value : Vector2();
    if (b.source.starts_with("Pad "))
        return d.pad && SDL_GameControllerGetButton(d.pad, SDL_GameControllerGetButtonFromString(b.source.c_str() + 4)) ? b.value : Vector2();
    if (b.source.starts_with("Axis ")) {
        float value = d.pad ? float(SDL_GameControllerGetAxis(d.pad, SDL_GameControllerGetAxisFromString(b.source.c_str() + 5))) / 32767.f : 0;
        constexpr float c_Dead = 0.12f;
        value = std::fabs(value) < c_Dead ? 0 : std::copysign((std::fabs(value) - c_Dead) / (1 - c_Dead), value);
        return b.value * value;
    }
    return d.keys.contains(b.source) ? b.value : Vector2();
}

Vector2 Action(const std::map<std::string, Vector2, std::less<>>& i_Actions, std::string_view i_Name) {
    auto it = i_Actions.find(i_Name);
    return it == i_Actions.end() ? Vector2() : it->second;
}
bool IsDown(Vector2 v) { return v.sqrMagnitude() > 0.25f; }

} // namespace

void Input::Connect() {
    static bool s_bOnce = false;
    if (std::exchange(s_bOnce, true)) return;
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    Window::onSystemEvent().Subscribe(&OnSystemEvent);
    Loop::On(FrameSlot::Input).Subscribe(&Input::Sample);
}

void Input::Sample() {
    Devices& d = TheDevices();
    d.lastKeys = std::exchange(d.keys, d.comingKeys);
    d.lastButtons = std::exchange(d.buttons, d.comingButtons);
    d.delta = std::exchange(d.comingDelta, {});
    d.wheel = std::exchange(d.comingWheel, 0.f);
    d.text = std::exchange(d.comingText, {});
    d.touches = d.coming;
    std::erase_if(d.coming, [](const Touch& t) { return t.phase >= TouchPhase::Ended; });
    for (Touch& touch : d.coming) touch.phase = TouchPhase::Stationary, touch.deltaPosition = {};
    if (!std::exchange(d.bBindingsRead, true)) d.bindings = Assets::Load<InputBindings>("settings/input");
    std::swap(d.lastActions, d.actions);
    for (auto& entry : d.actions) entry.second = {};
    if (d.bindings)
        for (const ActionBindings& action : d.bindings->actions) {
            Vector2 value;
            for (const Binding& binding : action.bindings) value += ValueOf(binding, d);
            d.actions[action.name] = {Clamp(value.x, -1, 1), Clamp(value.y, -1, 1)};
        }
    for (const auto& [name, value] : d.byHand) d.actions[name] += value;
}

const std::vector<Touch>& Input::touches() { return TheDevices().touches; }
Vector2 Input::mousePosition() { return TheDevices().mouse; }
Vector2 Input::mouseDelta() { return TheDevices().delta; }
float Input::wheel() { return TheDevices().wheel; }
bool Input::IsMouseHeld(int b) { return TheDevices().buttons & 1u << b; }
bool Input::IsMousePressed(int b) { return TheDevices().buttons & ~TheDevices().lastButtons & 1u << b; }
bool Input::IsMouseReleased(int b) { return ~TheDevices().buttons & TheDevices().lastButtons & 1u << b; }
bool Input::IsKeyHeld(std::string_view k) { return TheDevices().keys.contains(k); }
bool Input::IsKeyPressed(std::string_view k) { return TheDevices().keys.contains(k) && !TheDevices().lastKeys.contains(k); }
const std::string& Input::typedText() { return TheDevices().text; }
void Input::UseTextInput(bool i_bUse) { i_bUse ? SDL_StartTextInput() : SDL_StopTextInput(); }
Vector3 Input::acceleration() { return {0, 0, -1}; }

Vector2 Input::ActionVector(std::string_view a) { return Action(TheDevices().actions, a); }
float Input::ActionValue(std::string_view a) { return ActionVector(a).x; }
bool Input::IsActionHeld(std::string_view a) { return IsDown(ActionVector(a)); }
bool Input::IsActionPressed(std::string_view a) { return IsActionHeld(a) && !IsDown(Action(TheDevices().lastActions, a)); }
bool Input::IsActionReleased(std::string_view a) { return !IsActionHeld(a) && IsDown(Action(TheDevices().lastActions, a)); }

void Input::SetTouches(std::vector<Touch> i_Touches) { TheDevices().coming = std::move(i_Touches); }
void Input::SetMouse(Vector2 i_Position, bool i_bLeft, bool i_bRight) {
    TheDevices().comingDelta += i_Position - TheDevices().mouse;
    TheDevices().mouse = i_Position;
    TheDevices().comingButtons = uint32_t(i_bLeft) | uint32_t(i_bRight) << 1;
}
void Input::AddMouseMove(Vector2 i_Delta) { TheDevices().comingDelta += i_Delta; }
void Input::SetKey(std::string_view i_Key, bool i_bDown) {
    if (i_bDown) TheDevices().comingKeys.emplace(i_Key);
    else if (auto it = TheDevices().comingKeys.find(i_Key); it != TheDevices().comingKeys.end()) TheDevices().comingKeys.erase(it);
}
void Input::SetAction(std::string_view i_Action, Vector2 i_Value) { TheDevices().byHand[std::string(i_Action)] = i_Value; }

} // namespace engine

template struct engine::Class<engine::InputBindings>;
