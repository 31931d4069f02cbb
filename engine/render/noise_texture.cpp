/*
 * Computes one tiling picture with four kinds of noise in its channels and keeps it as a texture.
 * PrepareAhead can begin the work early; noise takes that result, or draws the picture on the spot
 * if nobody began, and afterwards returns the same texture.
 */
#include "engine/random/random.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "engine/time/ahead.h"

#include <cmath>

namespace engine {

// Soft noise, ridges, and the slope of waves; it tiles.
static constexpr int c_NoiseSize = 512; // pixels across
static std::vector<uint8_t> DrawNoise() {
    constexpr int n = c_NoiseSize;
    auto layer = [](int i_Cells, int i_Seed) { // slopes at the corners of a grid, joined smoothly
        std::vector<Vector2> grid(size_t(i_Cells * i_Cells));
        std::vector<float> out(size_t(n * n));
        Random random(i_Seed);
        for (Vector2& g : grid) {
            float turn = random.Value() * 2 * c_Pi;
            g = {std::cos(turn), std::sin(turn)};
        }
        for (int y = 0; y < n; ++y)
            for (int x = 0; x < n; ++x) {
                float fx = float(x) * float(i_Cells) / n, fy = float(y) * float(i_Cells) / n;
                int x0 = int(fx), y0 = int(fy);
                float tx = fx - float(x0), ty = fy - float(y0);
                auto at = [&](int cx, int cy) {
                    // The corners wrap round at i_Cells, so the right edge meets the left one and
                    // the layer tiles.
                    Vector2 g = grid[size_t(((y0 + cy) % i_Cells) * i_Cells + (x0 + cx) % i_Cells)];
                    return g.x * (tx - float(cx)) + g.y * (ty - float(cy));
                };
                // This curve is flat at 0 and 1, so no grid lines show where two cells meet.
                float sx = tx * tx * tx * (tx * (tx * 6 - 15) + 10), sy = ty * ty * ty * (ty * (ty * 6 - 15) + 10);
                out[size_t(y * n + x)] =
                    Clamp01(0.5f + 0.85f * Lerp(Lerp(at(0, 0), at(1, 0), sx), Lerp(at(0, 1), at(1, 1), sx), sy));
            }
        return out;
    };
    // The second list is a copy of the first while that is still all zero.
    std::vector<float> soft(size_t(n * n)), ridged(soft);
    float weight = 0.5f;
    // Cells double from 6 to 192 while the weight falls to 0.55 of the one before; the ridges use
    // a grid twice as fine.
    for (int octave = 0, cells = 6; octave < 6; ++octave, cells *= 2, weight *= 0.55f) {
        auto a = layer(cells, 11 + octave), b = layer(cells * 2, 51 + octave);
        for (size_t i = 0; i < soft.size(); ++i) {
            soft[i] += (a[i] - 0.5f) * weight * 2;
            // The middle value 0.5 gives 1 and both ends give 0, which turns the lines where the
            // noise crosses its middle into crests.
            ridged[i] += (1 - std::fabs(b[i] * 2 - 1)) * weight;
        }
    }
    // A sea is many waves that mostly run with the wind; whole numbers of them fit into the picture, so it tiles.
    std::vector<Vector2> slopes(size_t(n * n));
    std::vector<float> sine(size_t(n), 0.f);
    for (int i = 0; i < n; ++i) sine[size_t(i)] = std::sin(2 * c_Pi * float(i) / n);
    Random random(5);
    for (int wave = 0; wave < 90; ++wave) {
        // Wave counts grow from 3 to about 87 across the picture, and the two random numbers
        // together favour directions near 0.4.
        float count = 3 * std::pow(30.f, float(wave) / 90), turn = 0.4f + (random.Value() + random.Value() - 1) * 1.5f;
        int kx = int(std::lround(std::cos(turn) * count)), ky = int(std::lround(std::sin(turn) * count)),
            phase = random.Range(0, n);
        // Shorter waves get less slope; the limit of 1 keeps the power finite if both counts round
        // to 0.
        float steep = std::pow(std::max(1.f, Vector2(float(kx), float(ky)).magnitude()), -0.45f);
        Vector2 way = Vector2(float(kx), float(ky)).normalized() * steep;
        // The mask stands for a remainder and needs c_NoiseSize to be a power of two. It also
        // brings negative sums into the table: -1 becomes 511.
        for (int y = 0; y < n; ++y)
            for (int x = 0; x < n; ++x)
                slopes[size_t(y * n + x)] += way * sine[size_t((kx * x + ky * y + phase) & (n - 1))];
    }
    std::vector<uint8_t> pixels(size_t(n * n) * 4);
    for (size_t i = 0; i < soft.size(); ++i) {
        uint8_t* p = &pixels[i * 4];
        p[0] = uint8_t(Clamp01(0.5f + soft[i] * 0.75f) * 255);
        p[1] = uint8_t(Clamp01(ridged[i] * 0.95f) * 255);
        // Slopes have a sign, so 0.5 means level; what goes beyond the range is cut off.
        p[2] = uint8_t(Clamp01(0.5f + slopes[i].x * 0.13f) * 255);
        p[3] = uint8_t(Clamp01(0.5f + slopes[i].y * 0.13f) * 255);
    }
    return pixels;
}

static Ahead<std::vector<uint8_t>>& NoiseAhead() {
    static auto* ahead = new Ahead<std::vector<uint8_t>>; // nobody waits for it when the program ends
    return *ahead;
}
void Picture::PrepareAhead() {
    static bool s_bBegun = false;
    if (!std::exchange(s_bBegun, true)) NoiseAhead().Begin(&DrawNoise);
}

// The texture is made at the first call, and its settings are in place before its gpuId is asked
// for.
unsigned Picture::noise() {
    static std::unique_ptr<Texture> s_Noise;
    if (s_Noise) return s_Noise->gpuId();
    s_Noise =
        std::make_unique<Texture>(c_NoiseSize, c_NoiseSize, NoiseAhead().IsBegun() ? NoiseAhead().Take() : DrawNoise());
    s_Noise->bRepeat = s_Noise->bMipmaps = true;
    s_Noise->bColor = false;
    return s_Noise->gpuId();
}

} // namespace engine
