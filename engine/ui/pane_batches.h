// What a pane keeps between frames to draw itself. Only the pane and its renderer look inside.
#pragma once

#include "engine/render/gl.h"

#include <vector>

namespace engine {

class Material;
class Texture;
class Visual;

struct UIVertex {
    Vector3 position;
    Vector2 uv;
    Color32 color;
};
struct UIBatch {
    Texture* texture;
    Material* material;
    Visual* owner; // of a material of its own
    int layer;
    size_t first, count;
};
struct PaneBatches {
    std::vector<UIVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<UIBatch> batches;
    gl::Buffer buffer;
    bool bFresh = false;
};

} // namespace engine
