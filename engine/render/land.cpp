#include "engine/render/land.h"

#include "engine/objects/fields.h"
#include "engine/random/random.h"
#include "engine/render/camera.h"
#include "engine/render/gl.h"
#include "engine/render/material.h"

#include <algorithm>

namespace engine {

void Hill::Visit(Fields& v) {
    v("center", center);
    v("radius", radius), v("height", height), v("stretch", stretch), v("turn", turn);
}

void LandShape::Visit(Fields& v) {
    v("size", size), v("cells", cells), v("seed", seed), v("seaFloor", seaFloor), v("roughness", roughness);
    v("hills", hills);
}

namespace {
// Smooth noise from whole numbers alone: every machine computes the same land.
float Lattice(int x, int z, int i_Seed) {
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(z) * 668265263u + uint32_t(i_Seed) * 2246822519u;
    h = (h ^ h >> 13) * 1274126177u;
    return float((h ^ h >> 16) & 0xffffff) / 16777215.f * 2 - 1;
}
float SmoothNoise(float x, float z, int i_Seed) {
    float fx = std::floor(x), fz = std::floor(z), tx = x - fx, tz = z - fz;
    int ix = int(fx), iz = int(fz);
    tx = tx * tx * (3 - 2 * tx), tz = tz * tz * (3 - 2 * tz);
    return Lerp(Lerp(Lattice(ix, iz, i_Seed), Lattice(ix + 1, iz, i_Seed), tx),
                Lerp(Lattice(ix, iz + 1, i_Seed), Lattice(ix + 1, iz + 1, i_Seed), tx), tz);
}
float Fractal(float x, float z, int i_Seed, int i_Octaves) {
    float sum = 0, weight = 0.5f;
    for (int i = 0; i < i_Octaves; ++i, weight *= 0.5f, x = x * 2.03f + 17, z = z * 2.03f - 9) sum += SmoothNoise(x, z, i_Seed + i) * weight;
    return sum;
}
} // namespace

float LandShape::Compute(float i_X, float i_Z) const {
    // The coast wanders: the place is shifted before it is looked up.
    float wx = i_X + Fractal(i_X / 900, i_Z / 900, seed + 40, 4) * 420, wz = i_Z + Fractal(i_X / 900, i_Z / 900, seed + 60, 4) * 420;
    float land = 0;
    for (const Hill& hill : hills) {
        float c = std::cos(hill.turn * c_DegToRad), s = std::sin(hill.turn * c_DegToRad);
        float dx = wx - hill.center.x, dz = wz - hill.center.y;
        float d = std::sqrt(std::pow((dx * c - dz * s) / hill.stretch, 2.f) + std::pow(dx * s + dz * c, 2.f)) / hill.radius;
        if (d >= 1) continue;
        float rise = (1 - d * d) * (1 - d * d);
        land += hill.height * rise;
    }
    float detail = Fractal(i_X / 700, i_Z / 700, seed, 6);
    float ridge = 1 - std::fabs(Fractal(i_X / 1300, i_Z / 1300, seed + 20, 5)) * 2;
    float height = land + seaFloor;
    float inland = Clamp01(height / 60);
    height += roughness * (detail * (14 + 70 * inland) + ridge * ridge * 46 * inland);
    if (height > 0 && height < 26) height = height * height / 26 * 0.62f + height * 0.38f; // beaches are flat
    return std::max(height, seaFloor);
}

void LandShape::OnLoaded() {
    cells = std::clamp(cells, 8, 2048);
    int count = cells + 1;
    m_Heights.resize(size_t(count) * size_t(count));
    for (int z = 0; z < count; ++z)
        for (int x = 0; x < count; ++x)
            m_Heights[size_t(z) * size_t(count) + size_t(x)] = Compute(float(x) * cell() - size / 2, float(z) * cell() - size / 2);
    auto [lo, hi] = std::minmax_element(m_Heights.begin(), m_Heights.end());
    m_Lowest = *lo, m_Highest = *hi;
}

float LandShape::Height(float i_X, float i_Z) const {
    float x = (i_X + size / 2) / cell(), z = (i_Z + size / 2) / cell();
    if (m_Heights.empty() || x < 0 || z < 0 || x >= float(cells) || z >= float(cells)) return seaFloor;
    int ix = int(x), iz = int(z);
    float tx = x - float(ix), tz = z - float(iz);
    const float* row = &m_Heights[size_t(iz) * size_t(cells + 1) + size_t(ix)];
    return Lerp(Lerp(row[0], row[1], tx), Lerp(row[cells + 1], row[cells + 2], tx), tz);
}
Vector3 LandShape::Normal(float i_X, float i_Z) const {
    float e = cell();
    return Vector3(Height(i_X - e, i_Z) - Height(i_X + e, i_Z), 2 * e, Height(i_X, i_Z - e) - Height(i_X, i_Z + e)).normalized();
}

// --- drawing the land in tiles, far ones coarser, with skirts that hide the seams ---

static Land* s_Land = nullptr;
Land* Land::Current() { return s_Land; }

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
void Land::Visit(Fields& v) {
    v("shape", shape);
    v("surface", surface);
}
Bounds Land::bounds() const { return m_Bounds; }

void Land::Build() {
    m_Tiles.clear();
    if (!shape || !gl::IsReady()) return;
    constexpr int c_Side = 32;
    const LandShape& land = *shape;
    m_Bounds = {{0, (land.lowest() + land.highest()) / 2, 0}, {land.size / 2, (land.highest() - land.lowest()) / 2 + 30, land.size / 2}};
    auto fill = [&](Mesh& mesh, int cx, int cz, int step) {
        int side = c_Side / step;
        auto add = [&](int x, int z, float drop) {
            float wx = float(cx + x * step) * land.cell() - land.size / 2, wz = float(cz + z * step) * land.cell() - land.size / 2;
            float height = land.heights()[size_t(cz + z * step) * size_t(land.cells + 1) + size_t(cx + x * step)];
            mesh.vertices.push_back({{wx, height - drop, wz}, land.Normal(wx, wz), {}, {}});
        };
        for (int z = -1; z <= side + 1; ++z) // one ring more, hanging down
            for (int x = -1; x <= side + 1; ++x) {
                bool bSkirt = x < 0 || z < 0 || x > side || z > side;
                add(std::clamp(x, 0, side), std::clamp(z, 0, side), bSkirt ? 25.f : 0.f);
            }
        uint32_t row = uint32_t(side + 3);
        for (uint32_t z = 0; z + 1 < row; ++z)
            for (uint32_t x = 0; x + 1 < row; ++x) {
                uint32_t a = z * row + x;
                for (uint32_t i : {a, a + 1, a + row, a + row, a + 1, a + row + 1}) mesh.indices.push_back(i);
            }
        mesh.Finish();
    };
    for (int z = 0; z + c_Side <= land.cells; z += c_Side)
        for (int x = 0; x + c_Side <= land.cells; x += c_Side) {
            auto tile = std::make_unique<Tile>();
            fill(tile->near, x, z, 1);
            if (tile->near.bounds().max().y < -12) continue; // never seen through the water
            fill(tile->far, x, z, 4);
            tile->bounds = tile->near.bounds();
            m_Tiles.push_back(std::move(tile));
        }
}

void Land::Draw(const View& i_View) {
    gl::Program* program = gl::Program::Load("terrain");
    if (!Picture::PrepareProgram(program, i_View)) return;
    static const Material s_Default = [] {
        Material m("terrain");
        m.Set("_Sand", Color(0.86f, 0.78f, 0.62f)), m.Set("_Grass", Color(0.43f, 0.48f, 0.27f)), m.Set("_Dry", Color(0.66f, 0.59f, 0.39f));
        m.Set("_Rock", Color(0.72f, 0.66f, 0.56f)), m.Set("_Forest", Color(0.23f, 0.31f, 0.18f));
        return m;
    }();
    (surface ? *surface : s_Default).Apply(*program);
    gl::SetCull(true);
    for (auto& tile : m_Tiles) {
        if (!i_View.Sees(tile->bounds)) continue;
        float distance = (tile->bounds.center - i_View.eye).magnitude() - tile->bounds.extents.x;
        (distance < 1800 ? tile->near : tile->far).Draw();
        ++Picture::drawCalls;
    }
}

// --- the sea: rings around the eye, finer near it ---

void Sea::Visit(Fields& v) {
    v("deep", deep);
    v("shallow", shallow);
}

void Sea::Draw(const View& i_View) {
    if (!m_Mesh) {
        m_Mesh = std::make_unique<Mesh>();
        constexpr int c_Spokes = 96, c_Rings = 72;
        for (int ring = 0; ring <= c_Rings; ++ring) {
            float radius = ring == 0 ? 0 : 2.5f * std::pow(1.148f, float(ring)) * (ring == c_Rings ? 1.5f : 1.f);
            for (int spoke = 0; spoke < c_Spokes; ++spoke) {
                float angle = 2 * c_Pi * float(spoke) / c_Spokes;
                m_Mesh->vertices.push_back({{std::cos(angle) * radius, 0, std::sin(angle) * radius}, Vector3::Up(), {}, {}});
            }
        }
        for (uint32_t ring = 0; ring < c_Rings; ++ring)
            for (uint32_t spoke = 0; spoke < c_Spokes; ++spoke) {
                uint32_t a = ring * c_Spokes + spoke, b = ring * c_Spokes + (spoke + 1) % c_Spokes;
                for (uint32_t i : {a, b, a + c_Spokes, b, b + c_Spokes, a + c_Spokes}) m_Mesh->indices.push_back(i);
            }
        m_Mesh->Finish();
    }
    Land* land = Land::Current();
    const LandShape* shape = land ? land->shape.get() : nullptr;
    if (shape && !m_Heights) { // only the depth near the shore matters: -20..+5 over the byte
        std::vector<uint8_t> pixels;
        for (int z = 0; z < shape->cells; ++z)
            for (int x = 0; x < shape->cells; ++x) {
                float h = shape->heights()[size_t(z) * size_t(shape->cells + 1) + size_t(x)];
                uint8_t b = uint8_t(Clamp01((h + 50) / 52) * 255);
                pixels.insert(pixels.end(), {b, b, b, 255});
            }
        m_Heights = std::make_unique<Texture>(shape->cells, shape->cells, std::move(pixels));
        m_Heights->bColor = false;
    }
    gl::Program* program = gl::Program::Load("sea");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Material colors("sea");
    colors.Set("_Deep", deep), colors.Set("_Shallow", shallow);
    colors.Apply(*program);
    program->Set("u_Center", Vector2(std::floor(i_View.eye.x / 5) * 5, std::floor(i_View.eye.z / 5) * 5));
    program->SetTexture("u_Heights", 4, m_Heights ? m_Heights->gpuId() : Texture::White().gpuId());
    float size = shape ? shape->size : 1;
    program->Set("u_HeightsPlace", Vector4(-size / 2, -size / 2, size, size));
    program->Set("u_HeightsRange", Vector2(-50, shape ? 52.f : 0.f));
    gl::SetCull(false);
    m_Mesh->Draw();
    ++Picture::drawCalls;
}

} // namespace engine

template struct engine::Class<engine::LandShape>;
template struct engine::Class<engine::Land>;
template struct engine::Class<engine::Sea>;
