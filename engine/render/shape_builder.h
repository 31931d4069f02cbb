// Bodies from cross-sections: hulls, wings, cowlings and blades are rings of points, joined one after the other.
#pragma once

#include "engine/render/mesh.h"

#include <functional>
#include <vector>

namespace engine {

struct Ring {
    std::vector<Vector3> points; // all rings of a body have the same number, in the same order
};

struct LoftSettings {
    Color32 color{255, 255, 255, 255};
    bool bCapFirst = true, bCapLast = true;
    float crease = 50;                                                             // degrees: sharper edges stay sharp
    std::function<Color32(const Vector3& i_Point, const Vector3& i_Normal)> paint; // in place of the one colour
};

// Joins the rings and closes the ends. The paint coordinates are the points plus an offset, so a part that moves later
// keeps the paint of its place on the whole.
void Loft(Mesh& io_Mesh, const std::vector<Ring>& i_Rings, const LoftSettings& i_Settings,
          const Vector3& i_PaintOffset = {});

// A closed curve between circle (2) and box (8).
Ring SuperEllipse(const Vector3& i_Center, float i_Width, float i_Height, float i_Roundness, int i_Points,
                  float i_Turn = 0);

// A wing's profile: from the chord part i_From to i_To, thickest near a third, thickness as a part of the chord.
float ProfileThickness(float i_Chord);

} // namespace engine
