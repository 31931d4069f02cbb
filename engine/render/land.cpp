#include "engine/render/land.h"

#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/gl.h"
#include "engine/render/land_shade.h"
#include "engine/render/town_mesh.h"
#include "engine/text/log.h"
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
constexpr int c_Square = c_Side * 8;                        // the largest part of a land that goes on for ever
constexpr float c_DetailReach = 2200;                       // up to where the ground has more than its picture
constexpr float c_FarReach = 1100; // metres for each tile along its side, from which on a square is drawn as a whole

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
    m_Trees.Clear();
    if (!shape || !gl::IsReady()) return;
    const LandShape& land = *shape;
    if (land.edge == LandEdge::Land && land.cells % c_Square)
        Log::Error("{}: a land that goes on for ever needs a multiple of {} cells", land.path(), c_Square);
    m_Bounds = {{0, (land.lowest() + land.highest()) / 2, 0},
                {land.size / 2, (land.highest() - land.lowest()) / 2 + 30, land.size / 2}};
    if (land.edge == LandEdge::Land) m_Bounds.extents.x = m_Bounds.extents.z = land.size * 2.5f;
    m_Heights.Fill(land.cells + 1, land.cells + 1, land.heights().data());
    BuildTiles();
    m_bFlat = std::all_of(m_Tiles.begin(), m_Tiles.end(), [](const Tile& t) { return t.bFlat; });
    m_ShadedFor = {}; // the relief follows with the first picture, which knows the sun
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
            m_Tiles.push_back({x, z, bounds, false});
        }
    }
    Jobs::InParallel(int(m_Tiles.size()), [this](int i) {
        Tile& tile = m_Tiles[size_t(i)];
        tile.bFlat = IsFlat(tile.x, tile.z);
    });
}

static float CliffOf(const GroundLook& i_Look) { // no rock is painted on what faces upwards more than this
    return std::min(0.8f, i_Look.steep);
}
bool Land::IsFlat(int i_X, int i_Z) const {
    const LandShape& land = *shape;
    const float half = land.size / 2, cell = land.cell(), cliff = CliffOf(land.ground);
    for (int z = i_Z; z <= i_Z + c_Side; ++z)
        for (int x = i_X; x <= i_X + c_Side; ++x)
            if (land.Normal(float(x) * cell - half, float(z) * cell - half).y < cliff) return false;
    return true;
}

void Land::BuildRelief() {
    const LandShape& land = *shape;
    const size_t row = size_t(land.cells + 1);
    auto height = [&](int x, int z) { return land.heights()[size_t(z) * row + size_t(x)]; };
    auto byte = [](float f) { return uint8_t(Clamp01(f) * 255 + 0.5f); };
    const std::vector<float> lit = ShadeLand(land, m_ShadedFor);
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
            *out++ = h < 0.5f ? 255 : byte(lit[size_t(z) * row + size_t(x)] * 0.6f); // and water is more than bright
        }
    });
    m_Relief = std::make_unique<Texture>(land.cells, land.cells, std::move(pixels));
    m_Relief->bColor = false;
    m_Relief->bMipmaps = true;
    m_Relief->bOnlyDrawn = true;
}

void Land::BuildTowns() {
    for (const Town& town : shape->towns) m_Towns.push_back(BuildTownMesh(BuildTown(*shape, town)));
}

static Vector3 LayersBeside(const GroundLook& i_Look) { // the second colour of the rock, as a part of the first
    auto part = [](float i_Layer, float i_Rock) {
        return std::pow(std::max(i_Layer, 0.02f) / std::max(i_Rock, 0.02f), 2.2f);
    };
    return {part(i_Look.strata.r, i_Look.rock.r), part(i_Look.strata.g, i_Look.rock.g),
            part(i_Look.strata.b, i_Look.rock.b)};
}
void Land::Bind(gl::Program& i_Program) {
    const LandShape* shape = s_Land ? s_Land->shape.get() : nullptr;
    i_Program.SetTexture("u_Ground", 4, shape ? shape->picture().gpuId() : Texture::White().gpuId());
    i_Program.SetTexture("u_Relief", 5,
                         shape && s_Land->m_Relief ? s_Land->m_Relief->gpuId() : Texture::White().gpuId());
    i_Program.Set("u_LandSize", shape ? shape->size : 0.f);
    i_Program.Set("u_ReliefShift", shape ? 0.5f / float(shape->cells) : 0.f);
    i_Program.Set("u_Bright", shape ? shape->ground.bright : 0.25f);
    i_Program.Set("u_Gravel", shape ? shape->ground.gravel : 1.f);
    i_Program.Set("u_Cliff", shape ? CliffOf(shape->ground) : 0.8f);
    i_Program.Set("u_Strata", shape ? LayersBeside(shape->ground) : Vector3(1, 1, 1));
    // Floes are so low that they hide no water, and the fine edges of their leads would suffer.
    i_Program.Set("u_River", shape && shape->floes.cover <= 0 ? 0.2f : 0.f);
    i_Program.Set("u_Endless", shape && shape->edge == LandEdge::Land ? 1.f : 0.f);
}

void Land::DrawTiles(gl::Program& i_Program, const View& i_View, Ground i_Ground, bool i_bWithShadows) const {
    i_Program.SetTexture("u_Heights", 6, m_Heights.id());
    i_Program.Set("u_Cells", float(shape->cells));
    std::vector<std::pair<float, const Tile*>> seenTiles;
    for (const Tile& tile : m_Tiles) {
        const float distance = (tile.bounds.center - i_View.eye).magnitude() - tile.bounds.extents.x;
        const Ground ground = i_bWithShadows && distance < 250 ? Ground::Near
                              : tile.bFlat                     ? Ground::Flat
                                                               : Ground::Steep;
        if (ground != i_Ground || !i_View.Sees(tile.bounds)) continue;
        if (m_Far.empty() || !IsPartOfFar(tile.x, tile.z)) seenTiles.emplace_back(distance, &tile);
    }
    std::sort(seenTiles.begin(), seenTiles.end()); // near ones first, which hide skirts and ground behind them
    for (const auto& [distance, tile] : seenTiles) {
        // Where there is land up to the horizon, it has to be coarser: small triangles cost more than large ones.
        const float seen = (m_Far.empty() ? distance : distance / 0.55f) / shape->fine;
        int detail = 0;
        while (detail < c_Details - 1 && seen > c_Reach[detail]) ++detail;
        const float slide = detail < c_Details - 1 ? (seen / c_Reach[detail] - 0.65f) / 0.35f : 0;
        i_Program.Set("u_Tile", Vector4(float(tile->x), float(tile->z), float(1 << detail), Clamp01(slide)));
        Grid(detail).Draw();
        ++Picture::drawCalls;
    }
}

// A land that goes on for ever is drawn in squares that grow with their distance, and beyond its edge once more, mirrored, until
// haze hides it. Squares that are near fall apart into tiles; those inside the land are drawn with the others.
void Land::FindFar(const View& i_View) {
    m_Far.clear();
    const int cells = shape->cells;
    for (int z = -2 * cells; z < 3 * cells; z += c_Square)
        for (int x = -2 * cells; x < 3 * cells; x += c_Square) AddFar({x, z, c_Square}, i_View);
    std::sort(m_Far.begin(), m_Far.end(), [](const Square& a, const Square& b) { return a.distance < b.distance; });
}
void Land::AddFar(const Square& i_Square, const View& i_View) {
    const float side = float(i_Square.cells) * shape->cell();
    const Vector3 corner(float(i_Square.x) * shape->cell() - shape->size / 2, shape->lowest() - 12,
                         float(i_Square.z) * shape->cell() - shape->size / 2);
    Bounds bounds{corner, {}};
    bounds.Encapsulate(corner + Vector3(side, shape->highest() - shape->lowest() + 12, side));
    const float distance = (bounds.center - i_View.eye).magnitude() - bounds.extents.x;
    const bool bOutside = std::min(i_Square.x, i_Square.z) < 0 || std::max(i_Square.x, i_Square.z) >= shape->cells;
    if (i_Square.cells == c_Side) {
        if (!bOutside || !i_View.Sees(bounds)) return;
        m_Far.push_back(i_Square);
        m_Far.back().distance = distance;
        return;
    }
    if (distance > c_FarReach * float(i_Square.cells / c_Side)) {
        m_Far.push_back(i_Square); // also one that is not seen: its tiles must not be drawn in its place
        m_Far.back().bSeen = i_View.Sees(bounds);
        m_Far.back().distance = distance;
        return;
    }
    const int half = i_Square.cells / 2;
    for (int i = 0; i < 4; ++i) AddFar({i_Square.x + i % 2 * half, i_Square.z + i / 2 * half, half}, i_View);
}
bool Land::IsPartOfFar(int i_X, int i_Z) const {
    return std::any_of(m_Far.begin(), m_Far.end(), [&](const Square& s) {
        return i_X >= s.x && i_Z >= s.z && i_X < s.x + s.cells && i_Z < s.z + s.cells;
    });
}
void Land::DrawFar(const View& i_View) const {
    gl::Program* program = nullptr;
    bool bDetails = false;
    for (const Square& square : m_Far) { // the nearest first
        if (!square.bSeen) continue;
        if (const bool bNear = square.distance < c_DetailReach; !program || bNear != bDetails) {
            bDetails = bNear;
            program = gl::Program::Load(bNear ? "terrain_beyond" : m_bFlat ? "terrain_far_flat" : "terrain_far");
            if (!Picture::PrepareProgram(program, i_View)) return;
            Bind(*program);
            program->SetTexture("u_Heights", 6, m_Heights.id());
            program->Set("u_Cells", float(shape->cells));
        }
        int detail = square.cells == c_Side ? 0 : c_Details - 1;
        while (detail < c_Details - 1 && square.distance > c_Reach[detail] * 0.55f) ++detail;
        const int step = square.cells / (c_Side >> detail);
        program->Set("u_Tile", Vector4(float(square.x), float(square.z), float(step), 0));
        Grid(detail).Draw();
        ++Picture::drawCalls;
    }
}

void Land::Draw(const View& i_View) {
    if (!shape) return;
    const Vector3 sun = Environment::Current() ? Environment::Current()->toSun() : Vector3::Up();
    if (Dot(sun, m_ShadedFor) < 0.9999f) {
        m_ShadedFor = sun;
        BuildRelief();
    }
    const bool bLow = i_View.eye.y - shape->Height(i_View.eye.x, i_View.eye.z) < 40;
    if (shape->edge == LandEdge::Land) FindFar(i_View);
    m_Trees.Draw(*shape, i_View); // first: what they hide is not painted
    gl::Program* program = nullptr;
    static constexpr const char* c_Programs[] = {"terrain_near", "terrain_flat", "terrain"};
    for (Ground ground : {Ground::Near, Ground::Flat, Ground::Steep}) {
        if (ground == Ground::Near && !bLow) continue;
        program = gl::Program::Load(c_Programs[size_t(ground)]);
        if (!Picture::PrepareProgram(program, i_View)) return;
        Bind(*program);
        gl::SetCull(true);
        DrawTiles(*program, i_View, ground, bLow);
    }
    if (!m_Far.empty()) DrawFar(i_View);
    program = gl::Program::Load("house");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Bind(*program);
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
    v("around", around);
    v("peaks", peaks);
}

void Sea::OnEnabled() {
    Renderer::OnEnabled();
    sortingOrder = 1; // after the land, which hides most of it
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
    gl::Program* program = gl::Program::Load("sea");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Land::Bind(*program);
    auto linear = [](const Color& c) { return Vector3(std::pow(c.r, 2.2f), std::pow(c.g, 2.2f), std::pow(c.b, 2.2f)); };
    program->Set("u_Deep", linear(deep));
    program->Set("u_Shallow", linear(shallow));
    program->Set("u_Around", linear(around));
    program->Set("u_Peaks", peaks);
    program->Set("u_Wind", Environment::Current() ? Environment::Current()->wind : 1.f);
    program->Set("u_Center", Vector2(std::floor(i_View.eye.x / 5) * 5, std::floor(i_View.eye.z / 5) * 5));
    gl::SetCull(false);
    m_Mesh->Draw();
    ++Picture::drawCalls;
}

} // namespace engine

template struct engine::Class<engine::Land>;
template struct engine::Class<engine::Sea>;
