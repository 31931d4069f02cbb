/*
 * Paints decals as boxes over what a camera sees. Enabled decals register with one shared system;
 * for each view, Draw skips those that are hidden by layer, too small or out of sight, and gathers
 * the others by material and kind. AddBox turns each decal into faces whose corners carry what is
 * needed to find a place inside the box, and DrawBoxes sends each group to the card in one call.
 */
#include "engine/render/decal.h"

#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/gl.h"
#include "engine/render/renderer.h"

#include <algorithm>
#include <deque>

namespace engine {

namespace {

// The order and sizes of these fields are the vertex layout that DrawBoxes names as 3, 4, 4, 4 and
// 4 floats; change both together.
struct BoxCorner {
    Vector3 way;               // from the eye
    Vector4 across, up, along; // turn a way from the eye into a place in the box, from -1 to 1
    Vector4 look;
};
struct Boxes { // of one kind and material
    ZoDecalKind kind = ZoDecalKind::Diffuse;
    const Material* material = nullptr;
    std::vector<BoxCorner> corners;
    std::vector<uint32_t> indices;
    gl::Buffer buffer;
};

constexpr float c_Smallest = 0.0012f; // of the distance: less than a pixel

// The dot product of the row with (point, 1) is the place along one axis. With a side of 4 and the
// middle at 10, the row is 0.5 with an offset of -5, so a point at 12 gives 1. The lower bound
// keeps a flat box from dividing by zero.
Vector4 RowFor(const Vector3& i_Axis, float i_Side, const Vector3& i_Middle) {
    const Vector3 row = i_Axis * (2 / std::max(i_Side, 0.001f));
    return {row.x, row.y, row.z, -Dot(row, i_Middle)};
}

// The corner comes by value: its rows are the same for all four corners, and only the way is set
// anew. Indices start from the corners already there, so many faces can share one buffer.
void AddFace(Boxes& o_Boxes, BoxCorner i_Corner, const Vector3& i_Middle, const Vector3& u, const Vector3& v) {
    const uint32_t first = uint32_t(o_Boxes.corners.size());
    for (const Vector2 at : {Vector2(-1, -1), Vector2(1, -1), Vector2(-1, 1), Vector2(1, 1)}) {
        i_Corner.way = i_Middle + u * at.x + v * at.y;
        o_Boxes.corners.push_back(i_Corner);
    }
    for (uint32_t i : {0u, 1u, 2u, 2u, 1u, 3u}) o_Boxes.indices.push_back(first + i);
}

void AddBox(Boxes& o_Boxes, const ZoDecal& i_Decal, const View& i_View) {
    const Transform& place = i_Decal.transform();
    // Everything is measured from the eye, as the corners' ways are.
    const Vector3 middle = place.position() - i_View.eye, size = place.scale(), half = size / 2;
    const Vector3 right = place.right(), up = place.up(), ahead = place.forward();
    const BoxCorner corner{
        {}, RowFor(right, size.x, middle), RowFor(up, size.y, middle), RowFor(ahead, size.z, middle), i_Decal.look};
    const Transform& eye = i_View.camera->transform();
    const float near = i_View.camera->nearPlane * 1.5f;
    const Vector3 inside = place.InverseTransformPoint(i_View.eye);
    // In the box's own space its walls are at 0.5. The margin adds three times the near distance,
    // relative to the shortest side: near = 0.45 and a side of 2.7 give 1. Without it, the near
    // plane could cut away a face just in front of the eye.
    const float margin = 0.5f + near * 3 / std::max(std::min({size.x, size.y, size.z}), 0.001f);
    if (std::max({std::fabs(inside.x), std::fabs(inside.y), std::fabs(inside.z)}) < margin) {
        // Who stands in the box sees everything through it.
        const float side = near * 4;
        // One face across the view replaces the box. It lies beyond the near plane, or it would be
        // clipped, and reaches four times its distance to each side.
        AddFace(o_Boxes, corner, eye.forward() * near, eye.right() * side, eye.up() * side);
        return;
    }
    const Vector3 axes[] = {right * half.x, up * half.y, ahead * half.z};
    for (int i = 0; i < 3; ++i)
        for (const float side : {-1.f, 1.f}) {
            const Vector3 face = middle + axes[i] * side;
            // For a box 10 ahead with a half side of 1, the face at 9 gives -9 and is drawn, while
            // the one at 11 gives 11 and is not. Drawing one side of the box only keeps a decal
            // from being blended twice on a pixel.
            if (Dot(face, axes[i]) * side < 0) // turned to the eye
                AddFace(o_Boxes, corner, face, axes[(i + 1) % 3], axes[(i + 2) % 3]);
        }
}

void DrawBoxes(Boxes& io_Boxes, const View& i_View) {
    gl::Program* program = gl::Program::Load(io_Boxes.material->shader);
    if (!Picture::PrepareProgram(program, i_View)) return;
    io_Boxes.material->Apply(*program);
    // Opposite faces are built from the same two axes, so their winding differs, and culling would
    // drop some of them.
    gl::SetCull(false);
    gl::SetBlend(io_Boxes.kind == ZoDecalKind::Diffuse ? gl::Blend::Alpha : gl::Blend::Premultiplied);
    io_Boxes.buffer.Fill({{3}, {4}, {4}, {4}, {4}}, io_Boxes.corners.data(),
                         io_Boxes.corners.size() * sizeof(BoxCorner), io_Boxes.indices.data(), io_Boxes.indices.size(),
                         true);
    io_Boxes.buffer.Draw();
    ++Picture::drawCalls;
}

} // namespace

ZoDecalRendererSystem& ZoDecalRendererSystem::Instance() {
    static auto* s_Instance = new ZoDecalRendererSystem;
    return *s_Instance;
}
bool ZoDecalRendererSystem::RegisterDecal(ZoDecal* i_Decal) {
    // Null and duplicates are refused, so a decal is not painted twice.
    if (!i_Decal || IsDecalRegistered(i_Decal)) return false;
    m_Decals.push_back(i_Decal);
    return true;
}
bool ZoDecalRendererSystem::UnregisterDecal(const ZoDecal* i_Decal) {
    // Later decals move up by one, so an index holds only until the next removal.
    return std::erase(m_Decals, i_Decal) > 0;
}
bool ZoDecalRendererSystem::IsDecalRegistered(const ZoDecal* i_Decal) const {
    return std::find(m_Decals.begin(), m_Decals.end(), i_Decal) != m_Decals.end();
}
ZoDecal* ZoDecalRendererSystem::GetDecalByIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < decalCount() ? m_Decals[size_t(i_Index)] : nullptr;
}
int ZoDecalRendererSystem::decalCount(ZoDecalKind i_Kind) const {
    return int(std::count_if(m_Decals.begin(), m_Decals.end(),
                             [&](const ZoDecal* i_Decal) { return i_Decal->decalKind == i_Kind; }));
}

void ZoDecal::OnEnabled() {
    ZoDecalRendererSystem::Instance().RegisterDecal(this);
}
void ZoDecal::OnDisabled() {
    ZoDecalRendererSystem::Instance().UnregisterDecal(this);
}

void ZoDecalRenderer::Draw(const View& i_View) {
    // A deque does not move its elements when it grows at the end, so references and buffers stay
    // in place.
    static auto* s_Boxes =
        new std::deque<Boxes>; // they keep their memory for the next picture, whatever is painted then
    // Groups used in this picture; those beyond it are left from earlier ones and get cleared when
    // taken again.
    size_t count = 0;
    auto boxesOf = [&](const ZoDecal& i_Decal) -> Boxes& {
        const Material* material = i_Decal.decalMaterial.get();
        for (size_t i = 0; i < count; ++i)
            if ((*s_Boxes)[i].material == material && (*s_Boxes)[i].kind == i_Decal.decalKind) return (*s_Boxes)[i];
        if (count == s_Boxes->size()) s_Boxes->emplace_back();
        Boxes& boxes = (*s_Boxes)[count++];
        boxes.kind = i_Decal.decalKind;
        boxes.material = material;
        boxes.corners.clear();
        boxes.indices.clear();
        return boxes;
    };
    const ZoDecalRendererSystem& decals = ZoDecalRendererSystem::Instance();
    for (int i = 0; i < decals.decalCount(); ++i) {
        const ZoDecal& decal = *decals.GetDecalByIndex(i);
        if (!decal.decalMaterial || !(i_View.camera->layerMask & 1u << decal.object().layer())) continue;
        const Transform& place = decal.transform();
        // Half the diagonal, which encloses the box however it is turned: a scale of (2, 2, 1)
        // gives 1.5.
        const float radius = place.scale().magnitude() / 2;
        const Vector3 middle = place.position();
        // At a zoom of 1 and a distance of 1000, a radius below 1.2 is skipped.
        if (radius * i_View.zoom < Distance(middle, i_View.eye) * c_Smallest ||
            !i_View.Sees({middle, Vector3::One() * radius}))
            continue;
        AddBox(boxesOf(decal), decal, i_View);
    }
    // Plain colour goes first and the kinds with normals after it. Within a kind, groups follow
    // the order in which their first visible decal was registered.
    for (const ZoDecalKind kind : {ZoDecalKind::Diffuse, ZoDecalKind::Normals, ZoDecalKind::DiffuseAndNormals})
        for (size_t i = 0; i < count; ++i)
            if ((*s_Boxes)[i].kind == kind) DrawBoxes((*s_Boxes)[i], i_View);
    // DrawBoxes may have left premultiplied blending on, so what is drawn next finds alpha
    // blending again.
    gl::SetBlend(gl::Blend::Alpha);
}

} // namespace engine

template struct engine::Class<engine::ZoDecal>;
