// Signs of people: avatars, paints, marks on aircraft.
#include "engine/ui/icons.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

namespace {

using namespace Shape;
using P = Vector2;

// The count is a template argument because the table calls its signs with nothing but a point. A
// count of zero draws nothing, and one above five looks like five.
template <int count>
float Tally(P p) { // as one counts on a wall: the fifth stroke crosses the others
    float d = 9;
    for (int i = 0; i < std::min(count, 4); ++i) {
        // The strokes stand at -0.66, -0.22, 0.22 and 0.66. These places do not depend on the
        // count, so a single stroke stands at the left.
        const float x = -0.66f + 0.44f * float(i);
        d = std::min(d, Line(p, {x, -0.75f}, {x, 0.75f}, 0.17f));
    }
    return count < 5 ? d : std::min(d, Line(p, {-0.9f, -0.55f}, {0.9f, 0.55f}, 0.17f));
}

// Draws the right twig only, in a folded point. With two leaves at each of four places and one at
// the tip it has nine leaves, and the fold makes them eighteen.
float Laurel(P p) { // fame: two twigs, open above
    constexpr float c_Radius = 0.66f, c_Degree = std::numbers::pi_v<float> / 180;
    const P q(std::fabs(p.x), p.y);
    // The twig stops at a height of 0.55, about 56 degrees up the circle. Above that the distance
    // jumps to 9, which counts as far outside.
    float twigs = p.y < 0.55f ? Ring(p, {}, c_Radius, 0.07f) : 9;
    auto leaf = [&](float i_Place, float i_Lean) { // in degrees: where on the twig, and how far aside of it
        const P root(c_Radius * std::cos(i_Place * c_Degree), c_Radius * std::sin(i_Place * c_Degree));
        // A place plus 90 degrees is the direction along the circle, upwards on this side. A
        // positive lean turns the leaf outwards from it, a negative one inwards.
        const float angle = (i_Place + 90 - i_Lean) * c_Degree;
        const P way(std::cos(angle), std::sin(angle)), from = q - root;
        // A leaning leaf is moved 0.19 along its own way, so that it starts at the twig: its half
        // length is 0.085 / 0.42, or 0.2. The upright one stays centred on its root and covers the
        // twig's end.
        const float along = Dot(from, way) - (i_Lean != 0 ? 0.19f : 0);
        twigs = std::min(twigs, Disc({along * 0.42f, Dot(from, P(-way.y, way.x))}, {}, 0.085f));
    };
    // The places are 34 degrees apart, from near the bottom of the circle upwards.
    for (float place : {-62.f, -28.f, 6.f, 40.f})
        for (float lean : {35.f, -35.f}) leaf(place, lean);
    leaf(64, 0);
    return twigs;
}

// Distances as in the other tables of signs, below zero inside. Faces and birds are mirrored by
// folding x, and many of their half outlines begin at x = -0.1: no folded point lies there, but
// the middle line then falls inside the shape and not on its edge. Whatever should show on one
// side only has to be measured with p instead of q.
const Icons s_People({
    {"pilot",
     [](P p) {
         // The shoulders are the top of a large disc, cut level at -0.86. They begin at -0.14, 0.1
         // below the head, so that the two stay apart.
         return Join({Disc(p, {0, 0.36f}, 0.4f), std::max(Disc(p, {0, -0.98f}, 0.84f), -0.86f - p.y)});
     }},
    {"brush",
     [](P p) {
         // The handle ends on the slanted edge of the bristles, which joins the two.
         return Join(
             {Line(p, {0.72f, 0.72f}, {0.05f, 0.05f}, 0.24f),
              Polygon(p, {{-0.12f, 0.2f}, {0.2f, -0.12f}, {-0.2f, -0.62f}, {-0.86f, -0.86f}, {-0.62f, -0.2f}})});
     }},
    {"laurel", &Laurel},
    {"wings", // of a pilot who has learnt something
     [](P p) {
         const P q(std::fabs(p.x), p.y);
         const float wing = Polygon(
             q, {{0.2f, 0.26f}, {0.97f, 0.44f}, {0.86f, 0.12f}, {0.68f, -0.1f}, {0.46f, -0.24f}, {0.2f, -0.26f}});
         // The wing begins at 0.2, inside the disc of 0.27, so there is no gap. Its groove starts
         // further out, at 0.3, and leaves the disc whole.
         return Join({Cut(wing, Line(q, {0.3f, 0.04f}, {0.95f, 0.16f}, 0.07f)), Disc(p, {}, 0.27f)});
     }},
    {"medal",
     [](P p) {
         const P q(std::fabs(p.x), p.y);
         // The inner edge slants across the middle line at about 0.54, which leaves a notch
         // between the two ends of the ribbon. Below, the ribbon ends at 0.1, behind the disc's
         // top at 0.18.
         const float ribbon = Polygon(q, {{0.16f, 0.92f}, {0.66f, 0.92f}, {0.3f, 0.1f}, {-0.1f, 0.1f}, {-0.1f, 0.3f}});
         return Join({ribbon, Cut(Disc(p, {0, -0.36f}, 0.54f), Ring(p, {0, -0.36f}, 0.34f, 0.09f))});
     }},
    {"headset",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         // The bow is cut at y = 0, and the ear pieces reach up to 0.2 to cover its ends. The
         // microphone is measured with p, so only the right side has one.
         return Join({std::max(Ring(p, {0, 0.1f}, 0.68f, 0.16f), -p.y), Slab(q, {0.66f, -0.12f}, {0.17f, 0.32f}, 0.08f),
                      Line(p, {0.66f, -0.4f}, {0.2f, -0.78f}, 0.12f)});
     }},
    {"owl",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head =
             Join({Disc(p, {0, -0.05f}, 0.76f), Polygon(q, {{0.2f, 0.55f}, {0.72f, 0.95f}, {0.74f, 0.1f}})});
         // Rings and not discs are cut out for the eyes, so that a pupil is left standing in each.
         return Cut(head, Join({Ring(q, {0.31f, 0.1f}, 0.24f, 0.11f),
                                Polygon(q, {{-0.1f, -0.1f}, {0.13f, -0.14f}, {0, -0.5f}, {-0.1f, -0.5f}})}));
     }},
    {"fox",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         // Half a face, from the chin at -0.9 over cheek and ear to the brow at 0.42.
         const float head = Polygon(
             q, {{-0.1f, -0.9f}, {0.1f, -0.88f}, {0.86f, 0.08f}, {0.8f, 0.92f}, {0.32f, 0.48f}, {-0.1f, 0.42f}});
         return Cut(head, Join({Disc(q, {0.34f, 0.02f}, 0.1f), Disc(p, {0, -0.66f}, 0.11f)}));
     }},
    {"cat",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head =
             Join({Disc(p, {0, -0.12f}, 0.74f), Polygon(q, {{0.1f, 0.5f}, {0.7f, 0.95f}, {0.72f, 0.1f}})});
         // Squeezing y by 0.6 makes the eyes upright: 0.1 to the side and 0.17 up. The whiskers
         // run past the edge of the head, which is at about 0.72 and 0.6 at their heights, so that
         // the cuts open outwards.
         return Cut(head, Join({Disc({q.x - 0.32f, (p.y - 0.05f) * 0.6f}, {}, 0.1f), Disc(p, {0, -0.3f}, 0.08f),
                                Line(q, {0.3f, -0.36f}, {0.8f, -0.28f}, 0.05f),
                                Line(q, {0.28f, -0.48f}, {0.7f, -0.56f}, 0.05f)}));
     }},
    {"bear",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head = Join({Disc(p, {0, -0.1f}, 0.76f), Disc(q, {0.58f, 0.56f}, 0.28f)});
         // The nose lies inside the ring of the muzzle. Both are cut out, and what is left between
         // them is the snout.
         return Cut(head, Join({Disc(q, {0.3f, 0.12f}, 0.09f), Ring(p, {0, -0.36f}, 0.3f, 0.07f),
                                Disc(p, {0, -0.28f}, 0.11f)}));
     }},
    {"wolf",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head = Polygon(q, {{-0.1f, -0.92f},
                                        {0.2f, -0.84f},
                                        {0.42f, -0.4f},
                                        {0.86f, -0.2f},
                                        {0.62f, 0.2f},
                                        {0.6f, 0.95f},
                                        {0.24f, 0.52f},
                                        {-0.1f, 0.46f}});
         // The eyes rise outwards, from 0.02 to 0.14, which the fold turns into a slant on both
         // sides.
         return Cut(head, Join({Line(q, {0.18f, 0.02f}, {0.4f, 0.14f}, 0.11f), Disc(p, {0, -0.72f}, 0.1f)}));
     }},
    {"falcon",
     [](P p) { // from below, wings spread
         P q(std::fabs(p.x), p.y);
         // The outline goes from the head along the front of the wing to its tip at 0.97, then
         // back to the body and down to the tail.
         return Polygon(q, {{-0.1f, 0.72f},
                            {0.1f, 0.62f},
                            {0.14f, 0.4f},
                            {0.5f, 0.62f},
                            {0.97f, 0.2f},
                            {0.6f, 0.12f},
                            {0.22f, -0.12f},
                            {0.14f, -0.4f},
                            {0.3f, -0.86f},
                            {-0.1f, -0.76f}});
     }},
    {"shark",
     [](P p) {
         // Seen from the side, with the nose at the left. It has no mirror line, so the whole
         // outline is given and p is not folded.
         const float body = Polygon(p, {{-0.95f, 0},
                                        {-0.35f, 0.3f},
                                        {0.02f, 0.86f},
                                        {0.2f, 0.28f},
                                        {0.62f, 0.08f},
                                        {0.95f, 0.55f},
                                        {0.9f, -0.42f},
                                        {0.58f, -0.12f},
                                        {0.1f, -0.3f},
                                        {-0.1f, -0.66f},
                                        {-0.28f, -0.3f}});
         return Cut(body, Join({Disc(p, {-0.56f, 0.07f}, 0.07f), Line(p, {-0.26f, 0.16f}, {-0.26f, -0.08f}, 0.05f)}));
     }},
    {"hornet",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         // Stretching x by 1.9 makes the disc slim, 0.35 to either side and 0.66 up and down.
         const float body = Disc({p.x * 1.9f, p.y + 0.26f}, {}, 0.66f);
         // The stripes are 0.6 wide to either side, more than the body, so they cut right through
         // it. Head, wings and feelers are joined afterwards and stay whole.
         return Join({Cut(body, Join({Slab(p, {0, -0.18f}, {0.6f, 0.06f}), Slab(p, {0, -0.46f}, {0.6f, 0.06f})})),
                      Disc(p, {0, 0.58f}, 0.22f),
                      Polygon(q, {{0.16f, 0.3f}, {0.95f, 0.74f}, {0.9f, 0.2f}, {0.3f, 0.06f}}),
                      Line(q, {0.08f, 0.72f}, {0.3f, 0.95f}, 0.08f)});
     }},
    {"tally1", Tally<1>},
    {"tally2", Tally<2>},
    {"tally3", Tally<3>},
    {"tally4", Tally<4>},
    {"tally5", Tally<5>},
});

} // namespace

} // namespace game
