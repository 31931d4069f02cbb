/*
 * Paints the ground of a land as one square JPEG, with the rows turned over while it is written.
 */
#include "apps/pictures/pictures.h"

#include <stb_image_write.h>

void pictures::DrawGround(const engine::LandShape& i_Land, const std::string& i_Path) {
    constexpr int c_Size = 4096;
    const std::vector<uint8_t> pixels = engine::PaintGround(i_Land, c_Size);
    stbi_flip_vertically_on_write(1);
    stbi_write_jpg(i_Path.c_str(), c_Size, c_Size, 4, pixels.data(), 86);
    // The switch holds for the whole library, so it is turned back for the pictures written later.
    stbi_flip_vertically_on_write(0);
}
