#include "engine/ui/visual.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/pane.h"

#include <algorithm>

namespace engine {

void Geometry::Quad(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, const Color& i_Color) {
    verts.insert(verts.end(), {{x0, y0}, {x0, y1}, {x1, y1}, {x1, y0}});
    uvs.insert(uvs.end(), {{u0, v0}, {u0, v1}, {u1, v1}, {u1, v0}});
    cols.insert(cols.end(), 4, i_Color);
}

void Visual::Visit(Fields& v) {
    Box::Visit(v);
    v("width", m_Width), v("height", m_Height), v("depth", m_Depth), v("pivot", m_Pivot), v("color", m_Color);
    v("boundless", bBoundless), v("selectable", bSelectable), v("aspect", keepAspect), v("aspectRatio", aspectRatio);
    v("drawRegion", drawRegion);
}

void Visual::SetSize(int i_Width, int i_Height) {
    i_Width = std::max(i_Width, minWidth()), i_Height = std::max(i_Height, minHeight());
    if (keepAspect == Aspect::ByWidth) i_Height = int(std::lround(float(i_Width) / aspectRatio));
    if (keepAspect == Aspect::ByHeight) i_Width = int(std::lround(float(i_Height) * aspectRatio));
    if (i_Width == m_Width && i_Height == m_Height) return;
    m_Width = i_Width, m_Height = i_Height;
    MarkChanged();
    OnResized();
    m_OnResized.Raise();
}

void Visual::SetPivot(Pivot i_Pivot) {
    Vector2 move = PivotOffset(i_Pivot) - PivotOffset(m_Pivot);
    m_Pivot = i_Pivot;
    Vector3 shift = transform().localRotation() * (transform().localScale() * Vector3(move.x * float(m_Width), move.y * float(m_Height)));
    transform().SetLocalPosition(transform().localPosition() + shift);
    MarkChanged();
}
void Visual::SetDepth(int i_Depth) {
    if (std::exchange(m_Depth, i_Depth) != i_Depth && m_Pane) m_Pane->bOrderChanged = true;
}
void Visual::SetColor(const Color& i_Color) {
    if (i_Color == m_Color) return;
    m_Color = i_Color;
    MarkChanged();
}

std::array<Vector3, 4> Visual::localCorners() const {
    Vector2 pivot = PivotOffset(m_Pivot);
    float x0 = -pivot.x * float(m_Width), y0 = -pivot.y * float(m_Height), x1 = x0 + float(m_Width), y1 = y0 + float(m_Height);
    return {Vector3(x0, y0), Vector3(x0, y1), Vector3(x1, y1), Vector3(x1, y0)};
}
Vector4 Visual::drawingRect() const {
    auto corners = localCorners();
    float w = float(m_Width), h = float(m_Height), x = corners[0].x, y = corners[0].y;
    return {x + w * drawRegion.x, y + h * drawRegion.y, x + w * drawRegion.z, y + h * drawRegion.w};
}
void Visual::SetRect(float i_X, float i_Y, float i_Width, float i_Height) {
    SetSize(int(std::lround(i_Width)), int(std::lround(i_Height)));
    Vector2 pivot = PivotOffset(m_Pivot);
    float z = transform().localPosition().z;
    transform().SetLocalPosition({std::floor(i_X + 0.5f) + pivot.x * float(m_Width), std::floor(i_Y + 0.5f) + pivot.y * float(m_Height), z});
}

bool Visual::IsVisible() const {
    if (!IsActiveAndEnabled() || finalAlpha() <= 0.001f) return false;
    if (!m_Pane) return true;
    auto corners = worldCorners();
    Rect own{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    return m_Pane->worldClip().Overlaps(own);
}

void Visual::OnEnabled() {
    m_Pane = pane();
    if (m_Pane) m_Pane->Add(*this);
    MarkAllChanged();
    Box::OnEnabled();
}
void Visual::OnParentChanged() {
    Pane* now = pane();
    if (now == m_Pane.get()) return;
    if (m_Pane) m_Pane->Remove(*this);
    m_Pane = now;
    if (now) now->Add(*this);
}
void Visual::OnDisabled() {
    if (m_Pane) m_Pane->Remove(*this);
    m_Pane = nullptr;
    Box::OnDisabled();
}

} // namespace engine

template struct engine::Class<engine::Visual>;
