// The ground of a land from above: parcels between walls or hedges, woods, roads, towns, the rocks of the coast, snow, and the
// floor of the water as far as it shows through.
#include "engine/math/noise.h"
#include "engine/render/ground_look.h"
#include "engine/render/land_roads.h"
#include "engine/render/land_shape.h"
#include "engine/render/tree_places.h"
#include "engine/time/jobs.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

float Draw(int x, int z, int i_Seed) {
    return HashPart(x, z, i_Seed);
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

float Crowns(float i_X, float i_Z, float i_Thick) { // 0 beside, 1 in the middle of a crown
    if (i_Thick <= 0) return 0;
    int cx = int(std::floor(i_X / c_TreeGrid)), cz = int(std::floor(i_Z / c_TreeGrid));
    float best = 0;
    for (int dz = -1; dz <= 1; ++dz)
        for (int dx = -1; dx <= 1; ++dx) {
            int x = cx + dx, z = cz + dz;
            if (TreeChance(x, z) > i_Thick) continue;
            best = std::max(best, 1 - (TreePlace(x, z) - Vector2(i_X, i_Z)).magnitude() / TreeRadius(x, z));
        }
    return Clamp01(best * 2.2f);
}

class RoadMask { // how much of each pixel is road
public:
    RoadMask(const LandShape& i_Land, int i_Size)
        : m_Size(i_Size), m_Land(i_Land), m_Mask(size_t(i_Size) * size_t(i_Size)) {
        for (const Road& road : RoadsOf(i_Land)) {
            const int steps = int((road.to - road.from).magnitude());
            for (int i = 0; i <= steps; ++i) Dot(road.At(float(i) / float(std::max(1, steps))), 3.5f);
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
        Survey();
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
            if (!clearing.bLevel) continue;
            const float inside = clearing.radius - (Vector2(x, z) - clearing.center).magnitude();
            if (inside > -20) Over(m_Look.turf * (1 + grain * 0.25f), SmoothStep(-15, 15, inside + blot * 40) * 0.8f);
        }
        for (const Town& town : m_Land.towns) {
            const float d = (Vector2(x, z) - town.center).magnitude() / town.radius;
            if (d >= 1.4f || town.style == TownStyle::Masts) continue;
            const float trodden =
                (0.9f - 0.55f * SmoothStep(-0.1f, 0.1f, Fractal(x / 22, z / 22, 109, 2)) * m_Look.gardens) *
                (1 - m_Land.Wood(x, z));
            Over(m_Look.dust * (1 + grain * 0.15f), SmoothStep(1.1f, 0.7f, d + blot * 1.3f) * trodden);
            if (d < 1.1f)
                Over(Lerp(m_Look.road, m_Look.tar, 0.35f) * (1 + grain * 0.1f),
                     StreetAt(town, {x, z}) * SmoothStep(1.05f, 0.9f, d + blot * 0.2f) *
                         SmoothStep(0.92f, 0.95f, steep) * 0.9f);
        }
        if (i_Road > 0) // none climbs a cliff, and leaves hide those in a wood
            Over(m_Look.road, i_Road * 0.9f * SmoothStep(0.80f, 0.92f, steep) * (1 - m_Land.Wood(x, z)));
        for (const Runway& runway : m_Land.runways) Mow(runway); // all of them first: runways cross
        for (const GroundWay& way : m_Look.ways) Way(way);
        for (const Runway& runway : m_Land.runways) Pave(runway);
        const float shore = SmoothStep(m_Look.shore, m_Look.shore * 0.35f, height + grain * 1.2f);
        if (shore > 0)
            Over(Lerp(m_Look.rock, m_Look.sand, SmoothStep(0.975f, 0.99f, steep)) * (1 + grain * 0.12f), shore);
        return color;
    }

    // How likely a tree stands here, on level ground that is nothing else.
    float Grove() {
        steep = m_Land.Normal(x, z).y;
        if (steep < std::max(m_Look.steep, 0.87f) || height < m_Look.shore || height > m_Look.snowFrom + 200) return 0;
        Survey();
        return m_Grove;
    }

    bool IsHedge() const { return m_Wild < 0.5f && m_Parcel.border < 4.5f; } // after Grove

private:
    void Over(const Color& i_Color, float i_Much) { color = Lerp(color, i_Color, i_Much); }

    Color UnderWater() const { // weed grows in dark meadows on the sand
        if (m_Look.cracks >
            0) // the foot of the ice; from afar, where the land is drawn coarsely, leads have to look like water
            return Lerp(m_Look.weed, m_Look.seabed, std::max(SmoothStep(-11, -2, height), UnderPrecipice()));
        const float meadows = blot + Fractal(x / 420, z / 420, 19, 2) * 0.5f, heads = Fractal(x / 34, z / 34, 129, 3);
        // A meadow thins out towards its edge into single plants and the heads of corals.
        const float weed = SmoothStep(-0.10f, 0.34f, meadows + heads * 0.42f) * SmoothStep(-1.5f, -5, height);
        const float banks = Fractal(x / 900, z / 900, 139, 3); // sand that lies higher, and shines through
        return Lerp(m_Look.seabed * (1 + banks * 0.45f), m_Look.weed, weed * 0.75f) * (1 + grain * 0.12f);
    }
    float UnderPrecipice() const { // there a glacier's front reaches out when it is drawn coarsely
        float highest = 0;
        for (Vector2 off : {Vector2(70, 0), Vector2(-70, 0), Vector2(0, 70), Vector2(0, -70)})
            highest = std::max(highest, m_Land.Height(x + off.x, z + off.y));
        return SmoothStep(10, 20, highest);
    }
    void Survey() { // whose land it is, and how many trees stand on it
        m_Wild = 1;
        if (m_Look.wild < 1) {
            m_Wild = SmoothStep(0.02f, 0.16f,
                                blot * 0.5f + Fractal(x / 700, z / 700, 29, 3) + (height - 90) * 0.0016f + m_Look.wild);
            m_Wild = std::max(m_Wild, SmoothStep(0.965f, 0.94f, steep));
        }
        m_Grove = 0.05f;
        if (m_Wild < 1) {
            m_Parcel = FindParcel(x, z, m_Look.fieldSize);
            if (Draw(m_Parcel.x, m_Parcel.z, 43) > 0.86f) m_Grove = 0.75f;
        }
        m_Grove = Lerp(m_Grove, Clamp01(0.1f + blot * 2.4f), m_Wild);
        if (m_Wild < 1 && m_Parcel.border < 5 && m_Look.border != FieldBorder::None) m_Grove = std::max(m_Grove, 0.22f);
        m_Grove *= SmoothStep(5, 12, height) * m_Look.trees;
    }
    void Fields() {
        if (m_Wild < 1) {
            const size_t crop = size_t(Draw(m_Parcel.x, m_Parcel.z, 41) * (float(m_Look.fields.size()) - 0.01f));
            color = m_Look.fields[crop] * (0.88f + 0.2f * Draw(m_Parcel.x, m_Parcel.z, 42));
            float furrow = std::sin((x * std::cos(float(m_Parcel.x)) + z * std::sin(float(m_Parcel.x))) * 0.9f);
            color = color * (1 + furrow * 0.035f + grain * 0.12f);
        }
        const Color scrub =
            Lerp(m_Look.scrub, m_Look.bare,
                 SmoothStep(0.02f, 0.26f, Fractal(x / 26, z / 26, 49, 4) + grain * 0.2f) * m_Look.bareness);
        Over(scrub * (1 + grain * 0.25f), m_Wild);
        if (m_Look.ripples > 0) { // as wind draws them across sand, always the same way and never straight
            const Vector2 along = m_Land.dunes.heading.Turn({x, z});
            const float wave = along.y / 15 + Fractal(x / 130, z / 130, 119, 3) * 5;
            color = color * (1 + m_Look.ripples * std::sin(wave * 2 * c_Pi) * (0.5f + blot * 2) *
                                     SmoothStep(0.8f, 0.97f, steep));
        }
        if (m_Wild < 1) Over(m_Look.borderColor, Border(m_Parcel.border) * (1 - m_Wild));
        if (m_Grove <= 0) return;
        color = color * (1 - 0.45f * Crowns(x + 3.2f, z + 2.4f, m_Grove)); // its shadow
        Over(m_Look.tree * (1 + grain * 0.7f), Crowns(x, z, m_Grove));
    }
    float Border(float i_Distance) const {
        if (m_Look.border == FieldBorder::Wall) return SmoothStep(2.6f, 1.0f, i_Distance) * 0.85f;
        if (m_Look.border == FieldBorder::Hedge) return SmoothStep(7.5f, 3.5f, i_Distance + grain * 4) * 0.95f;
        return 0;
    }
    void Rock() {
        const float rock = SmoothStep(m_Look.steep, m_Look.steep - 0.07f, steep + grain * 0.03f);
        if (rock <= 0) return;
        // Those of a cliff lie too close together for a picture from above: the shader draws them.
        const float seen = SmoothStep(0.6f, 0.85f, steep);
        const float layer = Fractal((x + z) / 30, height / m_Look.layers, 59, 3) * seen;
        const float other = SmoothStep(-0.12f, 0.12f, Fractal((x - z) / 900, height / 26, 69, 3)) * seen;
        Over(Lerp(m_Look.rock, m_Look.strata, other) * (0.95f + 0.5f * layer), rock);
    }
    void Woods() { // crown beside crown, and a shadow at their foot
        const float woods = m_Land.Wood(x, z);
        const float shade = m_Land.Wood(x + 8, z + 6);
        if (woods <= 0 && shade <= 0) return;
        const float edge = SmoothStep(0.3f, 0.6f, woods + grain * 0.35f);
        color = color * (1 - 0.5f * SmoothStep(0.1f, 0.9f, shade) * (1 - edge));
        const float crowns = Fractal(x / 13, z / 13, 79, 3);
        const float dense = m_Land.woods.kind == TreeKind::Palm // there is much air between them
                                ? 0.3f + 0.5f * crowns + 0.7f * Crowns(x, z, 0.9f)
                                : 1;
        const float tops = Crowns(x, z, c_InWood); // those that stand there when one comes near, and shade between them
        Over(m_Look.tree * (0.68f + 0.5f * tops + crowns * 0.7f + blot * 0.35f), edge * Clamp01(dense));
    }
    void Snow() {
        const float lies = SmoothStep(m_Look.snowFrom, m_Look.snowFrom + 140, height + blot * 260 + grain * 50) *
                           SmoothStep(0.60f, 0.78f, steep + grain * 0.08f);
        if (lies <= 0) return;
        const float drifts = Fractal((x + z * 0.4f) / 16, (z - x * 0.4f) / 90, 89, 3); // as the wind laid them
        Over(m_Look.snow * (1 + grain * 0.05f + blot * 0.10f + drifts * 0.14f), lies * (1 - 0.55f * m_Land.Wood(x, z)));
        if (m_Look.cracks > 0) Cracks();
    }
    void Cracks() { // and ridges beside them, where floes pressed against each other
        const float flat = SmoothStep(0.97f, 0.99f, steep) * SmoothStep(170, 100, height); // slopes are but snow
        if (flat <= 0) return;
        const Parcel floe = FindParcel(x + blot * 60, z + grain * 9, Vector2(m_Look.cracks, m_Look.cracks * 0.7f));
        const float open = Draw(floe.x, floe.z, 91);
        Over(m_Look.snow * (0.86f + 0.16f * Draw(floe.x, floe.z, 92)), 0.5f * flat);
        Over(m_Look.crack, SmoothStep(1.5f + 5 * open * open, 0, floe.border) * 0.85f * flat);
        Over(m_Look.snow * 1.05f, SmoothStep(2, 0, std::fabs(floe.border - 9)) * 0.6f * flat);
        const float pool = Fractal(x / 70, z / 70, 99, 3); // water that melted, and froze again
        Over(m_Look.crack * 1.15f, SmoothStep(0.30f, 0.36f, pool) * 0.8f * flat);
    }
    void Way(const GroundWay& i_Way) {
        const float much = SmoothStep(i_Way.width / 2 + 1.5f, i_Way.width / 2 - 1.5f, i_Way.Distance({x, z}));
        if (much > 0) Over(i_Way.color * (1 + grain * 0.2f), much);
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
    float m_Wild = 1, m_Grove = 0;
    Parcel m_Parcel{};
    Color color;
};

} // namespace

Growth GrowthAt(const LandShape& i_Land, Vector2 i_Place) {
    Spot spot(i_Land, i_Place.x, i_Place.y);
    const float grove = spot.Grove();
    return {grove, spot.IsHedge()};
}

std::vector<uint8_t> PaintGround(const LandShape& i_Land, int i_Size) {
    std::vector<uint8_t> pixels(size_t(i_Size) * size_t(i_Size) * 4);
    const RoadMask roads(i_Land, i_Size);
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
