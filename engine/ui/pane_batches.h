// PaneBatches keeps what a pane needs between frames to draw itself. Only the pane and its renderer look inside.
#pragma once

#include "engine/render/gl.h"
#include "engine/render/material.h"

#include <memory>
#include <vector>

namespace engine {

class Visual;

struct UIVertex {
    Vector3 position;
    Vector2 uv;
    Color32 color;
};
struct UIBatch {
    Ref<Texture> texture; // none: plain colours
    std::shared_ptr<Material> material;
    Visual* owner; // of an instance of its own
    int layer;
    size_t first, count; // vertices, four a quad
    bool Takes(const Texture* i_Texture, const std::shared_ptr<Material>& i_Material, const Visual* i_Owner,
               int i_Layer) const {
        return !owner && !i_Owner && layer == i_Layer && material == i_Material && texture.get() == i_Texture;
    }
};
struct PaneBatches {
    std::vector<UIVertex> vertices, before; // each visual has a room of its own in it
    std::vector<UIBatch> batches;
    gl::Buffer buffer;
    size_t changedFrom = 0, changedTo = 0; // what the GPU has not seen yet
    bool bAllChanged = false;
    // As of the last build.
    uint32_t alphas = 0, layers = 0;
    int atlas = -1;
    float scale = 0;
};

} // namespace engine
