// Flags of the countries that pilots come from, small beside their names. Each is what lies on it, from the ground upwards.
#include "apps/pictures/pictures.h"
#include "engine/math/vector.h"

#include <stb_image_write.h>

#include <cmath>
#include <filesystem>
#include <functional>
#include <vector>

using namespace engine;

namespace {

constexpr int c_Width = 96, c_Height = 64, c_Fine = 4; // pixels, and how often each is looked at both ways
// Must stay c_Width / c_Height, 96 / 64, as Draw divides both coordinates by c_Height.
constexpr float c_Long = 1.5f;                         // as long as it is high, which is 1

struct Paint {
    uint8_t r, g, b;
};
constexpr Paint c_White{245, 245, 245}, c_Black{20, 20, 20}, c_Red{200, 16, 46}, c_Blue{1, 33, 105},
    c_Green{0, 140, 69}, c_Gold{255, 206, 0}, c_LightBlue{0, 47, 108}, c_Grey{120, 138, 150};

using Inside = std::function<bool(Vector2)>; // from the lower left corner
// Layers cover each other in their order in the Flag: the last one that holds a point gives its
// paint.
struct Layer {
    Paint paint;
    Inside inside;
};
using Flag = std::vector<Layer>;

// The left and lower edges belong to the box and the others do not, so boxes side by side neither
// overlap nor leave a gap.
Inside Box(float i_Left, float i_Bottom, float i_Right, float i_Top) {
    return [=](Vector2 p) { return p.x >= i_Left && p.x < i_Right && p.y >= i_Bottom && p.y < i_Top; };
}
Inside Disc(Vector2 i_Middle, float i_Radius) {
    return [=](Vector2 p) { return (p - i_Middle).magnitude() < i_Radius; };
}
// Counts the edges that a ray from the point to the right crosses: an odd number means inside. The
// corners may run either way round, and the last is joined to the first.
Inside Polygon(std::vector<Vector2> i_Corners) {
    return [corners = std::move(i_Corners)](Vector2 p) {
        bool bInside = false;
        for (size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++) {
            const Vector2 a = corners[i], b = corners[last];
            // Both ends are compared in the same way, so a corner at just the height of p counts
            // once where the outline passes through it, and a level edge is skipped before its
            // height of 0 could divide.
            if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) bInside = !bInside;
        }
        return bInside;
    };
}
// The corners go round from the top, tips and notches in turn: five points make ten corners, 36
// degrees apart, the odd ones at 0.45 of the radius.
Inside Star(Vector2 i_Middle, float i_Radius, int i_Points) {
    std::vector<Vector2> corners;
    for (int i = 0; i < i_Points * 2; ++i) {
        const float angle = float(i) * 3.14159265f / float(i_Points), length = i % 2 ? i_Radius * 0.45f : i_Radius;
        corners.push_back(i_Middle + Vector2(std::sin(angle), std::cos(angle)) * length);
    }
    return Polygon(std::move(corners));
}
Inside Band(Vector2 i_From, Vector2 i_To, float i_Width) { // along a line that goes on for ever
    // Made one long, so that the cross product below is the distance from the line. i_From and
    // i_To must differ, or this divides by zero.
    const Vector2 way = (i_To - i_From) / (i_To - i_From).magnitude();
    return [=](Vector2 p) {
        const Vector2 off = p - i_From;
        return std::abs(off.x * way.y - off.y * way.x) < i_Width / 2;
    };
}

Flag Upright(Paint a, Paint b, Paint c) {
    return {{a, Box(0, 0, 0.5f, 1)}, {b, Box(0.5f, 0, 1, 1)}, {c, Box(1, 0, c_Long, 1)}};
}
Flag Lying(const std::vector<Paint>& i_FromTop) {
    Flag flag;
    // Heights count from the ground but the paints from the top: of three stripes, the first
    // reaches from 2/3 to 1.
    const float height = 1 / float(i_FromTop.size());
    for (size_t i = 0; i < i_FromTop.size(); ++i)
        flag.push_back({i_FromTop[i], Box(0, 1 - height * float(i + 1), c_Long, 1 - height * float(i))});
    return flag;
}
// The upright bar stands at 0.54, left of the middle at 0.75. For a cross with a border the wide
// one is added first, since the later covers it.
void AddCross(Flag& o_Flag, Paint i_Paint, float i_Width) { // as they stand in the north
    o_Flag.push_back({i_Paint, Box(0, 0.5f - i_Width / 2, c_Long, 0.5f + i_Width / 2)});
    o_Flag.push_back({i_Paint, Box(0.54f - i_Width / 2, 0, 0.54f + i_Width / 2, 1)});
}
Flag Union(float i_Left, float i_Bottom, float i_Height) { // the whole flag, or a corner of another
    const float w = i_Height * c_Long, h = i_Height;
    const Vector2 low(i_Left, i_Bottom), high(i_Left + w, i_Bottom + h), middle = (low + high) / 2;
    const Inside here = Box(low.x, low.y, high.x, high.y);
    Flag flag{{c_Blue, here}};
    // Bands have no ends, so each layer is cut to the box. The layers hold copies, as here and
    // i_Inside are gone when Draw asks them.
    auto add = [&](Paint i_Paint, Inside i_Inside) {
        flag.push_back({i_Paint, [=](Vector2 p) { return here(p) && i_Inside(p); }});
    };
    // The diagonals come before the cross, and white before red each time, so that the red bars
    // keep a white border.
    for (auto [paint, width] : {std::pair(c_White, 0.2f), std::pair(c_Red, 0.07f)}) {
        add(paint, Band(low, high, width * h));
        add(paint, Band({low.x, high.y}, {high.x, low.y}, width * h));
    }
    for (auto [paint, width] : {std::pair(c_White, 0.34f), std::pair(c_Red, 0.2f)}) {
        add(paint, Box(low.x, middle.y - width * h / 2, high.x, middle.y + width * h / 2));
        add(paint, Box(middle.x - width * h / 2, low.y, middle.x + width * h / 2, high.y));
    }
    return flag;
}

Flag Stripes() {
    std::vector<Paint> stripes;
    for (int i = 0; i < 13; ++i) stripes.push_back(i % 2 ? c_White : c_Red);
    Flag flag = Lying(stripes);
    // Reaches down to 6/13, over the upper seven stripes, so that its lower edge meets one of
    // theirs.
    flag.push_back({c_Blue, Box(0, 6 / 13.f, 0.66f, 1)});
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 5; ++column)
            flag.push_back({c_White, Star({0.08f + 0.125f * float(column), 0.53f + 0.13f * float(row)}, 0.045f, 5)});
    return flag;
}
Flag Leaf() {
    Flag flag = {{c_Red, Box(0, 0, c_Long, 1)}, {c_White, Box(0.375f, 0, 1.125f, 1)}};
    // The right half of the outline, from the upper tip to the foot of the stem, as offsets from
    // the middle of the flag.
    const std::vector<Vector2> half = {{0, 0.4f},       {0.07f, 0.27f},  {0.14f, 0.31f},  {0.11f, 0.08f},
                                       {0.22f, 0.2f},   {0.25f, 0.14f},  {0.35f, 0.16f},  {0.31f, 0.05f},
                                       {0.36f, 0},      {0.17f, -0.16f}, {0.19f, -0.23f}, {0.02f, -0.2f},
                                       {0.02f, -0.38f}, {0, -0.38f}};
    std::vector<Vector2> leaf;
    for (const Vector2& p : half) leaf.push_back({0.75f + p.x, 0.5f + p.y});
    // The left half is the right one mirrored and taken backwards, so that the outline goes round
    // once without crossing itself. Points on the middle line come twice, but an edge without
    // length changes nothing in Polygon.
    for (size_t i = half.size(); i-- > 0;) leaf.push_back({0.75f - half[i].x, 0.5f + half[i].y});
    flag.push_back({c_Red, Polygon(std::move(leaf))});
    return flag;
}
Flag SouthernCross() {
    Flag flag = {{c_Blue, Box(0, 0, c_Long, 1)}};
    for (Layer& layer : Union(0, 0.5f, 0.5f)) flag.push_back(std::move(layer));
    flag.push_back({c_White, Star({0.375f, 0.24f}, 0.14f, 7)});
    for (Vector2 at : {Vector2(1.12f, 0.17f), {0.94f, 0.55f}, {1.12f, 0.82f}, {1.3f, 0.62f}})
        flag.push_back({c_White, Star(at, 0.075f, 7)});
    return flag;
}

// The red disc is smaller than the white one and further right, and hides it but for a crescent,
// 0.1125 wide at the left and open at the right.
Flag Crescent() {
    return {{c_Red, Box(0, 0, c_Long, 1)},
            {c_White, Disc({0.5f, 0.5f}, 0.25f)},
            {c_Red, Disc({0.5625f, 0.5f}, 0.2f)},
            {c_White, Star({0.72f, 0.5f}, 0.12f, 5)}};
}
Flag FiveStars() {
    Flag flag = {{c_Red, Box(0, 0, c_Long, 1)}, {c_Gold, Star({0.25f, 0.75f}, 0.16f, 5)}};
    for (Vector2 at : {Vector2(0.5f, 0.9f), {0.6f, 0.8f}, {0.6f, 0.65f}, {0.5f, 0.55f}})
        flag.push_back({c_Gold, Star(at, 0.06f, 5)});
    return flag;
}
Flag Rhombus() {
    return {{c_Green, Box(0, 0, c_Long, 1)},
            {c_Gold, Polygon({{0.12f, 0.5f}, {0.75f, 0.88f}, {1.38f, 0.5f}, {0.75f, 0.12f}})},
            {c_Blue, Disc({0.75f, 0.5f}, 0.25f)},
            {c_White, [](Vector2 p) {
                 // The arc is 0.06 wide and 0.49 away from that point; the first test below cuts
                 // it off at the rim of the blue disc.
                 const Vector2 off = p - Vector2(0.65f, 0.05f); // an arc from a point below
                 return (p - Vector2(0.75f, 0.5f)).magnitude() < 0.25f && std::abs(off.magnitude() - 0.49f) < 0.03f;
             }}};
}
Flag Sphere() {
    return {{c_Green, Box(0, 0, 0.6f, 1)},
            {c_Red, Box(0.6f, 0, c_Long, 1)},
            {c_Gold, Disc({0.6f, 0.5f}, 0.25f)},
            {c_Red, Polygon({{0.46f, 0.66f}, {0.74f, 0.66f}, {0.74f, 0.45f}, {0.6f, 0.32f}, {0.46f, 0.45f}})},
            {c_White, Polygon({{0.51f, 0.61f}, {0.69f, 0.61f}, {0.69f, 0.47f}, {0.6f, 0.39f}, {0.51f, 0.47f}})}};
}
// Two halves that turn into each other, and four signs of three bars around them, all along the diagonals.
Flag Halves() {
    const Vector2 middle(0.75f, 0.5f);
    const float length = std::sqrt(13.f);
    // Both are one long, because 3 * 3 + 2 * 2 = 13, so products with them are distances.
    const Vector2 down(3 / length, -2 / length), up(2 / length, 3 / length); // along the line between both, and across
    constexpr float c_Radius = 0.25f;
    const Inside disc = Disc(middle, c_Radius);
    Flag flag = {{c_White, Box(0, 0, c_Long, 1)}, {c_LightBlue, disc}};
    flag.push_back({c_Red, [=](Vector2 p) {
                        const Vector2 off = p - middle;
                        return disc(p) && off.x * up.x + off.y * up.y > 0;
                    }});
    // Two discs of half the radius, each from the middle to the rim, carry red over the line at
    // the upper left and blue at the lower right, which bends the straight border into an S.
    flag.push_back({c_Red, Disc(middle - down * (c_Radius / 2), c_Radius / 2)});
    flag.push_back({c_LightBlue, Disc(middle + down * (c_Radius / 2), c_Radius / 2)});
    struct Sign {
        Vector2 way;
        // Counted from the bar nearest to the middle.
        bool broken[3];
    };
    const Vector2 other(down.x, -down.y);
    // In turn the upper left, the lower right, the upper right and the lower left.
    for (const Sign& sign : {Sign{-down, {false, false, false}}, Sign{down, {true, true, true}},
                             Sign{other, {true, false, true}}, Sign{-other, {false, true, false}}})
        for (int bar = 0; bar < 3; ++bar)
            flag.push_back({c_Black, [=](Vector2 p) {
                                const Vector2 off = p - middle;
                                const float out = off.x * sign.way.x + off.y * sign.way.y,
                                            side = std::abs(off.x * sign.way.y - off.y * sign.way.x);
                                // The bars lie 0.3955, 0.458 and 0.5205 from the middle, each
                                // 0.042 thick and 0.25 long; a broken one has a gap of 0.024.
                                const float at = 0.458f + 0.0625f * float(bar - 1);
                                return std::abs(out - at) < 0.021f && side < 0.125f &&
                                       (!sign.broken[bar] || side > 0.012f);
                            }});
    return flag;
}

void Draw(const Flag& i_Flag, const std::string& i_Path) {
    std::vector<uint8_t> pixels;
    for (int y = 0; y < c_Height; ++y)
        for (int x = 0; x < c_Width; ++x) {
            int sum[3] = {};
            for (int i = 0; i < c_Fine * c_Fine; ++i) {
                // Rows of the picture begin at the top but flags at the ground, hence 1 - y. Each
                // point is the middle of one of 4 by 4 small squares: the first in the left column
                // is at x = 0.125 / 64.
                const Vector2 p((float(x) + (float(i % c_Fine) + 0.5f) / c_Fine) / c_Height,
                                1 - (float(y) + (float(i / c_Fine) + 0.5f) / c_Fine) / c_Height);
                Paint seen = c_White;
                for (const Layer& layer : i_Flag)
                    if (layer.inside(p)) seen = layer.paint;
                sum[0] += seen.r;
                sum[1] += seen.g;
                sum[2] += seen.b;
            }
            // The mean of 16 points makes edges soft; a sum is at most 16 * 255 = 4080.
            for (int channel : sum) pixels.push_back(uint8_t(channel / (c_Fine * c_Fine)));
        }
    stbi_write_png(i_Path.c_str(), c_Width, c_Height, 3, pixels.data(), c_Width * 3);
}

} // namespace

void pictures::DrawFlags(const std::string& i_Folder) {
    std::filesystem::create_directories(i_Folder);
    Flag finland = {{c_White, Box(0, 0, c_Long, 1)}};
    AddCross(finland, c_LightBlue, 0.26f);
    Flag norway = {{c_Red, Box(0, 0, c_Long, 1)}};
    AddCross(norway, c_White, 0.26f);
    AddCross(norway, c_Blue, 0.13f);
    Flag czechia = Lying({c_White, c_Red});
    czechia.push_back({c_LightBlue, Polygon({{0, 0}, {0, 1}, {0.75f, 0.5f}})});
    const std::pair<const char*, Flag> flags[] = {
        {"Default", {{c_Grey, Box(0, 0, c_Long, 1)}, {c_White, Disc({0.75f, 0.5f}, 0.26f)}}},
        {"GB", Union(0, 0, 1)},
        {"US", Stripes()},
        {"DE", Lying({c_Black, c_Red, c_Gold})},
        {"FR", Upright(c_LightBlue, c_White, c_Red)},
        {"IT", Upright(c_Green, c_White, c_Red)},
        {"PL", Lying({c_White, c_Red})},
        {"FI", finland},
        {"JP", {{c_White, Box(0, 0, c_Long, 1)}, {c_Red, Disc({0.75f, 0.5f}, 0.3f)}}},
        {"AU", SouthernCross()},
        {"CA", Leaf()},
        {"NL", Lying({c_Red, c_White, c_Blue})},
        {"NO", norway},
        {"CZ", czechia},
        {"ES", {{c_Red, Box(0, 0, c_Long, 1)}, {c_Gold, Box(0, 0.25f, c_Long, 0.75f)}}},
        {"RU", Lying({c_White, c_LightBlue, c_Red})},
        {"TR", Crescent()},
        {"KR", Halves()},
        {"CN", FiveStars()},
        {"ID", Lying({c_Red, c_White})},
        {"PT", Sphere()},
        {"BR", Rhombus()}};
    for (const auto& [country, flag] : flags) Draw(flag, i_Folder + "/" + country + ".png");
}
