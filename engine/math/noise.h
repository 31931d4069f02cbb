// Smooth noise over the plane, from whole numbers alone: every machine computes the same.
#pragma once

#include <cstdint>

namespace engine {

float HashNoise(int i_X, int i_Z, int i_Seed);        // -1..1, one value a place
inline float HashPart(int i_X, int i_Z, int i_Seed) { // 0..1, the same as a share or a chance
    return HashNoise(i_X, i_Z, i_Seed) * 0.5f + 0.5f;
}
float SmoothNoise(float i_X, float i_Z, int i_Seed);            // -1..1, one bump a unit
float Fractal(float i_X, float i_Z, int i_Seed, int i_Octaves); // the same with ever finer parts, each half as strong

} // namespace engine
