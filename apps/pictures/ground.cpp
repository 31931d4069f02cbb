// The ground of an island from above: parcels between dry stone walls, groves, roads, towns, the rocks of the coast, and
// the sea floor as far as it shows through the water.
#include "apps/pictures/pictures.h"
#include "engine/math/noise.h"
#include "engine/time/jobs.h"

#include <stb_image_write.h>

#include <algorithm>
#include <cmath>

using namespace engine;

namespace pictures {
namespace {

constexpr int c_Size = 4096;

float Step(float a, float b, float x) {
    float t = Clamp01((x - a) / (b - a));
    return t * t * (3 - 2 * t);
}
float Draw(int x, int z, int i_Seed) {
    return HashNoise(x, z, i_Seed) * 0.5f + 0.5f;
}

struct Parcel {
    int x, z;
    float border; // metres to the next one
};
Parcel FindParcel(float i_X, float i_Z) { // long fields that follow the lie of the land
    float x = (i_X + Fractal(i_X / 400, i_Z / 400, 5, 3) * 130) / 92,
          z = (i_Z + Fractal(i_X / 400, i_Z / 400, 15, 3) * 130) / 50;
    int cx = int(std::floor(x)), cz = int(std::floor(z));
    float first = 99, second = 99;
    Parcel best{};
    for (int dz = -1; dz <= 1; ++dz)
        for (int dx = -1; dx <= 1; ++dx) {
            float px = float(cx + dx) + 0.2f + 0.6f * Draw(cx + dx, cz + dz, 71),
                  pz = float(cz + dz) + 0.2f + 0.6f * Draw(cx + dx, cz + dz, 72);
            float d = std::max(std::fabs(px - x) * 92, std::fabs(pz - z) * 50) + std::fabs(px - x) * 20;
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

// Every town has a road to the next one before it in the list that is nearest; roads wander a little.
std::vector<uint8_t> DrawRoads(const LandShape& i_Land) {
    std::vector<uint8_t> mask(size_t(c_Size) * c_Size);
    float scale = c_Size / i_Land.size;
    auto dot = [&](Vector2 p, float radius) {
        int r = int(radius * scale + 1.5f), cx = int((p.x + i_Land.size / 2) * scale),
            cz = int((p.y + i_Land.size / 2) * scale);
        for (int z = std::max(0, cz - r); z <= std::min(c_Size - 1, cz + r); ++z)
            for (int x = std::max(0, cx - r); x <= std::min(c_Size - 1, cx + r); ++x) {
                float d = Vector2((float(x) + 0.5f) / scale - i_Land.size / 2 - p.x,
                                  (float(z) + 0.5f) / scale - i_Land.size / 2 - p.y)
                              .magnitude();
                uint8_t& m = mask[size_t(z) * c_Size + size_t(x)];
                m = std::max(m, uint8_t(255 * Clamp01((radius - d) * scale + 0.5f)));
            }
    };
    auto road = [&](Vector2 a, Vector2 b, float width) {
        Vector2 way = b - a, side(-way.y, way.x);
        int steps = int(way.magnitude());
        for (int i = 0; i <= steps; ++i) {
            float t = float(i) / float(std::max(1, steps)), ends = std::min(1.f, std::min(t, 1 - t) * 5);
            dot(a + way * t + side * (ends * 0.16f * Fractal(t * 3 + a.x, t * 2 + b.y, 3, 3)), width / 2);
        }
    };
    for (size_t i = 1; i < i_Land.towns.size(); ++i) {
        size_t next = 0;
        for (size_t k = 0; k < i; ++k)
            if ((i_Land.towns[k].center - i_Land.towns[i].center).magnitude() <
                (i_Land.towns[next].center - i_Land.towns[i].center).magnitude())
                next = k;
        road(i_Land.towns[i].center, i_Land.towns[next].center, 7);
    }
    for (const Runway& runway : i_Land.runways)
        if (!i_Land.towns.empty()) {
            auto near = [&](const Town& a, const Town& b) {
                return (a.center - runway.center).magnitude() < (b.center - runway.center).magnitude();
            };
            road(runway.center, std::min_element(i_Land.towns.begin(), i_Land.towns.end(), near)->center, 7);
        }
    return mask;
}

} // namespace

void DrawGround(const LandShape& i_Land, const std::string& i_Path) {
    std::vector<uint8_t> pixels(size_t(c_Size) * c_Size * 3), roads = DrawRoads(i_Land);
    const Color c_Sand(0.90f, 0.82f, 0.65f), c_Stone(0.84f, 0.77f, 0.64f), c_Wall(0.83f, 0.77f, 0.64f),
        c_Scrub(0.54f, 0.52f, 0.36f), c_Tree(0.24f, 0.30f, 0.17f), c_Dust(0.80f, 0.72f, 0.58f),
        c_Road(0.80f, 0.74f, 0.63f), c_Tar(0.50f, 0.48f, 0.46f);
    const Color c_Fields[] = {{0.74f, 0.64f, 0.40f}, {0.67f, 0.59f, 0.36f}, {0.63f, 0.47f, 0.32f},
                              {0.70f, 0.56f, 0.39f}, {0.50f, 0.53f, 0.29f}, {0.43f, 0.49f, 0.25f},
                              {0.60f, 0.58f, 0.34f}, {0.78f, 0.69f, 0.47f}};
    Jobs::InParallel(c_Size, [&](int row) {
        float z = (0.5f - (float(row) + 0.5f) / c_Size) * i_Land.size; // the upper row lies north
        for (int column = 0; column < c_Size; ++column) {
            float x = ((float(column) + 0.5f) / c_Size - 0.5f) * i_Land.size;
            uint8_t* out = &pixels[(size_t(row) * c_Size + size_t(column)) * 3];
            float height = i_Land.Height(x, z);
            float grain = Fractal(x / 9, z / 9, 3, 3), blot = Fractal(x / 120, z / 120, 9, 4);
            Color color;
            if (height < -32) {
                color = Color(0.3f, 0.35f, 0.3f); // never seen
            } else if (height < -0.4f) {          // weed grows in dark meadows on the sand
                float weed =
                    Step(-0.02f, 0.10f, blot + Fractal(x / 420, z / 420, 19, 2) * 0.5f) * Step(-1.5f, -5, height);
                color = Lerp(Color(0.86f, 0.82f, 0.66f), Color(0.19f, 0.27f, 0.22f), weed * 0.9f) * (1 + grain * 0.12f);
            } else {
                float steep = i_Land.Normal(x, z).y;
                Parcel parcel = FindParcel(x, z);
                float wild =
                    Step(0.02f, 0.16f, blot * 0.5f + Fractal(x / 700, z / 700, 29, 3) + (height - 90) * 0.0016f);
                wild = std::max(wild, Step(0.965f, 0.94f, steep));
                color =
                    c_Fields[int(Draw(parcel.x, parcel.z, 41) * 7.99f)] * (0.88f + 0.2f * Draw(parcel.x, parcel.z, 42));
                float furrow = std::sin((x * std::cos(float(parcel.x)) + z * std::sin(float(parcel.x))) * 0.9f);
                color = color * (1 + furrow * 0.035f + grain * 0.12f);
                Color scrub =
                    Lerp(c_Scrub, c_Stone, Step(0.02f, 0.26f, Fractal(x / 26, z / 26, 49, 4) + grain * 0.2f) * 0.75f);
                color = Lerp(color, scrub * (1 + grain * 0.25f), wild);
                color = Lerp(color, c_Wall, Step(2.6f, 1.0f, parcel.border) * (1 - wild) * 0.85f);
                float grove = Draw(parcel.x, parcel.z, 43) > 0.86f ? 0.75f : 0.05f;
                grove = Lerp(grove, Clamp01(0.1f + blot * 2.4f), wild);
                if (parcel.border < 5) grove = std::max(grove, 0.22f);
                grove *= Step(5, 12, height);
                color = color * (1 - 0.45f * Trees(x + 3.2f, z + 2.4f, grove)); // its shadow
                color = Lerp(color, c_Tree * (1 + grain * 0.7f), Trees(x, z, grove));
                float rock = Step(0.93f, 0.86f, steep + grain * 0.03f);
                color = Lerp(color, c_Stone * (0.95f + 0.5f * Fractal((x + z) / 30, height / 3.5f, 59, 3)), rock);
                for (const Town& town : i_Land.towns) {
                    float d = (Vector2(x, z) - town.center).magnitude() / town.radius;
                    if (d < 1.3f)
                        color = Lerp(color, c_Dust * (1 + grain * 0.15f), Step(1.15f, 0.75f, d + blot * 0.5f) * 0.85f);
                }
                color =
                    Lerp(color, c_Road, float(roads[size_t(c_Size - 1 - row) * c_Size + size_t(column)]) / 255 * 0.9f);
                for (const Runway& runway : i_Land.runways) {
                    Vector2 p = runway.Local(x, z);
                    float along = std::fabs(p.y) - runway.length / 2, across = std::fabs(p.x) - runway.width / 2;
                    if (along > 60 || across > 130) continue;
                    color = Lerp(color, Color(0.70f, 0.63f, 0.43f) * (1 + grain * 0.2f),
                                 Step(60, 0, along) * Step(130, 90, across));
                    float taxi = std::min(std::fabs(p.x - runway.width / 2 - 55),
                                          std::max(0.f, along + 12) + std::max(0.f, across - 55)) -
                                 7;
                    color = Lerp(color, c_Dust, Step(2, 0, taxi) * Step(2, -2, along) * 0.8f);
                    float paved = Step(2, -1, along) * Step(2, -1, across);
                    color = Lerp(color, c_Tar * (1 + blot * 0.25f + grain * 0.1f), paved);
                    if (std::fabs(p.x) < 1.2f && std::fmod(std::fabs(p.y), 60.f) < 30)
                        color = Lerp(color, Color(0.86f, 0.85f, 0.8f), paved * 0.8f);
                }
                float shore = Step(3.4f, 1.2f, height + grain * 1.2f);
                color = Lerp(color, Lerp(c_Stone, c_Sand, Step(0.975f, 0.99f, steep)) * (1 + grain * 0.12f), shore);
            }
            for (int i = 0; i < 3; ++i) out[i] = uint8_t(std::lround(Clamp01((&color.r)[i]) * 255));
        }
    });
    stbi_write_jpg(i_Path.c_str(), c_Size, c_Size, 3, pixels.data(), 86);
}

} // namespace pictures
