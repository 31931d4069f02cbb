/*
 * Turns what the renderer read back into RGB rows from the top down, and lays such pictures into
 * one large image. Sheet fills its cells from left to right and then downwards, in the order of
 * the Add calls, and writes the whole on Save.
 */
#include "apps/pictures/sheet.h"

#include <stb_image_write.h>

#include <algorithm>

namespace pictures {

std::vector<uint8_t> FromAbove(const std::vector<uint8_t>& i_Drawn, int i_Width, int i_Height, int i_Fine) {
    const size_t width = size_t(i_Width), height = size_t(i_Height), fine = size_t(i_Fine);
    // Bytes for each pixel follow from the size of the buffer; a fourth one is skipped below.
    const size_t parts = i_Drawn.size() / (width * height * fine * fine); // RGB, or RGBA
    std::vector<uint8_t> pixels;
    pixels.reserve(width * height * 3);
    // Tests before it decrements, so the unsigned y runs from height - 1 to 0 without wrapping.
    for (size_t y = height; y-- > 0;)
        for (size_t x = 0; x < width; ++x)
            for (size_t part = 0; part < 3; ++part) {
                size_t sum = 0;
                // Walks the block that makes one pixel: with a fineness of 2, the four steps are
                // two columns in each of two rows.
                for (size_t i = 0; i < fine * fine; ++i) {
                    const size_t row = y * fine + i / fine, column = x * fine + i % fine;
                    sum += i_Drawn[(row * width * fine + column) * parts + part];
                }
                pixels.push_back(uint8_t(sum / (fine * fine)));
            }
    return pixels;
}

// Five pictures at four columns make two rows; two pictures make a sheet only two wide. Cells
// never filled stay black.
Sheet::Sheet(int i_Count, int i_Columns, int i_Width, int i_Height)
    : m_Columns(std::clamp(i_Count, 1, i_Columns)),
      m_Rows((i_Count + m_Columns - 1) / m_Columns),
      m_Width(i_Width),
      m_Height(i_Height) {
    m_Pixels.resize(size_t(m_Columns * m_Width) * size_t(m_Rows * m_Height) * 3);
}
// Expects exactly the size given to the constructor, and no more calls than there are cells.
void Sheet::Add(const std::vector<uint8_t>& i_Pixels) {
    const int column = m_Next % m_Columns, row = m_Next / m_Columns;
    // Copies row by row, because a row of the sheet spans all columns.
    for (int y = 0; y < m_Height; ++y)
        std::copy_n(
            &i_Pixels[size_t(y * m_Width) * 3], m_Width * 3,
            &m_Pixels[(size_t(row * m_Height + y) * size_t(m_Columns * m_Width) + size_t(column * m_Width)) * 3]);
    ++m_Next;
}
void Sheet::Save(const std::string& i_Path) const {
    stbi_write_jpg(i_Path.c_str(), m_Columns * m_Width, m_Rows * m_Height, 3, m_Pixels.data(), 88);
}

} // namespace pictures
