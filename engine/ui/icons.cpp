#include "engine/ui/icons.h"

#include "engine/math/vector.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <numbers>

namespace engine {

namespace {

using P = Vector2;
float Disc(P p, P c, float r) {
    return Distance(p, c) - r;
}
float Ring(P p, P c, float r, float w) {
    return std::fabs(Distance(p, c) - r) - w / 2;
}
float Slab(P p, P c, P half, float r = 0) {
    P q(std::fabs(p.x - c.x) - half.x + r, std::fabs(p.y - c.y) - half.y + r);
    return std::min(std::max(q.x, q.y), 0.f) + P(std::max(q.x, 0.f), std::max(q.y, 0.f)).magnitude() - r;
}
float Line(P p, P a, P b, float w) {
    P ab = b - a;
    return Distance(p, a + ab * Clamp01(Dot(p - a, ab) / ab.sqrMagnitude())) - w / 2;
}
float Polygon(P p, std::initializer_list<P> i_Corners) {
    const P* v = i_Corners.begin();
    size_t n = i_Corners.size();
    float d = (p - v[0]).sqrMagnitude(), sign = 1;
    for (size_t i = 0, k = n - 1; i < n; k = i++) {
        P e = v[k] - v[i], w = p - v[i], b = w - e * Clamp01(Dot(w, e) / e.sqrMagnitude());
        d = std::min(d, b.sqrMagnitude());
        bool c0 = p.y >= v[i].y, c1 = p.y<v[k].y, c2 = e.x * w.y> e.y * w.x;
        if ((c0 && c1 && c2) || (!c0 && !c1 && !c2)) sign = -sign;
    }
    return sign * std::sqrt(d);
}
float Join(std::initializer_list<float> d) {
    return std::min(d);
}
float Cut(float a, float b) {
    return std::max(a, -b);
}

template <int count>
float Tally(P p) { // as one counts on a wall: the fifth stroke crosses the others
    float d = 9;
    for (int i = 0; i < std::min(count, 4); ++i) {
        const float x = -0.66f + 0.44f * float(i);
        d = std::min(d, Line(p, {x, -0.75f}, {x, 0.75f}, 0.17f));
    }
    return count < 5 ? d : std::min(d, Line(p, {-0.9f, -0.55f}, {0.9f, 0.55f}, 0.17f));
}

float Distance(std::string_view i_Name, P p);
template <const char* const& sign>
float Coin(P p) { // with another sign on it
    constexpr float c_Size = 0.52f;
    return Cut(Disc(p, {}, 0.9f), Join({Ring(p, {}, 0.76f, 0.07f), Distance(sign, p / c_Size) * c_Size}));
}
constexpr const char *c_Duels = "plane", *c_Bombers = "bomb", *c_Low = "turbo", *c_Ships = "ship",
                     *c_Defence = "shield";

struct Icon {
    std::string_view name;
    float (*distance)(P);
};
const Icon c_Icons[] = {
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
         float bow = std::max(Ring(p, {0, 0.22f}, 0.4f, 0.2f), -(p.y - 0.1f));
         return Cut(Join({Slab(p, {0, -0.3f}, {0.62f, 0.48f}, 0.12f), bow, Line(p, {-0.4f, 0.22f}, {-0.4f, 0}, 0.2f),
                          Line(p, {0.4f, 0.22f}, {0.4f, 0}, 0.2f)}),
                    Join({Disc(p, {0, -0.22f}, 0.13f), Line(p, {0, -0.22f}, {0, -0.45f}, 0.12f)}));
     }},
    {"coin",
     [](P p) {
         return Cut(Disc(p, {}, 0.9f), Join({Ring(p, {}, 0.66f, 0.1f), Slab(p, {}, {0.1f, 0.34f}, 0.04f)}));
     }},
    {"coin_duels", Coin<c_Duels>},
    {"coin_bombers", Coin<c_Bombers>},
    {"coin_low", Coin<c_Low>},
    {"coin_ships", Coin<c_Ships>},
    {"coin_defence", Coin<c_Defence>},
    {"gem",
     [](P p) {
         float body = Polygon(p, {{-0.5f, 0.62f}, {0.5f, 0.62f}, {0.9f, 0.18f}, {0, -0.78f}, {-0.9f, 0.18f}});
         return Cut(body,
                    Join({Line(p, {-0.9f, 0.18f}, {0.9f, 0.18f}, 0.09f), Line(p, {-0.34f, 0.18f}, {0, -0.78f}, 0.07f),
                          Line(p, {0.34f, 0.18f}, {0, -0.78f}, 0.07f)}));
     }},
    {"gold",
     [](P p) { // three bars, one on top
         return Join({Polygon(p, {{-0.94f, -0.66f}, {-0.05f, -0.66f}, {-0.2f, -0.04f}, {-0.79f, -0.04f}}),
                      Polygon(p, {{0.05f, -0.66f}, {0.94f, -0.66f}, {0.79f, -0.04f}, {0.2f, -0.04f}}),
                      Polygon(p, {{-0.45f, 0.07f}, {0.45f, 0.07f}, {0.3f, 0.69f}, {-0.3f, 0.69f}})});
     }},
    {"silver_1",
     [](P p) { // a bag, tied
         float body = Join({Slab(p, {0, -0.42f}, {0.82f, 0.46f}, 0.36f),
                            Polygon(p, {{-0.78f, -0.3f}, {0.78f, -0.3f}, {0.28f, 0.44f}, {-0.28f, 0.44f}})});
         float neck = Polygon(p, {{-0.26f, 0.54f}, {0.26f, 0.54f}, {0.44f, 0.9f}, {-0.44f, 0.9f}});
         return Join({Cut(body, Slab(p, {0, -0.3f}, {0.1f, 0.28f}, 0.04f)), neck});
     }},
    {"silver_2",
     [](P p) { // a box of planks
         return Cut(
             Slab(p, {}, {0.88f, 0.7f}, 0.08f),
             Join({Line(p, {-0.9f, 0.26f}, {0.9f, 0.26f}, 0.08f), Line(p, {-0.9f, -0.26f}, {0.9f, -0.26f}, 0.08f),
                   Line(p, {-0.56f, 0.7f}, {-0.56f, -0.7f}, 0.08f), Line(p, {0.56f, 0.7f}, {0.56f, -0.7f}, 0.08f)}));
     }},
    {"silver_3",
     [](P p) { // a vault with its wheel
         float wheel = Join({Ring(p, {0, 0.06f}, 0.36f, 0.11f), Line(p, {-0.52f, 0.06f}, {0.52f, 0.06f}, 0.09f),
                             Line(p, {0, -0.46f}, {0, 0.58f}, 0.09f)});
         return Join({Cut(Slab(p, {0, 0.06f}, {0.86f, 0.8f}, 0.12f), wheel), Slab(p, {-0.54f, -0.84f}, {0.16f, 0.1f}),
                      Slab(p, {0.54f, -0.84f}, {0.16f, 0.1f})});
     }},
    {"chest",
     [](P p) {
         float body = Slab(p, {0, -0.34f}, {0.86f, 0.46f}, 0.08f), lid = Slab(p, {0, 0.42f}, {0.86f, 0.24f}, 0.2f);
         return Cut(Join({body, lid}), Slab(p, {0, -0.06f}, {0.17f, 0.2f}, 0.06f));
     }},
    {"cards",
     [](P p) {
         float back =
             Slab({p.x * 0.97f + p.y * 0.24f, p.y * 0.97f - p.x * 0.24f}, {-0.22f, 0.06f}, {0.42f, 0.66f}, 0.1f);
         float front = Slab(p, {0.26f, -0.08f}, {0.46f, 0.72f}, 0.1f);
         return Join({Cut(back, Slab(p, {0.26f, -0.08f}, {0.56f, 0.82f}, 0.1f)), front});
     }},
    {"turbo",
     [](P p) { // faster ahead
         return Join({Polygon(p, {{-0.86f, 0.62f}, {0.02f, 0}, {-0.86f, -0.62f}}),
                      Polygon(p, {{0.02f, 0.62f}, {0.9f, 0}, {0.02f, -0.62f}})});
     }},
    {"agile",
     [](P p) { // a path that bends twice
         return Join({Line(p, {-0.72f, -0.7f}, {-0.72f, 0.1f}, 0.24f), Line(p, {-0.72f, 0.1f}, {0.1f, 0.1f}, 0.24f),
                      Line(p, {0.1f, 0.1f}, {0.1f, -0.4f}, 0.24f), Line(p, {0.1f, -0.4f}, {0.56f, -0.4f}, 0.24f),
                      Line(p, {0.56f, -0.4f}, {0.56f, 0.4f}, 0.24f),
                      Polygon(p, {{0.16f, 0.34f}, {0.56f, 0.9f}, {0.96f, 0.34f}})});
     }},
    {"cup",
     [](P p) {
         float bowl = std::max(Disc(p, {0, 0.42f}, 0.62f), p.y - 0.74f);
         return Join({bowl, Ring(P(std::fabs(p.x), p.y), {0.62f, 0.4f}, 0.25f, 0.13f),
                      Line(p, {0, -0.2f}, {0, -0.6f}, 0.2f), Slab(p, {0, -0.74f}, {0.46f, 0.12f}, 0.05f)});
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
    {"skill",
     [](P p) { // a token with wings
         P q(std::fabs(p.x), p.y);
         float token = Polygon(q, {{0, 0.94f}, {0.8f, 0.47f}, {0.8f, -0.47f}, {0, -0.94f}});
         return Cut(token, Join({Line(q, {0, 0.3f}, {0.52f, 0.02f}, 0.16f), Line(q, {0, -0.06f}, {0.4f, -0.28f}, 0.16f),
                                 Line(q, {0, -0.42f}, {0.22f, -0.54f}, 0.14f)}));
     }},
    {"cool",
     [](P p) { // a flake of snow
         float d = 9;
         for (float angle : {0.5235988f, 1.5707963f, 2.6179939f}) {
             const P way(std::cos(angle), std::sin(angle)), aside(-way.y, way.x);
             const P q(std::fabs(Dot(p, way)), std::fabs(Dot(p, aside)));
             d = Join({d, Line(q, {0, 0}, {0.84f, 0}, 0.15f), Line(q, {0.46f, 0}, {0.74f, 0.26f}, 0.13f)});
         }
         return d;
     }},
    {"height",
     [](P p) { // up from the ground
         P q(std::fabs(p.x), p.y);
         return Join({Slab(p, {0, -0.78f}, {0.8f, 0.1f}, 0.05f), Line(p, {0, -0.45f}, {0, 0.5f}, 0.2f),
                      Polygon(q, {{0, 0.94f}, {0.5f, 0.32f}, {0, 0.32f}})});
     }},
    {"aim",
     [](P p) {
         P q(std::fabs(p.x), std::fabs(p.y));
         return Join({Ring(p, {}, 0.6f, 0.16f), Disc(p, {}, 0.12f), Line(q, {0.5f, 0}, {0.9f, 0}, 0.16f),
                      Line(q, {0, 0.5f}, {0, 0.9f}, 0.16f)});
     }},
    {"turn",
     [](P p) { // there and back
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
         const float turned = angle - part * std::round(angle / part);
         return Join(
             {Disc(p, {}, 0.34f), Line({r * std::cos(turned), r * std::sin(turned)}, {0.56f, 0}, {0.86f, 0}, 0.17f)});
     }},
    {"gear",
     [](P p) {
         float angle = std::atan2(p.y, p.x), part = 6.2831853f / 8, turned = angle - part * std::round(angle / part),
               r = p.magnitude();
         return Cut(Join({Disc(p, {}, 0.64f),
                          Slab({r * std::cos(turned), r * std::sin(turned)}, {0.68f, 0}, {0.2f, 0.15f}, 0.05f)}),
                    Disc(p, {}, 0.28f));
     }},
    {"wheel", // six pieces and the pointer above
     [](P p) {
         float spokes = 9;
         for (float angle : {0.5236f, 1.5708f, 2.618f}) {
             const P way(std::cos(angle) * 0.62f, std::sin(angle) * 0.62f);
             spokes = Join({spokes, Line(p, way * -1.f, way, 0.11f)});
         }
         const P middle(0, -0.1f);
         return Join({Ring(p, middle, 0.68f, 0.16f), std::max(spokes, Disc(p, middle, 0.62f)), Disc(p, middle, 0.17f),
                      Polygon(p, {{-0.2f, 0.95f}, {0.2f, 0.95f}, {0, 0.52f}})});
     }},
    {"ticket", // torn off along a row of holes
     [](P p) {
         float d = Cut(Slab(p, {}, {0.92f, 0.54f}, 0.1f),
                       Join({Disc(p, {0.36f, 0.54f}, 0.15f), Disc(p, {0.36f, -0.54f}, 0.15f)}));
         for (float y : {-0.2f, 0.f, 0.2f}) d = Cut(d, Disc(p, {0.36f, y}, 0.05f));
         return Cut(d, Ring(p, {-0.26f, 0}, 0.2f, 0.12f));
     }},
    {"crown",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         return Join({Polygon(q, {{0, 0.62f}, {0.36f, 0}, {0.86f, 0.5f}, {0.72f, -0.42f}, {0, -0.42f}}),
                      Slab(p, {0, -0.68f}, {0.72f, 0.13f}, 0.04f), Disc(q, {0.86f, 0.56f}, 0.11f),
                      Disc(p, {0, 0.7f}, 0.12f)});
     }},
    {"film", // watch it
     [](P p) {
         return Cut(Slab(p, {}, {0.94f, 0.66f}, 0.14f), Polygon(p, {{-0.26f, 0.36f}, {0.4f, 0}, {-0.26f, -0.36f}}));
     }},
    {"clock",
     [](P p) {
         return Join(
             {Ring(p, {}, 0.74f, 0.2f), Line(p, {0, 0}, {0, 0.42f}, 0.17f), Line(p, {0, 0}, {0.3f, -0.14f}, 0.17f)});
     }},
    {"plane",
     [](P p) { // from above, flying up
         P q(std::fabs(p.x), p.y);
         return Join(
             {Polygon(q, {{-0.1f, 0.95f}, {0.08f, 0.9f}, {0.13f, 0.6f}, {0.1f, -0.7f}, {0, -0.9f}, {-0.1f, -0.7f}}),
              Polygon(q, {{0, 0.42f}, {0.9f, 0.2f}, {0.95f, 0.08f}, {0.88f, 0}, {0, -0.08f}}),
              Polygon(q, {{0, -0.52f}, {0.36f, -0.6f}, {0.36f, -0.74f}, {0, -0.78f}})});
     }},
    {"bomb",
     [](P p) { // falls with its nose down
         P q(std::fabs(p.x), p.y);
         float body =
             Join({Disc(p, {0, -0.25f}, 0.44f), Polygon(q, {{0, 0.45f}, {0.16f, 0.45f}, {0.44f, -0.2f}, {0, -0.4f}}),
                   Polygon(q, {{0, -0.5f}, {0.3f, -0.5f}, {0, -0.92f}})});
         return Join({body, Polygon(q, {{0, 0.4f}, {0.46f, 0.62f}, {0.46f, 0.92f}, {0, 0.68f}})});
     }},
    {"rocket",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         return Join({Polygon(q, {{0, 0.95f}, {0.2f, 0.5f}, {0.2f, -0.55f}, {0, -0.55f}}),
                      Polygon(q, {{0.14f, -0.15f}, {0.52f, -0.6f}, {0.52f, -0.78f}, {0.14f, -0.55f}}),
                      Polygon(q, {{0, -0.62f}, {0.14f, -0.62f}, {0, -0.95f}})});
     }},
    {"gun",
     [](P p) { // three rounds
         float d = 9;
         for (float x : {-0.56f, 0.f, 0.56f})
             d = Join({d, Slab(p, {x, -0.25f}, {0.19f, 0.5f}, 0.04f),
                       Disc({(p.x - x) * 1.4f, (p.y - 0.34f) * 0.62f}, {}, 0.27f)});
         return d;
     }},
    {"turret",
     [](P p) { // a dome with two barrels that look up
         float barrels =
             Join({Line(p, {0.02f, 0.1f}, {0.62f, 0.7f}, 0.16f), Line(p, {0.26f, -0.1f}, {0.86f, 0.5f}, 0.16f)});
         return Join({std::max(Disc(p, {-0.1f, -0.4f}, 0.62f), -0.4f - p.y),
                      Slab(p, {-0.1f, -0.62f}, {0.84f, 0.14f}, 0.05f), barrels});
     }},
    {"propeller",
     [](P p) {
         float d = Disc(p, {}, 0.22f);
         for (float angle : {1.5707963f, 3.6651914f, 5.7595865f}) {
             const P way(std::cos(angle), std::sin(angle)), aside(-way.y, way.x);
             const P q(Dot(p, way) - 0.56f, Dot(p, aside));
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
         return Cut(head, Join({Disc(q, {0.29f, 0.1f}, 0.2f), Polygon(q, {{0, -0.12f}, {0.1f, -0.32f}, {0, -0.32f}}),
                                Line(q, {0.14f, -0.62f}, {0.14f, -0.9f}, 0.08f)}));
     }},
    {"ship",
     [](P p) {
         return Join({Polygon(p, {{-0.92f, -0.12f}, {0.92f, -0.12f}, {0.68f, -0.6f}, {-0.7f, -0.6f}}),
                      Slab(p, {-0.1f, 0.06f}, {0.4f, 0.2f}), Slab(p, {-0.05f, 0.4f}, {0.12f, 0.3f})});
     }},
    {"flag",
     [](P p) {
         return Join({Line(p, {-0.55f, -0.85f}, {-0.55f, 0.85f}, 0.18f),
                      Polygon(p, {{-0.45f, 0.85f}, {0.8f, 0.42f}, {-0.45f, 0}})});
     }},
    {"pilot",
     [](P p) {
         return Join({Disc(p, {0, 0.36f}, 0.4f), std::max(Disc(p, {0, -0.98f}, 0.84f), -0.86f - p.y)});
     }},
    {"brush",
     [](P p) {
         return Join(
             {Line(p, {0.72f, 0.72f}, {0.05f, 0.05f}, 0.24f),
              Polygon(p, {{-0.12f, 0.2f}, {0.2f, -0.12f}, {-0.2f, -0.62f}, {-0.86f, -0.86f}, {-0.62f, -0.2f}})});
     }},
    {"sun",
     [](P p) {
         const float angle = std::atan2(p.y, p.x), sector = std::numbers::pi_v<float> / 4;
         const float inSector = angle - std::round(angle / sector) * sector, r = p.magnitude();
         return Join({Disc(p, {}, 0.42f),
                      Line({r * std::cos(inSector), r * std::sin(inSector)}, {0.66f, 0}, {0.86f, 0}, 0.16f)});
     }},
    {"snow",
     [](P p) {
         const float angle = std::atan2(p.y, p.x), sector = std::numbers::pi_v<float> / 3;
         const float inSector = angle - std::round(angle / sector) * sector, r = p.magnitude();
         const P q(r * std::cos(inSector), std::fabs(r * std::sin(inSector)));
         return Join({Line(q, {0, 0}, {0.86f, 0}, 0.15f), Line(q, {0.48f, 0}, {0.72f, 0.24f}, 0.13f)});
     }},
    {"waves",
     [](P p) {
         float d = 9;
         for (float y : {0.45f, 0.f, -0.45f})
             d = std::min(d,
                          std::max(std::fabs(p.y - y - 0.13f * std::sin(p.x * 6.5f)) - 0.09f, std::fabs(p.x) - 0.85f));
         return d;
     }},
    {"spanner",
     [](P p) {
         const float jaw = Cut(Disc(p, {0.48f, 0.48f}, 0.42f), Line(p, {0.56f, 0.56f}, {1, 1}, 0.3f));
         return Join({Line(p, {-0.62f, -0.62f}, {0.35f, 0.35f}, 0.3f), jaw});
     }},
    {"headset",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         return Join({std::max(Ring(p, {0, 0.1f}, 0.68f, 0.16f), -p.y), Slab(q, {0.66f, -0.12f}, {0.17f, 0.32f}, 0.08f),
                      Line(p, {0.66f, -0.4f}, {0.2f, -0.78f}, 0.12f)});
     }},
    {"owl",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head =
             Join({Disc(p, {0, -0.05f}, 0.76f), Polygon(q, {{0.2f, 0.55f}, {0.72f, 0.95f}, {0.74f, 0.1f}})});
         return Cut(head, Join({Ring(q, {0.31f, 0.1f}, 0.24f, 0.11f),
                                Polygon(q, {{-0.1f, -0.1f}, {0.13f, -0.14f}, {0, -0.5f}, {-0.1f, -0.5f}})}));
     }},
    {"fox",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head = Polygon(
             q, {{-0.1f, -0.9f}, {0.1f, -0.88f}, {0.86f, 0.08f}, {0.8f, 0.92f}, {0.32f, 0.48f}, {-0.1f, 0.42f}});
         return Cut(head, Join({Disc(q, {0.34f, 0.02f}, 0.1f), Disc(p, {0, -0.66f}, 0.11f)}));
     }},
    {"cat",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head =
             Join({Disc(p, {0, -0.12f}, 0.74f), Polygon(q, {{0.1f, 0.5f}, {0.7f, 0.95f}, {0.72f, 0.1f}})});
         return Cut(head, Join({Disc({q.x - 0.32f, (p.y - 0.05f) * 0.6f}, {}, 0.1f), Disc(p, {0, -0.3f}, 0.08f),
                                Line(q, {0.3f, -0.36f}, {0.8f, -0.28f}, 0.05f),
                                Line(q, {0.28f, -0.48f}, {0.7f, -0.56f}, 0.05f)}));
     }},
    {"bear",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         const float head = Join({Disc(p, {0, -0.1f}, 0.76f), Disc(q, {0.58f, 0.56f}, 0.28f)});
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
         return Cut(head, Join({Line(q, {0.18f, 0.02f}, {0.4f, 0.14f}, 0.11f), Disc(p, {0, -0.72f}, 0.1f)}));
     }},
    {"falcon",
     [](P p) { // from below, wings spread
         P q(std::fabs(p.x), p.y);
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
         const float body = Disc({p.x * 1.9f, p.y + 0.26f}, {}, 0.66f);
         return Join({Cut(body, Join({Slab(p, {0, -0.18f}, {0.6f, 0.06f}), Slab(p, {0, -0.46f}, {0.6f, 0.06f})})),
                      Disc(p, {0, 0.58f}, 0.22f),
                      Polygon(q, {{0.16f, 0.3f}, {0.95f, 0.74f}, {0.9f, 0.2f}, {0.3f, 0.06f}}),
                      Line(q, {0.08f, 0.72f}, {0.3f, 0.95f}, 0.08f)});
     }},
    {"letter",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         return Cut(Slab(p, {}, {0.86f, 0.6f}, 0.1f), Line(q, {0, -0.08f}, {0.8f, 0.5f}, 0.12f));
     }},
    {"tally1", Tally<1>},
    {"tally2", Tally<2>},
    {"tally3", Tally<3>},
    {"tally4", Tally<4>},
    {"tally5", Tally<5>},
    {"arrow",
     [](P p) { // points up
         P q(std::fabs(p.x), p.y);
         return Polygon(q, {{0, 0.85f}, {0.75f, -0.7f}, {0, -0.35f}});
     }},
};

float Distance(std::string_view i_Name, P p) {
    float distance = 9;
    IconDistance(i_Name, p.x, p.y, distance);
    return distance;
}

} // namespace

bool IconDistance(std::string_view i_Name, float i_X, float i_Y, float& o_Distance) {
    for (const Icon& icon : c_Icons)
        if (icon.name == i_Name) {
            o_Distance = icon.distance({i_X, i_Y});
            return true;
        }
    return false;
}

} // namespace engine
