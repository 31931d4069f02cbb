/*
 * Turns the description of a land into a grid of heights once, when it is loaded, and answers
 * questions from that grid afterwards. Hills() makes the raw relief, Ground() adds floes, mesas,
 * dunes and courses, and Compute() levels clearings and runways. PlantWoods() then lifts the
 * finished grid by its trees, so Height() and Normal() include them. The order in OnLoaded()
 * matters, as each step reads what those before it have set.
 */
#include "engine/render/land_shape.h"

#include "engine/math/noise.h"
#include "engine/objects/fields.h"
#include "engine/render/gl.h"
#include "engine/time/jobs.h"

#include <algorithm>

namespace engine {

void LandShape::Visit(Fields& v) {
    v("size", size);
    v("cells", cells);
    v("seed", seed);
    v("edge", edge);
    v("fine", fine);
    v("seaFloor", seaFloor);
    v("plain", plain);
    v("roughness", roughness);
    v("crests", crests);
    v("terraces", terraces);
    v("beaches", beaches);
    v("hills", hills);
    v("cliffs", cliffs);
    v("mesas", mesas);
    v("dunes", dunes);
    v("floes", floes);
    v("courses", courses);
    v("woods", woods);
    v("clearings", clearings);
    v("runways", runways);
    v("towns", towns);
    v("colors", colors);
    v("ground", ground);
    v("seenFrom", seenFrom);
    v("seenTowards", seenTowards);
}

float LandShape::Hills(float i_X, float i_Z) const {
    // The coast wanders: the place is shifted before it is looked up.
    float wx =
        i_X + Fractal(i_X / 1000, i_Z / 1000, seed + 40, 3) * 380 + Fractal(i_X / 190, i_Z / 190, seed + 80, 3) * 75;
    float wz =
        i_Z + Fractal(i_X / 1000, i_Z / 1000, seed + 60, 3) * 380 + Fractal(i_X / 190, i_Z / 190, seed + 90, 3) * 75;
    float height = beneath();
    for (const Hill& hill : hills)
        if (float d = hill.Distance(wx, wz); d < 1) height += hill.height * (1 - d * d) * (1 - d * d);
    // 0 at the water and 1 from 50 m up, so that ridges and rough ground grow with the height and
    // coasts stay gentle.
    float inland = Clamp01(height / 50);
    if (crests > 0 && height > 0) {
        const float sharp = 1 - std::fabs(Fractal(wx / 1500, wz / 1500, seed + 120, 6)) * 3.2f;
        // Raises the land where the noise is near zero and lowers it elsewhere: with crests 0.7 a
        // ridge at full strength is 1.385 times as high.
        height *= 1 + crests * (sharp - 0.45f) * inland;
    }
    if (height > -20) {
        float detail = Fractal(i_X / 620, i_Z / 620, seed, 6);
        float ridge = 1 - std::fabs(Fractal(i_X / 1200, i_Z / 1200, seed + 20, 5)) * 2.4f;
        height += roughness * (detail * (10 + 60 * inland) + ridge * std::fabs(ridge) * 42 * inland) *
                  SmoothStep(-20, 0, height);
    }
    float lift = 0;
    for (const Hill& cliff : cliffs)
        if (float d = cliff.Distance(i_X, i_Z); d < 1) lift += cliff.height * (1 - d * d);
    // Cliffs lift only what is about at the water or above it, so one that reaches out to sea
    // leaves the deep floor alone. Where none lifts, low land is flattened into beach: 13 m become
    // about 9.
    if (lift > 0)
        height += lift * SmoothStep(-1, 7, height);
    else if (height > 0 && height < 26)
        height *= 1 - beaches * 0.62f * (1 - height / 26); // flat where waves reached
    if (height > 14 && terraces > 0) {                     // as farmers built them
        float step = 7, level = std::floor(height / step), part = height / step - level;
        // The first 62 percent of a step are level and the rest climbs. A height of 24 lies in the
        // step that begins at 21, and with terraces 0.5 it becomes 22.5.
        height = Lerp(height, (level + SmoothStep(0.62f, 1, part)) * step, terraces * Clamp01((height - 14) / 10));
    }
    return height;
}

float LandShape::Ground(float i_X, float i_Z) const {
    // Open sea is most of many maps, and costs nothing.
    const bool bOpenSea = beneath() <= -20 && std::none_of(hills.begin(), hills.end(), [&](const Hill& h) {
                              return h.height > 0 && (h.Distance(i_X, i_Z) - 1) * h.radius < 600;
                          });
    float height = bOpenSea ? beneath() : Hills(i_X, i_Z);
    height = floes.Height(i_X, i_Z, height, seed);
    for (const Mesa& mesa : mesas) height = mesa.Height(i_X, i_Z, height, seed);
    if (dunes.height > 0 && height > 1) height += dunes.Height(i_X, i_Z, seed) * SmoothStep(1, 12, height);
    // Courses come last, so a river also cuts through mesas and dunes.
    for (const Course& course : courses) height = course.Height(i_X, i_Z, height, seed);
    return height;
}

float LandShape::Compute(float i_X, float i_Z) const {
    float height = Ground(i_X, i_Z);
    for (const Clearing& clearing : clearings) {
        if (!clearing.bLevel) continue;
        // Negative within the radius, where the ground is fully level. With radius 75 the slope is
        // 75 m wide too, and the land is itself again 150 m from the center.
        const float outside = (Vector2(i_X, i_Z) - clearing.center).magnitude() - clearing.radius;
        const float slope = std::max(60.f, clearing.radius); // a large one in the hills would look like a crater
        if (outside < slope) height = Lerp(clearing.height, height, SmoothStep(0, slope, outside));
    }
    // Deep open sea is passed over, so a runway doesn't raise a bare sea floor around itself.
    if (height > beneath() || beneath() > -20) {
        for (const Runway& runway : runways) {
            Vector2 p = runway.Local(i_X, i_Z);
            // A width of 40 and a length of 900 give level ground up to 88 m to each side and 510
            // m along from the center. It blends into the land over the next 190 m, and as runways
            // follow clearings, they win where both meet.
            float outside = std::max(std::fabs(p.x) - runway.width * 2.2f, std::fabs(p.y) - runway.length / 2 - 60);
            height = Lerp(runway.height, height, SmoothStep(0, 190, outside));
        }
    }
    return std::max(height, seaFloor);
}

// None on cliffs, in streets, on runways, and where something is to stand.
float LandShape::TreesAt(int i_X, int i_Z) const {
    const float x = float(i_X) * cell() - size / 2, z = float(i_Z) * cell() - size / 2;
    const float height = m_Heights[Index(i_X, i_Z)];
    if (height < woods.from || height > woods.to) return 0;
    float trees = woods.Cover(x, z, seed) * SmoothStep(woods.from - 0.5f, woods.from + 4, height);
    if (trees <= 0) return 0;
    // Judged by the upward part of the normal: full woods up to a slope of about 31 degrees, none
    // beyond about 44. Towards the upper limit they thin out over the last 7 percent of the
    // height.
    trees *= SmoothStep(0.72f, 0.86f, Normal(x, z).y) * SmoothStep(woods.to, woods.to * 0.93f, height);
    const float farther =
        std::max(0.f, Fractal(x / 90, z / 90, seed + 370, 3) + 0.12f); // no edge of a wood is a circle
    for (const Clearing& clearing : clearings)
        trees *= SmoothStep(0, 25, (Vector2(x, z) - clearing.center).magnitude() - clearing.radius - farther * 130);
    for (const Town& town : towns)
        trees *= SmoothStep(0.95f, 1.15f, (Vector2(x, z) - town.center).magnitude() / town.radius - farther * 0.8f);
    for (const GroundWay& way : ground.ways) trees *= SmoothStep(4, 16, way.Distance({x, z}) - way.width / 2);
    for (const Runway& runway : runways) {
        const Vector2 p = runway.Local(x, z);
        trees *= SmoothStep(0, 40, std::max(std::fabs(p.x) - 160, std::fabs(p.y) - runway.length / 2 - 260));
    }
    return trees;
}
void LandShape::PlantWoods() {
    m_Woods.clear();
    if (woods.cover <= 0 && woods.groves.empty()) return;
    std::vector<uint8_t> planted(m_Heights.size());
    Jobs::InParallel(cells + 1, [&](int z) {
        for (int x = 0; x <= cells; ++x) planted[Index(x, z)] = uint8_t(TreesAt(x, z) * 255 + 0.5f);
    });
    // A second pass, because TreesAt() reads heights and slopes of neighbours: lifting points in
    // the first one would let trees already planted pass for steep ground, and let one row change
    // what another is reading.
    Jobs::InParallel(cells + 1, [&](int z) {
        for (int x = 0; x <= cells; ++x) {
            const float crowns = 0.85f + 0.3f * HashNoise(x, z, seed + 380);
            m_Heights[Index(x, z)] += woods.height * crowns * float(planted[Index(x, z)]) / 255;
        }
    });
    m_Woods = std::move(planted);
}

void LandShape::OnLoaded() {
    // Before the grid is sized, as cell() and Index() both depend on it.
    cells = std::clamp(cells, 8, 2048);
    for (auto* list : {&hills, &cliffs, &woods.groves})
        for (Hill& hill : *list) hill.heading.Set(hill.turn);
    for (Mesa& mesa : mesas) mesa.outline.heading.Set(mesa.outline.turn);
    for (Runway& runway : runways) runway.heading.Set(runway.turn);
    for (Course& course : courses) course.Prepare();
    dunes.heading.Set(dunes.turn);
    // Taken from Ground() and not Compute(), so no clearing's level depends on another clearing or
    // a runway. At least 3 m keeps it out of the water.
    for (Clearing& clearing : clearings) clearing.height = std::max(3.f, Ground(clearing.center.x, clearing.center.y));
    m_Heights.resize(size_t(cells + 1) * size_t(cells + 1));
    // Compute() reads the forms and not the grid, and each job writes a row of its own, so the
    // rows can be worked out in any order.
    Jobs::InParallel(cells + 1, [&](int z) {
        for (int x = 0; x <= cells; ++x)
            m_Heights[Index(x, z)] = Compute(float(x) * cell() - size / 2, float(z) * cell() - size / 2);
    });
    PlantWoods();
    // After planting, so that the highest point counts the trees.
    auto [lo, hi] = std::minmax_element(m_Heights.begin(), m_Heights.end());
    m_Lowest = *lo;
    m_Highest = *hi;
    if (gl::IsReady()) picture();
}
Texture& LandShape::picture() const {
    // Painted at most once and then kept; given colors take its place.
    if (!colors && !m_Painted) m_Painted = GroundPicture(*this);
    Texture& picture = colors ? *colors : *m_Painted;
    picture.bMipmaps = true;
    picture.bColor = false; // the shader's own conversion costs less
    picture.bCompressed = true;
    picture.PrepareAhead();
    return picture;
}

float LandShape::Inside(float i_Place) const {
    // The land and its mirror image repeat every two sizes. With size 8192, a place at 5000 is 904
    // m past the edge at 4096 and folds back to 3192.
    const float along = std::fabs(std::fmod(i_Place + size / 2, 2 * size)); // in the first two copies
    return (along > size ? 2 * size - along : along) - size / 2;
}
float LandShape::Height(float i_X, float i_Z) const {
    if (edge == LandEdge::Land && std::max(std::fabs(i_X), std::fabs(i_Z)) > size / 2) {
        i_X = Inside(i_X);
        i_Z = Inside(i_Z);
    }
    float x = (i_X + size / 2) / cell(), z = (i_Z + size / 2) / cell();
    // Written as a negation so that a place that is not a number also ends here instead of
    // becoming an index. Staying below `cells` leaves a next point and a next row to read.
    if (m_Heights.empty() || !(x >= 0 && z >= 0 && x < float(cells) && z < float(cells))) return beneath();
    int ix = int(x), iz = int(z);
    float tx = x - float(ix), tz = z - float(iz);
    const float* row = &m_Heights[Index(ix, iz)];
    return Lerp(Lerp(row[0], row[1], tx), Lerp(row[cells + 1], row[cells + 2], tx), tz);
}
Vector3 LandShape::Normal(float i_X, float i_Z) const {
    // Compares the heights one cell to either side, hence the 2 * e: a rise of 16 m over those 32
    // m gives (-16, 32, 0) before it is normalized.
    float e = cell();
    return Vector3(Height(i_X - e, i_Z) - Height(i_X + e, i_Z), 2 * e, Height(i_X, i_Z - e) - Height(i_X, i_Z + e))
        .normalized();
}
float LandShape::Wood(float i_X, float i_Z) const {
    if (m_Woods.empty()) return 0;
    const float x = (Inside(i_X) + size / 2) / cell(), z = (Inside(i_Z) + size / 2) / cell();
    // Held to the last cell, so that the far edge reads its outer points with a share of 1 and not
    // a row beyond the grid.
    const int ix = std::clamp(int(x), 0, cells - 1), iz = std::clamp(int(z), 0, cells - 1);
    const float tx = Clamp01(x - float(ix)), tz = Clamp01(z - float(iz));
    const uint8_t* row = &m_Woods[Index(ix, iz)];
    return Lerp(Lerp(row[0], row[1], tx), Lerp(row[cells + 1], row[cells + 2], tx), tz) / 255;
}

} // namespace engine

template struct engine::Class<engine::LandShape>;
