/*
 * Keeps the size, pivot, colour and place of a widget, and its membership in a pane. A change of
 * size, pivot, colour or drawn region ends in MarkChanged, which flags both the widget and its
 * pane. Resize alters the size silently; SetSize and SetRect then tell OnResized first and the
 * listeners second. Enabling and a new parent lead to FindPane, which moves the widget from one
 * pane to another, and disabling takes it out.
 */
#include "engine/ui/visual.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/material.h"
#include "engine/ui/pane.h"

#include <algorithm>

namespace engine {

void Visual::Visit(Fields& v) {
    Box::Visit(v);
    v("width", m_Width);
    v("height", m_Height);
    v("depth", m_Depth);
    v("pivot", m_Pivot);
    v("color", m_Color);
    v("boundless", bBoundless);
    v("selectable", bSelectable);
    v("aspect", keepAspect);
    v("aspectRatio", aspectRatio);
    v("drawRegion", m_DrawRegion);
    v("shader", m_Shader);
}

void Visual::MarkChanged() {
    m_bChanged = true;
    if (Pane* pane = m_Pane.get()) pane->signs |= Pane::Changed;
}
void Visual::SetMaterial(std::shared_ptr<Material> i_Material) {
    m_Material = std::move(i_Material);
    // The widget's own instance belongs to the material before, so it goes, with whatever was
    // written into it.
    m_OwnMaterial = nullptr;
    MarkAllChanged();
}

// Minimums are applied first, then the side that follows from the aspect. ByWidth with a ratio of
// 2 turns 101 x 10 into 101 x 51: the height asked for is ignored, and 50.5 is rounded up. False
// means that nothing changed and nobody needs telling.
bool Visual::Resize(int i_Width, int i_Height) {
    i_Width = std::max(i_Width, minWidth());
    i_Height = std::max(i_Height, minHeight());
    if (keepAspect == Aspect::ByWidth && aspectRatio > 0) i_Height = int(std::lround(float(i_Width) / aspectRatio));
    if (keepAspect == Aspect::ByHeight && aspectRatio > 0) i_Width = int(std::lround(float(i_Height) * aspectRatio));
    if (i_Width == m_Width && i_Height == m_Height) return false;
    m_Width = i_Width;
    m_Height = i_Height;
    MarkChanged();
    return true;
}
void Visual::SetSize(int i_Width, int i_Height) {
    if (!Resize(i_Width, i_Height)) return;
    OnResized();
    m_OnResized.Raise();
}

void Visual::SetPivot(Pivot i_Pivot) {
    Vector2 move = PivotOffset(i_Pivot) - PivotOffset(m_Pivot);
    m_Pivot = i_Pivot;
    // The move is in shares of the size, so it is scaled and rotated into the parent's space. From
    // 0.5 to 0 at width 100 gives -50, and the left edge stays put.
    Vector3 shift = transform().localRotation() *
                    (transform().localScale() * Vector3(move.x * float(m_Width), move.y * float(m_Height)));
    transform().SetLocalPosition(transform().localPosition() + shift);
    MarkChanged();
}
void Visual::SetDepth(int i_Depth) {
    // The depth is stored in any case; the pane is told to reorder only if it differs, and the
    // geometry stays as it is.
    if (std::exchange(m_Depth, i_Depth) != i_Depth && m_Pane) m_Pane->signs |= Transform::Reordered;
}
void Visual::SetColor(const Color& i_Color) {
    if (i_Color == m_Color) return;
    if (std::exchange(m_Color, i_Color).a != i_Color.a) ++s_Alphas;
    MarkChanged();
}

void Visual::SetDrawRegion(const Vector4& i_Region) {
    if (i_Region == m_DrawRegion) return;
    m_DrawRegion = i_Region;
    MarkChanged();
}

std::array<Vector3, 4> Visual::localCorners() const {
    Vector2 pivot = PivotOffset(m_Pivot);
    float x0 = -pivot.x * float(m_Width), y0 = -pivot.y * float(m_Height), x1 = x0 + float(m_Width),
          y1 = y0 + float(m_Height);
    return {Vector3(x0, y0), Vector3(x0, y1), Vector3(x1, y1), Vector3(x1, y0)};
}
Vector4 Visual::drawingRect() const {
    auto corners = localCorners();
    float w = float(m_Width), h = float(m_Height), x = corners[0].x, y = corners[0].y;
    return {x + w * m_DrawRegion.x, y + h * m_DrawRegion.y, x + w * m_DrawRegion.z, y + h * m_DrawRegion.w};
}
void Visual::SetRect(float i_X, float i_Y, float i_Width, float i_Height) {
    float w = std::floor(i_Width + 0.5f), h = std::floor(i_Height + 0.5f);
    bool bResized = Resize(int(w), int(h));
    // One that keeps its aspect sticks out of the place evenly about its pivot.
    Vector2 pivot = PivotOffset(m_Pivot);
    Vector3 at(std::floor(i_X + 0.5f) + pivot.x * w, std::floor(i_Y + 0.5f) + pivot.y * h,
               transform().localPosition().z);
    if (at != transform().localPosition()) transform().SetLocalPosition(at);
    // Told after the position is set, so that listeners find size and place in agreement.
    if (!bResized) return;
    OnResized();
    m_OnResized.Raise();
}

bool Visual::IsVisible() const {
    if (!IsActiveAndEnabled() || finalAlpha() <= 0.001f) return false;
    if (!m_Pane) return true;
    auto corners = worldCorners();
    Rect own{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    return m_Pane->worldClip().Overlaps(own);
}

Pane* Visual::pane() const {
    if (m_Pane) return m_Pane.get();
    Pane* own = GetComponent<Pane>();
    return own ? own : Box::pane();
}
void Visual::FindPane() {
    // Emptied first, because pane() would otherwise return the remembered one instead of
    // searching.
    Ref<Pane> last = std::exchange(m_Pane, nullptr);
    Pane* now = pane();
    m_Pane = now;
    if (last == now) return;
    if (last) last->Remove(*this);
    if (now) now->Add(*this);
    m_bChanged = true;
    m_Room = 0;
}
void Visual::OnEnabled() {
    // A material set before enabling wins over the named shader.
    if (!m_Shader.empty() && !m_Material) m_Material = std::make_shared<Material>(m_Shader);
    FindPane();
    MarkAllChanged();
    Box::OnEnabled();
}
void Visual::OnParentChanged() {
    Box::OnParentChanged();
    FindPane();
}
void Visual::OnDisabled() {
    if (m_Pane) m_Pane->Remove(*this);
    m_Pane = nullptr;
    Box::OnDisabled();
}

} // namespace engine

template struct engine::Class<engine::Visual>;
