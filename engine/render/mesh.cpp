/*
 * Prepares triangle meshes and draws them: joins equal vertices, adds one mesh to another, and
 * makes a coarse version for a distant eye. Weld and Append change the lists alone, so Finish has
 * to follow before bounds and the GPU know of it. MakeCoarse calls Finish itself.
 */
#include "engine/render/mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <compare>
#include <map>
#include <set>
#include <string_view>
#include <unordered_map>

namespace engine {

void Mesh::Finish() {
    // Starts at a vertex and not at the origin, which may lie far outside the mesh.
    m_Bounds = vertices.empty() ? Bounds() : Bounds{vertices[0].position, {}};
    for (const Vertex& vertex : vertices) m_Bounds.Encapsulate(vertex.position);
    m_bChanged = true;
}

// Compares vertices byte by byte, so the slightest difference keeps two apart. A, B, A, C leaves
// A, B, C, and where holds 0, 1, 0, 2 for the indices.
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
        // A scaled place changes the length of a normal, so it is made 1 again.
        vertex.normal = i_Place.MultiplyVector(vertex.normal).normalized();
        vertices.push_back(vertex);
    }
    for (uint32_t index : i_Other.indices) indices.push_back(first + index);
}

namespace {
struct Triangles {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
};
} // namespace
// Joins vertices that share a cube of i_Cell and a main facing into their average, then keeps the
// triangles that still have three different corners.
static Triangles Gather(const Mesh& i_Mesh, float i_Cell) {
    struct Place {
        int x, y, z, facing;
        auto operator<=>(const Place&) const = default;
    };
    auto facing = [](const Vector3& n) { // one of six ways
        Vector3 size(std::fabs(n.x), std::fabs(n.y), std::fabs(n.z));
        if (size.x > size.y && size.x > size.z) return n.x > 0 ? 0 : 1;
        return size.y > size.z ? (n.y > 0 ? 2 : 3) : (n.z > 0 ? 4 : 5);
    };
    Triangles coarse;
    std::map<Place, uint32_t> known;
    std::vector<float> counts;
    std::vector<uint32_t> where;
    for (const Vertex& vertex : i_Mesh.vertices) {
        const Vector3 p = vertex.position / i_Cell;
        const Place place{int(std::floor(p.x)), int(std::floor(p.y)), int(std::floor(p.z)), facing(vertex.normal)};
        auto [it, bNew] = known.try_emplace(place, uint32_t(coarse.vertices.size()));
        where.push_back(it->second);
        if (bNew) {
            coarse.vertices.push_back(vertex);
            counts.push_back(1);
            continue;
        }
        Vertex& whole = coarse.vertices[it->second];
        // A running mean: the third vertex of a cell moves the average by a third of the
        // difference.
        const float part = 1 / ++counts[it->second];
        whole.position += (vertex.position - whole.position) * part;
        whole.paint += (vertex.paint - whole.paint) * part;
        whole.normal += vertex.normal;
    }
    for (Vertex& vertex : coarse.vertices) vertex.normal = vertex.normal.normalized();
    std::set<std::array<uint32_t, 3>> triangles;
    for (size_t i = 0; i + 2 < i_Mesh.indices.size(); i += 3) {
        std::array<uint32_t, 3> corners{where[i_Mesh.indices[i]], where[i_Mesh.indices[i + 1]],
                                        where[i_Mesh.indices[i + 2]]};
        if (corners[0] == corners[1] || corners[1] == corners[2] || corners[2] == corners[0]) continue;
        // Puts the smallest index first without changing the winding: 7, 2, 5 becomes 2, 5, 7 and
        // is found again as a duplicate, while the reverse side 2, 7, 5 stays a triangle of its
        // own.
        std::rotate(corners.begin(), std::min_element(corners.begin(), corners.end()), corners.end());
        if (triangles.insert(corners).second)
            coarse.indices.insert(coarse.indices.end(), corners.begin(), corners.end());
    }
    return coarse;
}
void Mesh::MakeCoarse(size_t i_MostTriangles) {
    if (indices.size() / 3 <= i_MostTriangles) return Finish();
    // Reads the bounds, so they must fit the vertices before this is called.
    const float size = m_Bounds.size().magnitude();
    Triangles coarse;
    int tooFine = -1, enough = 64; // numbers of cells, each a little larger than the one before
    // Halves the range between a cell that leaves too many triangles and one that leaves few
    // enough. The first try is 31, cells of about 0.3 of the diagonal; the last result that fits
    // is the finest one found.
    while (enough - tooFine > 1) {
        const int middle = (tooFine + enough) / 2;
        Triangles gathered = Gather(*this, size / 256 * std::pow(1.15f, float(middle)));
        if (gathered.indices.size() / 3 > i_MostTriangles) {
            tooFine = middle;
            continue;
        }
        enough = middle;
        coarse = std::move(gathered);
    }
    vertices = std::move(coarse.vertices);
    indices = std::move(coarse.indices);
    Finish();
}

void Mesh::Draw() {
    // Fills the buffer once after a change; the four entries follow the order of the fields in
    // Vertex.
    if (std::exchange(m_bChanged, false))
        m_Buffer.Fill({{3}, {3}, {3}, {4, true}}, vertices.data(), vertices.size() * sizeof(Vertex), indices.data(),
                      indices.size());
    m_Buffer.Draw();
}

} // namespace engine
