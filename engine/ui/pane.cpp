/*
 * Keeps the enabled panes in drawing order, the visuals of each pane in theirs, and works out the
 * regions to which panes clip. Changes only leave a mark, in a pane's signs or in s_bRearranged,
 * and the sorting is done when inDrawingOrder or visuals is next called. Visuals come in by Add
 * and leave by Remove, and m_Order is their index in the pane's list throughout. Clip regions are
 * kept in the pane's own space, and worldClip intersects them up through the parents.
 */
#include "engine/ui/pane.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/layout.h"
#include "engine/ui/pane_batches.h"
#include "engine/ui/stage.h"
#include "engine/ui/ui_renderer.h"
#include "engine/ui/visual.h"

#include <algorithm>

namespace engine {

static std::vector<Pane*> s_Panes;    // as the hierarchy names them
static std::vector<Pane*> s_Siblings; // room for those whose order is being found
static bool s_bRearranged = false;    // panes have come, gone or found another parent

// Which of two objects the hierarchy names first.
static bool ComesBefore(const SceneObject* a, const SceneObject* b) {
    // Brings both objects to the same depth, then climbs until they share a parent and compares
    // their places there. If one lies below the other, the upper one comes first. An object does
    // not come before itself, as std::sort requires.
    auto depth = [](const SceneObject* o) {
        int n = 0;
        for (; o; o = o->parent()) ++n;
        return n;
    };
    int da = depth(a), db = depth(b);
    for (; da > db; --da)
        if (a = a->parent(); a == b) return false;
    for (; db > da; --db)
        if (b = b->parent(); a == b) return true;
    while (a->parent() != b->parent()) {
        a = a->parent();
        b = b->parent();
    }
    return a->transform().GetSiblingIndex() < b->transform().GetSiblingIndex();
}

Pane::Pane() = default;
// The transforms were told to write into this pane's signs, so visuals that outlive the pane must
// stop doing so. Gaps left by Remove are null.
Pane::~Pane() {
    for (Visual* visual : m_Visuals)
        if (visual) visual->transform().Unwatch(signs);
}
const std::vector<Pane*>& Pane::all() {
    return s_Panes;
}

// Depths count among the panes of one parent: what belongs to a popup stays with it.
void Pane::FindOrder(const Pane* i_Above, std::vector<Pane*>& o_Ordered) {
    // The shared list serves as a stack: each call uses the part from first on and cuts it off at
    // the end. Deeper calls may make it grow and move in memory, so it is read by index and not by
    // iterator.
    size_t first = s_Siblings.size();
    for (Pane* pane : s_Panes)
        if (pane->m_Above == i_Above) s_Siblings.push_back(pane);
    std::sort(s_Siblings.begin() + ptrdiff_t(first), s_Siblings.end(), [](const Pane* a, const Pane* b) {
        return a->depth != b->depth ? a->depth < b->depth : a->m_Place < b->m_Place;
    });
    for (size_t i = first; i < s_Siblings.size(); ++i) {
        o_Ordered.push_back(s_Siblings[i]);
        FindOrder(s_Siblings[i], o_Ordered);
    }
    s_Siblings.resize(first);
}
const std::vector<Pane*>& Pane::inDrawingOrder() {
    static std::vector<Pane*> s_Ordered;
    // The list is kept between calls and made anew only after a change. depth is a plain field
    // that reports nothing, so it is compared with the value last seen. The Reordered bit is only
    // read here; visuals() clears it.
    bool bChanged = std::exchange(s_bRearranged, false);
    for (Pane* pane : s_Panes) {
        bChanged |= (pane->signs & Transform::Reordered) != 0;
        bChanged |= std::exchange(pane->m_SeenDepth, pane->depth) != pane->depth;
    }
    if (!bChanged) return s_Ordered;
    std::sort(s_Panes.begin(), s_Panes.end(),
              [](const Pane* a, const Pane* b) { return ComesBefore(&a->object(), &b->object()); });
    for (size_t i = 0; i < s_Panes.size(); ++i) {
        Pane* pane = s_Panes[i];
        // For now the place in the hierarchy, by which FindOrder decides between equal depths; at
        // the end it becomes the place in drawing order.
        pane->m_Place = int(i);
        pane->m_Above = nullptr;
        // Disabled panes are passed over: they are not in s_Panes, so FindOrder would never reach
        // a pane that named one as its parent.
        for (const SceneObject* o = pane->object().parent(); o && !pane->m_Above; o = o->parent())
            if (auto* above = o->GetComponent<Pane>(); above && above->IsActiveAndEnabled()) pane->m_Above = above;
    }
    s_Ordered.clear();
    FindOrder(nullptr, s_Ordered);
    for (size_t i = 0; i < s_Ordered.size(); ++i) s_Ordered[i]->m_Place = int(i);
    return s_Ordered;
}

void Pane::Visit(Fields& v) {
    Box::Visit(v);
    v("depth", depth);
    v("alpha", m_Alpha);
    v("clip", bClip);
    v("clipCenter", m_ClipCenter);
    v("clipSize", m_ClipSize);
    v("clipSoftness", clipSoftness);
}

void Pane::SetAlpha(float i_Alpha) {
    if (std::exchange(m_Alpha, Clamp01(i_Alpha)) != m_Alpha) ++s_Alphas;
}
void Pane::SetClip(const Vector2& i_Center, const Vector2& i_Size) {
    // Listeners hear of real changes only, so setting the same region again costs nothing.
    if (i_Center == m_ClipCenter && i_Size == m_ClipSize) return;
    m_ClipCenter = i_Center;
    m_ClipSize = i_Size;
    m_OnClipMoved.Raise(*this);
}
void Pane::SetClipOffset(const Vector2& i_Offset) {
    if (i_Offset == m_ClipOffset) return;
    m_ClipOffset = i_Offset;
    m_OnClipMoved.Raise(*this);
}

Vector2 Pane::viewSize() const {
    return bClip ? m_ClipSize : windowSize();
}
Vector2 Pane::windowSize() const {
    const Stage* root = stage();
    // Without a stage a size of 1920 x 1080 is assumed.
    return root ? Vector2(root->activeWidth(), float(root->activeHeight())) : Vector2(1920, 1080);
}
Vector4 Pane::finalClipRegion() const {
    Vector2 size = viewSize();
    return bClip ? Vector4(m_ClipCenter.x + m_ClipOffset.x, m_ClipCenter.y + m_ClipOffset.y, size.x, size.y)
                 : Vector4(0, 0, size.x, size.y);
}
std::array<Vector3, 4> Pane::localCorners() const {
    Vector4 r = finalClipRegion();
    float x0 = r.x - r.z / 2, x1 = r.x + r.z / 2, y0 = r.y - r.w / 2, y1 = r.y + r.w / 2;
    // From the bottom left by way of the top left; others rely on 0 being the low corner and 2 the
    // high one.
    return {Vector3(x0, y0), Vector3(x0, y1), Vector3(x1, y1), Vector3(x1, y0)};
}
void Pane::SetRect(float i_X, float i_Y, float i_Width, float i_Height) {
    if (!bClip) return;
    // The region is placed, the transform stays: contents keep their places.
    Vector3 at = transform().localPosition();
    // From the parent's space into the pane's own, less the offset that finalClipRegion adds
    // again. With x 100, width 200, the pane at 50 and an offset of 20, the centre becomes 200 -
    // 50 - 20 = 130.
    SetClip(Vector2(i_X + i_Width / 2 - at.x, i_Y + i_Height / 2 - at.y) - m_ClipOffset,
            {std::max(1.f, i_Width), std::max(1.f, i_Height)});
}

Rect Pane::worldClip() const {
    constexpr float c_Endless = 1e7f;
    Rect clip{-c_Endless, -c_Endless, 2 * c_Endless, 2 * c_Endless};
    for (const SceneObject* o = &object(); o; o = o->parent())
        if (auto* pane = o->GetComponent<Pane>(); pane && pane->bClip) {
            // A negative scale swaps the corners, so low and high are sorted out anew. Regions
            // that do not meet give a size of 0, not a negative one.
            auto corners = pane->worldCorners();
            float x0 = std::max(clip.x, std::min(corners[0].x, corners[2].x)),
                  x1 = std::min(clip.xMax(), std::max(corners[0].x, corners[2].x));
            float y0 = std::max(clip.y, std::min(corners[0].y, corners[2].y)),
                  y1 = std::min(clip.yMax(), std::max(corners[0].y, corners[2].y));
            clip = {x0, y0, std::max(0.f, x1 - x0), std::max(0.f, y1 - y0)};
        }
    return clip;
}
bool Pane::IsVisible(const Vector3& i_WorldPoint) const {
    return finalAlpha() > 0.001f && worldClip().Contains(i_WorldPoint.xy());
}

void Pane::KeepInside(Transform& i_Child) {
    const std::array<Vector3, 4> view = localCorners();
    const Bounds child = WidgetBounds(transform(), i_Child);
    // How far to move along one axis: a child from 90 to 120 in a view from 0 to 100 gives 0 - 20
    // = -20, one that is inside gives 0.
    auto wayBack = [](float i_Low, float i_High, float i_From, float i_To) {
        return std::max(0.f, i_Low - i_From) - std::max(0.f, i_To - i_High);
    };
    const Vector3 way(wayBack(view[0].x, view[2].x, child.min().x, child.max().x),
                      wayBack(view[0].y, view[2].y, child.min().y, child.max().y));
    // Taking the pane's position off again leaves a direction in world space, with the pane's
    // scale and rotation in it.
    i_Child.SetPosition(i_Child.position() + transform().TransformPoint(way) - transform().position());
}

void Pane::Add(Visual& i_Visual) {
    i_Visual.m_Order = uint32_t(m_Visuals.size());
    m_Visuals.push_back(&i_Visual);
    i_Visual.transform().Watch(signs);
    signs |= Transform::Reordered | Regrouped;
}
void Pane::Remove(Visual& i_Visual) {
    // The others keep their index, so their m_Order stays right for further calls of Remove.
    m_Visuals[i_Visual.m_Order] = nullptr; // many may go at once: the list is closed up when it is next read
    m_bHoles = true;
    i_Visual.transform().Unwatch(signs);
    signs |= Regrouped;
}
const std::vector<Visual*>& Pane::visuals() {
    if (std::exchange(m_bHoles, false)) {
        std::erase(m_Visuals, nullptr);
        for (size_t i = 0; i < m_Visuals.size(); ++i) m_Visuals[i]->m_Order = uint32_t(i);
    }
    if (!(signs & Transform::Reordered)) return m_Visuals;
    signs = uint8_t((signs & ~Transform::Reordered) | Regrouped);
    uint32_t next = 0;
    // Numbers the objects parents first, as the hierarchy names them. The marks lie on the objects
    // and another pane's numbering may overwrite them, so they are good only for the sort that
    // follows at once.
    auto number = [&](auto& again, const SceneObject& o) -> void {
        o.mark = next++;
        for (const SceneObject* child : o.children()) again(again, *child);
    };
    number(number, object());
    std::sort(m_Visuals.begin(), m_Visuals.end(), [](const Visual* a, const Visual* b) {
        return a->depth() != b->depth() ? a->depth() < b->depth() : a->object().mark < b->object().mark;
    });
    for (size_t i = 0; i < m_Visuals.size(); ++i) m_Visuals[i]->m_Order = uint32_t(i);
    return m_Visuals;
}
void Pane::BuildNow() {
    UIRenderer::Build(*this);
}

void Pane::OnEnabled() {
    // Goes in before the first pane that the hierarchy names later.
    auto at = std::find_if(s_Panes.begin(), s_Panes.end(),
                           [&](Pane* other) { return ComesBefore(&object(), &other->object()); });
    s_Panes.insert(at, this);
    s_bRearranged = true;
    Box::OnEnabled();
    // Spares the search when neither this object nor anything awake below it could have a visual
    // to take over.
    if (!HasAwakeBelow() && !GetComponent<Visual>()) return;
    for (Visual* visual : GetComponentsInChildren<Visual>()) // those that were awake before it belong to it from now on
        if (visual->IsActiveAndEnabled()) visual->FindPane();
}
void Pane::OnDisabled() {
    // The ordered list still names this pane until inDrawingOrder is next called.
    std::erase(s_Panes, this);
    s_bRearranged = true;
    Box::OnDisabled();
}
void Pane::OnParentChanged() {
    s_bRearranged = true;
    Box::OnParentChanged();
}

} // namespace engine

template struct engine::Class<engine::Pane>;
