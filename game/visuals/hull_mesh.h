// The surfaces of hulls: fuselages, which are hollow and dark below their canopies, and canopies with the ribs and bars that
// hold their glass.
#pragma once

#include "game/common/namespace.h"

namespace engine {
struct Mesh;
}

namespace game {

class AircraftShape;
struct HullPart;

void AddHull(const AircraftShape& i_Shape, const HullPart& i_Part, Mesh& io_Mesh, Mesh& io_Frames);

} // namespace game
