// Triangles with normals, paint coordinates and colours.
#pragma once

#include "engine/objects/asset.h"
#include "engine/render/gl.h"

#include <vector>

namespace engine {

struct Vertex {
    Vector3 position, normal;
    Vector3 paint; // texture coordinates, or the place on a larger whole
    Color32 color;
};

class Mesh : public Asset {
public:
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;

    const Bounds& bounds() const { return m_Bounds; }
    void Finish(); // after filling: bounds, and on to the GPU with the next draw
    void Weld();   // equal vertices become one
    void Append(const Mesh& i_Other, const Matrix4& i_Place);
    // For who sees it from afar: about the same body, of at most so many triangles. What lies close together and faces the
    // same way becomes one, so thin wings keep both their sides.
    void MakeCoarse(size_t i_MostTriangles);
    void Draw();
    size_t DrawnTriangles() const { return indices.size() / 3; }

private:
    Bounds m_Bounds;
    gl::Buffer m_Buffer;
    bool m_bChanged = true;
};

} // namespace engine
