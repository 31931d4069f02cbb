/*
 * Turns the widgets of a pane into quads in world space and draws them after a camera has done its
 * own work. Draw goes through the panes in drawing order and has Build bring them up to date.
 * Build lets Refresh renew a widget's own geometry, then either rewrites single widgets in place
 * with Write or lays out the whole pane anew with Regroup. A widget owns a stretch of the pane's
 * vertices given by m_First and m_Room, of which m_Count are in use. The changed range and
 * bAllChanged in PaneBatches tell Draw how much to upload.
 */
#include "engine/ui/ui_renderer.h"

#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "engine/ui/atlas.h"
#include "engine/ui/pane.h"
#include "engine/ui/pane_batches.h"
#include "engine/ui/stage.h"
#include "engine/ui/visual.h"

#include <algorithm>

namespace engine {

constexpr float c_Unseen = 0.001f; // a final transparency up to this is not drawn

void UIRenderer::Connect() {
    // The flag is set by the first call, so a second one does not make the widgets draw twice.
    static bool s_bOnce = false;
    if (!std::exchange(s_bOnce, true)) Camera::onAfterCamera().Subscribe(&UIRenderer::Draw);
}

// Into the world, with the transparency of all above it; what is left of its room becomes nothing to see.
void UIRenderer::Write(Visual& i_Visual, PaneBatches& io_Pane) {
    const Geometry& g = i_Visual.m_Geometry;
    const Transform& place = i_Visual.transform();
    // Two turned and scaled axes and an origin are enough, because the geometry is flat: p.z is
    // not used.
    Vector3 origin = place.position(), x = place.TransformVector({1, 0, 0}), y = place.TransformVector({0, 1, 0});
    UIVertex* to = io_Pane.vertices.data() + i_Visual.m_First;
    // Neighbouring vertices mostly share a colour, so it is converted again only where it differs
    // from the one before. Without vertices there is no cols[0] to read.
    Color last = i_Visual.m_Count ? g.cols[0] : Color();
    auto shade = [&](const Color& c) { return Color32(c.WithAlpha(c.a * i_Visual.m_SeenAlpha)); };
    Color32 shaded = shade(last);
    for (size_t i = 0; i < i_Visual.m_Count; ++i) {
        if (g.cols[i] != last) {
            last = g.cols[i];
            shaded = shade(last);
        }
        const Vector3& p = g.verts[i];
        to[i] = {origin + x * p.x + y * p.y, g.uvs[i], shaded};
    }
    // Four equal corners cover no area, so the unused quads can stay in the batch and be drawn
    // without a trace.
    std::fill(to + i_Visual.m_Count, to + i_Visual.m_Room, UIVertex{});
    io_Pane.changedFrom = std::min(io_Pane.changedFrom, i_Visual.m_First);
    io_Pane.changedTo = std::max(io_Pane.changedTo, i_Visual.m_First + i_Visual.m_Room);
    i_Visual.m_bWrite = false;
}

// Brings a widget's own geometry up to date; true when it no longer fits where it was, or belongs to another batch.
bool UIRenderer::Refresh(Visual& i_Visual) {
    float above = i_Visual.alphaAbove();
    bool bSeen = above * i_Visual.alpha() > c_Unseen, bRegroup = false;
    // For an unseen widget the && stops before the exchange: m_bChanged stays set, and Fill waits
    // until the widget is seen again.
    if (bSeen && std::exchange(i_Visual.m_bChanged, false)) {
        i_Visual.m_Geometry.Clear();
        i_Visual.Fill(i_Visual.m_Geometry);
        i_Visual.m_bWrite = true;
        // Listeners may alter the material they are given. A copy keeps that from the other
        // widgets that share the original.
        if (!i_Visual.m_OwnMaterial && i_Visual.m_OnBeforeDraw.HasSubscribers()) {
            i_Visual.m_OwnMaterial =
                std::make_shared<Material>(i_Visual.m_Material ? *i_Visual.m_Material : Material("ui"));
            bRegroup = true;
        }
        const Texture* texture = i_Visual.mainTexture();
        // The right side of |= is evaluated even if bRegroup is already true, so the remembered
        // texture is brought up to date in either case.
        bRegroup |= std::exchange(i_Visual.m_SeenTexture, texture) != texture;
    }
    uint32_t place = i_Visual.transform().version();
    if (place != i_Visual.m_SeenPlace || above != i_Visual.m_SeenAlpha) i_Visual.m_bWrite = true;
    i_Visual.m_SeenPlace = place;
    i_Visual.m_SeenAlpha = above;
    int layer = i_Visual.object().layer();
    bRegroup |= std::exchange(i_Visual.m_SeenLayer, layer) != layer;
    // An unseen widget counts as empty but keeps its room. Fading out therefore costs one Write of
    // blanks, not a new layout.
    size_t count = bSeen ? i_Visual.m_Geometry.verts.size() : 0;
    if (count != i_Visual.m_Count) i_Visual.m_bWrite = true;
    i_Visual.m_Count = count;
    return bRegroup || count > i_Visual.m_Room;
}

// All widgets one after the other. Those that did not change are taken over as they were.
void UIRenderer::Regroup(const std::vector<Visual*>& i_Visuals, PaneBatches& io_Pane) {
    // The old vertices stay readable in before, where m_First still points until the loop replaces
    // it.
    std::swap(io_Pane.vertices, io_Pane.before);
    io_Pane.vertices.clear();
    io_Pane.batches.clear();
    io_Pane.bAllChanged = true;
    for (Visual* visual : i_Visuals) {
        // A text that grew will do so again: it gets some room, and the next change leaves the others where they are.
        bool bGrew = visual->m_Room > 0 && visual->m_Count > visual->m_Room;
        // Room for a grown widget is rounded up to 32 vertices, which is eight whole quads: 36
        // vertices get 64.
        size_t room = bGrew ? (visual->m_Count + 31) / 32 * 32 : std::max(visual->m_Count, visual->m_Room),
               first = io_Pane.vertices.size();
        // Room that is less than a quarter used is given back: 12 vertices in a room of 64 shrink
        // it to 12, and an empty widget loses its room.
        if (visual->m_Count * 4 < room) room = visual->m_Count;
        // The old vertices can be copied only if nothing in them changed and the room is as large
        // as before.
        bool bKeep = !visual->m_bWrite && room == visual->m_Room && visual->m_First + room <= io_Pane.before.size();
        size_t last = std::exchange(visual->m_First, first);
        visual->m_Room = room;
        if (!room) continue;
        io_Pane.vertices.resize(first + room);
        if (bKeep)
            std::copy_n(io_Pane.before.begin() + ptrdiff_t(last), room, io_Pane.vertices.begin() + ptrdiff_t(first));
        else
            Write(*visual, io_Pane);
        Visual* owner = visual->m_OwnMaterial ? visual : nullptr;
        const auto& material = owner ? visual->m_OwnMaterial : visual->m_Material;
        Texture* texture = visual->mainTexture();
        if (io_Pane.batches.empty() || !io_Pane.batches.back().Takes(texture, material, owner, visual->m_SeenLayer))
            io_Pane.batches.push_back({texture, material, owner, visual->m_SeenLayer, first, 0});
        // The count covers the whole rooms, blanks included, so that a batch is one unbroken
        // stretch.
        io_Pane.batches.back().count = io_Pane.vertices.size() - io_Pane.batches.back().first;
    }
}

void UIRenderer::Build(Pane& i_Pane) {
    if (!i_Pane.m_Batches) i_Pane.m_Batches = std::make_unique<PaneBatches>();
    PaneBatches& pane = *i_Pane.m_Batches;
    float scale = i_Pane.pixelScale();
    for (int round = 0; round < 2; ++round) { // a second one when the atlas was full and began anew meanwhile
        bool bLayers = std::exchange(pane.layers, SceneObject::s_LayerChanges) != SceneObject::s_LayerChanges;
        bool bAlphas = std::exchange(pane.alphas, Box::s_Alphas) != Box::s_Alphas;
        bool bAll = std::exchange(pane.scale, scale) != scale;
        bAll |= std::exchange(pane.atlas, Atlas::generation()) != Atlas::generation();
        if (!i_Pane.signs && !bLayers && !bAlphas && !bAll) return;
        const std::vector<Visual*>& visuals = i_Pane.visuals();
        // Taken and cleared before the widgets are refreshed, so that a sign given meanwhile is
        // still there for the next round.
        uint8_t signs = std::exchange(i_Pane.signs, uint8_t(0));
        bool bRegroup = signs & Pane::Regrouped,
             bEach = bAll || bLayers || bAlphas || signs & (Transform::Moved | Pane::Regrouped);
        for (Visual* visual : visuals) {
            if (bAll) visual->m_bChanged = true;
            // Refresh stands on the right of |=, not of ||, because it has to run for the later
            // widgets too once one asks for a new layout.
            if (bEach || visual->m_bChanged) bRegroup |= Refresh(*visual);
        }
        if (bRegroup)
            Regroup(visuals, pane);
        else
            for (Visual* visual : visuals)
                if (visual->m_bWrite && visual->m_Room) Write(*visual, pane);
    }
}

const PaneBatches& UIRenderer::Built(Pane& i_Pane) {
    Build(i_Pane);
    return *i_Pane.m_Batches;
}

void UIRenderer::Draw(Camera& i_Camera) {
    if (!i_Camera.bOrthographic || !gl::IsReady()) return;
    static std::vector<uint32_t> s_Quads;                      // the corners of every quad there may be
    Stage* stage = i_Camera.GetComponentInParent<Stage>(true); // a camera of its own sees all of them
    Matrix4 matrix = i_Camera.projection() * i_Camera.view();
    gl::SetDepth(false, false);
    gl::SetCull(false);
    gl::SetBlend(gl::Blend::Alpha);
    for (Pane* pane : Pane::inDrawingOrder()) {
        if (stage && pane->stage() != stage) continue;
        Build(*pane);
        PaneBatches& built = *pane->m_Batches;
        if (built.vertices.empty()) continue;
        size_t indices = built.vertices.size() / 4 * 6;
        // The index list is shared by the panes and only grows. Six indices serve four vertices,
        // so with 12 in it the next quad begins at vertex 8.
        for (uint32_t first = uint32_t(s_Quads.size() / 6 * 4); s_Quads.size() < indices; first += 4)
            for (uint32_t corner : {0u, 1u, 2u, 2u, 3u, 0u}) s_Quads.push_back(first + corner);
        // After Regroup the places have shifted and the buffer is filled anew; otherwise the
        // stretch touched by Write is enough.
        if (std::exchange(built.bAllChanged, false))
            built.buffer.Fill({{3}, {2}, {4, true}}, built.vertices.data(), built.vertices.size() * sizeof(UIVertex),
                              s_Quads.data(), indices, true);
        else if (built.changedFrom < built.changedTo)
            built.buffer.Update(built.changedFrom * sizeof(UIVertex), &built.vertices[built.changedFrom],
                                (built.changedTo - built.changedFrom) * sizeof(UIVertex));
        built.changedFrom = SIZE_MAX;
        built.changedTo = 0;
        Rect clip = pane->worldClip();
        for (const UIBatch& batch : built.batches) {
            // A texture may have been destroyed since the batch was built. That is not the same as
            // having none, which draws with white.
            if (!(i_Camera.layerMask & 1u << batch.layer) || batch.texture.WasDestroyed()) continue;
            gl::Program* program = gl::Program::Load(batch.material ? batch.material->shader : "ui");
            if (!program || !program->Use()) continue;
            Texture* texture = batch.texture.get();
            program->Set("u_Matrix", matrix);
            program->Set("u_Clip", Vector4(clip.x, clip.y, clip.xMax(), clip.yMax()));
            program->Set("u_Softness", pane->bClip ? pane->clipSoftness : Vector2());
            program->SetTexture("u_Texture", 0, texture ? texture->gpuId() : Texture::White().gpuId());
            program->Set("u_bColor", texture && texture->bColor ? 1.f : 0.f);
            // Raised before the material is applied, so that what a listener sets shows in this
            // very draw.
            if (batch.owner) batch.owner->m_OnBeforeDraw.Raise(*batch.material);
            if (batch.material) {
                program->ClearOwnValues();
                batch.material->Apply(*program);
            }
            // From vertices to indices: a batch from vertex 20 with 8 vertices draws 12 indices
            // from index 30.
            built.buffer.Draw(batch.first / 4 * 6, batch.count / 4 * 6);
            ++Picture::drawCalls;
        }
    }
    gl::SetBlend(gl::Blend::None);
}

} // namespace engine
