// GroundLook describes what grows and lies on a land, from which the ground is painted as it looks from above: fields
// with their borders, scrub, rock, sand, snow. It is painted when the land is first seen, on all cores within a second
// or two, and then kept in the player's cache. The colours that a description leaves out are those of a dry limestone
// island.
#pragma once

#include "engine/math/shapes.h"
#include "engine/math/vector.h"
#include "engine/text/enum.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Fields;
class LandShape;
class Texture;

enum class FieldBorder : int32_t { None, Wall, Hedge };
ENUM_NAMES(FieldBorder, {FieldBorder::None, "none"}, {FieldBorder::Wall, "wall"}, {FieldBorder::Hedge, "hedge"})

struct GroundWay { // a railway, a road beside those between the towns, a trench
    std::vector<Vector2> points;
    float width = 7;
    Color color{0.42f, 0.38f, 0.34f};
    void Visit(Fields& v);
    float Distance(Vector2 i_Place) const; // from its middle
};

struct GroundLook {
    std::vector<Color> fields{{0.74f, 0.64f, 0.40f}, {0.67f, 0.59f, 0.36f}, {0.63f, 0.47f, 0.32f},
                              {0.70f, 0.56f, 0.39f}, {0.50f, 0.53f, 0.29f}, {0.43f, 0.49f, 0.25f},
                              {0.60f, 0.58f, 0.34f}, {0.78f, 0.69f, 0.47f}};
    Vector2 fieldSize{92, 50};
    FieldBorder border = FieldBorder::Wall;
    Color borderColor{0.83f, 0.77f, 0.64f};
    float wild = 0; // more scrub than fields: 1 leaves none of them, -1 leaves nothing else
    Color scrub{0.54f, 0.52f, 0.36f}, bare{0.84f, 0.77f, 0.64f}; // what scrub grows on
    float bareness = 0.75f;
    float ripples = 0; // how plainly wind shows in the sand
    Color tree{0.24f, 0.30f, 0.17f};
    float trees = 1; // how many stand alone, beside the woods of the land
    Color rock{0.84f, 0.77f, 0.64f}, strata{0.84f, 0.77f, 0.64f};
    float layers = 3.5f; // m from one layer of the rock to the next
    float steep = 0.93f; // rock shows where the ground is steeper
    Color sand{0.90f, 0.82f, 0.65f}, dust{0.80f, 0.72f, 0.58f}, turf{0.70f, 0.63f, 0.43f};
    float gardens = 1; // how green it is between the houses
    Color road{0.80f, 0.74f, 0.63f}, tar{0.50f, 0.48f, 0.46f};
    float shore = 3.4f; // metres above the water up to which waves leave sand
    Color seabed{0.86f, 0.82f, 0.66f}, weed{0.19f, 0.27f, 0.22f};
    Color low{0.60f, 0.55f, 0.40f}; // of valley floors: gravel, mud, meadows
    float lowTo = -100;             // m up to which they reach
    float shading = 0;              // how much darker slopes are that lie away from the light
    Color snow{0.93f, 0.95f, 0.98f};
    float snowFrom = 100000; // m
    Color crack{0.45f, 0.66f, 0.76f};
    float cracks = 0; // m from one crack in the ice to the next
    std::vector<GroundWay> ways;
    float gravel = 1, bright = 0.25f; // close by: how coarse the ground is; and how much of what is bright stays so
    void Visit(Fields& v);
};

// RGBA, the southern row first, as large as the land.
std::vector<uint8_t> PaintGround(const LandShape& i_Land, int i_Size);
// The same, begun later on other threads, and taken from the cache if it is there. The land has to outlive it.
std::unique_ptr<Texture> GroundPicture(const LandShape& i_Land, int i_Size = 4096);

} // namespace engine
