/*
 * Keeps a table from names to distance functions and fills it with the built-in signs before main
 * begins. A sign is computed from a point: the functions in Shape each give a signed distance,
 * negative inside and positive outside, and Join and Cut combine such distances into one.
 * Registering an Icons object writes to the table, IconDistance looks a name up and calls what it
 * finds, and Shape::Sign goes through the same lookup so that one sign can be a part of another.
 * The functions hold no state, so the table is the only thing shared.
 */
#include "engine/ui/icons.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace engine {

using P = Vector2;
// The map lives inside the function so that it is built on first use. Static Icons objects of
// other sources may be constructed earlier than anything here, and they still find a finished map.
static std::map<std::string_view, float (*)(P)>& All() {
    static std::map<std::string_view, float (*)(P)> s_All;
    return s_All;
}
// The key is a view of the name and copies no characters, so the name has to live as long as the
// program. A name listed twice keeps the function that was registered last.
Icons::Icons(std::initializer_list<Icon> i_Icons) {
    for (const Icon& icon : i_Icons) All()[icon.name] = icon.distance;
}
// For an unknown name o_Distance stays as the caller left it. Shape::Sign relies on that for its
// default.
bool IconDistance(std::string_view i_Name, float i_X, float i_Y, float& o_Distance) {
    const auto icon = All().find(i_Name);
    if (icon == All().end()) return false;
    o_Distance = icon->second({i_X, i_Y});
    return true;
}

float Shape::Disc(P p, P c, float r) {
    return Distance(p, c) - r;
}
float Shape::Ring(P p, P c, float r, float w) {
    // The width is spread evenly about the radius: 0.74 with a width of 0.2 covers 0.64 to 0.84.
    return std::fabs(Distance(p, c) - r) - w / 2;
}
float Shape::Slab(P p, P c, P half, float r) {
    // The box is shrunk by the rounding and the result is widened again by r, which rounds the
    // corners. With a half size of 0.62 by 0.48 and r = 0.12, a point 0.62 to the right of the
    // center gives q = (0.12, -0.36), a length of 0.12, and so 0: exactly on the edge.
    P q(std::fabs(p.x - c.x) - half.x + r, std::fabs(p.y - c.y) - half.y + r);
    return std::min(std::max(q.x, q.y), 0.f) + P(std::max(q.x, 0.f), std::max(q.y, 0.f)).magnitude() - r;
}
float Shape::Line(P p, P a, P b, float w) {
    P ab = b - a;
    // Clamping the projection to the stretch from a to b gives the line round ends that reach w /
    // 2 past both points. The two points must differ, or the division is 0 / 0.
    return Distance(p, a + ab * Clamp01(Dot(p - a, ab) / ab.sqrMagnitude())) - w / 2;
}
float Shape::Polygon(P p, std::initializer_list<P> i_Corners) {
    const P* v = i_Corners.begin();
    size_t n = i_Corners.size();
    // Distances stay squared until the end, so one root is enough for all edges. At least one
    // corner is needed, and neighbouring corners must differ because an edge's length is divided
    // by.
    float d = (p - v[0]).sqrMagnitude(), sign = 1;
    for (size_t i = 0, k = n - 1; i < n; k = i++) {
        P e = v[k] - v[i], w = p - v[i], b = w - e * Clamp01(Dot(w, e) / e.sqrMagnitude());
        d = std::min(d, b.sqrMagnitude());
        // A ray to one side of p is tested against each edge, and each crossing turns the sign, so
        // an odd number means inside. One end counts with >= and the other with <, so a corner
        // shared by two edges is not counted twice.
        bool c0 = p.y >= v[i].y, c1 = p.y<v[k].y, c2 = e.x * w.y> e.y * w.x;
        if ((c0 && c1 && c2) || (!c0 && !c1 && !c2)) sign = -sign;
    }
    return sign * std::sqrt(d);
}
float Shape::Join(std::initializer_list<float> d) {
    return std::min(d);
}
float Shape::Cut(float a, float b) {
    // Outside of b its negated distance is below 0 and a decides; inside of b it is above 0 and
    // the place falls out of the shape.
    return std::max(a, -b);
}

float Shape::Sign(std::string_view i_Name, P p) {
    // An unknown name answers 9, far outside everywhere, so within Join it adds nothing to the
    // nearer parts.
    float distance = 9;
    IconDistance(i_Name, p.x, p.y, distance);
    return distance;
}

using namespace Shape;

static const Icons s_Icons({
    {"check",
     [](P p) {
         return Join(
             {Line(p, {-0.65f, 0.02f}, {-0.2f, -0.48f}, 0.26f), Line(p, {-0.2f, -0.48f}, {0.68f, 0.55f}, 0.26f)});
     }},
    {"cross",
     [](P p) {
         return Join(
             {Line(p, {-0.55f, -0.55f}, {0.55f, 0.55f}, 0.26f), Line(p, {-0.55f, 0.55f}, {0.55f, -0.55f}, 0.26f)});
     }},
    {"plus",
     [](P p) {
         return Join({Line(p, {-0.6f, 0}, {0.6f, 0}, 0.26f), Line(p, {0, -0.6f}, {0, 0.6f}, 0.26f)});
     }},
    {"minus",
     [](P p) {
         return Line(p, {-0.6f, 0}, {0.6f, 0}, 0.26f);
     }},
    {"back",
     [](P p) {
         return Join({Line(p, {0.3f, 0.65f}, {-0.35f, 0}, 0.26f), Line(p, {-0.35f, 0}, {0.3f, -0.65f}, 0.26f)});
     }},
    {"next",
     [](P p) {
         return Join({Line(p, {-0.3f, 0.65f}, {0.35f, 0}, 0.26f), Line(p, {0.35f, 0}, {-0.3f, -0.65f}, 0.26f)});
     }},
    {"down",
     [](P p) {
         return Join({Line(p, {-0.65f, 0.3f}, {0, -0.35f}, 0.26f), Line(p, {0, -0.35f}, {0.65f, 0.3f}, 0.26f)});
     }},
    {"menu",
     [](P p) {
         return Join({Line(p, {-0.65f, 0.5f}, {0.65f, 0.5f}, 0.2f), Line(p, {-0.65f, 0}, {0.65f, 0}, 0.2f),
                      Line(p, {-0.65f, -0.5f}, {0.65f, -0.5f}, 0.2f)});
     }},
    {"search",
     [](P p) {
         return Join({Ring(p, {-0.18f, 0.18f}, 0.5f, 0.2f), Line(p, {0.24f, -0.24f}, {0.72f, -0.72f}, 0.26f)});
     }},
    {"info",
     [](P p) {
         return Cut(Disc(p, {}, 0.9f), Join({Disc(p, {0, 0.42f}, 0.14f), Line(p, {0, 0.1f}, {0, -0.45f}, 0.2f)}));
     }},
    {"lock",
     [](P p) {
         // The second term keeps only what lies above y = 0.1. The two upright lines at x = -0.4
         // and 0.4 then carry the half ring down into the body.
         float bow = std::max(Ring(p, {0, 0.22f}, 0.4f, 0.2f), -(p.y - 0.1f));
         return Cut(Join({Slab(p, {0, -0.3f}, {0.62f, 0.48f}, 0.12f), bow, Line(p, {-0.4f, 0.22f}, {-0.4f, 0}, 0.2f),
                          Line(p, {0.4f, 0.22f}, {0.4f, 0}, 0.2f)}),
                    Join({Disc(p, {0, -0.22f}, 0.13f), Line(p, {0, -0.22f}, {0, -0.45f}, 0.12f)}));
     }},
    {"gear",
     [](P p) {
         // The angle is folded into one eighth of a turn around the x axis, so a single slab there
         // becomes eight teeth. At 50 degrees the nearest multiple of 45 is 45, and the point is
         // tested as if it stood at 5.
         float angle = std::atan2(p.y, p.x), part = 6.2831853f / 8, turned = angle - part * std::round(angle / part),
               r = p.magnitude();
         return Cut(Join({Disc(p, {}, 0.64f),
                          Slab({r * std::cos(turned), r * std::sin(turned)}, {0.68f, 0}, {0.2f, 0.15f}, 0.05f)}),
                    Disc(p, {}, 0.28f));
     }},
    {"clock",
     [](P p) {
         return Join(
             {Ring(p, {}, 0.74f, 0.2f), Line(p, {0, 0}, {0, 0.42f}, 0.17f), Line(p, {0, 0}, {0.3f, -0.14f}, 0.17f)});
     }},
    {"film", // watch it
     [](P p) {
         return Cut(Slab(p, {}, {0.94f, 0.66f}, 0.14f), Polygon(p, {{-0.26f, 0.36f}, {0.4f, 0}, {-0.26f, -0.36f}}));
     }},
    {"flag",
     [](P p) {
         return Join({Line(p, {-0.55f, -0.85f}, {-0.55f, 0.85f}, 0.18f),
                      Polygon(p, {{-0.45f, 0.85f}, {0.8f, 0.42f}, {-0.45f, 0}})});
     }},
    {"arrow",
     [](P p) { // points up
         P q(std::fabs(p.x), p.y);
         return Polygon(q, {{0, 0.85f}, {0.75f, -0.7f}, {0, -0.35f}});
     }},
    {"star",
     [](P p) {
         return Polygon(p, {{0, 0.92f},
                            {0.24f, 0.3f},
                            {0.88f, 0.28f},
                            {0.38f, -0.14f},
                            {0.56f, -0.78f},
                            {0, -0.42f},
                            {-0.56f, -0.78f},
                            {-0.38f, -0.14f},
                            {-0.88f, 0.28f},
                            {-0.24f, 0.3f}});
     }},
});

} // namespace engine
