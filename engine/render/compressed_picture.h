// Pictures as graphics cards keep them: half a byte a pixel, in blocks of 4 x 4.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct CompressedPicture {
    int width, height;
    std::vector<uint8_t> blocks;
};
// From 4 bytes a pixel, of which the last does not count. With smaller ones: each half as large, down to one pixel.
std::vector<CompressedPicture> CompressPicture(const std::vector<uint8_t>& i_Pixels, int i_Width, int i_Height,
                                               bool i_bWithSmallerOnes);

} // namespace engine
