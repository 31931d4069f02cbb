/*
 * Hashes whole-number places into fixed values, blends them smoothly and sums finer layers; no
 * state is kept, so equal arguments give equal results.
 */
#include "engine/math/noise.h"

#include "engine/math/vector.h"

namespace engine {

float HashNoise(int x, int z, int i_Seed) {
    // Unsigned arithmetic wraps on overflow, so negative coordinates and seeds work too.
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(z) * 668265263u + uint32_t(i_Seed) * 2246822519u;
    h = (h ^ h >> 13) * 1274126177u;
    // A float holds 24 bits exactly: 0 maps to -1 and 16777215 to 1.
    return float((h ^ h >> 16) & 0xffffff) / 16777215.f * 2 - 1;
}
float SmoothNoise(float x, float z, int i_Seed) {
    float fx = std::floor(x), fz = std::floor(z), tx = x - fx, tz = z - fz;
    int ix = int(fx), iz = int(fz);
    // This easing is flat at 0 and 1, so neighbouring cells meet without a crease.
    tx = tx * tx * (3 - 2 * tx);
    tz = tz * tz * (3 - 2 * tz);
    return Lerp(Lerp(HashNoise(ix, iz, i_Seed), HashNoise(ix + 1, iz, i_Seed), tx),
                Lerp(HashNoise(ix, iz + 1, i_Seed), HashNoise(ix + 1, iz + 1, i_Seed), tx), tz);
}
float Fractal(float x, float z, int i_Seed, int i_Octaves) {
    float sum = 0, weight = 0.5f;
    // The weights 0.5, 0.25, ... sum to less than 1, which keeps the result within -1..1. The
    // shifts and the changing seed keep the layers from lining up.
    for (int i = 0; i < i_Octaves; ++i, weight *= 0.5f, x = x * 2.03f + 17, z = z * 2.03f - 9)
        sum += SmoothNoise(x, z, i_Seed + i) * weight;
    return sum;
}

} // namespace engine
