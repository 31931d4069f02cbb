#include "engine/render/land_shape.h"

#include "engine/math/noise.h"
#include "engine/objects/fields.h"
#include "engine/time/jobs.h"

#include <algorithm>

namespace engine {

void Hill::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("height", height);
    v("stretch", stretch);
    v("turn", turn);
}
void Runway::Visit(Fields& v) {
    v("center", center);
    v("length", length);
    v("width", width);
    v("turn", turn);
    v("height", height);
}
void Town::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("turn", turn);
    v("density", density);
    v("walls", bWalls);
}
void LandShape::Visit(Fields& v) {
    v("size", size);
    v("cells", cells);
    v("seed", seed);
    v("seaFloor", seaFloor);
    v("roughness", roughness);
    v("hills", hills);
    v("cliffs", cliffs);
    v("runways", runways);
    v("towns", towns);
    v("colors", colors);
}

void Heading::Set(float i_Degrees) {
    cos = std::cos(i_Degrees * c_DegToRad);
    sin = std::sin(i_Degrees * c_DegToRad);
}
float Hill::Distance(float i_X, float i_Z) const {
    Vector2 way = heading.Turn({i_X - center.x, i_Z - center.y});
    return Vector2(way.x / stretch, way.y).magnitude() / radius;
}
Vector2 Runway::Local(float i_X, float i_Z) const {
    return heading.Turn({i_X - center.x, i_Z - center.y});
}

static float SmoothStep(float a, float b, float x) {
    float t = Clamp01((x - a) / (b - a));
    return t * t * (3 - 2 * t);
}

float LandShape::Compute(float i_X, float i_Z) const {
    // Open sea is most of it, and costs nothing.
    if (std::none_of(hills.begin(), hills.end(),
                     [&](const Hill& h) { return h.height > 0 && (h.Distance(i_X, i_Z) - 1) * h.radius < 600; }))
        return seaFloor;
    // The coast wanders: the place is shifted before it is looked up.
    float wx =
        i_X + Fractal(i_X / 1000, i_Z / 1000, seed + 40, 3) * 380 + Fractal(i_X / 190, i_Z / 190, seed + 80, 3) * 75;
    float wz =
        i_Z + Fractal(i_X / 1000, i_Z / 1000, seed + 60, 3) * 380 + Fractal(i_X / 190, i_Z / 190, seed + 90, 3) * 75;
    float height = seaFloor;
    for (const Hill& hill : hills)
        if (float d = hill.Distance(wx, wz); d < 1) height += hill.height * (1 - d * d) * (1 - d * d);
    float inland = Clamp01(height / 50);
    if (height > -20) {
        float detail = Fractal(i_X / 620, i_Z / 620, seed, 6);
        float ridge = 1 - std::fabs(Fractal(i_X / 1200, i_Z / 1200, seed + 20, 5)) * 2.4f;
        height += roughness * (detail * (10 + 60 * inland) + ridge * std::fabs(ridge) * 42 * inland) *
                  SmoothStep(-20, 0, height);
    }
    float lift = 0;
    for (const Hill& cliff : cliffs)
        if (float d = cliff.Distance(i_X, i_Z); d < 1) lift += cliff.height * (1 - d * d);
    if (lift > 0)
        height += lift * SmoothStep(-1, 7, height);
    else if (height > 0 && height < 26)
        height = height * height / 26 * 0.62f + height * 0.38f; // beaches are flat
    if (height > 14) {                                          // terraces, as farmers built them
        float step = 7, level = std::floor(height / step), part = height / step - level;
        height = Lerp(height, (level + SmoothStep(0.62f, 1, part)) * step, 0.5f * Clamp01((height - 14) / 10));
    }
    for (const Runway& runway : runways) {
        Vector2 p = runway.Local(i_X, i_Z);
        float outside = std::max(std::fabs(p.x) - runway.width * 2.2f, std::fabs(p.y) - runway.length / 2 - 60);
        height = Lerp(runway.height, height, SmoothStep(0, 190, outside));
    }
    return std::max(height, seaFloor);
}

void LandShape::OnLoaded() {
    if (colors) {
        colors->bMipmaps = true;
        colors->bColor = false; // the shader's own conversion costs less
        colors->bCompressed = true;
        colors->PrepareAhead();
    }
    cells = std::clamp(cells, 8, 2048);
    for (auto* list : {&hills, &cliffs})
        for (Hill& hill : *list) hill.heading.Set(hill.turn);
    for (Runway& runway : runways) runway.heading.Set(runway.turn);
    int count = cells + 1;
    m_Heights.resize(size_t(count) * size_t(count));
    Jobs::InParallel(count, [&](int z) {
        for (int x = 0; x < count; ++x) {
            m_Heights[size_t(z) * size_t(count) + size_t(x)] =
                Compute(float(x) * cell() - size / 2, float(z) * cell() - size / 2);
        }
    });
    auto [lo, hi] = std::minmax_element(m_Heights.begin(), m_Heights.end());
    m_Lowest = *lo;
    m_Highest = *hi;
}

float LandShape::Height(float i_X, float i_Z) const {
    float x = (i_X + size / 2) / cell(), z = (i_Z + size / 2) / cell();
    if (m_Heights.empty() || !(x >= 0 && z >= 0 && x < float(cells) && z < float(cells))) return seaFloor;
    int ix = int(x), iz = int(z);
    float tx = x - float(ix), tz = z - float(iz);
    const float* row = &m_Heights[size_t(iz) * size_t(cells + 1) + size_t(ix)];
    return Lerp(Lerp(row[0], row[1], tx), Lerp(row[cells + 1], row[cells + 2], tx), tz);
}
Vector3 LandShape::Normal(float i_X, float i_Z) const {
    float e = cell();
    return Vector3(Height(i_X - e, i_Z) - Height(i_X + e, i_Z), 2 * e, Height(i_X, i_Z - e) - Height(i_X, i_Z + e))
        .normalized();
}

// Lots along streets, denser in the middle, with a domed church on the highest of the inner places.
std::vector<House> BuildTown(const LandShape& i_Land, const Town& i_Town) {
    std::vector<House> houses;
    constexpr float c_Lot = 13;
    int side = int(i_Town.radius / c_Lot) + 1, seed = int(i_Town.center.x) * 31 + int(i_Town.center.y);
    float c = std::cos(i_Town.turn * c_DegToRad), s = std::sin(i_Town.turn * c_DegToRad);
    auto ground = [&](float x, float z) { return i_Land.Height(x, z); };
    Vector3 church(0, -1, 0);
    for (int z = -side; z <= side; ++z)
        for (int x = -side; x <= side; ++x) {
            auto draw = [&](int k) { return HashNoise(x, z, seed + k) * 0.5f + 0.5f; };
            bool bStreet = (x + 400) % 4 == 0 || (z + 400) % 6 == 0;
            if (bStreet) continue;
            float lx = (float(x) + SmoothNoise(float(z) * 0.08f, 3, seed) * 2) * c_Lot,
                  lz = (float(z) + SmoothNoise(float(x) * 0.08f, 7, seed) * 2) * c_Lot;
            float out = Vector2(lx, lz).magnitude() /
                        (i_Town.radius * (0.85f + 0.3f * SmoothNoise(float(x) * 0.2f, float(z) * 0.2f, seed + 9)));
            if (out > 1 || draw(1) > i_Town.density * (1.15f - out * out * 0.75f)) continue;
            float wx = i_Town.center.x + lx * c + lz * s, wz = i_Town.center.y - lx * s + lz * c;
            float height = ground(wx, wz);
            if (height < 2.5f || i_Land.Normal(wx, wz).y < 0.93f) continue;
            float lowest =
                std::min({height, ground(wx + 6, wz), ground(wx - 6, wz), ground(wx, wz + 6), ground(wx, wz - 6)});
            House house;
            float floors = out < 0.55f ? 2 + std::floor(draw(2) * 2.4f) : 1 + std::floor(draw(2) * 1.9f);
            house.place = {wx, lowest - 0.5f, wz};
            house.size = {c_Lot * (0.72f + 0.30f * draw(3)), floors * 3.3f + 0.5f + height - lowest,
                          c_Lot * (0.72f + 0.30f * draw(4))};
            house.turn = i_Town.turn;
            float warm = draw(5), light = 0.86f + 0.14f * draw(6);
            house.color = Color(0.90f, 0.80f + 0.04f * warm, 0.62f + 0.10f * warm) * light;
            houses.push_back(house);
            if (out < 0.35f && height > church.y) church = {wx, height, wz};
        }
    if (church.y < 0) return houses;
    std::erase_if(houses,
                  [&](const House& h) { return Vector2(h.place.x - church.x, h.place.z - church.z).magnitude() < 27; });
    auto add = [&](float x, float z, Vector3 size, House::Kind kind, Color color) {
        houses.push_back(
            {{church.x + x * c + z * s, church.y - 1, church.z - x * s + z * c}, size, i_Town.turn, color, kind});
    };
    Color stone(0.93f, 0.84f, 0.66f);
    add(0, 0, {17, 13, 30}, House::Plain, stone);
    add(0, -3, {15, 22, 15}, House::Dome, Color(0.70f, 0.44f, 0.33f));
    for (float x : {-7.f, 7.f}) add(x, 15, {5, 23, 5}, House::Tower, stone);
    return houses;
}

} // namespace engine

template struct engine::Class<engine::LandShape>;
