/*
 * Places rectangles by their anchors and answers what a box takes over from those around it.
 * UpdateAnchors finds each held edge's target, carries that target's corners into the parent's
 * space, works out the edges and hands the result to SetRect. It runs when a box is enabled, at
 * its start or each frame, depending on the mode, and UpdateHierarchyAnchors runs it for a whole
 * tree from the top down. The nearest box above and the final alpha are cached; the static
 * counters s_Families and s_Alphas tell a box when its cached answer is stale.
 */
#include "engine/ui/box.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/window.h"
#include "engine/ui/pane.h"
#include "engine/ui/stage.h"

#include <fmt/format.h>

#include <algorithm>

namespace engine {

std::string ToText(const AnchorPlace& a) {
    return a.bSet ? fmt::format("{} {}", a.relative, a.absolute) : "none";
}
// One number is enough, the second then stays 0: "1" gives relative 1 and absolute 0. The offset
// loses its fraction in the cast, so "0 20.7" gives 20. On failure o_Value is left as it was.
bool FromText(std::string_view i_Text, AnchorPlace& o_Value) {
    if (i_Text == "none") {
        o_Value = {};
        return true;
    }
    float n[2] = {0, 0};
    if (ReadNumbers(i_Text, n, 2) < 1) return false;
    o_Value = {n[0], int32_t(n[1]), true};
    return true;
}

// Relies on the order of the enum, three to a row from the top: Right is 5, so column 2 gives x =
// 1 and row 1 gives y = 0.5.
Vector2 PivotOffset(Pivot i_Pivot) {
    return {float(int(i_Pivot) % 3) / 2, 1 - float(int(i_Pivot) / 3) / 2};
}

void Box::Visit(Fields& v) {
    v("left", static_cast<AnchorPlace&>(leftAnchor));
    v("leftTo", leftAnchor.target);
    v("right", static_cast<AnchorPlace&>(rightAnchor));
    v("rightTo", rightAnchor.target);
    v("bottom", static_cast<AnchorPlace&>(bottomAnchor));
    v("bottomTo", bottomAnchor.target);
    v("top", static_cast<AnchorPlace&>(topAnchor));
    v("topTo", topAnchor.target);
    v("anchors", m_AnchorUpdate);
    for (Anchor* anchor : {&leftAnchor, &rightAnchor, &bottomAnchor, &topAnchor})
        if (!anchor->bSet) anchor->target = nullptr; // "none" releases an edge, though a template has tied it
}

std::array<Vector3, 4> Box::worldCorners() const {
    auto corners = localCorners();
    for (Vector3& corner : corners) corner = transform().TransformPoint(corner);
    return corners;
}
Vector2 Box::size() const {
    auto corners = localCorners();
    return (corners[2] - corners[0]).xy();
}

bool Box::IsAnchored() const {
    return leftAnchor.IsHeld() || rightAnchor.IsHeld() || bottomAnchor.IsHeld() || topAnchor.IsHeld();
}

// An own target wins; without one a set place means the parent, and an edge with neither is free.
// A null result with o_Target set means a target that has no Box. The found Box is kept in the
// anchor and looked up again when it belongs to another object than the target.
const Box* Box::TargetOf(const Anchor& i_Anchor, const Transform*& o_Target) const {
    o_Target = i_Anchor.target ? i_Anchor.target.get() : i_Anchor.bSet ? transform().parent() : nullptr;
    if (!o_Target) return nullptr;
    Ref<Box>& rect = const_cast<Ref<Box>&>(i_Anchor.rect);
    if (!rect || &rect->object() != &o_Target->object()) rect = o_Target->GetComponent<Box>();
    return rect.get();
}

namespace {
// Counts the transform itself, so a root has depth 1 and null has 0; that lets Carry treat null as
// the space above the roots.
int DepthOf(const Transform* t) {
    int depth = 0;
    for (; t; t = t->parent()) ++depth;
    return depth;
}
Vector3 Out(const Transform& t, const Vector3& p) {
    return t.localPosition() + t.localRotation() * (t.localScale() * p);
}
Vector3 In(const Transform& t, const Vector3& p) {
    Vector3 v = t.localRotation().inverse() * (p - t.localPosition()), s = t.localScale();
    return {s.x != 0 ? v.x / s.x : 0, s.y != 0 ? v.y / s.y : 0, s.z != 0 ? v.z / s.z : 0};
}
// From one space into another by way of what is above both, and no further: a popup that is still scaled to nothing lays
// out its parts all the same.
Vector3 Carry(const Transform* i_From, int i_Depth, const Transform* i_To, int i_ToDepth, const Vector3& p) {
    if (i_From == i_To) return p;
    // The deeper side steps up until both depths agree, then both step together until they meet.
    // From an icon at depth 3 to its parent at depth 2 this is one Out; transforms under different
    // roots meet at null.
    if (i_Depth > i_ToDepth) return Carry(i_From->parent(), i_Depth - 1, i_To, i_ToDepth, Out(*i_From, p));
    if (i_Depth < i_ToDepth) return In(*i_To, Carry(i_From, i_Depth, i_To->parent(), i_ToDepth - 1, p));
    return In(*i_To, Carry(i_From->parent(), i_Depth - 1, i_To->parent(), i_ToDepth - 1, Out(*i_From, p)));
}
} // namespace

void Box::UpdateAnchors() {
    if (!IsAnchored()) return;
    const Transform* parent = transform().parent();
    auto own = localCorners(); // as if it were neither turned nor scaled: effects must not change its size
    Vector3 low = transform().localPosition() + own[0], high = transform().localPosition() + own[2];
    float edges[4] = {low.x, high.x, low.y, high.y};
    const Anchor* anchors[4] = {&leftAnchor, &rightAnchor, &bottomAnchor, &topAnchor};
    bool bHeld[4] = {};
    const Transform* last = nullptr;
    Vector3 from, to;
    for (int i = 0; i < 4; ++i) {
        const Transform* target = nullptr;
        const Box* rect = TargetOf(*anchors[i], target);
        if (!target) continue;
        // Corners are fetched again only when the target differs from the previous held edge's, so
        // four edges tied to the parent need them once.
        if (std::exchange(last, target) != target) {
            from = to = {}; // one without a rectangle is a point
            if (rect) {
                auto corners = rect->localCorners();
                from = corners[0];
                to = corners[2];
            }
            if (target != parent) {
                int a = DepthOf(target), b = DepthOf(parent);
                from = Carry(target, a, parent, b, from);
                to = Carry(target, a, parent, b, to);
            }
        }
        float a = i < 2 ? from.x : from.y, b = i < 2 ? to.x : to.y;
        // With a target from -100 to 100, relative 1 and absolute -20 give -100 + 200 * 1 - 20 =
        // 80.
        edges[i] = a + (b - a) * anchors[i]->relative + float(anchors[i]->absolute);
        bHeld[i] = true;
    }
    for (int axis = 0; axis < 2; ++axis) { // one edge alone takes the whole box along
        float length = axis == 0 ? high.x - low.x : high.y - low.y;
        if (bHeld[axis * 2] && !bHeld[axis * 2 + 1]) edges[axis * 2 + 1] = edges[axis * 2] + length;
        if (!bHeld[axis * 2] && bHeld[axis * 2 + 1]) edges[axis * 2] = edges[axis * 2 + 1] - length;
    }
    SetRect(edges[0], edges[2], edges[1] - edges[0], edges[3] - edges[2]);
}

void Box::ResetAnchors() {
    for (Anchor* anchor : {&leftAnchor, &rightAnchor, &bottomAnchor, &topAnchor}) anchor->rect = nullptr;
}

void Box::Move(float i_X, float i_Y) {
    if (IsAnchored()) {
        i_X = std::floor(i_X + 0.5f);
        i_Y = std::floor(i_Y + 0.5f); // offsets are whole: both must agree
    }
    transform().SetLocalPosition(transform().localPosition() + Vector3(i_X, i_Y, 0));
    // Without this the next UpdateAnchors would put the held edges back where they were.
    for (Anchor* anchor : {&leftAnchor, &rightAnchor})
        if (anchor->IsHeld()) anchor->absolute += int32_t(i_X);
    for (Anchor* anchor : {&bottomAnchor, &topAnchor})
        if (anchor->IsHeld()) anchor->absolute += int32_t(i_Y);
}

Box* Box::above() const {
    bool bKnown = std::exchange(m_SeenFamilies, s_Families) == s_Families;
    if (bKnown && IsActiveAndEnabled() && !m_Above.WasDestroyed())
        return m_Above.get(); // others do not hear of a new parent
    m_Above = nullptr;
    for (Component* c : object().components()) { // a pane and a widget on one object: the first is around the second
        if (c == this) break;
        if (auto* box = dynamic_cast<Box*>(c)) m_Above = box;
    }
    // The inner loop does not stop at the first Box: the last one on an object is the innermost
    // and wins. The outer loop ends at the nearest object that has one.
    for (const SceneObject* o = object().parent(); o && !m_Above; o = o->parent())
        for (Component* c : o->components())
            if (auto* box = dynamic_cast<Box*>(c)) m_Above = box;
    return m_Above.get();
}
float Box::finalAlpha() const {
    // While the box is active the cached product holds until s_Alphas grows, so an alpha changed
    // without raising it goes unnoticed. An inactive box works it out on each call. Alpha 0.5
    // below a final 0.8 gives 0.4.
    if (std::exchange(m_SeenAlphas, s_Alphas) != s_Alphas || !IsActiveAndEnabled())
        m_FinalAlpha = alpha() * alphaAbove();
    return m_FinalAlpha;
}
float Box::alphaAbove() const {
    const Box* box = above();
    return box ? box->finalAlpha() : 1;
}
Pane* Box::pane() const {
    const Box* box = above();
    return box ? box->pane() : nullptr;
}

Stage* Box::stage() const {
    const Box* box = above();
    return box ? box->stage() : Stage::Current();
}
float Box::pixelScale() const {
    const Stage* root = stage();
    // A window 1440 pixels high over 720 units gives 2; max keeps a height of 0 from dividing.
    return root ? float(Window::height()) / float(std::max(1, root->activeHeight())) : 1;
}

bool Box::HasAwakeBelow() const {
    for (SceneObject* child : object().children())
        if (child->activeInHierarchy()) return child->transform().IsActiveAndEnabled();
    return false;
}
void Box::OnParentChanged() {
    // Both counters start at 1, so 0 stands for nothing seen yet and the next question is answered
    // afresh.
    m_SeenFamilies = m_SeenAlphas = 0;
}

namespace {
std::vector<Box*> s_EveryFrame;
} // namespace

void Box::SetAnchorUpdate(AnchorUpdate i_Mode) {
    m_AnchorUpdate = i_Mode;
    std::erase(s_EveryFrame, this);
    if (i_Mode != AnchorUpdate::EveryFrame || !IsActiveAndEnabled()) return;
    static const bool s_bOnce = (Loop::On(FrameSlot::Anchors).Subscribe([] {
        for (size_t i = 0; i < s_EveryFrame.size(); ++i) s_EveryFrame[i]->UpdateAnchors();
    }),
                                 true);
    (void)s_bOnce;
    s_EveryFrame.push_back(this);
}
void Box::OnEnabled() {
    ++s_Alphas;
    // Boxes that were awake before this one may have cached a box further up as the nearest;
    // raising the number makes them look again.
    if (HasAwakeBelow()) ++s_Families;
    SetAnchorUpdate(m_AnchorUpdate);
    if (m_AnchorUpdate != AnchorUpdate::OnStart) UpdateAnchors();
}
void Box::OnStart() {
    UpdateAnchors();
}
void Box::OnDisabled() {
    if (m_AnchorUpdate == AnchorUpdate::EveryFrame) std::erase(s_EveryFrame, this);
}

// Breadth first over one list that is used again and again: an outer walk's part of it lies below the inner one's.
template <class F>
static void WalkDown(Transform* i_From, F i_Each) {
    static std::vector<Transform*> s_Walk;
    struct Part {
        size_t begin = s_Walk.size();
        ~Part() { s_Walk.resize(begin); }
    } part;
    size_t begin = part.begin;
    if (i_From) s_Walk.push_back(i_From);
    for (size_t i = begin; i < s_Walk.size(); ++i) {
        // Refers to the object, not to the list's element, so it stays valid when a push or an
        // inner walk moves the list's memory.
        SceneObject& object = s_Walk[i]->object();
        i_Each(object);
        for (SceneObject* child : object.children()) s_Walk.push_back(&child->transform());
    }
}
void UpdateHierarchyAnchors(Transform* i_From, bool i_bReset) {
    WalkDown(i_From, [&](SceneObject& object) {
        if (auto* box = object.GetComponent<Box>()) i_bReset ? box->ResetAndUpdateAnchors() : box->UpdateAnchors();
    });
}

// Objects on other layers keep theirs, but the walk goes on below them and still changes children
// that are on i_From.
static void ChangeLayer(SceneObject& i_Object, int i_From, int i_To) {
    if (i_Object.layer() == i_From) i_Object.SetLayer(i_To);
    for (SceneObject* child : i_Object.children()) ChangeLayer(*child, i_From, i_To);
}
static void TakeLayerOfParent(SceneObject& i_Widget) {
    const SceneObject* parent = i_Widget.parent();
    if (parent && parent->layer() != i_Widget.layer()) ChangeLayer(i_Widget, i_Widget.layer(), parent->layer());
}
void PutBelow(SceneObject& i_Widget, Transform* i_Parent, bool i_bKeepWorldPlace) {
    // The parent must be set first, since TakeLayerOfParent reads the layer from it.
    i_Widget.transform().SetParent(i_Parent, i_bKeepWorldPlace);
    TakeLayerOfParent(i_Widget);
}
SceneObject* CopyBelow(const SceneObject& i_Original, Transform* i_Parent) {
    SceneObject* made = InstantiateInactive(i_Original, i_Parent ? &i_Parent->object() : nullptr);
    TakeLayerOfParent(*made);
    return made;
}

} // namespace engine
