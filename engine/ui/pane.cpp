#include "engine/ui/pane.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/pane_batches.h"
#include "engine/ui/stage.h"
#include "engine/ui/ui_renderer.h"
#include "engine/ui/visual.h"

#include <algorithm>

namespace engine {

static std::vector<Pane*> s_Panes;

Pane::Pane() = default;
Pane::~Pane() = default;
const std::vector<Pane*>& Pane::all() { return s_Panes; }

void Pane::Visit(Fields& v) {
    Box::Visit(v);
    v("depth", depth), v("alpha", m_Alpha);
    v("clip", bClip), v("clipCenter", clipCenter), v("clipSize", clipSize), v("clipSoftness", clipSoftness);
}

void Pane::SetClipOffset(const Vector2& i_Offset) {
    if (i_Offset == m_ClipOffset) return;
    m_ClipOffset = i_Offset;
    m_OnClipMoved.Raise(*this);
}

Vector2 Pane::viewSize() const {
    if (bClip) return clipSize;
    Stage* stage = Stage::Current();
    return stage ? Vector2(stage->activeWidth(), float(stage->activeHeight())) : Vector2(1920, 1080);
}
Vector4 Pane::finalClipRegion() const {
    Vector2 size = viewSize();
    return bClip ? Vector4(clipCenter.x + m_ClipOffset.x, clipCenter.y + m_ClipOffset.y, size.x, size.y)
                 : Vector4(0, 0, size.x, size.y);
}
std::array<Vector3, 4> Pane::localCorners() const {
    Vector4 r = finalClipRegion();
    float x0 = r.x - r.z / 2, x1 = r.x + r.z / 2, y0 = r.y - r.w / 2, y1 = r.y + r.w / 2;
    return {Vector3(x0, y0), Vector3(x0, y1), Vector3(x1, y1), Vector3(x1, y0)};
}
void Pane::SetRect(float i_X, float i_Y, float i_Width, float i_Height) {
    if (!bClip) return;
    // The region is placed, the transform stays: contents keep their places.
    Vector3 at = transform().localPosition();
    clipSize = {std::max(1.f, i_Width), std::max(1.f, i_Height)};
    clipCenter = Vector2(i_X + i_Width / 2 - at.x, i_Y + i_Height / 2 - at.y) - m_ClipOffset;
}

Rect Pane::worldClip() const {
    constexpr float c_Endless = 1e7f;
    Rect clip{-c_Endless, -c_Endless, 2 * c_Endless, 2 * c_Endless};
    for (const SceneObject* o = &object(); o; o = o->parent())
        if (auto* pane = o->GetComponent<Pane>(); pane && pane->bClip) {
            auto corners = pane->worldCorners();
            float x0 = std::max(clip.x, std::min(corners[0].x, corners[2].x)), x1 = std::min(clip.xMax(), std::max(corners[0].x, corners[2].x));
            float y0 = std::max(clip.y, std::min(corners[0].y, corners[2].y)), y1 = std::min(clip.yMax(), std::max(corners[0].y, corners[2].y));
            clip = {x0, y0, std::max(0.f, x1 - x0), std::max(0.f, y1 - y0)};
        }
    return clip;
}
bool Pane::IsVisible(const Vector3& i_WorldPoint) const { return finalAlpha() > 0.001f && worldClip().Contains(i_WorldPoint.xy()); }

void Pane::KeepInside(Transform& i_Child) {
    auto* box = i_Child.GetComponent<Box>();
    if (!box) return;
    auto own = worldCorners(), child = box->worldCorners();
    Vector3 move;
    move.x = std::max(0.f, own[0].x - child[0].x) - std::max(0.f, child[2].x - own[2].x);
    move.y = std::max(0.f, own[0].y - child[0].y) - std::max(0.f, child[2].y - own[2].y);
    i_Child.SetPosition(i_Child.position() + move);
}

void Pane::Add(Visual& i_Visual) {
    m_Visuals.push_back(&i_Visual);
    bOrderChanged = true;
}
void Pane::Remove(Visual& i_Visual) {
    std::erase(m_Visuals, &i_Visual);
    bOrderChanged = true;
}
void Pane::BuildNow() { UIRenderer::Build(*this); }

void Pane::OnEnabled() {
    s_Panes.push_back(this);
    Box::OnEnabled();
    // Widgets that were awake before this pane belong to it from now on.
    for (Visual* visual : GetComponentsInChildren<Visual>())
        if (visual->m_Pane && visual->m_Pane.get() != this && visual->pane() == this) {
            visual->m_Pane->Remove(*visual);
            visual->m_Pane = this;
            Add(*visual);
        }
}
void Pane::OnDisabled() {
    std::erase(s_Panes, this);
    Box::OnDisabled();
}

} // namespace engine

template struct engine::Class<engine::Pane>;
