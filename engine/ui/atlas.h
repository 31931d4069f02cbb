// One large texture for everything that the interface makes itself: letters, rounded boxes, rings, soft shadows. So most
// widgets share one draw call.
//
// Shapes are named by what they are, with sizes in units of the virtual screen:
//   "white"; "round 12"; "ring 12 2" (radius, line); "glow 12 24" (radius, softness); "circle"; "hoop 10" (line, of 100);
//   "fade" (up to down); "icon lock" and others
#pragma once

#include "engine/math/shapes.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class Texture;

struct AtlasRegion {
    int x = 0, y = 0, width = 0, height = 0; // pixels
    Vector4 uv() const;                      // x0, y0, x1, y1
};

struct ShapeSprite {
    AtlasRegion region;
    float border = 0;    // in pixels of the region, the same on all sides
    float pixelSize = 1; // units a pixel
    bool bValid = false;
};

class Atlas {
public:
    static Texture& texture();
    // How much of each pixel is covered; widgets give it a colour. Empty when it is larger than the whole.
    static AtlasRegion Add(int i_Width, int i_Height, const uint8_t* i_Cover);
    static const ShapeSprite& Shape(std::string_view i_Name, float i_Pixels); // the size in which it is seen
    static int generation(); // grows when the atlas was full and begins anew: all that it held must be asked for again
};

} // namespace engine
