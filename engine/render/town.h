// Houses of a town, from where it lies and how people build there. What is drawn and what one flies into are the same.
#pragma once

#include "engine/math/shapes.h"
#include "engine/math/vector.h"
#include "engine/text/enum.h"

#include <cstdint>
#include <vector>

namespace engine {

class Fields;
class LandShape;

enum class TownStyle : int32_t {
    Limestone, // flat roofs around a dome
    Brick,     // pitched roofs around a spire
    Mud,       // low, and flat as the sand
    Stilts,    // huts over water and mud
    Sheds,     // long halls and hangars
    City,      // high blocks of flats
    Fort,      // a wall with towers, and a yard
    Masts,     // aerials in a row, seen from far away
};
ENUM_NAMES(TownStyle, {TownStyle::Limestone, "limestone"}, {TownStyle::Brick, "brick"}, {TownStyle::Mud, "mud"},
           {TownStyle::Stilts, "stilts"}, {TownStyle::Sheds, "sheds"}, {TownStyle::City, "city"},
           {TownStyle::Fort, "fort"}, {TownStyle::Masts, "masts"})

struct Town {
    Vector2 center;
    float radius = 200, turn = 0, density = 0.7f;
    TownStyle style = TownStyle::Limestone;
    void Visit(Fields& v);
};

struct House {
    Vector3 place; // on the ground
    Vector3 size;
    float turn = 0;
    Color color;
    enum Kind : int32_t { Plain, Dome, Tower, Gable, Spire, Vault } kind = Plain;
    Color roof{0.6f, 0.3f, 0.2f}; // of a gable, a spire or a vault, which stand on top of the size
    float RoofHeight() const;
};
float StreetAt(const Town& i_Town, Vector2 i_Place); // 0 beside, 1 on a street between its houses
std::vector<House> BuildTown(const LandShape& i_Land, const Town& i_Town);

} // namespace engine
