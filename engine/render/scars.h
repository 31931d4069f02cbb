// What fights leave on the ground: craters, burnt earth and the holes of bullets. They stay until another land is shown; of very
// many the oldest go. Each is a small cloth that lies on the land.
//
//   Scars::Add(ScarKind::Crater, place, 7);
#pragma once

#include "engine/math/vector.h"
#include "engine/text/enum.h"

namespace engine {

struct View;

enum class ScarKind { Crater, Burn, Hole };
ENUM_NAMES(ScarKind, {ScarKind::Crater, "crater"}, {ScarKind::Burn, "burn"}, {ScarKind::Hole, "hole"})

class Scars {
public:
    static void Add(ScarKind i_Kind, const Vector3& i_Place, float i_Radius); // none over water, or high above the land
    static void Clear();
    static int count();
    static void Draw(const View& i_View); // on whatever is solid, before anything else that is blended
};

} // namespace engine
