#include "engine/render/land_shade.h"

#include "engine/render/land_shape.h"

#include <algorithm>
#include <cmath>

namespace engine {

// The edge of the shadow, a height for each place, is handed on from line to line, away from the sun. On its way it sinks as the
// rays do, and whatever stands higher throws a new one.
std::vector<float> ShadeLand(const LandShape& i_Land, const Vector3& i_ToSun) {
    constexpr float c_Soft = 9; // m of height over which a shadow ends
    const int side = i_Land.cells + 1;
    std::vector<float> lit(size_t(side) * size_t(side), 1.f);
    const float flat = Vector2(i_ToSun.x, i_ToSun.z).magnitude();
    if (flat < 0.01f || i_ToSun.y <= 0) return lit;
    const bool bAlongZ = std::fabs(i_ToSun.z) >= std::fabs(i_ToSun.x); // the lines lie across the way of the light
    const float ahead = bAlongZ ? i_ToSun.z : i_ToSun.x, aside = (bAlongZ ? i_ToSun.x : i_ToSun.z) / std::fabs(ahead);
    const float sinks = i_Land.cell() * i_ToSun.y / std::fabs(ahead);
    auto at = [&](int i_Line, int i_Place) {
        return bAlongZ ? size_t(i_Line) * size_t(side) + size_t(i_Place)
                       : size_t(i_Place) * size_t(side) + size_t(i_Line);
    };
    std::vector<float> edge(size_t(side), -1e6f), next(edge);
    for (int i = 0; i < side; ++i) {
        const int line = ahead > 0 ? side - 1 - i : i;
        for (int place = 0; place < side; ++place) {
            const float from = std::clamp(float(place) + aside, 0.f, float(side - 1));
            const int left = std::min(int(from), side - 2);
            const float shadow = Lerp(edge[size_t(left)], edge[size_t(left) + 1], from - float(left)) - sinks;
            const float height = std::max(0.f, i_Land.heights()[at(line, place)]);
            lit[at(line, place)] = 1 - Clamp01((shadow - height) / c_Soft);
            next[size_t(place)] = std::max(shadow, height);
        }
        std::swap(edge, next);
    }
    return lit;
}

} // namespace engine
