// Pictures as graphics cards keep them: the picture itself, then each time half as large, down to one pixel. Compressed they
// take half a byte a pixel, in blocks of 4 x 4.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct PictureLevel {
    int width, height;
    std::vector<uint8_t> bytes;
};

// From 4 bytes a pixel. Compressed, the last of them does not count.
std::vector<PictureLevel> CompressPicture(const std::vector<uint8_t>& i_Pixels, int i_Width, int i_Height,
                                          bool i_bWithSmallerOnes);
std::vector<PictureLevel> ScalePicture(std::vector<uint8_t> i_Pixels, int i_Width, int i_Height);

} // namespace engine
