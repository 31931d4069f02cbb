#include "engine/ui/box.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/pane.h"

#include <fmt/format.h>

#include <algorithm>

namespace engine {

std::string ToText(const AnchorPlace& a) { return a.bSet ? fmt::format("{} {}", a.relative, a.absolute) : "none"; }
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

Vector2 PivotOffset(Pivot i_Pivot) { return {float(int(i_Pivot) % 3) / 2, 1 - float(int(i_Pivot) / 3) / 2}; }

void Box::Visit(Fields& v) {
    v("left", static_cast<AnchorPlace&>(leftAnchor)), v("leftTo", leftAnchor.target);
    v("right", static_cast<AnchorPlace&>(rightAnchor)), v("rightTo", rightAnchor.target);
    v("bottom", static_cast<AnchorPlace&>(bottomAnchor)), v("bottomTo", bottomAnchor.target);
    v("top", static_cast<AnchorPlace&>(topAnchor)), v("topTo", topAnchor.target);
    v("anchors", updateAnchors);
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
    for (const Anchor* anchor : {&leftAnchor, &rightAnchor, &bottomAnchor, &topAnchor})
        if (anchor->bSet || anchor->target) return true;
    return false;
}

const Box* Box::TargetOf(const Anchor& i_Anchor, const Transform*& o_Target) const {
    o_Target = i_Anchor.target ? i_Anchor.target.get() : i_Anchor.bSet ? transform().parent() : nullptr;
    if (!o_Target) return nullptr;
    Ref<Box>& rect = const_cast<Ref<Box>&>(i_Anchor.rect);
    if (!rect) rect = o_Target->GetComponent<Box>();
    return rect.get();
}

void Box::UpdateAnchors() {
    m_bStale = false;
    if (!IsAnchored()) return;
    const Transform* parent = transform().parent();
    auto toParent = [&](const Vector3& p) { return parent ? parent->InverseTransformPoint(p) : p; };
    auto own = localCorners();
    Vector3 low = toParent(transform().TransformPoint(own[0])), high = toParent(transform().TransformPoint(own[2]));
    float edges[4] = {low.x, high.x, low.y, high.y};
    const Anchor* anchors[4] = {&leftAnchor, &rightAnchor, &bottomAnchor, &topAnchor};
    bool bHeld[4] = {};
    for (int i = 0; i < 4; ++i) {
        const Transform* target = nullptr;
        const Box* rect = TargetOf(*anchors[i], target);
        if (!target) continue;
        Vector3 from = target->position(), to = from; // one without a rectangle is a point
        if (rect) {
            auto corners = rect->worldCorners();
            from = corners[0], to = corners[2];
        }
        from = toParent(from), to = toParent(to);
        float a = i < 2 ? from.x : from.y, b = i < 2 ? to.x : to.y;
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
    m_bStale = true;
}

void Box::Move(float i_X, float i_Y) {
    transform().SetLocalPosition(transform().localPosition() + Vector3(i_X, i_Y, 0));
    for (Anchor* anchor : {&leftAnchor, &rightAnchor})
        if (anchor->bSet || anchor->target) anchor->absolute += int32_t(std::lround(i_X));
    for (Anchor* anchor : {&bottomAnchor, &topAnchor})
        if (anchor->bSet || anchor->target) anchor->absolute += int32_t(std::lround(i_Y));
}

float Box::finalAlpha() const {
    float alpha = 1;
    for (const SceneObject* o = &object(); o; o = o->parent())
        for (Component* c : o->components())
            if (auto* box = dynamic_cast<const Box*>(c)) {
                alpha *= box->alpha();
                break;
            }
    return alpha;
}
Pane* Box::pane() const { return GetComponentInParent<Pane>(true); }

namespace {
std::vector<Box*> s_EveryFrame;
} // namespace

void Box::OnEnabled() {
    if (updateAnchors == AnchorUpdate::EveryFrame) {
        static const bool s_bOnce = (Loop::On(FrameSlot::Anchors).Subscribe([] {
            for (size_t i = 0; i < s_EveryFrame.size(); ++i) s_EveryFrame[i]->UpdateAnchors();
        }), true);
        (void)s_bOnce;
        s_EveryFrame.push_back(this);
    }
    if (updateAnchors != AnchorUpdate::OnStart) UpdateAnchors();
}
void Box::OnStart() { UpdateAnchors(); }
void Box::OnDisabled() { std::erase(s_EveryFrame, this); }

// Breadth first with one reused list; an update must not start another walk.
template <class F>
static void WalkBoxes(Transform* i_From, F i_Each) {
    static std::vector<Transform*> s_Walk;
    s_Walk.clear();
    if (i_From) s_Walk.push_back(i_From);
    for (size_t i = 0; i < s_Walk.size(); ++i) {
        for (Component* c : s_Walk[i]->object().components())
            if (auto* box = dynamic_cast<Box*>(c)) {
                i_Each(*box);
                break;
            }
        for (SceneObject* child : s_Walk[i]->object().children()) s_Walk.push_back(&child->transform());
    }
}
void InvalidateHierarchyAnchors(Transform* i_From) {
    WalkBoxes(i_From, [](Box& box) { box.InvalidateAnchors(); });
}
void UpdateHierarchyAnchors(Transform* i_From, bool i_bReset) {
    InvalidateHierarchyAnchors(i_From);
    WalkBoxes(i_From, [&](Box& box) { i_bReset ? box.ResetAndUpdateAnchors() : box.UpdateAnchors(); });
}

} // namespace engine
