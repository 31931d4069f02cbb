/*
 * Answers questions about the size and depth of widgets, and moves scroll areas so that a chosen
 * element comes into view. The scrolling functions work out how far the element lies from where it
 * should be, move the content by that much and then update the scrollbars. The centring ones first
 * reset the scroll position, so that their sums start from a known place. Rows without an object
 * are placed by index and item size alone. What is public here returns early or gives an empty
 * result when an object it needs is absent.
 */
#include "framework/ui/widgets/ngui_utils.h"

#include "engine/math/smoothing.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/pointer.h"
#include "engine/ui/stage.h"
#include "framework/ui/widgets/rect_extension.h"
#include "framework/ui/widgets/screen_area.h"
#include "framework/ui/widgets/wrap_content.h"

#include <algorithm>

namespace framework {

int UIGameUtility::GetUiReferenceWidth() {
    return Stage::Current() ? Stage::Current()->width : 1920;
}
int UIGameUtility::GetUiReferenceHeight() {
    return Stage::Current() ? Stage::Current()->height : 1080;
}
int UIGameUtility::GetUiActiveHeight() {
    return Stage::Current() ? Stage::Current()->activeHeight() : GetUiReferenceHeight();
}
float UIGameUtility::GetUiSizeMultiplier() {
    return Stage::Current() ? Stage::Current()->sizeMultiplier() : 1;
}

// --- measuring ---

static Pane* PaneAround(const Pane& i_Pane) {
    // The search begins at the parent, so that a pane is not found as the one around itself.
    const SceneObject* parent = i_Pane.object().parent();
    return parent ? parent->GetComponentInParent<Pane>(true) : nullptr;
}
bool QNGUIUtils::GetDepth(const SceneObject* i_Object, int& o_PanelDepth, int& o_WidgetDepth) {
    // Both depths are set before the first return, so a caller that ignores the result still gets
    // the lowest possible values. In a pane, an object without a Visual has widget depth 0.
    o_PanelDepth = o_WidgetDepth = INT32_MIN;
    Pane* panel = i_Object ? i_Object->GetComponentInParent<Pane>(true) : nullptr;
    if (!panel) return false;
    auto* widget = i_Object->GetComponent<Visual>();
    // What lies in a pane is drawn with it, so the one of the whole page counts: the last below the stage, which is one, too.
    for (Pane* outer = PaneAround(*panel); outer && PaneAround(*outer); outer = PaneAround(*outer)) panel = outer;
    o_PanelDepth = panel->depth;
    o_WidgetDepth = widget ? widget->depth() : 0;
    return true;
}
Pane* QNGUIUtils::GetHighestDepthPanel() {
    const auto& all = Pane::all();
    // Among panes of equal depth the first in the list wins.
    auto it =
        std::max_element(all.begin(), all.end(), [](const Pane* a, const Pane* b) { return a->depth < b->depth; });
    return it == all.end() ? nullptr : *it;
}
void QNGUIUtils::AnchorHorizontally(Box* r, Transform* i_Target, bool i_bUpdateAnchors) {
    // The left side goes to 0 and the right side to 1 of the target's width, both without a
    // margin. The update comes last, so that it sees both sides set.
    UIRectExtension::SetUILeftAnchor(r, i_Target, 0.f, 0);
    UIRectExtension::SetUIRightAnchor(r, i_Target, 1.f, 0);
    if (i_bUpdateAnchors) UIRectExtension::UpdateHierarchyAnchors(r, true);
}
void QNGUIUtils::AnchorVertically(Box* r, Transform* i_Target, bool i_bUpdateAnchors) {
    UIRectExtension::SetUIBottomAnchor(r, i_Target, 0.f, 0);
    UIRectExtension::SetUITopAnchor(r, i_Target, 1.f, 0);
    if (i_bUpdateAnchors) UIRectExtension::UpdateHierarchyAnchors(r, true);
}
Bounds QNGUIUtils::CalculateRelativeWidgetBounds(const Transform* i_Content, bool i_bConsiderBoundless) {
    return CalculateRelativeWidgetBounds(i_Content, i_Content, i_bConsiderBoundless);
}
Bounds QNGUIUtils::CalculateRelativeWidgetBounds(const Transform* i_Frame, const Transform* i_Content,
                                                 bool i_bConsiderBoundless) {
    // Inactive widgets count only if the content itself is inactive, so that a hidden page can be
    // measured while hidden parts of a shown one are left out.
    return CalculateRelativeWidgetBounds(i_Frame, i_Content, i_Content && !i_Content->object().activeInHierarchy(),
                                         true, i_bConsiderBoundless);
}
Bounds QNGUIUtils::CalculateRelativeWidgetBounds(const Transform* i_Frame, const Transform* i_Content,
                                                 bool i_bConsiderInactive, bool i_bConsiderChildren,
                                                 bool i_bConsiderBoundless) {
    return i_Frame && i_Content
               ? WidgetBounds(*i_Frame, *i_Content, i_bConsiderInactive, i_bConsiderChildren, i_bConsiderBoundless)
               : Bounds();
}

// --- scrolling ---

void QNGUIUtils::ResetScrollPosition(ScrollArea* i_Scroll) {
    if (i_Scroll) i_Scroll->ResetPosition();
}
void QNGUIUtils::ResetCurrentMomentum(ScrollArea* i_Scroll) {
    if (i_Scroll) i_Scroll->momentum = {};
}

void QNGUIUtils::FitScrollViewElement(ScrollArea* i_Scroll, Transform* i_Child) {
    if (!i_Scroll || !i_Scroll->pane() || !i_Child) return;
    if (auto* widget = i_Child->GetComponent<Visual>()) {
        // Half the width is taken off the position, which gives the left edge only for an element
        // with its pivot in the middle. At x = -380 with width 200 the edge is at -480; if the
        // view begins at -400, hidden is -80 and the content moves 80 to the right.
        float hidden = i_Child->localPosition().x - float(widget->width()) / 2 - i_Scroll->pane()->localCorners()[0].x;
        if (hidden < 0) i_Scroll->MoveRelative({-hidden, 0});
    }
    i_Scroll->UpdateScrollbars();
}
void QNGUIUtils::FitScrollViewElement(ScrollArea* i_Scroll, const QUIWrapper* i_Wrapper, int i_Index,
                                      Transform** o_Target) {
    // Cleared first, so that the caller gets null whenever no row is found.
    if (o_Target) *o_Target = nullptr;
    if (!i_Scroll || !i_Wrapper) return;
    std::vector<Transform*> rows;
    for (SceneObject* child : i_Wrapper->object().children())
        if (!i_Wrapper->hideInactive || child->activeSelf()) rows.push_back(&child->transform());
    // The index counts rows from left to right as they are placed now, not in the order of the
    // children. Rows at the same x keep their child order.
    std::stable_sort(rows.begin(), rows.end(),
                     [](Transform* a, Transform* b) { return a->localPosition().x < b->localPosition().x; });
    if (i_Index < 0 || i_Index >= int(rows.size())) return;
    if (o_Target) *o_Target = rows[size_t(i_Index)];
    FitScrollViewElement(i_Scroll, rows[size_t(i_Index)]);
}
void QNGUIUtils::AlignElementOnTop(ScrollArea* i_Scroll, Transform* i_Child) {
    if (!i_Scroll || !i_Scroll->pane() || !i_Child) return;
    if (i_Child->GetComponent<Visual>()) {
        // The top is measured in the space of the scroll area, as the corner of the pane is. With
        // the view's top at 300 and the element's at 120 the content moves up by 180.
        float top = WidgetBounds(i_Scroll->transform(), *i_Child).max().y;
        i_Scroll->MoveRelative({0, i_Scroll->pane()->localCorners()[1].y - top});
    }
    i_Scroll->UpdateScrollbars();
}

void QNGUIUtils::Center(ScrollArea* i_Scroll, Transform* i_Child, CenteringMode i_Mode, bool i_bAcross, bool i_bDown) {
    if (!i_Scroll || !i_Scroll->pane() || !i_Child) return;
    // Has to come before the offset and the bounds are read, as the distances below are reckoned
    // from the reset position.
    i_Scroll->ResetPosition();
    if (auto* widget = i_Child->GetComponent<Visual>()) {
        const Pane& panel = *i_Scroll->pane();
        const Bounds& content = i_Scroll->bounds();
        Vector3 at = i_Child->localPosition(), own = WidgetBounds(*i_Child, *i_Child).size();
        Vector2 pivot = PivotOffset(widget->pivot());
        // How far it lies from the middle; but the view never leaves the content on the side to which it goes.
        auto away = [&](float place, float size, float part, float view, float centre, float offset, float middle,
                        float extent) {
            // Content that fits into the view stays where the reset has put it.
            if (2 * extent <= view) return 0.f;
            float d = place - offset;
            // Leads from the pivot to the middle of the element: with the pivot at the left (0)
            // and a size of 100, d grows by 50.
            if (i_Mode == CenteringMode::BoundsCenter) d -= (part - 0.5f) * size;
            if (place - centre < 0) {
                // The farthest way down or left before the view's edge meets the end of the
                // content. For content from 0 to -1000, a view of 400, centre 0 and offset -200,
                // low is -600; an element at -900 asks for -700 and gets -600.
                float low = middle - extent + view / 2 - centre - offset;
                return d > low ? d : Clamp(d, low, 0);
            }
            float high = middle + extent - view / 2 - centre - offset;
            return d < high ? d : Clamp(d, 0, high);
        };
        Vector2 move, clip = panel.clipSize(), centre = panel.clipCenter(), offset = panel.clipOffset();
        if (i_bAcross)
            move.x = away(at.x, own.x, pivot.x, clip.x, centre.x, offset.x, content.center.x, content.extents.x);
        if (i_bDown)
            move.y = away(at.y, own.y, pivot.y, clip.y, centre.y, offset.y, content.center.y, content.extents.y);
        // The content moves against the way the view is to go.
        i_Scroll->MoveRelative(-move);
    }
    i_Scroll->UpdateScrollbars();
}

// Both callers have made sure of the pane and the template, which are used here without a check.
void QNGUIUtils::CenterRow(ScrollArea& io_Scroll, const Visual* i_Template, float i_ItemSize, int i_Index,
                           CenteringMode i_Mode, float i_Total, bool i_bClamp) {
    io_Scroll.ResetPosition();
    const Pane& panel = *io_Scroll.pane();
    float view = panel.clipSize().y, offset = panel.clipOffset().y;
    // Row 0 is taken to lie at the edge or middle of the view that the content pivot names, and
    // later rows follow downwards. With the pivot at the top, a view of 400, offset 0 and rows of
    // 100, row 5 gives 200 - 500 = -300.
    float d = -float(i_Index) * i_ItemSize - offset + view * (PivotOffset(io_Scroll.contentPivot).y - 0.5f);
    if (i_Mode == CenteringMode::BoundsCenter) d -= (PivotOffset(i_Template->pivot()).y - 0.5f) * i_ItemSize;
    // Keeps the view between the two ends of the list. With a total of 1000, a view of 400 and
    // offset 0, d stays between -600 and 0.
    if (i_bClamp) d = Clamp(d, view - i_Total - offset, -offset);
    io_Scroll.MoveRelative({0, -d});
    io_Scroll.UpdateScrollbars();
}
void QNGUIUtils::CenterVertically(ScrollArea* i_Scroll, const QUIWrapper* i_Wrapper, const Visual* i_Template,
                                  int i_Index, CenteringMode i_Mode, bool i_bClamp) {
    if (!i_Scroll || !i_Scroll->pane() || !i_Wrapper || !i_Template) return;
    // The last row counts with its own height and not with the spacing: indices -9 to 0, a spacing
    // of 100 and a height of 90 make 990. A list no longer than the view is left alone, without
    // even a reset.
    float size = float(i_Wrapper->itemSize),
          total = size * float(i_Wrapper->maxIndex - i_Wrapper->minIndex) + float(i_Template->height());
    if (i_Scroll->pane()->clipSize().y < total)
        CenterRow(*i_Scroll, i_Template, size, i_Index, i_Mode, total, i_bClamp);
}
void QNGUIUtils::CenterVertically(ScrollArea* i_Scroll, const Visual* i_Template, float i_ItemSize, int i_Index,
                                  CenteringMode i_Mode) {
    if (i_Scroll && i_Scroll->pane() && i_Template)
        CenterRow(*i_Scroll, i_Template, i_ItemSize, i_Index, i_Mode, 0, false);
}

float QNGUIUtils::GetAdjustedKeyboardHeight(bool i_bConsiderSafeArea) {
    // The share of the screen that is covered becomes units of the active height. With a height of
    // 1080, a keyboard of 0.4 and a safe area that begins at 0.05, the result is 0.35 * 1080 =
    // 378. The sum is kept between 0 and the full height, since the margin can be larger than the
    // keyboard.
    float all = float(UIGameUtility::GetUiActiveHeight()),
          covered = TouchScreenKeyboardUtility::GetKeyboardNormalizedHeight(true);
    if (all < 1) return 0;
    if (i_bConsiderSafeArea) {
        Vector2 min, max;
        SafeArea::ComputeSafeAreaNormalized(min, max);
        covered -= min.y;
    }
    return RoundHalfEven(std::min(std::max(covered, 0.f) * all, all));
}

void QNGUICameraOnPause::OnAppPaused(bool i_bPaused) {
    // The touches go as the pause begins; the call with false does nothing.
    if (i_bPaused) Pointer::ForgetTouches();
}

} // namespace framework

template struct engine::Class<framework::QNGUICameraOnPause>;
