// Aircraft, vehicles, ships and bombs are described with these parts: bodies made of sections that are joined one after
// the other, and named places on them.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/fields.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

// A section across the way that the body is built along. Its z lies on that way, from the centre of mass.
struct HullSection {
    float z = 0, width = 1, height = 1, y = 0, round = 2.2f; // round: 2 an ellipse, 4 nearly a box
    void Visit(Fields& v);
};

enum class HullAxis : int32_t { X, Y, Z };
ENUM_NAMES(HullAxis, {HullAxis::X, "x"}, {HullAxis::Y, "y"}, {HullAxis::Z, "z"})

// A lofted body: fuselage, radiator, nacelle, canopy, mast, wheel.
struct HullPart {
    std::string name;
    std::string group; // what is shown, hidden or turned by itself
    std::vector<HullSection> sections;
    float x = 0;
    int32_t repeat = 1; // a row of them: exhausts, guns
    Vector3 step;
    bool bMirror = false, bGlass = false, bPainted = true;
    bool bMouth = false;   // a dark opening in front: it takes in air
    int32_t cylinders = 0; // of an engine that stands open to the air, around its front
    Color color{0.1f, 0.1f, 0.1f};
    std::vector<float> frames;    // of a canopy: where its ribs are
    std::vector<float> rails{58}; // how high its bars along the glass lie, in degrees
    float railsTo = -99;          // behind this place it is blown in one piece
    float openBehind = -99;       // an open cockpit has glass only before this place
    HullAxis along = HullAxis::Z;
    float top = 999; // cut flat at this height: the deck of a ship
    void Visit(Fields& v);
};

// A named place on a body: for guns, bombs, exhausts, wingtips, the pilot's eye.
struct SocketPoint {
    std::string name;
    Vector3 position, rotation;
    void Visit(Fields& v);
};

Color32 SolidColor(const Color& i_Color); // as the shaders want it: linear, and bare of paint
inline const Color32 c_Painted(255, 255, 255, 255);
// More sections between the authored ones, along a smooth line.
std::vector<HullSection> Refine(const std::vector<HullSection>& i_Sections, int i_Steps);

} // namespace game
