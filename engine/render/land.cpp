#include "engine/render/land.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/render/gl.h"
#include "engine/render/ground_mark.h"
#include "engine/time/jobs.h"

#include <algorithm>
#include <cmath>

namespace engine {

// The land is drawn in tiles, each with one of four grids that all tiles share: the shader looks up how high a corner lies.
// Before a tile changes to the next grid its corners slide to where that one has them, so nothing jumps. Skirts that hang
// down hide the seams. The slope comes from a picture, so far ones look the same.

namespace {

constexpr int c_Side = 64; // cells along a tile
constexpr int c_Details = 4;
constexpr float c_Reach[c_Details - 1] = {350, 1000, 2800}; // metres to a tile, up to which a grid serves

struct Corner {
    float x, z, skirt;
};
// From fine to coarse. They live as long as the program.
gl::Buffer& Grid(int i_Detail) {
    static gl::Buffer* s_Grids = new gl::Buffer[c_Details];
    gl::Buffer& grid = s_Grids[i_Detail];
    if (!grid.IsEmpty()) return grid;
    const int side = c_Side >> i_Detail;
    std::vector<Corner> corners;
    std::vector<uint32_t> indices;
    for (int z = -1; z <= side + 1; ++z) { // one ring more, hanging down
        for (int x = -1; x <= side + 1; ++x) {
            bool bSkirt = x < 0 || z < 0 || x > side || z > side;
            corners.push_back({float(std::clamp(x, 0, side)), float(std::clamp(z, 0, side)), bSkirt ? 1.f : 0.f});
        }
    }
    const uint32_t count = uint32_t(side + 3);
    for (uint32_t z = 0; z + 1 < count; ++z) {
        for (uint32_t x = 0; x + 1 < count; ++x) {
            uint32_t a = z * count + x;
            for (uint32_t i : {a, a + 1, a + count, a + count, a + 1, a + count + 1}) indices.push_back(i);
        }
    }
    grid.Fill({{3}}, corners.data(), corners.size() * sizeof(Corner), indices.data(), indices.size());
    return grid;
}

} // namespace

static Land* s_Land = nullptr;
Land* Land::Current() {
    return s_Land;
}

void Land::Visit(Fields& v) {
    v("shape", shape);
}
void Land::OnEnabled() {
    Renderer::OnEnabled();
    s_Land = this;
    bCastsShadow = false;
    Build();
}
void Land::OnDisabled() {
    Renderer::OnDisabled();
    if (s_Land == this) s_Land = nullptr;
}

void Land::Build() {
    m_Tiles.clear();
    m_Towns.clear();
    if (!shape || !gl::IsReady()) return;
    const LandShape& land = *shape;
    m_Bounds = {{0, (land.lowest() + land.highest()) / 2, 0},
                {land.size / 2, (land.highest() - land.lowest()) / 2 + 30, land.size / 2}};
    m_Heights.Fill(land.cells + 1, land.cells + 1, land.heights().data());
    BuildTiles();
    BuildRelief();
    BuildTowns();
}

void Land::BuildTiles() {
    const LandShape& land = *shape;
    const size_t row = size_t(land.cells + 1);
    for (int z = 0; z < land.cells; z += c_Side) {
        for (int x = 0; x < land.cells; x += c_Side) {
            const int right = std::min(x + c_Side, land.cells), top = std::min(z + c_Side, land.cells);
            float lowest = land.highest(), highest = land.lowest();
            for (int i = z; i <= top; ++i) {
                auto from = land.heights().begin() + ptrdiff_t(size_t(i) * row);
                auto [low, high] = std::minmax_element(from + x, from + right + 1);
                lowest = std::min(lowest, *low);
                highest = std::max(highest, *high);
            }
            if (highest < -1) continue; // the sea shows its floor by itself
            auto at = [&](int i_Cell) { return float(i_Cell) * land.cell() - land.size / 2; };
            Bounds bounds{{at(x), lowest - 12, at(z)}, {}};
            bounds.Encapsulate({at(right), highest, at(top)});
            m_Tiles.push_back({x, z, bounds});
        }
    }
}

void Land::BuildRelief() {
    const LandShape& land = *shape;
    const size_t row = size_t(land.cells + 1);
    auto height = [&](int x, int z) { return land.heights()[size_t(z) * row + size_t(x)]; };
    auto byte = [](float f) { return uint8_t(Clamp01(f) * 255 + 0.5f); };
    std::vector<uint8_t> pixels(size_t(land.cells) * size_t(land.cells) * 4);
    Jobs::InParallel(land.cells, [&](int z) {
        uint8_t* out = &pixels[size_t(z) * size_t(land.cells) * 4];
        for (int x = 0; x < land.cells; ++x) {
            float dx = height(x + 1, z) - height(std::max(0, x - 1), z);
            float dz = height(x, z + 1) - height(x, std::max(0, z - 1));
            Vector3 n = Vector3(-dx, 2 * land.cell(), -dz).normalized();
            float h = height(x, z);
            *out++ = byte(n.x * 0.7f + 0.5f);
            *out++ = byte(n.z * 0.7f + 0.5f);
            *out++ = byte(std::sqrt(std::max(0.f, -h) / 50));
            *out++ = byte(h / 250);
        }
    });
    m_Relief = std::make_unique<Texture>(land.cells, land.cells, std::move(pixels));
    m_Relief->bColor = false;
    m_Relief->bMipmaps = true;
    m_Relief->bOnlyDrawn = true;
}

void Land::BuildTowns() {
    auto linear = [](const Color& c) { return Color(std::pow(c.r, 2.2f), std::pow(c.g, 2.2f), std::pow(c.b, 2.2f)); };
    for (const Town& town : shape->towns) {
        auto mesh = std::make_unique<Mesh>();
        for (const House& house : BuildTown(*shape, town)) {
            Quaternion turn = Quaternion::AngleAxis(house.turn, Vector3::Up());
            Color32 color = linear(house.color);
            auto quad = [&](const Vector3(&points)[4], Vector3 normal, float wide,
                            float high) { // paint: where on the wall
                uint32_t first = uint32_t(mesh->vertices.size());
                for (int i = 0; i < 4; ++i)
                    mesh->vertices.push_back({house.place + turn * points[i],
                                              turn * normal,
                                              {i % 2 ? wide : 0, i / 2 ? high : 0, high},
                                              color});
                for (uint32_t i : {0u, 2u, 1u, 1u, 2u, 3u}) mesh->indices.push_back(first + i);
            };
            float w = house.size.x / 2, h = house.size.y, d = house.size.z / 2;
            float windows = house.kind == House::Plain ? h : 0;
            quad({{w, 0, -d}, {-w, 0, -d}, {w, h, -d}, {-w, h, -d}}, {0, 0, -1}, w * 2, windows);
            quad({{-w, 0, d}, {w, 0, d}, {-w, h, d}, {w, h, d}}, {0, 0, 1}, w * 2, windows);
            quad({{w, 0, d}, {w, 0, -d}, {w, h, d}, {w, h, -d}}, {1, 0, 0}, d * 2, windows);
            quad({{-w, 0, -d}, {-w, 0, d}, {-w, h, -d}, {-w, h, d}}, {-1, 0, 0}, d * 2, windows);
            if (house.kind != House::Dome) {
                quad({{-w, h, d}, {w, h, d}, {-w, h, -d}, {w, h, -d}}, Vector3::Up(), 0, 0);
                continue;
            }
            constexpr int c_Rings = 5, c_Around = 12;
            uint32_t first = uint32_t(mesh->vertices.size());
            for (int ring = 0; ring <= c_Rings; ++ring)
                for (int i = 0; i <= c_Around; ++i) {
                    float up = c_Pi / 2 * float(ring) / c_Rings, around = 2 * c_Pi * float(i) / c_Around;
                    Vector3 out(std::sin(around) * std::cos(up), std::sin(up), std::cos(around) * std::cos(up));
                    mesh->vertices.push_back({house.place + Vector3(0, h, 0) + out * w, out, {}, color});
                }
            for (uint32_t ring = 0; ring < c_Rings; ++ring)
                for (uint32_t i = 0; i < c_Around; ++i) {
                    uint32_t a = first + ring * (c_Around + 1) + i, b = a + c_Around + 1;
                    for (uint32_t k : {a, b, a + 1, a + 1, b, b + 1}) mesh->indices.push_back(k);
                }
        }
        mesh->Finish();
        m_Towns.push_back(std::move(mesh));
    }
}

void Land::Bind(gl::Program& i_Program) {
    const LandShape* shape = s_Land ? s_Land->shape.get() : nullptr;
    i_Program.SetTexture("u_Ground", 4, shape && shape->colors ? shape->colors->gpuId() : Texture::White().gpuId());
    i_Program.SetTexture("u_Relief", 5,
                         shape && s_Land->m_Relief ? s_Land->m_Relief->gpuId() : Texture::White().gpuId());
    i_Program.Set("u_LandSize", shape ? shape->size : 0.f);
    i_Program.Set("u_ReliefShift", shape ? 0.5f / float(shape->cells) : 0.f);
}

// One that also paints the mark, while there is one.
static gl::Program* LoadGround(const std::string& i_Name) {
    return gl::Program::Load(GroundMark::Current().bShown ? i_Name + "_marked" : i_Name);
}

void Land::DrawTiles(gl::Program& i_Program, const View& i_View, bool i_bNear, bool i_bWithShadows) const {
    i_Program.SetTexture("u_Heights", 6, m_Heights.id());
    i_Program.Set("u_Cells", float(shape->cells));
    for (const Tile& tile : m_Tiles) {
        const float distance = (tile.bounds.center - i_View.eye).magnitude() - tile.bounds.extents.x;
        if (!i_View.Sees(tile.bounds) || (i_bWithShadows && distance < 250) != i_bNear) continue;
        int detail = 0;
        while (detail < c_Details - 1 && distance > c_Reach[detail]) ++detail;
        const float slide = detail < c_Details - 1 ? (distance / c_Reach[detail] - 0.65f) / 0.35f : 0;
        i_Program.Set("u_Tile", Vector4(float(tile.x), float(tile.z), float(1 << detail), Clamp01(slide)));
        Grid(detail).Draw();
        ++Picture::drawCalls;
    }
}

void Land::Draw(const View& i_View) {
    if (!shape) return;
    const bool bLow = i_View.eye.y - shape->Height(i_View.eye.x, i_View.eye.z) < 40;
    gl::Program* program = nullptr;
    for (bool bNear : {false, true}) { // the near ones have shadows
        if (bNear && !bLow) break;
        program = LoadGround(bNear ? "terrain_near" : "terrain");
        if (!Picture::PrepareProgram(program, i_View)) return;
        Bind(*program);
        gl::SetCull(true);
        DrawTiles(*program, i_View, bNear, bLow);
    }
    program = LoadGround("house");
    if (!Picture::PrepareProgram(program, i_View)) return;
    for (auto& town : m_Towns) {
        if (!i_View.Sees(town->bounds())) continue;
        town->Draw();
        ++Picture::drawCalls;
    }
}

// --- the sea: rings around the eye, finer near it ---

void Sea::Visit(Fields& v) {
    v("deep", deep);
    v("shallow", shallow);
    v("wind", wind);
}

void Sea::Draw(const View& i_View) {
    if (!m_Mesh) {
        m_Mesh = std::make_unique<Mesh>();
        constexpr int c_Spokes = 64, c_Rings = 40; // flat from the last but one to the horizon
        for (int ring = 0; ring <= c_Rings; ++ring) {
            float radius = ring == 0 ? 0 : ring == c_Rings ? 90000.f : 3 * std::pow(1.165f, float(ring));
            for (int spoke = 0; spoke < c_Spokes; ++spoke) {
                float angle = 2 * c_Pi * float(spoke) / c_Spokes;
                m_Mesh->vertices.push_back(
                    {{std::cos(angle) * radius, 0, std::sin(angle) * radius}, Vector3::Up(), {}, {}});
            }
        }
        for (uint32_t ring = 0; ring < c_Rings; ++ring)
            for (uint32_t spoke = 0; spoke < c_Spokes; ++spoke) {
                uint32_t a = ring * c_Spokes + spoke, b = ring * c_Spokes + (spoke + 1) % c_Spokes;
                for (uint32_t i : {a, b, a + c_Spokes, b, b + c_Spokes, a + c_Spokes}) m_Mesh->indices.push_back(i);
            }
        m_Mesh->Finish();
    }
    gl::Program* program = LoadGround("sea");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Land::Bind(*program);
    auto linear = [](const Color& c) { return Vector3(std::pow(c.r, 2.2f), std::pow(c.g, 2.2f), std::pow(c.b, 2.2f)); };
    program->Set("u_Deep", linear(deep));
    program->Set("u_Shallow", linear(shallow));
    program->Set("u_Wind", wind);
    program->Set("u_Center", Vector2(std::floor(i_View.eye.x / 5) * 5, std::floor(i_View.eye.z / 5) * 5));
    gl::SetCull(false);
    m_Mesh->Draw();
    ++Picture::drawCalls;
}

} // namespace engine

template struct engine::Class<engine::Land>;
template struct engine::Class<engine::Sea>;
