/*
 * Fits widgets to the shape of the screen and lifts one above the on-screen keyboard. The two
 * aspect adjusters run on each update, compare a width to height ratio and hand the chosen side to
 * Follow. The keyboard component polls its text field in the same way. All of them compare with
 * the last result first, so a layout is made only when something has changed.
 */
#include "framework/ui/widgets/screen_adjusters.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/pane.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ngui_utils.h"
#include "framework/ui/widgets/rect_extension.h"
#include "framework/ui/widgets/screen_area.h"

namespace framework {

static Vector2 ScreenSize() {
    int width = 0, height = 0;
    ScreenArea::ComputeScreenSize(width, height);
    return {float(width), float(height)};
}
// Stores the new side and compares it with the old in one step; an unchanged side ends here, which
// keeps the calls on each update cheap.
static void Follow(Visual& io_Widget, Aspect i_Side) {
    if (std::exchange(io_Widget.keepAspect, i_Side) == i_Side) return;
    UpdateHierarchyAnchors(&io_Widget.transform(), true);
    io_Widget.MarkChanged();
}

void UIAspectRatioAdjuster::Visit(Fields& v) {
    v("mode", mode);
    v("aspectRatio", aspectRatio);
    v("inverted", bInverted);
}
// In Parent mode the nearest ancestor with a Visual or a Pane decides, and the Visual wins if one
// object has both. If there is none, the screen is used.
Vector2 UIAspectRatioAdjuster::ReferenceSize() const {
    if (mode == Mode::Parent)
        for (SceneObject* parent = object().parent(); parent; parent = parent->parent()) {
            if (auto* widget = parent->GetComponent<Visual>()) return {float(widget->width()), float(widget->height())};
            if (auto* pane = parent->GetComponent<Pane>()) return pane->viewSize();
        }
    return ScreenSize();
}
void UIAspectRatioAdjuster::Adjust() {
    auto* widget = GetComponent<Visual>();
    if (!widget || mode == Mode::None) return;
    const Vector2 size = ReferenceSize();
    // With 1.77, a size of 1024 x 768 gives 1.33, which is narrow and follows the width; 1920 x
    // 1080 gives 1.778 and follows the height. bInverted swaps the two. The floor of 0.1 prevents
    // a division by zero.
    const bool bNarrow = size.x / std::max(size.y, 0.1f) < aspectRatio;
    Follow(*widget, bNarrow != bInverted ? Aspect::ByWidth : Aspect::ByHeight);
}

void UIBackgroundAdjuster::Adjust() {
    auto* widget = GetComponent<Visual>();
    const Vector2 size = ScreenSize();
    // A picture of ratio 2 on a 1920 x 1080 screen takes the height, so it is 2160 wide and
    // overlaps at the sides.
    if (widget)
        Follow(*widget, widget->aspectRatio > size.x / std::max(size.y, 0.1f) ? Aspect::ByHeight : Aspect::ByWidth);
}

void KeyboardBasedWidgetMovement::Visit(Fields& v) {
    v("movableWidget", m_MovableWidget);
    v("inputField", m_InputField);
}
void KeyboardBasedWidgetMovement::OnUpdate() {
    TextField* field = m_InputField ? m_InputField->handledInput() : nullptr;
    if (!field) return;
    // Without focus the height is 0, so the bottom offset goes back to 0 when writing ends.
    const int height = field->IsFocused() ? int(RoundHalfEven(QNGUIUtils::GetAdjustedKeyboardHeight(true))) : 0;
    if (std::exchange(m_TouchScreenKeyboardHeight, height) == height || !m_MovableWidget) return;
    UIRectExtension::SetUIBottomAnchorAbsolute(m_MovableWidget.get(), height);
    UpdateHierarchyAnchors(&m_MovableWidget->transform(), false);
}

} // namespace framework

template struct engine::Class<framework::UIAspectRatioAdjuster>;
template struct engine::Class<framework::UIBackgroundAdjuster>;
template struct engine::Class<framework::KeyboardBasedWidgetMovement>;
