// Fair-weather clouds: light is followed through a layer of noise, from an eye low over the sea.
#include "apps/pictures/pictures.h"
#include "engine/random/random.h"
#include "engine/time/jobs.h"

#include <stb_image_write.h>

#include <algorithm>
#include <cmath>
#include <vector>

using namespace engine;

namespace pictures {
namespace {

// c_Cells must be a power of two, because Billows::At wraps its indices with a bit mask.
constexpr int c_Width = 4096, c_Height = 1024, c_Cells = 128, c_Map = 1024;
constexpr float c_Planet = 6371000, c_Base = 1250, c_Thick = 1500, c_MapSize = 160000, c_Eye = 300;

// Rises smoothly from 0 at a to 1 at b and is level at both ends; outside it stays at 0 or 1. The
// two limits must differ, as their distance is the divisor.
float Step(float a, float b, float x) {
    float t = Clamp01((x - a) / (b - a));
    return t * t * (3 - 2 * t);
}

// Round bumps, tiling: high where a point is near.
struct Billows {
    // Starts at zero because three sizes of bumps are added up in it. x runs fastest, then y, then
    // z.
    std::vector<float> values = std::vector<float>(size_t(c_Cells) * c_Cells * c_Cells);
    explicit Billows(int i_Seed) {
        // Each finer size weighs half as much as the one before: 0.57 + 0.285 + 0.1425 stays just
        // below 1, and so do the values.
        float weight = 0.57f;
        for (int cells : {4, 8, 16}) {
            Random random(i_Seed + cells);
            std::vector<Vector3> points(size_t(cells * cells * cells));
            for (auto& p : points) p = {random.Value(), random.Value(), random.Value()};
            // Each job writes its own slice of z and only reads the points, so the jobs need no
            // lock.
            Jobs::InParallel(c_Cells, [&](int z) {
                for (int y = 0; y < c_Cells; ++y)
                    for (int x = 0; x < c_Cells; ++x) {
                        Vector3 p = Vector3(float(x), float(y), float(z)) * (float(cells) / c_Cells);
                        int cx = int(p.x), cy = int(p.y), cz = int(p.z);
                        // More than any real result: the point in the cell itself is at most a
                        // squared distance of 3 away.
                        float nearest = 9;
                        // k counts through the cell and its 26 neighbours; k = 13 is the cell
                        // itself. Points further off are at least 1 away and would add nothing.
                        for (int k = 0; k < 27; ++k) {
                            int nx = cx + k % 3 - 1, ny = cy + k / 3 % 3 - 1, nz = cz + k / 9 - 1;
                            auto wrap = [&](int i) { return (i + cells) % cells; };
                            // The point is looked up in the wrapped cell but placed in the
                            // unwrapped one. So distances stay right across the border, and the
                            // block tiles without a seam.
                            Vector3 q = points[size_t((wrap(nz) * cells + wrap(ny)) * cells + wrap(nx))] +
                                        Vector3(float(nx), float(ny), float(nz)) - p;
                            nearest = std::min(nearest, Dot(q, q));
                        }
                        values[size_t((z * c_Cells + y) * c_Cells + x)] +=
                            weight * (1 - std::min(1.f, std::sqrt(nearest)));
                    }
            });
            weight *= 0.5f;
        }
    }
    // Blends the eight values around a place; the pattern repeats after i_Period metres. With
    // floor and the mask, negative places wrap too: -1 & 127 is 127.
    float At(const Vector3& i_Place, float i_Period) const {
        Vector3 p = i_Place * (c_Cells / i_Period);
        float fx = std::floor(p.x), fy = std::floor(p.y), fz = std::floor(p.z);
        int x = int(fx) & (c_Cells - 1), y = int(fy) & (c_Cells - 1), z = int(fz) & (c_Cells - 1);
        int x1 = (x + 1) & (c_Cells - 1), y1 = (y + 1) & (c_Cells - 1), z1 = (z + 1) & (c_Cells - 1);
        float tx = p.x - fx, ty = p.y - fy, tz = p.z - fz;
        auto row = [&](int yy, int zz) {
            const float* r = &values[size_t((zz * c_Cells + yy) * c_Cells)];
            return r[x] + (r[x1] - r[x]) * tx;
        };
        float a = row(y, z), b = row(y1, z), c = row(y, z1), d = row(y1, z1);
        a += (b - a) * ty;
        c += (d - c) * ty;
        return a + (c - a) * tz;
    }
};

// Holds the noise and a map of where clouds stand. Nothing changes after the constructor, so the
// jobs of DrawClouds can share one layer.
struct Layer {
    Billows billows;
    std::vector<float> cover = std::vector<float>(size_t(c_Map) * c_Map); // where clouds stand, and how high
    explicit Layer(const Environment& i_Sky) : billows(i_Sky.cloudSeed) {
        Random random(i_Sky.cloudSeed);
        auto noise = [&](float size) {
            int n = int(c_MapSize / size);
            std::vector<float> grid(size_t(n * n));
            for (float& f : grid) f = random.Value();
            // The returned function keeps its own copy of the grid, which would otherwise be gone
            // when noise() returns.
            return [=](float x, float z) {
                float gx = x / c_Map * float(n), gz = z / c_Map * float(n);
                int ix = int(gx), iz = int(gz);
                float tx = gx - float(ix), tz = gz - float(iz);
                tx = tx * tx * (3 - 2 * tx);
                tz = tz * tz * (3 - 2 * tz);
                auto at = [&](int a, int b) { return grid[size_t((b % n) * n + a % n)]; };
                return Lerp(Lerp(at(ix, iz), at(ix + 1, iz), tx), Lerp(at(ix, iz + 1), at(ix + 1, iz + 1), tx), tz);
            };
        };
        // All three draw from the same random numbers, so changing their order changes the sky
        // that a seed gives.
        auto wide = noise(14000), middle = noise(3600), small = noise(1500);
        for (int z = 0; z < c_Map; ++z)
            for (int x = 0; x < c_Map; ++x) {
                float f = wide(float(x), float(z)) * 0.38f + middle(float(x), float(z)) * 0.38f +
                          small(float(x), float(z)) * 0.24f;
                // More cloud cover lowers the threshold. At a cover of 0.5 clouds begin where f is
                // 0.54 and are full at 0.78; f = 0.66 gives 0.5.
                float edge = 0.80f - i_Sky.cloudCover * 0.52f;
                cover[size_t(z * c_Map + x)] = Step(edge, edge + 0.24f, f);
            }
    }
    float Cover(float x, float z) const {
        float gx = (x / c_MapSize + 0.5f) * c_Map, gz = (z / c_MapSize + 0.5f) * c_Map;
        // Stops one short of the last cell, because the neighbours at +1 are read as well. Places
        // beyond the map, which far rays reach, get the value at its border.
        int ix = std::clamp(int(gx), 0, c_Map - 2), iz = std::clamp(int(gz), 0, c_Map - 2);
        float tx = Clamp01(gx - float(ix)), tz = Clamp01(gz - float(iz));
        const float* r = &cover[size_t(iz * c_Map + ix)];
        return Lerp(Lerp(r[0], r[1], tx), Lerp(r[c_Map], r[c_Map + 1], tx), tz);
    }
    // Returns 0 to 1. The cheap tests come first, so that most of the work is spared where there
    // is no cloud; i_bFine adds the two finest lookups.
    float Density(const Vector3& p, float i_Height, bool i_bFine) const {
        float h = (i_Height - c_Base) / c_Thick;
        if (h <= 0 || h >= 1) return 0;
        float cover = Cover(p.x, p.z);
        if (cover <= 0.01f) return 0;
        // Where cover is denser, clouds grow taller: a cover of 1 reaches the top of the layer,
        // 0.5 about 0.415 of it, or 620 m above the base.
        float top = 0.22f + 0.78f * cover * cover;
        if (h >= top) return 0;
        float shape = cover * Step(0, 0.06f, h) * (1 - Step(top * 0.35f, top, h));
        if (shape <= 0.02f) return 0;
        float bumps = billows.At(p, 2700);
        // A weaker shape lets only the higher bumps through. With shape 0.5 and bumps 0.6 this is
        // (0.75 - 0.5) / 0.5 = 0.5. The test above keeps the divisor from zero.
        float dense = Clamp01((bumps * 1.25f - (1 - shape)) / shape) * std::min(1.f, shape * 2.2f);
        if (dense <= 0 || !i_bFine) return dense;
        float fine = billows.At(p + Vector3(91, 13, 57), 640) * 0.6f + billows.At(p, 210) * 0.4f;
        // The inverted noise fades out at h = 0.133, which is 200 m above the base.
        float wisp = Lerp(fine, 1 - fine, Clamp01(0.8f - h * 6)); // frayed below, round above
        float worn = (1 - wisp) * 0.62f;
        return Clamp01((dense - worn) / (1 - worn) * 1.8f);
    }
};

// The drop is the squared distance over twice the radius, which is close to a sphere at these
// ranges: 50 km away it is about 196 m.
float HeightOver(const Vector3& p) { // the ground falls away
    return p.y + (p.x * p.x + p.z * p.z) / (2 * c_Planet);
}
// The Henyey-Greenstein function without its division by pi. c is the cosine between ray and sun;
// a positive g brightens the view towards the sun, a negative one the view away from it.
float Phase(float c, float g) {
    return (1 - g * g) / std::pow(1 + g * g - 2 * g * c, 1.5f) * 0.25f;
}

} // namespace

// Follows one ray per pixel through the layer, all the way round the horizon. The channels are no
// colours: red is the root of the sunlight, green the light of the sky, blue how much the cloud
// hides.
void DrawClouds(const Environment& i_Sky, const std::string& i_Path) {
    const Layer layer(i_Sky);
    const Vector3 sun = i_Sky.toSun();
    std::vector<uint8_t> pixels(size_t(c_Width) * c_Height * 3);
    Jobs::InParallel(c_Height, [&](int row) {
        // Squaring v gives more rows to the sky near the horizon: half way up the picture, "up" is
        // 0.25, or about 14 degrees.
        float v = 1 - (float(row) + 0.5f) / c_Height, up = v * v, flat = std::sqrt(std::max(0.f, 1 - up * up));
        // A generator for each row, seeded by its number, makes the picture the same however the
        // rows are shared out among the threads.
        Random random(row + 1);
        for (int x = 0; x < c_Width; ++x) {
            float turn = (float(x) + 0.5f) / c_Width * 2 * c_Pi;
            Vector3 way(std::sin(turn) * flat, up, std::cos(turn) * flat);
            // Solves t * t + 2 * b * t = c for the way out, so the height must lie above the eye.
            // Level with the horizon the base is 110 km off, beyond the limit of 90 km below, and
            // the pixel stays empty.
            auto reach = [&](float height) { // where the ray meets a shell of that height
                float b = up * c_Planet, c = 2 * c_Planet * (height - c_Eye);
                return std::sqrt(b * b + c) - b;
            };
            float from = reach(c_Base), to = std::min(reach(c_Base + c_Thick), 90000.f);
            float towards = Dot(way, sun);
            // Four rounds stand for light scattered again and again: each is weaker and less
            // directed than the last, and in the sum below each is dimmed less by the cloud in
            // front.
            float phases[4];
            for (int i = 0; i < 4; ++i)
                phases[i] = Lerp(Phase(towards, 0.78f * std::pow(0.6f, float(i))), Phase(towards, -0.2f), 0.35f) *
                            std::pow(0.62f, float(i));
            float through = 1, lit = 0, ambient = 0, hidden = 0;
            // The random start breaks up the bands that equal steps would show. The ray ends early
            // once less than 1% still gets through.
            for (float t = from + random.Value() * 20; t < to && through > 0.01f;) {
                // 16 m up to a distance of 10 km, then growing with it: 80 m at 50 km.
                float step = std::max(16.f, t * 0.0016f);
                Vector3 p = Vector3(0, c_Eye, 0) + way * t;
                float height = HeightOver(p);
                float dense = layer.Density(p, height, true);
                if (dense <= 0) {
                    t += step * 1.6f;
                    continue;
                }
                float shade = 0, far = 12;
                // Seven samples towards the sun, from 12 m to about 345 m away. Each stands for
                // the stretch to the next one, 0.75 * far, and only the first three use the fine
                // noise.
                for (int i = 0; i < 7; ++i, far *= 1.75f) {
                    Vector3 q = p + sun * far;
                    shade += layer.Density(q, HeightOver(q), i < 3) * far * 0.75f;
                }
                shade *= 0.045f;
                float light = 0;
                for (int i = 0; i < 4; ++i) light += phases[i] * std::exp(-shade * std::pow(0.32f, float(i)));
                float h = (height - c_Base) / c_Thick;
                // At full density a step of 16 m takes 1 - exp(-0.72), about half of what was
                // left. The last factor lets distant clouds fade, in "hidden" as well as in the
                // light.
                float gone = 1 - std::exp(-dense * 0.045f * step), part = through * gone * std::exp(-t / 42000);
                lit += part * light;
                ambient += part * (0.42f + 0.58f * std::sqrt(Clamp01(h * 1.6f)));
                hidden += part;
                through *= 1 - gone;
                t += step;
            }
            uint8_t* out = &pixels[(size_t(row) * c_Width + size_t(x)) * 3];
            auto byte = [](float f) { return uint8_t(std::lround(Clamp01(f) * 255)); };
            out[0] = byte(std::sqrt(lit * 0.9f));
            out[1] = byte(ambient);
            out[2] = byte(hidden); // the root keeps dark parts smooth
        }
    });
    stbi_write_jpg(i_Path.c_str(), c_Width, c_Height, 3, pixels.data(), 92);
}

} // namespace pictures
