/*
 * Turns a picture of 4 bytes a pixel into a chain of levels, compressed or plain. A level is
 * stored, Halve averages it into the next, and so on until both sides are 1; CompressPicture can
 * also stop after the first. Pixels is only a view of bytes held elsewhere, so these must outlive
 * it. Rows are worked on in parallel, each writing its own part of the output.
 */
#include "engine/render/picture_levels.h"

#include "engine/time/jobs.h"

#include <stb_dxt.h>

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

struct Pixels {
    int width, height;
    const uint8_t* data;
    const uint8_t* At(int x, int y) const { // beyond the edge as on it
        return data + (size_t(std::min(y, height - 1)) * size_t(width) + size_t(std::min(x, width - 1))) * 4;
    }
};

PictureLevel Compress(const Pixels& i_Pixels) {
    // Rounded up, so that a rest of fewer than 4 pixels still gets a block: 5 x 3 pixels make 2 x
    // 1 blocks, 16 bytes. At() fills such a block up with the pixels of the edge.
    const int across = (i_Pixels.width + 3) / 4, down = (i_Pixels.height + 3) / 4;
    PictureLevel out{i_Pixels.width, i_Pixels.height, std::vector<uint8_t>(size_t(across) * size_t(down) * 8)};
    Jobs::InParallel(down, [&](int row) {
        for (int column = 0; column < across; ++column) {
            uint8_t block[64];
            for (int i = 0; i < 16; ++i)
                std::memcpy(block + i * 4, i_Pixels.At(column * 4 + i % 4, row * 4 + i / 4), 4);
            stb_compress_dxt_block(&out.bytes[(size_t(row) * size_t(across) + size_t(column)) * 8], block, 0,
                                   STB_DXT_NORMAL);
        }
    });
    return out;
}

std::vector<uint8_t> Halve(const Pixels& i_Pixels, int i_Width, int i_Height) {
    std::vector<uint8_t> half(size_t(i_Width) * size_t(i_Height) * 4);
    Jobs::InParallel(i_Height, [&](int y) {
        uint8_t* out = &half[size_t(y) * size_t(i_Width) * 4];
        for (int x = 0; x < i_Width; ++x) {
            // An odd last column or row is not read: 5 wide becomes 2, from columns 0 to 3. Where
            // a side is 1, the second pixel lies beyond the edge and At() gives the first again.
            const uint8_t* from[] = {i_Pixels.At(2 * x, 2 * y), i_Pixels.At(2 * x + 1, 2 * y),
                                     i_Pixels.At(2 * x, 2 * y + 1), i_Pixels.At(2 * x + 1, 2 * y + 1)};
            for (int part = 0; part < 4; ++part)
                *out++ = uint8_t((from[0][part] + from[1][part] + from[2][part] + from[3][part] + 2) / 4);
        }
    });
    return half;
}

} // namespace

std::vector<PictureLevel> CompressPicture(const std::vector<uint8_t>& i_Pixels, int i_Width, int i_Height,
                                          bool i_bWithSmallerOnes) {
    std::vector<PictureLevel> all;
    std::vector<uint8_t> held;
    for (Pixels pixels{i_Width, i_Height, i_Pixels.data()};;) {
        all.push_back(Compress(pixels));
        if (!i_bWithSmallerOnes || (pixels.width == 1 && pixels.height == 1)) return all;
        const int width = std::max(1, pixels.width / 2), height = std::max(1, pixels.height / 2);
        // Halve still reads the old bytes in held; its result replaces them only afterwards, and
        // pixels must then be pointed at the new ones.
        held = Halve(pixels, width, height);
        pixels = {width, height, held.data()};
    }
}

std::vector<PictureLevel> ScalePicture(std::vector<uint8_t> i_Pixels, int i_Width, int i_Height) {
    std::vector<PictureLevel> all;
    all.push_back({i_Width, i_Height, std::move(i_Pixels)});
    while (all.back().width > 1 || all.back().height > 1) {
        const PictureLevel& last = all.back();
        const int width = std::max(1, last.width / 2), height = std::max(1, last.height / 2);
        // The new level is complete before push_back may move the others. After that, last must
        // not be used.
        all.push_back({width, height, Halve({last.width, last.height, last.bytes.data()}, width, height)});
    }
    return all;
}

} // namespace engine
