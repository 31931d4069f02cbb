// The ground of a land from above: parcels between walls or hedges, woods, roads, towns, the rocks of the coast, snow, and the
// floor of the water as far as it shows through.
#include "engine/math/noise.h"
#include "engine/render/ground_look.h"
#include "engine/render/land_shape.h"
#include "engine/time/jobs.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

float Draw(int x, int z, int i_Seed) {
    return HashNoise(x, z, i_Seed) * 0.5f + 0.5f;
}

struct Parcel {
    int x, z;
    float border; // metres to the next one
};
Parcel FindParcel(float i_X, float i_Z, Vector2 i_Size) { // long fields that follow the lie of the land
    float x = (i_X + Fractal(i_X / 400, i_Z / 400, 5, 3) * 130) / i_Size.x,
          z = (i_Z + Fractal(i_X / 400, i_Z / 400, 15, 3) * 130) / i_Size.y;
    int cx = int(std::floor(x)), cz = int(std::floor(z));
    float first = 9999, second = 9999;
    Parcel best{};
    for (int dz = -1; dz <= 1; ++dz)
        for (int dx = -1; dx <= 1; ++dx) {
            float px = float(cx + dx) + 0.2f + 0.6f * Draw(cx + dx, cz + dz, 71),
                  pz = float(cz + dz) + 0.2f + 0.6f * Draw(cx + dx, cz + dz, 72);
            float d = std::max(std::fabs(px - x) * i_Size.x, std::fabs(pz - z) * i_Size.y) + std::fabs(px - x) * 20;
            if (d < first) {
                second = first;
                first = d;
                best = {cx + dx, cz + dz, 0};
            } else
                second = std::min(second, d);
        }
    best.border = (second - first) / 2;
    return best;
}

float Trees(float i_X, float i_Z, float i_Thick) { // 0 beside, 1 in the middle of a crown
    constexpr float c_Grid = 9;
    if (i_Thick <= 0) return 0;
    int cx = int(std::floor(i_X / c_Grid)), cz = int(std::floor(i_Z / c_Grid));
    float best = 0;
    for (int dz = -1; dz <= 1; ++dz)
        for (int dx = -1; dx <= 1; ++dx) {
            int x = cx + dx, z = cz + dz;
            if (Draw(x, z, 31) > i_Thick) continue;
            float d = Vector2((float(x) + Draw(x, z, 32)) * c_Grid - i_X, (float(z) + Draw(x, z, 33)) * c_Grid - i_Z)
                          .magnitude();
            best = std::max(best, 1 - d / (2.6f + 2.6f * Draw(x, z, 34)));
        }
    return Clamp01(best * 2.2f);
}

// How much of each pixel is road. Every town has one to the nearest of those before it in the list; roads wander a little.
class Roads {
public:
    Roads(const LandShape& i_Land, int i_Size)
        : m_Size(i_Size), m_Land(i_Land), m_Mask(size_t(i_Size) * size_t(i_Size)) {
        for (size_t i = 1; i < i_Land.towns.size(); ++i) {
            size_t next = 0;
            for (size_t k = 0; k < i; ++k)
                if ((i_Land.towns[k].center - i_Land.towns[i].center).magnitude() <
                    (i_Land.towns[next].center - i_Land.towns[i].center).magnitude())
                    next = k;
            Add(i_Land.towns[i].center, i_Land.towns[next].center, 7);
        }
        for (const Runway& runway : i_Land.runways)
            if (!i_Land.towns.empty()) {
                auto near = [&](const Town& a, const Town& b) {
                    return (a.center - runway.center).magnitude() < (b.center - runway.center).magnitude();
                };
                Add(runway.center, std::min_element(i_Land.towns.begin(), i_Land.towns.end(), near)->center, 7);
            }
    }
    float At(int i_Column, int i_Row) const {
        return float(m_Mask[size_t(i_Row) * size_t(m_Size) + size_t(i_Column)]) / 255;
    }

private:
    void Dot(Vector2 p, float radius) {
        const float scale = float(m_Size) / m_Land.size, half = m_Land.size / 2;
        int r = int(radius * scale + 1.5f), cx = int((p.x + half) * scale), cz = int((p.y + half) * scale);
        for (int z = std::max(0, cz - r); z <= std::min(m_Size - 1, cz + r); ++z)
            for (int x = std::max(0, cx - r); x <= std::min(m_Size - 1, cx + r); ++x) {
                float d =
                    Vector2((float(x) + 0.5f) / scale - half - p.x, (float(z) + 0.5f) / scale - half - p.y).magnitude();
                uint8_t& m = m_Mask[size_t(z) * size_t(m_Size) + size_t(x)];
                m = std::max(m, uint8_t(255 * Clamp01((radius - d) * scale + 0.5f)));
            }
    }
    void Add(Vector2 a, Vector2 b, float width) {
        Vector2 way = b - a, side(-way.y, way.x);
        int steps = int(way.magnitude());
        for (int i = 0; i <= steps; ++i) {
            float t = float(i) / float(std::max(1, steps)), ends = std::min(1.f, std::min(t, 1 - t) * 5);
            Dot(a + way * t + side * (ends * 0.16f * Fractal(t * 3 + a.x, t * 2 + b.y, 3, 3)), width / 2);
        }
    }
    int m_Size;
    const LandShape& m_Land;
    std::vector<uint8_t> m_Mask;
};

// One place of the ground, and what is painted there, each thing over those before it.
class Spot {
public:
    Spot(const LandShape& i_Land, float i_X, float i_Z)
        : m_Land(i_Land),
          m_Look(i_Land.ground),
          x(i_X),
          z(i_Z),
          height(i_Land.Height(i_X, i_Z)),
          grain(Fractal(x / 9, z / 9, 3, 3)),
          blot(Fractal(x / 120, z / 120, 9, 4)) {}

    Color Paint(float i_Road) {
        if (height < -32) return {0.3f, 0.35f, 0.3f}; // never seen
        if (height < -0.4f) return UnderWater();
        const Vector3 normal = m_Land.Normal(x, z);
        steep = normal.y;
        Fields();
        if (height < m_Look.lowTo + 12) // what a river left
            Over(m_Look.low * (1 + grain * 0.3f + blot * 0.2f),
                 SmoothStep(m_Look.lowTo + 8, m_Look.lowTo - 4, height + blot * 8) * SmoothStep(0.93f, 0.98f, steep));
        Rock();
        Woods();
        Snow();
        if (m_Look.shading > 0)
            color = color * (1 + m_Look.shading * Clamp((normal.x + normal.z) * -0.7f, -0.45f, 0.2f));
        for (const Clearing& clearing : m_Land.clearings) { // mown, or trodden down
            const float inside = clearing.radius - (Vector2(x, z) - clearing.center).magnitude();
            if (inside > -20) Over(m_Look.turf * (1 + grain * 0.25f), SmoothStep(-15, 15, inside + blot * 40) * 0.8f);
        }
        for (const Town& town : m_Land.towns) {
            float d = (Vector2(x, z) - town.center).magnitude() / town.radius;
            if (d < 1.3f && town.style != TownStyle::Masts)
                Over(m_Look.dust * (1 + grain * 0.15f), SmoothStep(1.15f, 0.75f, d + blot * 0.5f) * 0.85f);
        }
        Over(m_Look.road, i_Road * 0.9f);
        for (const GroundWay& way : m_Look.ways) Way(way);
        for (const Runway& runway : m_Land.runways) Mow(runway); // all of them first: runways cross
        for (const Runway& runway : m_Land.runways) Pave(runway);
        const float shore = SmoothStep(m_Look.shore, m_Look.shore * 0.35f, height + grain * 1.2f);
        if (shore > 0)
            Over(Lerp(m_Look.rock, m_Look.sand, SmoothStep(0.975f, 0.99f, steep)) * (1 + grain * 0.12f), shore);
        return color;
    }

private:
    void Over(const Color& i_Color, float i_Much) { color = Lerp(color, i_Color, i_Much); }

    Color UnderWater() const { // weed grows in dark meadows on the sand
        float weed =
            SmoothStep(-0.02f, 0.10f, blot + Fractal(x / 420, z / 420, 19, 2) * 0.5f) * SmoothStep(-1.5f, -5, height);
        return Lerp(m_Look.seabed, m_Look.weed, weed * 0.9f) * (1 + grain * 0.12f);
    }
    void Fields() {
        float wild = 1;
        if (m_Look.wild < 1) {
            wild = SmoothStep(0.02f, 0.16f,
                              blot * 0.5f + Fractal(x / 700, z / 700, 29, 3) + (height - 90) * 0.0016f + m_Look.wild);
            wild = std::max(wild, SmoothStep(0.965f, 0.94f, steep));
        }
        float grove = 0.05f;
        if (wild < 1) {
            const Parcel parcel = FindParcel(x, z, m_Look.fieldSize);
            const size_t crop = size_t(Draw(parcel.x, parcel.z, 41) * (float(m_Look.fields.size()) - 0.01f));
            color = m_Look.fields[crop] * (0.88f + 0.2f * Draw(parcel.x, parcel.z, 42));
            float furrow = std::sin((x * std::cos(float(parcel.x)) + z * std::sin(float(parcel.x))) * 0.9f);
            color = color * (1 + furrow * 0.035f + grain * 0.12f);
            if (Draw(parcel.x, parcel.z, 43) > 0.86f) grove = 0.75f;
            Border(parcel.border);
        }
        const Color scrub =
            Lerp(m_Look.scrub, m_Look.bare,
                 SmoothStep(0.02f, 0.26f, Fractal(x / 26, z / 26, 49, 4) + grain * 0.2f) * m_Look.bareness);
        Over(scrub * (1 + grain * 0.25f), wild);
        if (wild < 1) Over(m_Look.borderColor, m_Wall * (1 - wild));
        grove = Lerp(grove, Clamp01(0.1f + blot * 2.4f), wild);
        if (m_bAtBorder) grove = std::max(grove, 0.22f);
        grove *= SmoothStep(5, 12, height) * m_Look.trees;
        if (grove <= 0) return;
        color = color * (1 - 0.45f * Trees(x + 3.2f, z + 2.4f, grove)); // its shadow
        Over(m_Look.tree * (1 + grain * 0.7f), Trees(x, z, grove));
    }
    void Border(float i_Distance) {
        m_bAtBorder = i_Distance < 5 && m_Look.border != FieldBorder::None;
        if (m_Look.border == FieldBorder::Wall) m_Wall = SmoothStep(2.6f, 1.0f, i_Distance) * 0.85f;
        if (m_Look.border == FieldBorder::Hedge) m_Wall = SmoothStep(7.5f, 3.5f, i_Distance + grain * 4) * 0.95f;
    }
    void Rock() {
        const float rock = SmoothStep(m_Look.steep, m_Look.steep - 0.07f, steep + grain * 0.03f);
        if (rock <= 0) return;
        const float layer = Fractal((x + z) / 30, height / m_Look.layers, 59, 3);
        Over(Lerp(m_Look.rock, m_Look.strata, SmoothStep(-0.12f, 0.12f, Fractal((x - z) / 900, height / 26, 69, 3))) *
                 (0.95f + 0.5f * layer),
             rock);
    }
    void Woods() { // crown beside crown, and a shadow at their foot
        const float woods = m_Land.Wood(x, z);
        const float shade = m_Land.Wood(x + 8, z + 6);
        if (woods <= 0 && shade <= 0) return;
        const float edge = SmoothStep(0.3f, 0.6f, woods + grain * 0.35f);
        color = color * (1 - 0.5f * SmoothStep(0.1f, 0.9f, shade) * (1 - edge));
        const float crowns = Fractal(x / 13, z / 13, 79, 3);
        Over(m_Look.tree * (1 + crowns * 0.9f + blot * 0.35f), edge);
    }
    void Snow() {
        const float lies = SmoothStep(m_Look.snowFrom, m_Look.snowFrom + 140, height + blot * 260 + grain * 50) *
                           SmoothStep(0.60f, 0.78f, steep + grain * 0.08f);
        if (lies > 0) Over(m_Look.snow * (1 + grain * 0.05f + blot * 0.06f), lies * (1 - 0.55f * m_Land.Wood(x, z)));
    }
    void Way(const GroundWay& i_Way) {
        for (size_t i = 1; i < i_Way.points.size(); ++i) {
            const Vector2 way = i_Way.points[i] - i_Way.points[i - 1], off = Vector2(x, z) - i_Way.points[i - 1];
            const float along = Clamp01((off.x * way.x + off.y * way.y) / std::max(way.sqrMagnitude(), 1.f));
            const float distance = (off - way * along).magnitude();
            if (distance < i_Way.width)
                Over(i_Way.color * (1 + grain * 0.2f),
                     SmoothStep(i_Way.width / 2 + 1.5f, i_Way.width / 2 - 1.5f, distance));
        }
    }
    void Mow(const Runway& i_Runway) { // and the way beside it
        Vector2 p = i_Runway.Local(x, z);
        float along = std::fabs(p.y) - i_Runway.length / 2, across = std::fabs(p.x) - i_Runway.width / 2;
        if (along > 60 || across > 130) return;
        Over(m_Look.turf * (1 + grain * 0.2f), SmoothStep(60, 0, along) * SmoothStep(130, 90, across));
        float taxi =
            std::min(std::fabs(p.x - i_Runway.width / 2 - 55), std::max(0.f, along + 12) + std::max(0.f, across - 55)) -
            7;
        Over(m_Look.dust, SmoothStep(2, 0, taxi) * SmoothStep(2, -2, along) * 0.8f);
    }
    void Pave(const Runway& i_Runway) {
        Vector2 p = i_Runway.Local(x, z);
        float along = std::fabs(p.y) - i_Runway.length / 2, across = std::fabs(p.x) - i_Runway.width / 2;
        if (along > 2 || across > 2) return;
        float paved = SmoothStep(2, -1, along) * SmoothStep(2, -1, across);
        Over(m_Look.tar * (1 + blot * 0.25f + grain * 0.1f), paved);
        if (std::fabs(p.x) < 1.2f && std::fmod(std::fabs(p.y), 60.f) < 30) Over({0.86f, 0.85f, 0.8f}, paved * 0.8f);
    }

    const LandShape& m_Land;
    const GroundLook& m_Look;
    float x, z, height, grain, blot, steep = 1;
    float m_Wall = 0; // how much of the border between two fields
    bool m_bAtBorder = false;
    Color color;
};

} // namespace

std::vector<uint8_t> PaintGround(const LandShape& i_Land, int i_Size) {
    std::vector<uint8_t> pixels(size_t(i_Size) * size_t(i_Size) * 4);
    const Roads roads(i_Land, i_Size);
    Jobs::InParallel(i_Size, [&](int row) {
        const float z = ((float(row) + 0.5f) / float(i_Size) - 0.5f) * i_Land.size;
        uint8_t* out = &pixels[size_t(row) * size_t(i_Size) * 4];
        for (int column = 0; column < i_Size; ++column) {
            const float x = ((float(column) + 0.5f) / float(i_Size) - 0.5f) * i_Land.size;
            const Color color = Spot(i_Land, x, z).Paint(roads.At(column, row));
            for (float part : {color.r, color.g, color.b, 1.f}) *out++ = uint8_t(std::lround(Clamp01(part) * 255));
        }
    });
    return pixels;
}

} // namespace engine
