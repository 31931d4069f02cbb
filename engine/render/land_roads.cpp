/*
 * Derives roads from the order of the towns and tells how far a place is from one. At() bends the
 * straight line with noise, and Distance() measures against that bent line where it is near enough
 * to matter.
 */
#include "engine/render/land_roads.h"

#include "engine/math/noise.h"
#include "engine/render/land_shape.h"

#include <algorithm>

namespace engine {

Vector2 Road::At(float t) const {
    const Vector2 way = to - from, side(-way.y, way.x);
    // Fades the bend out over the first and last fifth, so a road begins and ends exactly at its
    // two places.
    const float ends = std::min(1.f, std::min(t, 1 - t) * 5);
    return from + way * t + side * (ends * 0.16f * Fractal(t * 3 + from.x, t * 2 + to.y, 3, 3));
}
float Road::Distance(Vector2 i_Place) const {
    const Vector2 way = to - from, off = i_Place - from;
    const float t = Clamp01(Dot(off, way) / std::max(way.sqrMagnitude(), 1.f));
    const float straight = (off - way * t).magnitude();
    // Far off, the straight line will do and saves the noise: for a road of 1000 m, beyond 180 m.
    return straight > way.magnitude() * 0.16f + 20 ? straight : (i_Place - At(t)).magnitude();
}
std::vector<Road> RoadsOf(const LandShape& i_Land) {
    std::vector<Road> roads;
    const std::vector<Town>& towns = i_Land.towns;
    // Needs a count of at least 1, or there is no town to read; both callers see to that.
    auto nearest = [&](Vector2 i_Place, size_t i_Count) {
        return std::min_element(towns.begin(), towns.begin() + ptrdiff_t(i_Count),
                                [&](const Town& a, const Town& b) {
                                    return (a.center - i_Place).magnitude() < (b.center - i_Place).magnitude();
                                })
            ->center;
    };
    for (size_t i = 1; i < towns.size(); ++i) roads.push_back({towns[i].center, nearest(towns[i].center, i)});
    for (const Runway& runway : i_Land.runways)
        if (!towns.empty()) roads.push_back({runway.center, nearest(runway.center, towns.size())});
    return roads;
}

} // namespace engine
