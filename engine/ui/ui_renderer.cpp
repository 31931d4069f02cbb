#include "engine/ui/ui_renderer.h"

#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/gl.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "engine/ui/pane.h"
#include "engine/ui/pane_batches.h"
#include "engine/ui/visual.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine {

void UIRenderer::Connect() {
    static bool s_bOnce = false;
    if (!std::exchange(s_bOnce, true)) Camera::onAfterCamera().Subscribe(&UIRenderer::Draw);
}

void UIRenderer::Build(Pane& i_Pane) {
    if (!i_Pane.m_Batches) i_Pane.m_Batches = std::make_unique<PaneBatches>();
    PaneBatches& pane = *i_Pane.m_Batches;
    auto& visuals = i_Pane.m_Visuals;
    bool bChanged = i_Pane.bOrderChanged;
    if (std::exchange(i_Pane.bOrderChanged, false)) { // by depth, then as the hierarchy has them
        std::vector<std::pair<Visual*, size_t>> order;
        std::vector<const SceneObject*> walk{&i_Pane.object()};
        size_t number = 0;
        std::vector<std::pair<const SceneObject*, size_t>> places;
        while (!walk.empty()) {
            const SceneObject* object = walk.back();
            walk.pop_back();
            places.emplace_back(object, number++);
            for (auto it = object->children().rbegin(); it != object->children().rend(); ++it) walk.push_back(*it);
        }
        std::sort(places.begin(), places.end());
        auto place = [&](Visual* v) {
            auto it = std::lower_bound(places.begin(), places.end(), std::make_pair((const SceneObject*)&v->object(), size_t(0)));
            return it == places.end() ? 0 : it->second;
        };
        for (Visual* visual : visuals) order.emplace_back(visual, place(visual));
        std::sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
            return a.first->depth() != b.first->depth() ? a.first->depth() < b.first->depth() : a.second < b.second;
        });
        for (size_t i = 0; i < order.size(); ++i) visuals[i] = order[i].first;
    }
    for (Visual* visual : visuals) {
        if (visual->m_bChanged) {
            visual->m_bChanged = visual->m_bRefresh = false;
            visual->m_Geometry.Clear();
            visual->Fill(visual->m_Geometry);
            visual->m_SeenAlpha = -1;
        }
        uint32_t place = visual->transform().version();
        float above = visual->finalAlpha() / std::max(visual->alpha(), 1e-6f);
        if (place != visual->m_SeenPlace || above != visual->m_SeenAlpha) {
            visual->m_SeenPlace = place;
            visual->m_SeenAlpha = above;
            bChanged = true;
        }
    }
    if (!bChanged) return;
    pane.vertices.clear(), pane.indices.clear(), pane.batches.clear();
    pane.bFresh = true;
    for (Visual* visual : visuals) {
        const Geometry& g = visual->m_Geometry;
        if (g.verts.empty() || visual->m_SeenAlpha <= 0.001f) continue;
        Texture* texture = visual->mainTexture();
        Material* material = visual->material.get();
        int layer = visual->object().layer();
        if (pane.batches.empty() || pane.batches.back().texture != texture || material || pane.batches.back().material || pane.batches.back().layer != layer)
            pane.batches.push_back({texture, material, material ? visual : nullptr, layer, pane.indices.size(), 0});
        const Transform& place = visual->transform();
        for (size_t i = 0; i < g.verts.size(); ++i) {
            Color c = g.cols[i];
            c.a *= visual->m_SeenAlpha;
            pane.vertices.push_back({place.TransformPoint(g.verts[i]), g.uvs[i], c});
        }
        uint32_t first = uint32_t(pane.vertices.size() - g.verts.size());
        for (uint32_t i = 0; i + 3 < g.verts.size(); i += 4)
            for (uint32_t k : {0u, 1u, 2u, 2u, 3u, 0u}) pane.indices.push_back(first + i + k);
        pane.batches.back().count = pane.indices.size() - pane.batches.back().first;
    }
}

void UIRenderer::Draw(Camera& i_Camera) {
    if (!i_Camera.bOrthographic || !gl::IsReady()) return;
    std::vector<Pane*> panes = Pane::all();
    std::stable_sort(panes.begin(), panes.end(), [](Pane* a, Pane* b) { return a->depth < b->depth; });
    Matrix4 matrix = i_Camera.projection() * i_Camera.view();
    gl::SetDepth(false, false);
    gl::SetCull(false);
    gl::SetBlend(gl::Blend::Alpha);
    for (Pane* pane : panes) {
        Build(*pane);
        PaneBatches& built = *pane->m_Batches;
        if (built.indices.empty()) continue;
        if (std::exchange(built.bFresh, false))
            built.buffer.Fill({{3}, {2}, {4, true}}, built.vertices.data(), built.vertices.size() * sizeof(UIVertex), built.indices.data(),
                              built.indices.size(), true);
        Rect clip = pane->worldClip();
        for (const UIBatch& batch : built.batches) {
            if (!(i_Camera.layerMask & 1u << batch.layer)) continue;
            gl::Program* program = gl::Program::Load(batch.material ? batch.material->shader : "ui");
            if (!program || !program->Use()) continue;
            program->Set("u_Matrix", matrix);
            program->Set("u_Clip", Vector4(clip.x, clip.y, clip.xMax(), clip.yMax()));
            program->Set("u_Softness", pane->bClip ? pane->clipSoftness : Vector2());
            program->SetTexture("u_Texture", 0, batch.texture ? batch.texture->gpuId() : Texture::White().gpuId());
            program->Set("u_bColor", batch.texture && batch.texture->bColor ? 1.f : 0.f);
            if (batch.material) {
                batch.owner->m_OnBeforeDraw.Raise(*batch.material);
                batch.material->Apply(*program);
            }
            built.buffer.Draw(batch.first, batch.count);
            ++Picture::drawCalls;
        }
    }
    gl::SetBlend(gl::Blend::None);
}

} // namespace engine
