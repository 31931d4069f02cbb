#include "apps/pictures/sheet.h"

#include <stb_image_write.h>

#include <algorithm>

namespace pictures {

Sheet::Sheet(int i_Count, int i_Columns)
    : m_Columns(std::min(i_Count, i_Columns)), m_Rows((i_Count + m_Columns - 1) / m_Columns) {
    m_Pixels.resize(size_t(m_Columns * c_Width) * size_t(m_Rows * c_Height) * 3);
}
void Sheet::Add(const std::vector<uint8_t>& i_Pixels) {
    const int column = m_Next % m_Columns, row = m_Next / m_Columns;
    for (int y = 0; y < c_Height; ++y)
        std::copy_n(
            &i_Pixels[size_t(y * c_Width) * 3], c_Width * 3,
            &m_Pixels[(size_t(row * c_Height + y) * size_t(m_Columns * c_Width) + size_t(column * c_Width)) * 3]);
    ++m_Next;
}
void Sheet::Save(const std::string& i_Path) const {
    stbi_write_jpg(i_Path.c_str(), m_Columns * c_Width, m_Rows * c_Height, 3, m_Pixels.data(), 88);
}

} // namespace pictures
