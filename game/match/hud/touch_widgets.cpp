/*
 * Turns one finger inside a touch area into control values. A press on the area stores the
 * finger's id, shows the widgets and sets the origin; after that each OnUpdate calls Follow, which
 * looks the finger up and moves the stored positions on. The joystick makes two axes from the
 * distance to the origin, the pad makes a delta from the step since the last update. Both rely on
 * the base for press, release and reset, and fill in OnReset to clear their own values. Touches
 * come in pixels and are converted to stage units before they are stored.
 */
#include "game/match/hud/touch_widgets.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "engine/ui/stage.h"
#include "framework/ui/widgets/ui_element.h"

namespace game {

// With a pixel scale of 2 one pixel is half a unit, so a touch at 300 pixels is stored as 150.
// Without a stage, pixels count as units.
static float UnitsAPixel() {
    return Stage::Current() ? 1 / Stage::Current()->pixelScale() : 1;
}

void UIElement_TouchControl::Visit(Fields& v) {
    v("alwaysVisible", m_bAlwaysVisible);
    v("touchArea", m_TouchArea);
    v("root", m_Root);
    v("stick", m_Stick);
    v("rangeX", m_RangeX);
    v("rangeY", m_RangeY);
}
void UIElement_TouchControl::OnCreated() {
    // Lets the derived class fit its widget to the starting ranges, for which nobody need call
    // SetRadius.
    OnRadius();
}
void UIElement_TouchControl::OnEnabled() {
    if (m_TouchArea)
        PointerListener::Get(m_TouchArea->object())->onPress().Subscribe(this, &UIElement_TouchControl::OnAreaPress);
    Reset();
}
void UIElement_TouchControl::OnDisabled() {
    Reset();
    if (m_TouchArea)
        PointerListener::Get(m_TouchArea->object())->onPress().Unsubscribe(this, &UIElement_TouchControl::OnAreaPress);
}
// One radius counts for both axes, so ranges that were set apart in the fields become equal here.
// The lower limit of 0.1 keeps them above zero.
void UIElement_TouchControl::SetRadius(float i_Radius) {
    if (std::exchange(m_RangeX, std::max(i_Radius, 0.1f)) != m_RangeX || m_RangeY != m_RangeX) {
        m_RangeY = m_RangeX;
        OnRadius();
    }
}
void UIElement_TouchControl::SetAlwaysVisible(bool i_bVisible) {
    m_bAlwaysVisible = i_bVisible;
    // The pressed state stays as it is; the call only applies the new flag to the widgets at once.
    SetVisible(m_Active);
}
// m_Active keeps whether the area is pressed, also when the widgets are shown regardless. Follow
// depends on it, so it must not be mixed up with what can be seen.
void UIElement_TouchControl::SetVisible(bool i_bVisible) {
    m_Active = i_bVisible;
    for (auto& widget : {m_Root, m_Stick})
        if (widget) widget->object().SetActive(m_bAlwaysVisible || i_bVisible);
}
// The finger and the derived values are cleared before the event is raised, so a listener that
// reads the axes then finds zeros. The event says false even if nothing was pressed, for example
// upon enabling.
void UIElement_TouchControl::Reset() {
    SetVisible(false);
    m_Finger = c_NoFinger;
    OnReset();
    m_OnAreaPressed.Raise(false);
}
void UIElement_TouchControl::SetOrigin(Vector2 i_Point) {
    // All three places start equal, so the first Follow measures only from here. Otherwise the pad
    // would report the way from the previous finger's place as a movement.
    m_Origin = m_PrevPosition = m_CurrentPosition = i_Point;
    // Dividing by the units a pixel turns the point back into pixels, as touches have them.
    if (m_Root && Stage::Current()) m_Root->transform().SetPosition(Pointer::WorldAt(i_Point / UnitsAPixel()));
    if (m_Stick) m_Stick->transform().SetLocalPosition({});
}
void UIElement_TouchControl::OnAreaPress(SceneObject&, bool i_bPressed) { // the finger that comes last takes over
    const Touch& touch = Pointer::currentTouch();
    // A finger that is new here clears what the last one left, so listeners hear false before
    // true. When the same finger is lifted there is no reset, and the joystick's axes run back to
    // 0 at their rates instead of jumping.
    if (m_Finger != touch.fingerId) Reset();
    m_Finger = i_bPressed ? touch.fingerId : c_NoFinger;
    SetVisible(i_bPressed);
    if (i_bPressed) SetOrigin(touch.position * UnitsAPixel());
    m_OnAreaPressed.Raise(i_bPressed);
}
bool UIElement_TouchControl::Follow() {
    const Touch* touch = m_Active && m_Finger != c_NoFinger ? Pointer::FindTouch(m_Finger) : nullptr;
    // The exchange hands the old current place to the previous one. Call this once per update: a
    // second call would make both equal and lose the movement.
    if (touch) m_PrevPosition = std::exchange(m_CurrentPosition, touch->position * UnitsAPixel());
    return touch != nullptr;
}

// --- joystick ---

void UIElement_VirtualJoystick::Visit(Fields& v) {
    UIElement_TouchControl::Visit(v);
    v("horizontalThresholds", m_HorizontalInputThresholds);
    v("verticalThresholds", m_VerticalInputThresholds);
    v("horizontalRate", m_HorizontalAxisRate);
    v("verticalRate", m_VerticalAxisRate);
    v("horizontalLinearity", m_HorizontalAxisLinearity);
    v("verticalLinearity", m_VerticalAxisLinearity);
    v("recentersOnDrag", m_bRecentersOnDrag);
}
void UIElement_VirtualJoystick::OnEnabled() {
    UIElement_TouchControl::OnEnabled();
    if (m_TouchArea)
        PointerListener::Get(m_TouchArea->object())
            ->onDragStart()
            .Subscribe(this, &UIElement_VirtualJoystick::OnAreaDragStart);
}
void UIElement_VirtualJoystick::OnDisabled() {
    if (m_TouchArea)
        PointerListener::Get(m_TouchArea->object())
            ->onDragStart()
            .Unsubscribe(this, &UIElement_VirtualJoystick::OnAreaDragStart);
    UIElement_TouchControl::OnDisabled();
}
void UIElement_VirtualJoystick::OnAreaDragStart(SceneObject&) {
    // What the finger moved before the drag began no longer counts; the offset starts again from
    // zero.
    if (m_bRecentersOnDrag) SetOrigin(Pointer::currentTouch().position * UnitsAPixel());
}
void UIElement_VirtualJoystick::OnRadius() {
    // The widget is as wide as the whole way of the stick: a range of 256 gives 512.
    int size = int(2 * std::max(m_RangeX, m_RangeY));
    if (m_Root) m_Root->SetSize(size, size);
}
// Maps an offset to -1 to 1, with the sign put back at the end. An offset of -128 in a range of
// 256 is a part of -0.5; thresholds of 0.2 and 0.8 make that (0.5 - 0.2) / 0.6 = 0.5, and a
// linearity of 2 gives -0.25.
float UIElement_VirtualJoystick::Response(float i_Offset, float i_Range, Vector2 i_Thresholds, float i_Linearity) {
    float part = std::clamp(i_Offset / std::max(i_Range, 0.1f), -1.f, 1.f), amount = std::fabs(part),
          room = i_Thresholds.y - i_Thresholds.x;
    // Thresholds that are equal leave no room to divide by, so the axis becomes a switch: 0 up to
    // the threshold, 1 beyond it.
    amount = std::fabs(room) < 1e-5f ? float(amount > i_Thresholds.y) : Clamp01((amount - i_Thresholds.x) / room);
    return std::copysign(std::pow(amount, i_Linearity), part);
}
void UIElement_VirtualJoystick::OnUpdate() {
    m_TargetHorizontalAxis = m_TargetVerticalAxis = 0;
    if (Follow()) {
        Vector2 offset = m_CurrentPosition - m_Origin;
        float radius = std::max(m_RangeX, m_RangeY);
        // The offset is held within a circle, not a square. With ranges of 256, a finger at (300,
        // 300) counts as about (181, 181), so each part is about 0.71.
        if (offset.magnitude() > radius) offset = offset.normalized() * radius;
        if (m_Stick) m_Stick->transform().SetLocalPosition(offset);
        m_TargetHorizontalAxis = Response(offset.x, m_RangeX, m_HorizontalInputThresholds, m_HorizontalAxisLinearity);
        m_TargetVerticalAxis = Response(offset.y, m_RangeY, m_VerticalInputThresholds, m_VerticalAxisLinearity);
    }
    // This also runs without a finger, when the targets are 0. A rate of 4 and a frame of 0.05 s
    // allow a step of 0.2 at most.
    m_OutHorizontalAxis =
        MoveTowards(m_OutHorizontalAxis, m_TargetHorizontalAxis, m_HorizontalAxisRate * Clock::deltaTime);
    m_OutVerticalAxis = MoveTowards(m_OutVerticalAxis, m_TargetVerticalAxis, m_VerticalAxisRate * Clock::deltaTime);
}

// --- pad ---

void UIElement_Trackpad::OnUpdate() {
    // Cleared first, so that an update without a finger reports no movement.
    m_Delta = {};
    if (!Follow()) return;
    if (m_Stick) m_Stick->transform().SetLocalPosition(m_CurrentPosition - m_Origin);
    Vector2 moved = m_CurrentPosition - m_PrevPosition;
    // A step of 64 units in a range of 256 gives 0.25. It is not limited to 1, and the time of the
    // frame plays no part.
    m_Delta = {moved.x / std::max(m_RangeX, 0.1f), moved.y / std::max(m_RangeY, 0.1f)};
}

} // namespace game

template struct engine::Class<game::UIElement_VirtualJoystick>;
template struct engine::Class<game::UIElement_Trackpad>;
