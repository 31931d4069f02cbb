/*
 * Turns the touches and mouse buttons of a frame into calls on the components of scene objects.
 * Update passes each touch to Follow, which finds its finger or puts a new one down, sends the
 * drags and at last lifts it. HitAt chooses the object at the press, and that object keeps the
 * finger until its end, wherever it goes. All of it shares one PointerState. A handler may change
 * that state during a call, so fingers are copied beforehand or looked up again afterwards.
 */
#include "engine/ui/pointer.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "engine/ui/pane.h"
#include "engine/ui/scroll.h"
#include "engine/ui/stage.h"
#include "engine/ui/visual.h"

#include <algorithm>
#include <compare>

namespace engine {

namespace {

// The object in pressed is settled when the finger goes down, and is null over empty space; start
// is in pixels. Update clears bSeen, Follow sets it again, and a finger left without it is
// dropped.
struct Finger {
    Touch touch;
    Ref<SceneObject> pressed;
    Vector2 start;
    bool bDragging = false, bSeen = false;
};
struct PointerState {
    std::vector<TouchArea*> areas;
    std::vector<Finger> fingers;
    Touch current;
    Ref<SceneObject> selected, hovered;
    Event<SceneObject*, bool> onAnyPress;
};
PointerState& ThePointer() {
    // Never destroyed, so an area that is disabled while the program ends still finds the list.
    static auto* state = new PointerState;
    return *state;
}
constexpr float c_DragThreshold = 10; // units

template <class F>
void Tell(const Ref<SceneObject>& i_Object, F i_Call) {
    if (!i_Object) return;
    // Collected first and called afterwards, since a handler may add or remove components while
    // the calls go on.
    std::vector<Ref<Component>> listeners;
    for (Component* c : i_Object->components())
        if (dynamic_cast<PointerHandler*>(c)) listeners.push_back(c);
    for (const auto& c : listeners) // an earlier one may have hidden or destroyed it
        if (c && c->enabled() && c->object().activeInHierarchy()) try {
                i_Call(dynamic_cast<PointerHandler&>(*c));
            } catch (const std::exception& error) {
                // A handler that throws is logged here, and the ones after it still get their
                // call.
                Log::Exception(error, c ? c->name() : "a widget");
            }
}

} // namespace

// The only place that turns text input on and off: who selects a field by code, or goes from one to the next, need not think
// of it.
static bool TakesText(const Ref<SceneObject>& i_Object) {
    if (!i_Object || !i_Object->activeInHierarchy()) return false;
    return std::ranges::any_of(i_Object->components(), [](Component* c) {
        const auto* handler = dynamic_cast<const PointerHandler*>(c);
        return handler && c->enabled() && handler->TakesText();
    });
}

void TouchArea::Visit(Fields& v) {
    v("grow", grow);
}
void TouchArea::OnEnabled() {
    // The place in this list counts in HitAt: of two areas that lie equally high, the one enabled
    // later wins.
    ThePointer().areas.push_back(this);
}
void TouchArea::OnDisabled() {
    std::erase(ThePointer().areas, this);
}
bool TouchArea::Contains(const Vector3& i_World) const {
    if (!m_Box) m_Box = GetComponent<Box>();
    if (!m_Box) return false;
    auto corners = m_Box->localCorners();
    // In the space of the box a turned or scaled widget is still an upright rectangle. The margins
    // of grow are measured in that space too.
    Vector3 p = transform().InverseTransformPoint(i_World);
    return p.x >= corners[0].x - grow.x && p.x <= corners[2].x + grow.x && p.y >= corners[0].y - grow.y &&
           p.y <= corners[2].y + grow.y;
}

PointerListener* PointerListener::Get(SceneObject& i_Object) {
    // HitAt goes through touch areas alone, so without one the object could not be hit.
    i_Object.GetOrAddComponent<TouchArea>();
    return i_Object.GetOrAddComponent<PointerListener>();
}

void Pointer::Connect() {
    static bool s_bOnce = false;
    if (std::exchange(s_bOnce, true)) return;
    Loop::On(FrameSlot::PointerEvents).Subscribe(&Pointer::Update);
    Loop::AtReset([] {
        ThePointer().fingers.clear();
        bAllowed = true;
    });
}

Vector3 Pointer::WorldAt(Vector2 i_Pixel, const Box* i_Widget) {
    Stage* stage = i_Widget ? i_Widget->stage() : Stage::Current();
    // Without a stage or its camera the pixel itself serves as the world point.
    return stage && stage->camera() ? stage->camera()->ScreenToWorld({i_Pixel, 0}) : Vector3(i_Pixel);
}

SceneObject* Pointer::HitAt(Vector2 i_Pixel) {
    // Compared member by member from the first: on one stage, pane 3 with depth 0 beats pane 2
    // with depth 50.
    struct Place { // what is drawn later is compared as larger
        bool bSharp;
        int stage, pane, depth;
        uint32_t order;
        auto operator<=>(const Place&) const = default;
    } highest{};
    TouchArea* best = nullptr;
    const Stage* last = nullptr;
    Vector3 world;
    // Called for its effect: it brings the places up to date that pane->place() gives below.
    Pane::inDrawingOrder();
    for (TouchArea* area : ThePointer().areas) {
        int layer = area->object().layer();
        if (layer == LayerNotInteractableUI || !(layers & 1u << layer)) continue;
        if (!area->m_Box) area->m_Box = area->GetComponent<Box>();
        const Stage* stage = area->m_Box ? area->m_Box->stage() : nullptr;
        if (!best || std::exchange(last, stage) != stage) world = WorldAt(i_Pixel, area->m_Box.get());
        if (!area->Contains(world)) continue;
        // Contains answers false for an area without a box, so m_Box is there from here on.
        Pane* pane = area->m_Box->pane();
        // The part of a widget that its pane cuts off cannot be touched.
        if (pane && !pane->IsVisible(world)) continue;
        Place place{layer == LayerUINoBlur, stage ? stage->place() : -1, pane ? pane->place() : -1, INT32_MIN, 0};
        // A box that is no visual keeps the lowest depth and so lies behind the visuals of its
        // pane.
        if (auto* visual = dynamic_cast<Visual*>(area->m_Box.get())) {
            if (pane) pane->visuals(); // sorts them when nobody has drawn since
            place.depth = visual->depth();
            place.order = visual->drawingOrder();
        }
        if (!best || place >= highest) {
            best = area;
            highest = place;
        }
    }
    return best ? &best->object() : nullptr;
}

// A mouse plays two fingers.
static void AddMouse(std::vector<Touch>& io_Touches) {
    for (const int button : {0, 1}) {
        const bool bPressed = Input::IsMousePressed(button);
        const bool bReleased = Input::IsMouseReleased(button);
        if (!bPressed && !bReleased && !Input::IsMouseHeld(button)) continue;
        Touch touch{-1 - button, Input::mousePosition(), Input::mouseDelta(), TouchPhase::Moved};
        if (bReleased) touch.phase = TouchPhase::Ended;
        if (bPressed) touch.phase = TouchPhase::Began;
        // On a slow machine the mouse may be elsewhere by now.
        if (touch.phase != TouchPhase::Moved) touch.position = Input::MousePlaceOf(button, bPressed);
        io_Touches.push_back(touch);
    }
}

static Finger* FindFinger(int i_FingerId) {
    std::vector<Finger>& fingers = ThePointer().fingers;
    const auto found = std::ranges::find(fingers, i_FingerId, [](const Finger& f) { return f.touch.fingerId; });
    return found == fingers.end() ? nullptr : &*found;
}

// Returns null if nobody saw it going down, or when a widget that heard of it made the pointer forget all fingers.
static Finger* PutDown(const Touch& i_Touch) {
    // A finger that was forgotten while down comes here with a later phase, and stays ignored
    // until it is put down again.
    if (i_Touch.phase != TouchPhase::Began) return nullptr;
    PointerState& state = ThePointer();
    const Ref<SceneObject> hit = Pointer::bAllowed ? Pointer::HitAt(i_Touch.position) : nullptr;
    // Entered before anybody is told, so that IsHeld and FindTouch know the finger during OnPress.
    state.fingers.push_back({.touch = i_Touch, .pressed = hit, .start = i_Touch.position});
    // Set before the handlers run, so one that calls Select in OnPress has the last word. A press
    // on nothing clears the selection.
    state.selected = hit;
    state.onAnyPress.Raise(hit.get(), true);
    Tell(hit, [](PointerHandler& h) { h.OnPress(true); });
    return FindFinger(i_Touch.fingerId);
}

static void Lift(const Finger& i_Finger) {
    const Touch& touch = i_Finger.touch;
    // Looked up before the calls below, which may hide or move what lies under the finger.
    const SceneObject* hit = Pointer::bAllowed ? Pointer::HitAt(touch.position) : nullptr;
    ThePointer().onAnyPress.Raise(i_Finger.pressed.get(), false);
    Tell(i_Finger.pressed, [](PointerHandler& h) { h.OnPress(false); });
    const bool bMayClick = touch.phase == TouchPhase::Ended && touch.fingerId >= -1; // not the right button
    // A finger that has dragged ends with OnDragEnd instead of a click, even if it has come back
    // to its object.
    if (i_Finger.bDragging)
        Tell(i_Finger.pressed, [](PointerHandler& h) { h.OnDragEnd(); });
    else if (bMayClick && i_Finger.pressed && hit == i_Finger.pressed.get())
        Tell(i_Finger.pressed, [](PointerHandler& h) { h.OnClick(); });
}

// The same finger as in the last frame, or one that has just been put down.
static void Follow(const Touch& i_Touch, float i_UnitsAPixel) {
    Finger* finger = FindFinger(i_Touch.fingerId);
    if (!finger) finger = PutDown(i_Touch);
    if (!finger) return;
    finger->bSeen = true;
    Vector2 moved = i_Touch.position - finger->touch.position;
    finger->touch = i_Touch;
    const Finger now = *finger; // whoever hears of it may make the pointer forget all fingers
    // The threshold is in units, the distance in pixels: at a pixel scale of 2 a pixel is 0.5
    // units, so a drag begins beyond 20 pixels.
    const bool bBegins = !now.bDragging && Distance(i_Touch.position, now.start) > c_DragThreshold / i_UnitsAPixel;
    if (bBegins) {
        finger->bDragging = true;
        Tell(now.pressed, [](PointerHandler& h) { h.OnDragStart(); });
        // The first drag covers the whole way since the press; otherwise the widget would lag
        // behind by the threshold.
        moved = i_Touch.position - now.start;
    }
    if ((bBegins || now.bDragging) && moved != Vector2())
        Tell(now.pressed, [&](PointerHandler& h) { h.OnDrag(moved * i_UnitsAPixel); });
    if (i_Touch.phase < TouchPhase::Ended) return;
    // The calls above may have changed the list, so the old pointer may be stale. If the finger is
    // gone, there is nothing left to lift.
    finger = FindFinger(i_Touch.fingerId);
    if (!finger) return;
    const Finger lifted = *finger;
    // Taken out before Lift, so that its handlers no longer find this finger held.
    std::erase_if(ThePointer().fingers, [&](const Finger& f) { return f.touch.fingerId == i_Touch.fingerId; });
    Lift(lifted);
}

static void HoverAndScroll() {
    PointerState& state = ThePointer();
    const bool bMayHover = Pointer::bAllowed && !Window::IsMouseCaptured();
    const Ref<SceneObject> over = bMayHover ? Pointer::HitAt(Input::mousePosition()) : nullptr;
    if (over != state.hovered) {
        Tell(std::exchange(state.hovered, over), [](PointerHandler& h) { h.OnHover(false); });
        Tell(over, [](PointerHandler& h) { h.OnHover(true); });
    }
    if (Input::wheel() == 0) return;
    // The area that ends the climb has had its OnScroll by then. One whose contents fit lets the
    // wheel go on to its parents.
    for (SceneObject* o = over.get(); o; o = o->parent()) { // goes up until somebody scrolls
        Tell(o, [](PointerHandler& h) { h.OnScroll(Input::wheel()); });
        const auto* area = o->GetComponent<ScrollArea>(); // also at its end, the page around it stands still
        if (area && ((area->canMoveVertically() && !area->FitsVertically()) ||
                     (area->canMoveHorizontally() && !area->FitsHorizontally())))
            break;
    }
}

void Pointer::Update() {
    PointerState& state = ThePointer();
    static std::vector<Touch> touches;
    touches = Input::touches();
    if (touches.empty() && !Window::IsMouseCaptured()) AddMouse(touches);
    for (Finger& finger : state.fingers) finger.bSeen = false;
    const float unitsAPixel = Stage::Current() ? 1 / Stage::Current()->pixelScale() : 1;
    for (const Touch& touch : touches) {
        state.current = touch;
        Follow(touch, unitsAPixel);
    }
    std::erase_if(state.fingers, [](const Finger& f) { return !f.bSeen; });
    // A held button has its finger in the list, so hovering and the wheel rest until it is let go.
    if (Input::touches().empty() && state.fingers.empty()) HoverAndScroll(); // only a mouse can hover
    if (!Input::typedText().empty()) Tell(state.selected, [](PointerHandler& h) { h.OnText(Input::typedText()); });
    // Asked anew each frame, so text input also ends when the selected field is hidden or
    // disabled.
    Input::UseTextInput(TakesText(state.selected));
}

const Touch& Pointer::currentTouch() {
    return ThePointer().current;
}
Vector2 Pointer::lastPosition() {
    return ThePointer().current.position;
}
// The result points into the list of fingers: it is good only until that list changes.
const Touch* Pointer::FindTouch(int i_FingerId) {
    for (const Finger& finger : ThePointer().fingers)
        if (finger.touch.fingerId == i_FingerId) return &finger.touch;
    return nullptr;
}
SceneObject* Pointer::selected() {
    return ThePointer().selected.get();
}
void Pointer::Select(SceneObject* i_Object) {
    ThePointer().selected = i_Object;
}
bool Pointer::IsHeld(const SceneObject& i_Object) {
    for (const Finger& finger : ThePointer().fingers)
        if (finger.pressed.get() == &i_Object) return true;
    return false;
}
void Pointer::ForgetTouches() {
    // Emptied before the calls, so a handler that comes back into here finds no finger to tell
    // twice. No click follows, onAnyPress stays silent, and the selection remains.
    auto fingers = std::exchange(ThePointer().fingers, {});
    for (const Finger& finger : fingers) {
        Tell(finger.pressed, [](PointerHandler& h) { h.OnPress(false); });
        if (finger.bDragging) Tell(finger.pressed, [](PointerHandler& h) { h.OnDragEnd(); });
    }
}
EventPort<SceneObject*, bool>& Pointer::onAnyPress() {
    return ThePointer().onAnyPress.port();
}

} // namespace engine

template struct engine::Class<engine::TouchArea>;
template struct engine::Class<engine::PointerListener>;
