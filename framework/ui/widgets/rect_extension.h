// Layouts made in code: the edges of a rectangle, one by one or all at once, and the anchors of a whole hierarchy. Absent
// rectangles are ignored. i_ForceUpdateAnchors: everything below the rectangle is laid out before the call returns.
#pragma once

#include "engine/ui/box.h"
#include "engine/ui/image.h"
#include "framework/core/namespace.h"

namespace framework {

// The values serve as indices into a table of edges and as a loop from 0 to 3 in ClearAnchors.
// Reordering them means changing that table too, and a fifth value would wrap round to the left
// edge.
enum class UIRectAnchor : int32_t { LeftAnchor, RightAnchor, BottomAnchor, TopAnchor };

namespace UIRectExtension {

// A null target lets go of the edge. Use this overload to attach an edge; the others leave its
// target and its held state alone.
void SetUIAnchor(Box* i_Rect, UIRectAnchor i_Side, Transform* i_Target, float i_Relative, int i_Absolute,
                 bool i_ForceUpdateAnchors = false);
void SetUIAnchor(Box* i_Rect, UIRectAnchor i_Side, float i_Relative, int i_Absolute,
                 bool i_ForceUpdateAnchors = false); // target kept
// Changes one number and leaves the other as it is, so an edge can keep its pixel offset while its
// fraction moves.
void SetUIAnchorRelative(Box* i_Rect, UIRectAnchor i_Side, float i_Relative, bool i_ForceUpdateAnchors = false);
void SetUIAnchorAbsolute(Box* i_Rect, UIRectAnchor i_Side, int i_Absolute, bool i_ForceUpdateAnchors = false);

// The arguments choose the overload: (r, 0.5f, 10) keeps the target and sets the fraction 0.5 and
// the offset 10, while a Transform* in front also changes the target. Write an empty target as
// nullptr: a plain 0 arrives as an int and would pick the overload without a target.
template <class... A>
void SetUILeftAnchor(Box* r, A... args) {
    SetUIAnchor(r, UIRectAnchor::LeftAnchor, args...);
}
template <class... A>
void SetUIRightAnchor(Box* r, A... args) {
    SetUIAnchor(r, UIRectAnchor::RightAnchor, args...);
}
template <class... A>
void SetUIBottomAnchor(Box* r, A... args) {
    SetUIAnchor(r, UIRectAnchor::BottomAnchor, args...);
}
template <class... A>
void SetUITopAnchor(Box* r, A... args) {
    SetUIAnchor(r, UIRectAnchor::TopAnchor, args...);
}
// In this group the flag is false by default, so several edges can be set in a row and only the
// last call need ask for a layout.
inline void SetUILeftAnchorRelative(Box* r, float f, bool b = false) {
    SetUIAnchorRelative(r, UIRectAnchor::LeftAnchor, f, b);
}
inline void SetUIRightAnchorRelative(Box* r, float f, bool b = false) {
    SetUIAnchorRelative(r, UIRectAnchor::RightAnchor, f, b);
}
inline void SetUIBottomAnchorRelative(Box* r, float f, bool b = false) {
    SetUIAnchorRelative(r, UIRectAnchor::BottomAnchor, f, b);
}
inline void SetUITopAnchorRelative(Box* r, float f, bool b = false) {
    SetUIAnchorRelative(r, UIRectAnchor::TopAnchor, f, b);
}
inline void SetUILeftAnchorAbsolute(Box* r, int i, bool b = false) {
    SetUIAnchorAbsolute(r, UIRectAnchor::LeftAnchor, i, b);
}
inline void SetUIRightAnchorAbsolute(Box* r, int i, bool b = false) {
    SetUIAnchorAbsolute(r, UIRectAnchor::RightAnchor, i, b);
}
inline void SetUIBottomAnchorAbsolute(Box* r, int i, bool b = false) {
    SetUIAnchorAbsolute(r, UIRectAnchor::BottomAnchor, i, b);
}
inline void SetUITopAnchorAbsolute(Box* r, int i, bool b = false) {
    SetUIAnchorAbsolute(r, UIRectAnchor::TopAnchor, i, b);
}

// The order is left, right, bottom, top, as in the enum, and not clockwise; the compiler cannot
// notice swapped arguments.
void SetUIAnchorRelatives(Box* i_Rect, float i_Left, float i_Right, float i_Bottom, float i_Top,
                          bool i_ForceUpdateAnchors = false);
void SetUIAnchorAbsolutes(Box* i_Rect, int i_Left, int i_Right, int i_Bottom, int i_Top,
                          bool i_ForceUpdateAnchors = false);
void AnchorExtendTo(Box* i_Rect, Transform* i_Target,
                    bool i_ForceUpdateAnchors = false); // fills it; without a target nothing holds it
// No layout is forced here. A caller that needs the new positions at once must ask for an update
// itself.
void ClearAnchors(Box* i_Rect, bool i_bResetAnchors);
// Does nothing for a transform whose object has no Box.
void ClearAnchors(Transform* i_Transform, bool i_bResetAnchors);

// How much of their target two opposite edges span.
bool TryComputeUIHorizontalRelativeSize(const Box* i_Rect, float& o_Size);
bool TryComputeUIVerticalRelativeSize(const Box* i_Rect, float& o_Size);
// True only if all four edges are held; otherwise both sizes are 0, even if one pair would have
// given an answer.
bool TryComputeUIRelativeSizes(const Box* i_Rect, float& o_Horizontal, float& o_Vertical);
// Answers 0 both for edges that are not held and for edges at the same fraction. Use the Try form
// where the difference matters.
float ComputeUIHorizontalRelativeSize(const Box* i_Rect);
float ComputeUIVerticalRelativeSize(const Box* i_Rect);

// With i_SetAllHierarchy the mode goes to the Box of each object below as well; without it only
// the object's own Box gets it.
void SetUIAnchorUpdate(Transform* i_Transform, bool i_SetAllHierarchy, AnchorUpdate i_Mode);
void InvalidateHierarchyAnchors(Transform* i_Transform);
void UpdateHierarchyAnchors(Transform* i_Transform, bool i_bResetAnchors);
inline void SetUIAnchorUpdate(Box* r, bool b, AnchorUpdate m) {
    if (r) UIRectExtension::SetUIAnchorUpdate(&r->transform(), b, m);
}
inline void InvalidateHierarchyAnchors(Box* r) {
    if (r) UIRectExtension::InvalidateHierarchyAnchors(&r->transform());
}
// The call is qualified because the engine has a function of the same name, which a plain call
// could find as well.
inline void UpdateHierarchyAnchors(Box* r, bool b) {
    if (r) UIRectExtension::UpdateHierarchyAnchors(&r->transform(), b);
}

} // namespace UIRectExtension

namespace UI2DSpriteExtension {
void SetColor(SpriteImage* i_Sprite, const Color& i_Color);
void SetColorWithoutAlpha(SpriteImage* i_Sprite, const Color& i_Color);
void SetAlpha(SpriteImage* i_Sprite, float i_Alpha);
} // namespace UI2DSpriteExtension

} // namespace framework
