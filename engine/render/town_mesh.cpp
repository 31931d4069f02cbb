/*
 * Builds the houses of a town into a single mesh: each goes through one Mason, which appends four
 * walls and then the roof that its kind asks for. Nearly everything is made of Quad, only the dome
 * lays its own rings. House, turn and colour stay in members between the calls, so Add sets them
 * before anything is built, and what has the colour of the walls must come before a roof changes
 * it.
 */
#include "engine/render/town_mesh.h"

#include <array>
#include <cmath>

namespace engine {
namespace {

// From a colour as a screen shows it to linear light, channel by channel: 0.5 becomes about 0.22.
Color Linear(const Color& c) {
    return {std::pow(c.r, 2.2f), std::pow(c.g, 2.2f), std::pow(c.b, 2.2f)};
}

// The walls and the roof of one house after the other, in its own directions: x across, z along.
class Mason {
public:
    explicit Mason(Mesh& o_Mesh) : m_Mesh(o_Mesh) {}
    void Add(const House& i_House) {
        m_House = &i_House;
        m_Turn = Quaternion::AngleAxis(i_House.turn, Vector3::Up());
        m_Color = Linear(i_House.color);
        const float w = i_House.size.x / 2, h = i_House.size.y, d = i_House.size.z / 2;
        const bool bWindows = i_House.kind == House::Plain || i_House.kind == House::Gable;
        // Quad writes this as the height into paint, so a wall without windows carries 0 there.
        const float windows = bWindows ? h : 0;
        Quad({{w, 0, -d}, {-w, 0, -d}, {w, h, -d}, {-w, h, -d}}, {0, 0, -1}, w * 2, windows);
        Quad({{-w, 0, d}, {w, 0, d}, {-w, h, d}, {w, h, d}}, {0, 0, 1}, w * 2, windows);
        Quad({{w, 0, d}, {w, 0, -d}, {w, h, d}, {w, h, -d}}, {1, 0, 0}, d * 2, windows);
        Quad({{-w, 0, -d}, {-w, 0, d}, {-w, h, -d}, {-w, h, d}}, {-1, 0, 0}, d * 2, windows);
        switch (i_House.kind) {
            case House::Dome:
                Terrace(w, h, d);
                Dome(w, h);
                break;
            case House::Gable:
                Gable(w, h, d);
                break;
            case House::Spire:
                Spire(w, h, d);
                break;
            case House::Vault:
                Vault(w, h, d);
                break;
            default:
                Terrace(w, h, d);
        }
    }

private:
    using Points = Vector3[4];
    // The corners go in rows, not round: 0 to 1 along one edge, 2 to 3 the same way along the
    // opposite one. Both of a row may be the same point; one triangle then has no area, and
    // gables, spires and the ends of vaults are made that way.
    void Quad(const Points& i_Points, Vector3 i_Normal, float i_Wide = 0, float i_High = 0) { // where on the wall
        uint32_t first = uint32_t(m_Mesh.vertices.size());
        for (int i = 0; i < 4; ++i)
            m_Mesh.vertices.push_back({m_House->place + m_Turn * i_Points[i],
                                       m_Turn * i_Normal,
                                       {i % 2 ? i_Wide : 0, i / 2 ? i_High : 0, i_High},
                                       m_Color});
        // This sums the normals of the halves 0-1-3 and 0-3-2. An empty half adds zero, so the
        // other still decides, and callers only have to give a normal that points outside.
        const Vector3 across = i_Points[3] - i_Points[0];
        const Vector3 faces = Cross(i_Points[1] - i_Points[0], across) + Cross(across, i_Points[2] - i_Points[0]);
        const bool bOutside = Dot(faces, i_Normal) > 0;
        // Both lists cover the quad and differ in their way round, so that quads are wound alike
        // seen from outside. The wall at -d has faces along -z like its normal and starts with 0,
        // 2, 1.
        for (uint32_t i : bOutside ? std::array{0u, 2u, 1u, 1u, 2u, 3u} : std::array{0u, 1u, 2u, 1u, 3u, 2u})
            m_Mesh.indices.push_back(first + i);
    }
    void Terrace(float w, float h,
                 float d) { // a flat roof: where on it, from -1 to 1, and its size as a negative height
        const size_t first = m_Mesh.vertices.size();
        Quad({{-w, h, d}, {w, h, d}, {-w, h, -d}, {w, h, -d}}, Vector3::Up());
        // Quad has just filled paint with zeros, so this must follow it. A roof of 10 by 6 gets -3
        // as its size.
        for (size_t i = 0; i < 4; ++i)
            m_Mesh.vertices[first + i].paint = {i % 2 ? 1.f : -1.f, i / 2 ? 1.f : -1.f, -std::min(w, d)};
    }
    void Dome(float w, float h) {
        constexpr int c_Rings = 5, c_Around = 12;
        uint32_t first = uint32_t(m_Mesh.vertices.size());
        // A row has 13 vertices for 12 sides: the last repeats the place of the first, and no
        // index has to wrap.
        for (int ring = 0; ring <= c_Rings; ++ring)
            for (int i = 0; i <= c_Around; ++i) {
                float up = c_Pi / 2 * float(ring) / c_Rings, around = 2 * c_Pi * float(i) / c_Around;
                Vector3 out(std::sin(around) * std::cos(up), std::sin(up), std::cos(around) * std::cos(up));
                m_Mesh.vertices.push_back({m_House->place + Vector3(0, h, 0) + out * w, out, {}, m_Color});
            }
        for (uint32_t ring = 0; ring < c_Rings; ++ring)
            for (uint32_t i = 0; i < c_Around; ++i) {
                uint32_t a = first + ring * (c_Around + 1) + i, b = a + c_Around + 1;
                for (uint32_t k : {a, b, a + 1, a + 1, b, b + 1}) m_Mesh.indices.push_back(k);
            }
    }
    void Gable(float w, float h, float d) {
        const float top = h + m_House->RoofHeight();
        const bool bAlongZ = d >= w; // the ridge follows the longer side
        // A ridge along x is a quarter turn, not a swap of two axes, so nothing is mirrored.
        auto place = [&](float across, float y, float along) {
            return bAlongZ ? Vector3(across, y, along) : Vector3(along, y, -across);
        };
        const float half = (bAlongZ ? w : d), length = (bAlongZ ? d : w);
        for (float end : {-1.f, 1.f}) // the walls go up to the ridge
            Quad({place(-half * end, h, length * end), place(half * end, h, length * end), place(0, top, length * end),
                  place(0, top, length * end)},
                 place(0, 0, end));
        m_Color = Linear(m_House->roof);
        // The slope goes on past the wall: with half 3 and a rise of 2 the eaves hang 0.4 below h.
        const float eaves = 0.6f, drop = eaves * (top - h) / half;
        for (float side : {-1.f, 1.f}) {
            const float out = (half + eaves) * side, l = (length + eaves) * side;
            Quad({place(out, h - drop, l), place(out, h - drop, -l), place(0, top, l), place(0, top, -l)},
                 place((top - h) * side, half, 0).normalized());
        }
        // This comes last, as it leaves its own colour behind. Half of its height of 2.6 rises
        // above the ridge.
        if (h > 4) Chimney(place(half * 0.25f, top - 1.3f, length * 0.55f)); // not on huts
    }
    void Chimney(Vector3 i_Foot) {
        m_Color = Linear(m_House->color * 0.7f);
        constexpr float w = 0.55f, h = 2.6f;
        for (int i = 0; i < 4; ++i) {
            const Vector3 out(float(i % 2 * (2 - i)), 0, float((i + 1) % 2 * (1 - i))), along(out.z, 0, -out.x);
            const Vector3 corner = i_Foot + (out - along) * w, other = i_Foot + (out + along) * w, up(0, h, 0);
            Quad({corner, other, corner + up, other + up}, out);
        }
        const Vector3 top = i_Foot + Vector3(0, h, 0), x(w, 0, 0), z(0, 0, w);
        m_Color = Color32(8, 8, 8, 255);
        Quad({top - x - z, top + x - z, top - x + z, top + x + z}, Vector3::Up());
    }
    void Spire(float w, float h, float d) {
        m_Color = Linear(m_House->roof);
        const Vector3 top(0, h + m_House->RoofHeight(), 0);
        const Vector3 corners[] = {{-w, h, d}, {w, h, d}, {w, h, -d}, {-w, h, -d}};
        for (int i = 0; i < 4; ++i) {
            const Vector3 a = corners[i], b = corners[(i + 1) % 4];
            // The middle of an edge points away from the axis of the house: the first two corners
            // give (0, d).
            Quad({a, b, top, top}, Vector3((a.x + b.x) / 2, w * 0.3f, (a.z + b.z) / 2).normalized());
        }
    }
    void Vault(float w, float h, float d) {
        constexpr int c_Parts = 6;
        const float rise = m_House->RoofHeight();
        auto at = [&](int i) {
            const float angle = c_Pi * float(i) / c_Parts;
            return Vector3(-std::cos(angle) * w, h + std::sin(angle) * rise, 0);
        };
        const Vector3 along(0, 0, d);
        for (int i = 0; i < c_Parts; ++i) // the ends, in the colour of the walls
            for (float end : {-1.f, 1.f}) {
                const Vector3 a = at(end > 0 ? i : i + 1), b = at(end > 0 ? i + 1 : i);
                const Vector3 middle(0, h, 0);
                Quad({middle + along * end, middle + along * end, a + along * end, b + along * end}, {0, 0, end});
            }
        m_Color = Linear(m_House->roof);
        for (int i = 0; i < c_Parts; ++i) {
            const Vector3 a = at(i), b = at(i + 1), middle = (a + b) * 0.5f;
            // Divided by w and rise the arch is a half circle, whose middle points are its
            // normals, so neither may be 0.
            Quad({a + along, b + along, a - along, b - along},
                 Vector3(middle.x / w, (middle.y - h) / rise, 0).normalized());
        }
    }

    Mesh& m_Mesh;
    const House* m_House = nullptr;
    Quaternion m_Turn;
    Color32 m_Color;
};

} // namespace

std::unique_ptr<Mesh> BuildTownMesh(const std::vector<House>& i_Houses) {
    auto mesh = std::make_unique<Mesh>();
    Mason mason(*mesh);
    for (const House& house : i_Houses) mason.Add(house);
    mesh->Finish();
    return mesh;
}

} // namespace engine
