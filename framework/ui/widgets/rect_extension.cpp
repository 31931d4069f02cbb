/*
 * Writes the four edge anchors of a Box and reads back how much of their targets they span. The
 * setters for one edge all reach the anchor through SideOf, and the setters for several edges are
 * built from them. Changing an anchor only stores numbers; a layout follows when the caller passes
 * the force flag, which Force turns into one pass over the hierarchy. The functions at the end
 * carry an update mode or a layout request down a tree of transforms, and set sprite colours with
 * a check for null.
 */
#include "framework/ui/widgets/rect_extension.h"

#include "engine/objects/scene_object.h"

namespace framework {

namespace UIRectExtension {

// The table must list the edges in the order of UIRectAnchor, since the enum value is the index.
// The mask keeps any value within the four entries: 2 gives the bottom, and a stray 5 would give
// the right edge (5 & 3 = 1).
static Anchor& SideOf(Box& i_Rect, UIRectAnchor i_Side) {
    Anchor* sides[] = {&i_Rect.leftAnchor, &i_Rect.rightAnchor, &i_Rect.bottomAnchor, &i_Rect.topAnchor};
    return *sides[size_t(i_Side) & 3];
}
static void Force(Box* i_Rect, bool i_bForce) {
    if (i_Rect && i_bForce) UpdateHierarchyAnchors(i_Rect, false);
}

// Without a target the edge is released, yet both numbers are still stored. The target's Box is
// looked up here, once; a target that has none leaves side.rect null while the edge still counts
// as set.
void SetUIAnchor(Box* i_Rect, UIRectAnchor i_Side, Transform* i_Target, float i_Relative, int i_Absolute,
                 bool i_bForce) {
    if (!i_Rect) return;
    Anchor& side = SideOf(*i_Rect, i_Side);
    side.relative = i_Relative;
    side.absolute = i_Absolute;
    side.bSet = i_Target != nullptr;
    side.target = i_Target;
    side.rect = i_Target ? i_Target->GetComponent<Box>() : nullptr;
    Force(i_Rect, i_bForce);
}
// The first call leaves the flag out, so that a forced layout runs once, with both numbers in
// place.
void SetUIAnchor(Box* i_Rect, UIRectAnchor i_Side, float i_Relative, int i_Absolute, bool i_bForce) {
    SetUIAnchorRelative(i_Rect, i_Side, i_Relative);
    SetUIAnchorAbsolute(i_Rect, i_Side, i_Absolute, i_bForce);
}
void SetUIAnchorRelative(Box* i_Rect, UIRectAnchor i_Side, float i_Relative, bool i_bForce) {
    if (i_Rect) SideOf(*i_Rect, i_Side).relative = i_Relative;
    Force(i_Rect, i_bForce);
}
void SetUIAnchorAbsolute(Box* i_Rect, UIRectAnchor i_Side, int i_Absolute, bool i_bForce) {
    if (i_Rect) SideOf(*i_Rect, i_Side).absolute = i_Absolute;
    Force(i_Rect, i_bForce);
}

// Only the last edge passes the flag on, so a forced layout sees all four new values and runs once
// instead of four times.
void SetUIAnchorRelatives(Box* r, float i_Left, float i_Right, float i_Bottom, float i_Top, bool i_bForce) {
    SetUILeftAnchorRelative(r, i_Left);
    SetUIRightAnchorRelative(r, i_Right);
    SetUIBottomAnchorRelative(r, i_Bottom);
    SetUITopAnchorRelative(r, i_Top, i_bForce);
}
void SetUIAnchorAbsolutes(Box* r, int i_Left, int i_Right, int i_Bottom, int i_Top, bool i_bForce) {
    SetUILeftAnchorAbsolute(r, i_Left);
    SetUIRightAnchorAbsolute(r, i_Right);
    SetUIBottomAnchorAbsolute(r, i_Bottom);
    SetUITopAnchorAbsolute(r, i_Top, i_bForce);
}
// Relative 0 is the left or bottom of the target and 1 its right or top; with offsets of 0 the
// edges coincide with the target's.
void AnchorExtendTo(Box* r, Transform* i_Target, bool i_bForce) {
    SetUILeftAnchor(r, i_Target, 0.f, 0);
    SetUIRightAnchor(r, i_Target, 1.f, 0);
    SetUIBottomAnchor(r, i_Target, 0.f, 0);
    SetUITopAnchor(r, i_Target, 1.f, 0, i_bForce);
}
// Counts through the enum values 0 to 3, so it relies on UIRectAnchor having just those. No layout
// is forced; the optional reset comes after all edges are released.
void ClearAnchors(Box* i_Rect, bool i_bResetAnchors) {
    if (!i_Rect) return;
    for (int side = 0; side < 4; ++side) SetUIAnchor(i_Rect, UIRectAnchor(side), nullptr, 0, 0);
    if (i_bResetAnchors) i_Rect->ResetAnchors();
}
void ClearAnchors(Transform* i_Transform, bool i_bResetAnchors) {
    if (i_Transform) ClearAnchors(i_Transform->GetComponent<Box>(), i_bResetAnchors);
}

// The size is the distance between the two fractions: left at 0.25 and right at 0.75 give 0.5. If
// either edge is not held, or there is no rectangle, it is 0 and the answer is false.
bool TryComputeUIHorizontalRelativeSize(const Box* r, float& o_Size) {
    bool bBoth = r && r->leftAnchor.IsHeld() && r->rightAnchor.IsHeld();
    o_Size = bBoth ? r->rightAnchor.relative - r->leftAnchor.relative : 0;
    return bBoth;
}
bool TryComputeUIVerticalRelativeSize(const Box* r, float& o_Size) {
    bool bBoth = r && r->bottomAnchor.IsHeld() && r->topAnchor.IsHeld();
    o_Size = bBoth ? r->topAnchor.relative - r->bottomAnchor.relative : 0;
    return bBoth;
}
// The single & runs both halves whatever the first one says. The result is all or nothing: when
// only one pair of edges is held, its size is set back to 0 too.
bool TryComputeUIRelativeSizes(const Box* r, float& o_Horizontal, float& o_Vertical) {
    if (TryComputeUIHorizontalRelativeSize(r, o_Horizontal) & TryComputeUIVerticalRelativeSize(r, o_Vertical))
        return true;
    o_Horizontal = o_Vertical = 0;
    return false;
}
float ComputeUIHorizontalRelativeSize(const Box* r) {
    float size = 0;
    return TryComputeUIHorizontalRelativeSize(r, size) ? size : 0;
}
float ComputeUIVerticalRelativeSize(const Box* r) {
    float size = 0;
    return TryComputeUIVerticalRelativeSize(r, size) ? size : 0;
}

// Objects without a Box are passed over but their children are still visited, so a plain grouping
// object does not stop the mode from going down.
void SetUIAnchorUpdate(Transform* i_Transform, bool i_SetAllHierarchy, AnchorUpdate i_Mode) {
    if (!i_Transform) return;
    if (auto* box = i_Transform->GetComponent<Box>()) box->SetAnchorUpdate(i_Mode);
    if (i_SetAllHierarchy)
        for (SceneObject* child : i_Transform->object().children())
            SetUIAnchorUpdate(&child->transform(), true, i_Mode);
}
// Does the same work as the next function without a reset; it starts the update in this call and
// does not merely mark something for later.
void InvalidateHierarchyAnchors(Transform* i_Transform) {
    engine::UpdateHierarchyAnchors(i_Transform, false);
}
// The engine:: prefix is needed, because the plain name inside this namespace also means this very
// function.
void UpdateHierarchyAnchors(Transform* i_Transform, bool i_bResetAnchors) {
    engine::UpdateHierarchyAnchors(i_Transform, i_bResetAnchors);
}

} // namespace UIRectExtension

void UI2DSpriteExtension::SetColor(SpriteImage* i_Sprite, const Color& i_Color) {
    if (i_Sprite) i_Sprite->SetColor(i_Color);
}
// Takes the alpha from the sprite before setting, so a fade that is under way is not undone by a
// change of colour.
void UI2DSpriteExtension::SetColorWithoutAlpha(SpriteImage* i_Sprite, const Color& i_Color) {
    if (i_Sprite) i_Sprite->SetColor(i_Color.WithAlpha(i_Sprite->color().a));
}
void UI2DSpriteExtension::SetAlpha(SpriteImage* i_Sprite, float i_Alpha) {
    if (i_Sprite) i_Sprite->SetAlpha(i_Alpha);
}

} // namespace framework
