// Measuring widgets, and bringing one of a scrolling list into view. Absent arguments are ignored.
#pragma once

#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "framework/core/namespace.h"

namespace framework {

class QUIWrapper;

// The size of the interface's root. Without a root it is 1920 x 1080.
struct UIGameUtility {
    static int GetUiReferenceWidth();
    static int GetUiReferenceHeight();
    static int GetUiActiveHeight();
    static float GetUiSizeMultiplier();
};
struct TouchScreenKeyboardUtility {
    static inline float s_NormalizedHeight =
        0; // how much of the screen the platform's keyboard covers; a desktop has none
    static float GetKeyboardNormalizedHeight(bool /*i_bIncludeInput*/) { return Clamp01(s_NormalizedHeight); }
};

struct QNGUIUtils {
    enum class CenteringMode : int32_t {
        Transform,
        BoundsCenter
    }; // an element's own position, or the middle of what is seen of it

    static bool GetDepth(const SceneObject* i_Object, int& o_PanelDepth, int& o_WidgetDepth);
    static Pane* GetHighestDepthPanel();
    static void InvalidateHierarchyAnchors(Transform* i_Transform) { UpdateHierarchyAnchors(i_Transform, false); }
    static void UpdateHierarchyAnchors(Transform* i_Transform, bool i_bResetAnchors) {
        engine::UpdateHierarchyAnchors(i_Transform, i_bResetAnchors);
    }
    static Vector2 GetSizes(const Box* i_Rect) { return i_Rect ? i_Rect->size() : Vector2(); }
    static void AnchorHorizontally(Box* i_Rect, Transform* i_Target, bool i_bUpdateAnchors);
    static void AnchorVertically(Box* i_Rect, Transform* i_Target, bool i_bUpdateAnchors);
    static Bounds CalculateRelativeWidgetBounds(const Transform* i_Content, bool i_bConsiderBoundless);
    static Bounds CalculateRelativeWidgetBounds(const Transform* i_Frame, const Transform* i_Content,
                                                bool i_bConsiderBoundless);
    static Bounds CalculateRelativeWidgetBounds(const Transform* i_Frame, const Transform* i_Content,
                                                bool i_bConsiderInactive, bool i_bConsiderChildren,
                                                bool i_bConsiderBoundless);

    static void ResetScrollPosition(ScrollArea* i_Scroll);
    static void ResetCurrentMomentum(ScrollArea* i_Scroll);
    // So far to the right that its left edge is in view; from above, so that it is the first one in view.
    static void FitScrollViewElement(ScrollArea* i_Scroll, Transform* i_Child);
    static void FitScrollViewElement(ScrollArea* i_Scroll, const QUIWrapper* i_Wrapper, int i_Index,
                                     Transform** o_Target = nullptr);
    static void AlignElementOnTop(ScrollArea* i_Scroll, Transform* i_Child);
    static void CenterHorizontally(ScrollArea* i_Scroll, Transform* i_Child, CenteringMode i_Mode) {
        Center(i_Scroll, i_Child, i_Mode, true, false);
    }
    static void CenterVertically(ScrollArea* i_Scroll, Transform* i_Child, CenteringMode i_Mode) {
        Center(i_Scroll, i_Child, i_Mode, false, true);
    }
    static void Center(ScrollArea* i_Scroll, Transform* i_Child, CenteringMode i_Mode) {
        Center(i_Scroll, i_Child, i_Mode, true, true);
    }
    // The same for the child at an index of a CellGrid or FlowTable.
    template <class L>
    static Transform* ChildOf(const L* i_Layout, int i_Index) {
        SceneObject* child = i_Layout ? i_Layout->GetChild(i_Index) : nullptr;
        return child ? &child->transform() : nullptr;
    }
    // A row that may have no object yet. The second form neither asks whether the list is longer than the view, nor keeps
    // to its ends.
    static void CenterVertically(ScrollArea* i_Scroll, const QUIWrapper* i_Wrapper, const Visual* i_Template,
                                 int i_Index, CenteringMode i_Mode, bool i_bClamp);
    static void CenterVertically(ScrollArea* i_Scroll, const Visual* i_Template, float i_ItemSize, int i_Index,
                                 CenteringMode i_Mode);

    static float GetAdjustedKeyboardHeight(bool i_bConsiderSafeArea); // in units

private:
    static void Center(ScrollArea* i_Scroll, Transform* i_Child, CenteringMode i_Mode, bool i_bAcross, bool i_bDown);
    static void CenterRow(ScrollArea& io_Scroll, const Visual* i_Template, float i_ItemSize, int i_Index,
                          CenteringMode i_Mode, float i_Total, bool i_bClamp);
};

// Forgets all touches when the application comes back, so that no press or drag hangs over.
class QNGUICameraOnPause : public Component {
protected:
    void OnAppPaused(bool i_bPaused) override;
};

} // namespace framework
