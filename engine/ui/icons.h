// Signs that the interface draws itself, sharp at every size: "icon lock", "icon plane" ... See Atlas. One is a function that says how
// far a place lies outside of it; both axes go from -1 to 1, and so does the answer's measure. Whoever has signs of his own lists them in
// his source:
//
//   static const Icons s_Icons({{"ring", [](Vector2 p) { return Shape::Ring(p, {}, 0.7f, 0.2f); }}});
#pragma once

#include "engine/math/vector.h"

#include <initializer_list>
#include <string_view>

namespace engine {

struct Icon {
    std::string_view name; // a literal
    float (*distance)(Vector2);
};
struct Icons {
    Icons(std::initializer_list<Icon> i_Icons);
};

// False for a name that nobody has listed.
bool IconDistance(std::string_view i_Name, float i_X, float i_Y, float& o_Distance);

// What signs are made of. Widths are whole ones, not halves.
namespace Shape {
float Disc(Vector2 p, Vector2 i_Center, float i_Radius);
float Ring(Vector2 p, Vector2 i_Center, float i_Radius, float i_Width);
float Slab(Vector2 p, Vector2 i_Center, Vector2 i_HalfSize, float i_Rounding = 0);
float Line(Vector2 p, Vector2 i_From, Vector2 i_To, float i_Width);
float Polygon(Vector2 p, std::initializer_list<Vector2> i_Corners);
float Join(std::initializer_list<float> i_Distances);
float Cut(float i_From, float i_What);
float Sign(std::string_view i_Name, Vector2 p); // another one, as a part
} // namespace Shape

} // namespace engine
