// Signs of what one owns, wins and buys.
#include "engine/ui/icons.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

namespace {

using namespace Shape;
using P = Vector2;

// The sign is a reference to a pointer because a string literal cannot be a template argument.
// That way each coin is a plain function of a point, as the table wants it.
template <const char* const& sign>
float Coin(P p) { // with another sign on it
    constexpr float c_Size = 0.52f;
    // Dividing p makes the other sign smaller, and multiplying the result turns its distance back
    // into the coin's measure. A wing tip at 0.95 thus lands at 0.49, well inside the ring at
    // 0.76. Ring and sign are both cut out of the disc.
    return Cut(Disc(p, {}, 0.9f), Join({Ring(p, {}, 0.76f, 0.07f), Sign(sign, p / c_Size) * c_Size}));
}
// Names from the table of battle signs, which Sign looks up when a coin is measured. They are
// variables of the namespace, since a template can refer to these but not to a literal.
constexpr const char *c_Duels = "plane", *c_Bombers = "bomb", *c_Low = "turbo", *c_Ships = "ship",
                     *c_Defence = "shield", *c_Salvage = "spanner";

// As with the battle signs, each function gives a distance that is below zero inside. Lines and
// marks within a sign are made by cutting, so they show as gaps and not in a second colour.
const Icons s_Goods({
    {"coin",
     [](P p) {
         return Cut(Disc(p, {}, 0.9f), Join({Ring(p, {}, 0.66f, 0.1f), Slab(p, {}, {0.1f, 0.34f}, 0.04f)}));
     }},
    {"coin_salvage", Coin<c_Salvage>},
    {"coin_duels", Coin<c_Duels>},
    {"coin_bombers", Coin<c_Bombers>},
    {"coin_low", Coin<c_Low>},
    {"coin_ships", Coin<c_Ships>},
    {"coin_defence", Coin<c_Defence>},
    {"gem",
     [](P p) {
         float body = Polygon(p, {{-0.5f, 0.62f}, {0.5f, 0.62f}, {0.9f, 0.18f}, {0, -0.78f}, {-0.9f, 0.18f}});
         // The grooves start at the corners of the outline and meet at its lower tip, which parts
         // the stone into facets.
         return Cut(body,
                    Join({Line(p, {-0.9f, 0.18f}, {0.9f, 0.18f}, 0.09f), Line(p, {-0.34f, 0.18f}, {0, -0.78f}, 0.07f),
                          Line(p, {0.34f, 0.18f}, {0, -0.78f}, 0.07f)}));
     }},
    {"gold",
     [](P p) { // three bars, one on top
         // The bars are kept about 0.1 apart, or they would run together into one shape.
         return Join({Polygon(p, {{-0.94f, -0.66f}, {-0.05f, -0.66f}, {-0.2f, -0.04f}, {-0.79f, -0.04f}}),
                      Polygon(p, {{0.05f, -0.66f}, {0.94f, -0.66f}, {0.79f, -0.04f}, {0.2f, -0.04f}}),
                      Polygon(p, {{-0.45f, 0.07f}, {0.45f, 0.07f}, {0.3f, 0.69f}, {-0.3f, 0.69f}})});
     }},
    {"silver_1",
     [](P p) { // a bag, tied
         float body = Join({Slab(p, {0, -0.42f}, {0.82f, 0.46f}, 0.36f),
                            Polygon(p, {{-0.78f, -0.3f}, {0.78f, -0.3f}, {0.28f, 0.44f}, {-0.28f, 0.44f}})});
         // The neck begins at 0.54 while the bag ends at 0.44; the gap between them is the string.
         float neck = Polygon(p, {{-0.26f, 0.54f}, {0.26f, 0.54f}, {0.44f, 0.9f}, {-0.44f, 0.9f}});
         // Only the bag gets the slot: the neck is joined after the cut.
         return Join({Cut(body, Slab(p, {0, -0.3f}, {0.1f, 0.28f}, 0.04f)), neck});
     }},
    {"silver_2",
     [](P p) { // a box of planks
         // The level grooves go to 0.9, a little past the box at 0.88, so that they are open at
         // its sides.
         return Cut(
             Slab(p, {}, {0.88f, 0.7f}, 0.08f),
             Join({Line(p, {-0.9f, 0.26f}, {0.9f, 0.26f}, 0.08f), Line(p, {-0.9f, -0.26f}, {0.9f, -0.26f}, 0.08f),
                   Line(p, {-0.56f, 0.7f}, {-0.56f, -0.7f}, 0.08f), Line(p, {0.56f, 0.7f}, {0.56f, -0.7f}, 0.08f)}));
     }},
    {"silver_3",
     [](P p) { // a vault with its wheel
         // All pieces of the wheel share the door's middle at 0.06. The bars reach 0.52 from it,
         // past the ring of 0.36, and so stand out as handles.
         float wheel = Join({Ring(p, {0, 0.06f}, 0.36f, 0.11f), Line(p, {-0.52f, 0.06f}, {0.52f, 0.06f}, 0.09f),
                             Line(p, {0, -0.46f}, {0, 0.58f}, 0.09f)});
         // The feet end at -0.74, just where the door begins.
         return Join({Cut(Slab(p, {0, 0.06f}, {0.86f, 0.8f}, 0.12f), wheel), Slab(p, {-0.54f, -0.84f}, {0.16f, 0.1f}),
                      Slab(p, {0.54f, -0.84f}, {0.16f, 0.1f})});
     }},
    {"chest",
     [](P p) {
         // The body ends at 0.12 and the lid starts at 0.18, which leaves the line between them.
         // The lock reaches up to 0.14 and so opens into that line.
         float body = Slab(p, {0, -0.34f}, {0.86f, 0.46f}, 0.08f), lid = Slab(p, {0, 0.42f}, {0.86f, 0.24f}, 0.2f);
         return Cut(Join({body, lid}), Slab(p, {0, -0.06f}, {0.17f, 0.2f}, 0.06f));
     }},
    {"chest_small", // a plain box
     [](P p) {
         // Built like the chest above, with the same gap of 0.06 between body and lid.
         float body = Slab(p, {0, -0.3f}, {0.62f, 0.4f}, 0.08f), lid = Slab(p, {0, 0.34f}, {0.62f, 0.18f}, 0.14f);
         return Cut(Join({body, lid}), Slab(p, {0, -0.04f}, {0.15f, 0.17f}, 0.05f));
     }},
    {"chest_big", // with a domed lid and two bands
     [](P p) {
         float body = Slab(p, {0, -0.42f}, {0.96f, 0.46f}, 0.08f);
         // A slab this round would have round corners below as well. It therefore starts lower, at
         // -0.26, and is cut level at 0.12.
         float lid = std::max(Slab(p, {0, 0.3f}, {0.96f, 0.56f}, 0.44f), 0.12f - p.y);
         const P q(std::fabs(p.x), p.y);
         // The fold makes two bands of one line, which runs past the chest above and below so that
         // lid and body are both parted through.
         return Cut(Join({body, lid}),
                    Join({Slab(p, {0, -0.02f}, {0.17f, 0.22f}, 0.06f), Line(q, {0.56f, 0.9f}, {0.56f, -0.9f}, 0.09f)}));
     }},
    {"chest_cards", // open, with cards in it
     [](P p) {
         // Turns the point, so that what is measured with it leans about 14 degrees to the left.
         // The squares of 0.97 and 0.24 add up to nearly 1, so lengths stay as they are.
         const P aside(p.x * 0.97f + p.y * 0.24f, p.y * 0.97f - p.x * 0.24f);
         const float front = Slab(p, {0.26f, 0.3f}, {0.32f, 0.58f}, 0.08f);
         // The cut is the front card made 0.1 larger on every side. It leaves a gap around that
         // card, without which the two would melt together.
         const float back =
             Cut(Slab(aside, {-0.2f, 0.32f}, {0.3f, 0.52f}, 0.08f), Slab(p, {0.26f, 0.3f}, {0.42f, 0.68f}, 0.08f));
         const float body =
             Cut(Slab(p, {0, -0.46f}, {0.88f, 0.42f}, 0.08f), Slab(p, {0, -0.3f}, {0.17f, 0.14f}, 0.06f));
         // The cards are cut with the box made larger by 0.1 before the box is joined. They end at
         // 0.06, and the box begins at -0.04.
         return Join({Cut(Join({back, front}), Slab(p, {0, -0.46f}, {0.98f, 0.52f}, 0.08f)), body});
     }},
    {"cards",
     [](P p) {
         // The same lean as in the open chest. Here too the back card is cut with a larger front
         // card before the two are joined.
         float back =
             Slab({p.x * 0.97f + p.y * 0.24f, p.y * 0.97f - p.x * 0.24f}, {-0.22f, 0.06f}, {0.42f, 0.66f}, 0.1f);
         float front = Slab(p, {0.26f, -0.08f}, {0.46f, 0.72f}, 0.1f);
         return Join({Cut(back, Slab(p, {0.26f, -0.08f}, {0.56f, 0.82f}, 0.1f)), front});
     }},
    {"cup",
     [](P p) {
         // The disc is cut level at 0.74 for the rim. Its lowest point is -0.2, where the stem
         // begins.
         float bowl = std::max(Disc(p, {0, 0.42f}, 0.62f), p.y - 0.74f);
         return Join({bowl, Ring(P(std::fabs(p.x), p.y), {0.62f, 0.4f}, 0.25f, 0.13f),
                      Line(p, {0, -0.2f}, {0, -0.6f}, 0.2f), Slab(p, {0, -0.74f}, {0.46f, 0.12f}, 0.05f)});
     }},
    {"crown",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         // The fold gives both side points and their balls. The band below ends at -0.55, clear of
         // the crown at -0.42.
         return Join({Polygon(q, {{0, 0.62f}, {0.36f, 0}, {0.86f, 0.5f}, {0.72f, -0.42f}, {0, -0.42f}}),
                      Slab(p, {0, -0.68f}, {0.72f, 0.13f}, 0.04f), Disc(q, {0.86f, 0.56f}, 0.11f),
                      Disc(p, {0, 0.7f}, 0.12f)});
     }},
    {"tag", // of a price, with the hole for its string
     [](P p) {
         // Leans the tag about 35 degrees, with its tip to the upper right. The hole is measured
         // in the same turned point, so it stays in place if the lean is changed.
         const P q(p.x * 0.82f + p.y * 0.57f, p.y * 0.82f - p.x * 0.57f);
         return Cut(Polygon(q, {{-0.92f, 0.5f}, {0.4f, 0.5f}, {0.92f, 0}, {0.4f, -0.5f}, {-0.92f, -0.5f}}),
                    Disc(q, {0.46f, 0}, 0.15f));
     }},
    {"wheel", // six pieces and the pointer above
     [](P p) {
         float spokes = 9;
         // Each line runs both ways from the middle, so three of them make six spokes.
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
         // The discs sit right on the upper and lower edge, so that half of each bites into the
         // ticket. They share x = 0.36 with the holes below, which makes one row to tear along.
         float d = Cut(Slab(p, {}, {0.92f, 0.54f}, 0.1f),
                       Join({Disc(p, {0.36f, 0.54f}, 0.15f), Disc(p, {0.36f, -0.54f}, 0.15f)}));
         for (float y : {-0.2f, 0.f, 0.2f}) d = Cut(d, Disc(p, {0.36f, y}, 0.05f));
         return Cut(d, Ring(p, {-0.26f, 0}, 0.2f, 0.12f));
     }},
    {"skill",
     [](P p) { // a token with wings
         P q(std::fabs(p.x), p.y);
         float token = Polygon(q, {{0, 0.94f}, {0.8f, 0.47f}, {0.8f, -0.47f}, {0, -0.94f}});
         // The three strokes get shorter downwards, from 0.52 to 0.22, as the token narrows.
         return Cut(token, Join({Line(q, {0, 0.3f}, {0.52f, 0.02f}, 0.16f), Line(q, {0, -0.06f}, {0.4f, -0.28f}, 0.16f),
                                 Line(q, {0, -0.42f}, {0.22f, -0.54f}, 0.14f)}));
     }},
    {"letter",
     [](P p) {
         P q(std::fabs(p.x), p.y);
         // One slanting line, folded, makes the flap that meets in the middle at -0.08.
         return Cut(Slab(p, {}, {0.86f, 0.6f}, 0.1f), Line(q, {0, -0.08f}, {0.8f, 0.5f}, 0.12f));
     }},
});

} // namespace

} // namespace game
