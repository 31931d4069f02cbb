#include "engine/render/mesh.h"

#include <string_view>
#include <unordered_map>

namespace engine {

void Mesh::Finish() {
    m_Bounds = vertices.empty() ? Bounds() : Bounds{vertices[0].position, {}};
    for (const Vertex& vertex : vertices) m_Bounds.Encapsulate(vertex.position);
    m_bChanged = true;
}

void Mesh::SmoothNormals() {
    for (Vertex& vertex : vertices) vertex.normal = {};
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        Vertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
        Vector3 normal = Cross(b.position - a.position, c.position - a.position); // larger triangles count more
        a.normal += normal;
        b.normal += normal;
        c.normal += normal;
    }
    for (Vertex& vertex : vertices) {
        float length = vertex.normal.magnitude();
        vertex.normal = length > 1e-12f ? vertex.normal / length : Vector3::Up();
    }
}

void Mesh::Weld() {
    std::unordered_map<std::string_view, uint32_t> known;
    std::vector<Vertex> kept;
    std::vector<uint32_t> where(vertices.size());
    known.reserve(vertices.size());
    kept.reserve(vertices.size()); // the keys look into the old list, which stays where it is
    for (size_t i = 0; i < vertices.size(); ++i) {
        auto [it, bNew] =
            known.try_emplace({reinterpret_cast<const char*>(&vertices[i]), sizeof(Vertex)}, uint32_t(kept.size()));
        if (bNew) kept.push_back(vertices[i]);
        where[i] = it->second;
    }
    for (uint32_t& index : indices) index = where[index];
    vertices = std::move(kept);
}

void Mesh::Append(const Mesh& i_Other, const Matrix4& i_Place) {
    uint32_t first = uint32_t(vertices.size());
    for (Vertex vertex : i_Other.vertices) {
        vertex.position = i_Place.MultiplyPoint3x4(vertex.position);
        vertex.normal = i_Place.MultiplyVector(vertex.normal).normalized();
        vertices.push_back(vertex);
    }
    for (uint32_t index : i_Other.indices) indices.push_back(first + index);
}

void Mesh::Draw() {
    if (std::exchange(m_bChanged, false))
        m_Buffer.Fill({{3}, {3}, {3}, {4, true}}, vertices.data(), vertices.size() * sizeof(Vertex), indices.data(),
                      indices.size());
    m_Buffer.Draw();
}

} // namespace engine
