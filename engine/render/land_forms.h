// A land is put together from these forms. Each form knows how near a place is to it, or to what height it draws the
// ground there.
#pragma once

#include "engine/math/vector.h"
#include "engine/text/enum.h"

#include <cstdint>
#include <vector>

namespace engine {

class Fields;

inline float SmoothStep(float a, float b, float x) {
    const float t = Clamp01((x - a) / (b - a));
    return t * t * (3 - 2 * t);
}

// Which way something lies, worked out once: a land asks it millions of times.
struct Heading {
    float cos = 1, sin = 0;
    void Set(float i_Degrees);
    Vector2 Turn(Vector2 i_Way) const { return {i_Way.x * cos - i_Way.y * sin, i_Way.x * sin + i_Way.y * cos}; }
};
float DistanceToWay(const std::vector<Vector2>& i_Points, Vector2 i_Place); // straight from point to point
struct Hill { // raises the land around a point; a negative height makes a bay
    Vector2 center;
    float radius = 500, height = 100, stretch = 1, turn = 0; // longer along x, turned clockwise
    float cliff = 1; // the radius towards +z before the turn, as a part of the other: a small one makes a precipice
    Heading heading; // of the turn, set when the land is loaded
    void Visit(Fields& v);
    float Distance(float i_X, float i_Z) const; // 0 in the middle, 1 at the rim
};
struct Mesa {     // a flat top with steep sides: a table mountain, a floe, the front of a glacier
    Hill outline; // its height is that of the top, counted from the sea
    float side = 40,
          ragged = 0.2f; // metres from the foot to the top; how far the outline strays, as a part of the radius
    void Visit(Fields& v);
    float Height(float i_X, float i_Z, float i_Ground, int i_Seed) const;
};
struct Floes { // plates of ice with leads of open water between them, dense here and few there
    float cover = 0, size = 260, height = 3, lead = 24; // part of the sea; metres from one to the next; above the water
    void Visit(Fields& v);
    float Height(float i_X, float i_Z, float i_Ground, int i_Seed) const;
};
struct Course { // draws the ground to one height along points: a river, a canyon, or a reef and a mole, which raise it
    std::vector<Vector2> points;
    float width = 60, banks = 80, height = -6; // the height of its floor, counted from the sea
    float wander = 0;                          // metres that it strays from its line
    bool bRaises = false;
    void Visit(Fields& v);
    void Prepare();
    float Height(float i_X, float i_Z, float i_Ground, int i_Seed) const;

private:
    Vector2 m_Min, m_Max; // beyond them it changes nothing
};
struct Dunes { // waves of sand across the land, steep on one side
    float height = 0, length = 320, turn = 0;
    Heading heading;
    void Visit(Fields& v);
    float Height(float i_X, float i_Z, int i_Seed) const;
};
enum class TreeKind : int32_t {
    Leaves,
    Needles,
    Palm,
    Tropical // palms along the water, leaves elsewhere
};
ENUM_NAMES(TreeKind, {TreeKind::Leaves, "leaves"}, {TreeKind::Needles, "needles"}, {TreeKind::Palm, "palm"},
           {TreeKind::Tropical, "tropical"})

struct Woods {                               // they lift the ground: one can hide behind them, and hit them
    float cover = 0, size = 500, height = 9; // part of the land; metres from one to the next; of the trees
    float from = 5, to = 10000;              // the heights between which trees grow
    std::vector<Hill> groves;                // more of them where one wants them
    TreeKind kind = TreeKind::Leaves;        // of those that stand alone, too
    void Visit(Fields& v);
    float Cover(float i_X, float i_Z, int i_Seed) const; // 0 open land .. 1 wood
};
struct Clearing { // level ground without trees, for whatever stands there
    Vector2 center;
    float radius = 75, height = 0; // the height is that of the land around it
    bool bLevel = true;            // or as it was, only without trees
    void Visit(Fields& v);
};
struct Runway { // level ground
    Vector2 center;
    float length = 900, width = 40, turn = 0, height = 20; // a length along z, turned clockwise
    Heading heading;
    void Visit(Fields& v);
    Vector2 Local(float i_X, float i_Z) const; // across and along it
};

} // namespace engine
