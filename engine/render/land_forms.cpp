/*
 * Works out what single forms do to the ground at one place. Mesas, floes and courses take the
 * height found so far and return a new one, so the order in which they are asked matters; dunes
 * return a height to add, and hills and woods a measure that the caller turns into height. Noise
 * is drawn from the land's seed plus an offset of its own for each use, which keeps the patterns
 * apart. Headings and the box of a course must be set before anything is asked.
 */
#include "engine/render/land_forms.h"

#include "engine/math/noise.h"
#include "engine/objects/fields.h"

#include <algorithm>
#include <limits>

namespace engine {

// Turn() reads these two values and not the degrees, so a changed angle has no effect until this
// is called again.
void Heading::Set(float i_Degrees) {
    cos = std::cos(i_Degrees * c_DegToRad);
    sin = std::sin(i_Degrees * c_DegToRad);
}

float DistanceToWay(const std::vector<Vector2>& i_Points, Vector2 i_Place) {
    float nearest = std::numeric_limits<float>::max(); // squared
    for (size_t i = 1; i < i_Points.size(); ++i) {
        const Vector2 way = i_Points[i] - i_Points[i - 1], off = i_Place - i_Points[i - 1];
        // The lower limit of 1 keeps two equal points from dividing by zero. With fewer than two
        // points the loop doesn't run, and the result is so large that a course leaves the ground
        // as it is.
        const float along = Clamp01(Dot(off, way) / std::max(way.sqrMagnitude(), 1.f));
        nearest = std::min(nearest, (off - way * along).sqrMagnitude());
    }
    return std::sqrt(nearest);
}

void Hill::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("height", height);
    v("stretch", stretch);
    v("turn", turn);
    v("cliff", cliff);
}
// With radius 500 and stretch 2 the rim lies 1000 m out along x; with cliff 0.1 it lies only 50 m
// out towards +z, which makes that side steep.
float Hill::Distance(float i_X, float i_Z) const {
    Vector2 way = heading.Turn({i_X - center.x, i_Z - center.y});
    return Vector2(way.x / stretch, way.y > 0 ? way.y / cliff : way.y).magnitude() / radius;
}

void Mesa::Visit(Fields& v) {
    outline.Visit(v);
    v("side", side);
    v("ragged", ragged);
}
// Counts metres inward from the outline and climbs over the first `side` of them: at radius 500,
// distance 0.96 is 20 m inside, half way up a side of 40 before noise shifts it. Ground that is
// higher already stays.
float Mesa::Height(float i_X, float i_Z, float i_Ground, int i_Seed) const {
    float inside = (1 - outline.Distance(i_X, i_Z)) * outline.radius;
    const float strays = ragged * outline.radius;
    if (inside < -strays) return i_Ground;
    const float unit = std::max(outline.radius * 0.55f, 30.f);
    inside += strays * Fractal(i_X / unit, i_Z / unit, i_Seed + 300, 4) * 1.6f;
    return std::max(i_Ground, Lerp(i_Ground, outline.height, SmoothStep(0, side, inside)));
}

void Floes::Visit(Fields& v) {
    v("cover", cover);
    v("size", size);
    v("height", height);
    v("lead", lead);
}
// Each square of a grid holds one plate around a shifted middle, and a place belongs to the
// nearest middle. The second nearest tells how far the plate's border is.
float Floes::Height(float i_X, float i_Z, float i_Ground, int i_Seed) const {
    if (cover <= 0) return i_Ground;
    const Vector2 place =
        (Vector2(i_X, i_Z) +
         Vector2(Fractal(i_X / 210, i_Z / 210, i_Seed + 400, 3), Fractal(i_X / 210, i_Z / 210, i_Seed + 410, 3)) * 70) /
        size;
    auto draw = [&](int x, int z, int k) { return HashPart(x, z, i_Seed + k); };
    struct {
        Vector2 middle;
        float distance = 99;
        int x = 0, z = 0;
    } plate, next; // the nearest two, distances squared
    for (int z = int(std::floor(place.y)) - 1, lastZ = z + 2; z <= lastZ; ++z)
        for (int x = int(std::floor(place.x)) - 1, lastX = x + 2; x <= lastX; ++x) {
            const Vector2 middle(float(x) + draw(x, z, 420), float(z) + draw(x, z, 421));
            const float distance = (middle - place).sqrMagnitude();
            if (distance < plate.distance) {
                next = plate;
                plate = {middle, distance, x, z};
            } else if (distance < next.distance)
                next = {middle, distance, x, z};
        }
    // Asked at the plate's middle and not at the place, so that a plate is there as a whole or not
    // at all.
    const float dense =
        cover + 0.9f * Fractal(plate.middle.x * size / 2600, plate.middle.y * size / 2600, i_Seed + 430, 2);
    if (draw(plate.x, plate.z, 422) > dense) return i_Ground;
    const float apart = std::max((next.middle - plate.middle).magnitude(), 0.01f);
    // The difference of the squares over twice the gap is the way to the line midway between both
    // plates: 0.2 and 0.8 away with a gap of 1 give (0.64 - 0.04) / 2 = 0.3, or 78 m at size 260.
    const float inside =
        (next.distance - plate.distance) / (2 * apart) * size - lead * (0.2f + 0.8f * draw(plate.x, plate.z, 423));
    // Evenly through the surface of the water: so its edge is a line, and not the steps of the grid.
    const float edge = inside > -12 ? inside * 0.5f : -6 + (inside + 12) * 2;
    return std::max(i_Ground, std::min(edge, height * (0.7f + 0.6f * draw(plate.x, plate.z, 424))));
}

void Course::Visit(Fields& v) {
    v("points", points);
    v("width", width);
    v("banks", banks);
    v("height", height);
    v("wander", wander);
    v("raises", bRaises);
}
// Must run again when points or widths change. Without points the box stays inside out, and
// Height() then returns the ground everywhere.
void Course::Prepare() {
    constexpr float c_Far = std::numeric_limits<float>::max();
    m_Min = {c_Far, c_Far};
    m_Max = {-c_Far, -c_Far};
    const float reach = width / 2 + banks + wander;
    for (Vector2 p : points) {
        m_Min = {std::min(m_Min.x, p.x - reach), std::min(m_Min.y, p.y - reach)};
        m_Max = {std::max(m_Max.x, p.x + reach), std::max(m_Max.y, p.y + reach)};
    }
}
float Course::Height(float i_X, float i_Z, float i_Ground, int i_Seed) const {
    if (i_X < m_Min.x || i_Z < m_Min.y || i_X > m_Max.x || i_Z > m_Max.y) return i_Ground;
    // A course that raises never lowers, and one that digs never fills up: a river leaves a deeper
    // sea floor alone.
    if (bRaises ? i_Ground >= height : i_Ground <= height) return i_Ground;
    Vector2 place(i_X, i_Z);
    if (wander > 0)
        place +=
            Vector2(Fractal(i_X / 420, i_Z / 420, i_Seed + 320, 2), Fractal(i_X / 420, i_Z / 420, i_Seed + 330, 2)) *
            (wander * 1.3f);
    return Lerp(height, i_Ground, SmoothStep(width / 2, width / 2 + banks, DistanceToWay(points, place)));
}

void Dunes::Visit(Fields& v) {
    v("height", height);
    v("length", length);
    v("turn", turn);
}
float Dunes::Height(float i_X, float i_Z, int i_Seed) const {
    const Vector2 place = heading.Turn({i_X, i_Z});
    const float bend = Fractal(place.x / (length * 5), place.y / (length * 2.6f), i_Seed + 340, 3) * 2.2f;
    // `part` runs from 0 to 1 across one dune. At length 320 it climbs for about 250 m and falls
    // within 70; the bend shifts this, so crests are not straight lines.
    const float wave = place.y / length + bend, part = wave - std::floor(wave);
    const float crest =
        part < 0.78f ? part / 0.78f : (1 - part) / 0.22f; // the wind climbs slowly, and sand falls steeply
    const float strong = 0.75f + 0.9f * Fractal(place.x / (length * 2.2f), place.y / (length * 2.2f), i_Seed + 350, 2);
    return height * Clamp01(strong) * std::pow(crest, 1.5f); // flat at its foot, and sharp where both sides meet
}

void Woods::Visit(Fields& v) {
    v("cover", cover);
    v("size", size);
    v("height", height);
    v("from", from);
    v("to", to);
    v("groves", groves);
    v("kind", kind);
}
float Woods::Cover(float i_X, float i_Z, int i_Seed) const {
    const float noise = Fractal(i_X / size, i_Z / size, i_Seed + 360, 4);
    // More cover lowers the bar that the noise must pass: 0 at cover 0.5, but 0.186 at 0.2.
    float covered = cover <= 0 ? 0 : SmoothStep(0, 0.05f, noise - 0.62f * (0.5f - cover));
    for (const Hill& grove : groves) {
        const float distance = grove.Distance(i_X, i_Z);
        // A grove's height is its density here. The limits are reversed: 1 up to 0.8 of the
        // radius, 0 from the rim on, with noise moving both.
        if (distance < 1.2f) covered = std::max(covered, SmoothStep(1, 0.8f, distance + noise * 0.8f) * grove.height);
    }
    return covered;
}

void Clearing::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("level", bLevel);
}

void Runway::Visit(Fields& v) {
    v("center", center);
    v("length", length);
    v("width", width);
    v("turn", turn);
    v("height", height);
}
Vector2 Runway::Local(float i_X, float i_Z) const {
    return heading.Turn({i_X - center.x, i_Z - center.y});
}

} // namespace engine
