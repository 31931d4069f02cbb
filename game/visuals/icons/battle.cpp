// Signs of what flies, shoots and happens in a battle, and of the weather over it.
#include "engine/ui/icons.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

namespace {

using namespace Shape;
using P = Vector2;

// Each sign is a function that tells how far the point p lies from its outline: below zero inside,
// above zero outside. So the smaller of two distances joins shapes, the larger keeps what they
// share, and Cut takes the second shape out of the first. The signs lie within about -1 to 1 on
// both axes, with y upwards. Signs in other tables are drawn from some of these by name, so a name
// changed here has to be changed there too.
const Icons s_Battle({
    {"turbo",
     [](P p) { // faster ahead
         return Join({Polygon(p, {{-0.86f, 0.62f}, {0.02f, 0}, {-0.86f, -0.62f}}),
                      Polygon(p, {{0.02f, 0.62f}, {0.9f, 0}, {0.02f, -0.62f}})});
     }},
    {"agile",
     [](P p) { // a path that bends twice
         // Each line starts where the last one ended. The arrowhead begins at 0.34, under the
         // line's end at 0.4, so that no gap opens between them.
         return Join({Line(p, {-0.72f, -0.7f}, {-0.72f, 0.1f}, 0.24f), Line(p, {-0.72f, 0.1f}, {0.1f, 0.1f}, 0.24f),
                      Line(p, {0.1f, 0.1f}, {0.1f, -0.4f}, 0.24f), Line(p, {0.1f, -0.4f}, {0.56f, -0.4f}, 0.24f),
                      Line(p, {0.56f, -0.4f}, {0.56f, 0.4f}, 0.24f),
                      Polygon(p, {{0.16f, 0.34f}, {0.56f, 0.9f}, {0.96f, 0.34f}})});
     }},
    {"cool",
     [](P p) { // a flake of snow
         // Starts far outside, so that the first arm replaces it.
         float d = 9;
         for (float angle : {0.5235988f, 1.5707963f, 2.6179939f}) {
             const P way(std::cos(angle), std::sin(angle)), aside(-way.y, way.x);
             // Folding both ways turns one arm with one twig into two opposite arms with twigs on
             // both sides. Three angles, 60 degrees apart, thus give six arms.
             const P q(std::fabs(Dot(p, way)), std::fabs(Dot(p, aside)));
             d = Join({d, Line(q, {0, 0}, {0.84f, 0}, 0.15f), Line(q, {0.46f, 0}, {0.74f, 0.26f}, 0.13f)});
         }
         return d;
     }},
    {"height",
     [](P p) { // up from the ground
         // The fold in x lets half an arrowhead stand for both halves.
         P q(std::fabs(p.x), p.y);
         return Join({Slab(p, {0, -0.78f}, {0.8f, 0.1f}, 0.05f), Line(p, {0, -0.45f}, {0, 0.5f}, 0.2f),
                      Polygon(q, {{0, 0.94f}, {0.5f, 0.32f}, {0, 0.32f}})});
     }},
    {"aim",
     [](P p) {
         // Folded both ways, so that each of the two lines below shows on both sides of the ring.
         P q(std::fabs(p.x), std::fabs(p.y));
         return Join({Ring(p, {}, 0.6f, 0.16f), Disc(p, {}, 0.12f), Line(q, {0.5f, 0}, {0.9f, 0}, 0.16f),
                      Line(q, {0, 0.5f}, {0, 0.9f}, 0.16f)});
     }},
    {"turn",
     [](P p) { // there and back
         // The larger of the two keeps the ring only above 0.16. The legs start at that height and
         // at x of 0.46 either way, the ring's radius, so they carry on from its cut ends.
         const float arc = std::max(Ring(p, {0, 0.16f}, 0.46f, 0.22f), 0.16f - p.y);
         return Join({arc, Line(p, {-0.46f, 0.16f}, {-0.46f, -0.78f}, 0.22f),
                      Line(p, {0.46f, 0.16f}, {0.46f, -0.2f}, 0.22f),
                      Polygon(p, {{0.02f, -0.2f}, {0.9f, -0.2f}, {0.46f, -0.82f}})});
     }},
    {"ground",
     [](P p) { // a tank
         return Join({Slab(p, {0, -0.46f}, {0.88f, 0.22f}, 0.2f), Slab(p, {0, -0.14f}, {0.68f, 0.12f}, 0.04f),
                      Slab(p, {-0.12f, 0.16f}, {0.36f, 0.2f}, 0.08f), Line(p, {0.2f, 0.2f}, {0.9f, 0.3f}, 0.14f)});
     }},
    {"blast",
     [](P p) {
         const float angle = std::atan2(p.y, p.x), part = 6.2831853f / 8, r = p.magnitude();
         // Turns the point into the sector around the x axis, so that one ray is drawn eight
         // times. At 100 degrees the nearest multiple of 45 is 90, which leaves 10.
         const float turned = angle - part * std::round(angle / part);
         return Join(
             {Disc(p, {}, 0.34f), Line({r * std::cos(turned), r * std::sin(turned)}, {0.56f, 0}, {0.86f, 0}, 0.17f)});
     }},
    {"plane",
     [](P p) { // from above, flying up
         // The half outline of the body reaches over to x = -0.1, where no folded point comes.
         // That keeps the middle line inside the shape instead of on an edge, where the distance
         // would be zero.
         P q(std::fabs(p.x), p.y);
         return Join(
             {Polygon(q, {{-0.1f, 0.95f}, {0.08f, 0.9f}, {0.13f, 0.6f}, {0.1f, -0.7f}, {0, -0.9f}, {-0.1f, -0.7f}}),
              Polygon(q, {{0, 0.42f}, {0.9f, 0.2f}, {0.95f, 0.08f}, {0.88f, 0}, {0, -0.08f}}),
              Polygon(q, {{0, -0.52f}, {0.36f, -0.6f}, {0.36f, -0.74f}, {0, -0.78f}})});
     }},
    {"bomb",
     [](P p) { // falls with its nose down
         P q(std::fabs(p.x), p.y);
         // The tail widens to 0.44 at the height of -0.2, close to the widest place of the disc,
         // so the two run into each other smoothly.
         float body =
             Join({Disc(p, {0, -0.25f}, 0.44f), Polygon(q, {{0, 0.45f}, {0.16f, 0.45f}, {0.44f, -0.2f}, {0, -0.4f}}),
                   Polygon(q, {{0, -0.5f}, {0.3f, -0.5f}, {0, -0.92f}})});
         return Join({body, Polygon(q, {{0, 0.4f}, {0.46f, 0.62f}, {0.46f, 0.92f}, {0, 0.68f}})});
     }},
    {"rocket",
     [](P p) {
         // The last triangle starts at -0.62, 0.07 below the body, and so stands apart from it.
         P q(std::fabs(p.x), p.y);
         return Join({Polygon(q, {{0, 0.95f}, {0.2f, 0.5f}, {0.2f, -0.55f}, {0, -0.55f}}),
                      Polygon(q, {{0.14f, -0.15f}, {0.52f, -0.6f}, {0.52f, -0.78f}, {0.14f, -0.55f}}),
                      Polygon(q, {{0, -0.62f}, {0.14f, -0.62f}, {0, -0.95f}})});
     }},
    {"gun",
     [](P p) { // three rounds
         float d = 9;
         // The tip of each round is a disc in stretched coordinates: 0.27 / 1.4 gives a half width
         // of 0.19, the same as the case below it, and 0.27 / 0.62 a half height of 0.44. Its edge
         // is exact, but distances away from the edge are not true lengths.
         for (float x : {-0.56f, 0.f, 0.56f})
             d = Join({d, Slab(p, {x, -0.25f}, {0.19f, 0.5f}, 0.04f),
                       Disc({(p.x - x) * 1.4f, (p.y - 0.34f) * 0.62f}, {}, 0.27f)});
         return d;
     }},
    {"turret",
     [](P p) { // a dome with two barrels that look up
         float barrels =
             Join({Line(p, {0.02f, 0.1f}, {0.62f, 0.7f}, 0.16f), Line(p, {0.26f, -0.1f}, {0.86f, 0.5f}, 0.16f)});
         // Only the part of the disc above -0.4 is kept. The base ends at -0.48, which leaves a
         // thin gap under the dome.
         return Join({std::max(Disc(p, {-0.1f, -0.4f}, 0.62f), -0.4f - p.y),
                      Slab(p, {-0.1f, -0.62f}, {0.84f, 0.14f}, 0.05f), barrels});
     }},
    {"hangar", // its arch, and the open gate
     [](P p) {
         const float hall = std::max(Disc(p, {0, -0.5f}, 0.94f), -0.66f - p.y);
         // The gate goes down to -0.74, past the floor at -0.66, so that no sill is left under it.
         return Cut(hall, Slab(p, {0, -0.42f}, {0.48f, 0.32f}, 0.04f));
     }},
    {"propeller",
     [](P p) {
         float d = Disc(p, {}, 0.22f);
         // The blades stand 120 degrees apart and have no opposite partner, so the point is not
         // folded here.
         for (float angle : {1.5707963f, 3.6651914f, 5.7595865f}) {
             const P way(std::cos(angle), std::sin(angle)), aside(-way.y, way.x);
             const P q(Dot(p, way) - 0.56f, Dot(p, aside));
             // Squeezing x by 0.42 draws the disc out to a half length of 0.4. Around its middle
             // at 0.56 the blade starts at 0.16, hidden in the hub of radius 0.22.
             d = Join({d, Disc({q.x * 0.42f, q.y}, {}, 0.17f)});
         }
         return d;
     }},
    {"shield",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         return Polygon(q, {{0, 0.9f}, {0.7f, 0.66f}, {0.7f, 0.02f}, {0.5f, -0.46f}, {0, -0.9f}});
     }},
    {"boost",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         // One arrow three times, each 0.55 lower than the one before; the fold adds its other
         // half.
         return Join({Line(q, {0, 0.8f}, {0.6f, 0.2f}, 0.26f), Line(q, {0, 0.25f}, {0.6f, -0.35f}, 0.26f),
                      Line(q, {0, -0.3f}, {0.6f, -0.9f}, 0.26f)});
     }},
    {"roll",
     [](P p) { // an arrow that goes round
         float arc = std::max(Ring(p, {}, 0.62f, 0.22f), -std::max(-p.x, p.y - 0.1f));
         return Join({arc, Polygon(p, {{0, 0.98f}, {0, 0.26f}, {0.52f, 0.62f}})});
     }},
    {"skull",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         float head = Join({Disc(p, {0, 0.2f}, 0.68f), Slab(p, {0, -0.5f}, {0.36f, 0.36f}, 0.08f)});
         // The gap beside the middle tooth runs to -0.9, past the jaw's end at -0.86, so it is
         // open below. The fold makes two of it, as it does with the eye.
         return Cut(head, Join({Disc(q, {0.29f, 0.1f}, 0.2f), Polygon(q, {{0, -0.12f}, {0.1f, -0.32f}, {0, -0.32f}}),
                                Line(q, {0.14f, -0.62f}, {0.14f, -0.9f}, 0.08f)}));
     }},
    {"ship",
     [](P p) {
         // Each block starts a little below the top of the one under it, so that they hold
         // together.
         return Join({Polygon(p, {{-0.92f, -0.12f}, {0.92f, -0.12f}, {0.68f, -0.6f}, {-0.7f, -0.6f}}),
                      Slab(p, {-0.1f, 0.06f}, {0.4f, 0.2f}), Slab(p, {-0.05f, 0.4f}, {0.12f, 0.3f})});
     }},
    {"spanner",
     [](P p) {
         // The slot runs on to the corner, well past the disc, so that the jaw is open at its end.
         // The handle is joined after the cut and keeps its full shape.
         const float jaw = Cut(Disc(p, {0.48f, 0.48f}, 0.42f), Line(p, {0.56f, 0.56f}, {1, 1}, 0.3f));
         return Join({Line(p, {-0.62f, -0.62f}, {0.35f, 0.35f}, 0.3f), jaw});
     }},
    {"sun",
     [](P p) {
         const float angle = std::atan2(p.y, p.x), sector = std::numbers::pi_v<float> / 4;
         // The same turning into one sector as in blast, with eight rays that start at 0.66 and
         // stand clear of the disc of 0.42.
         const float inSector = angle - std::round(angle / sector) * sector, r = p.magnitude();
         return Join({Disc(p, {}, 0.42f),
                      Line({r * std::cos(inSector), r * std::sin(inSector)}, {0.66f, 0}, {0.86f, 0}, 0.16f)});
     }},
    {"snow",
     [](P p) {
         const float angle = std::atan2(p.y, p.x), sector = std::numbers::pi_v<float> / 3;
         const float inSector = angle - std::round(angle / sector) * sector, r = p.magnitude();
         // Six sectors of 60 degrees, and each is folded once more so that its one twig shows on
         // both sides of the arm. A point at 100 degrees turns to -20 and is then measured as if
         // at 20.
         const P q(r * std::cos(inSector), std::fabs(r * std::sin(inSector)));
         return Join({Line(q, {0, 0}, {0.86f, 0}, 0.15f), Line(q, {0.48f, 0}, {0.72f, 0.24f}, 0.13f)});
     }},
    {"waves",
     [](P p) {
         float d = 9;
         // The distance to each wave is taken straight up or down, which makes the band 0.18 high
         // all along. The second term ends the waves upright at 0.85 to either side.
         for (float y : {0.45f, 0.f, -0.45f})
             d = std::min(d,
                          std::max(std::fabs(p.y - y - 0.13f * std::sin(p.x * 6.5f)) - 0.09f, std::fabs(p.x) - 0.85f));
         return d;
     }},
});

} // namespace

} // namespace game
