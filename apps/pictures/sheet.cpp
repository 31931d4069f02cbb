#include "apps/pictures/sheet.h"

#include <stb_image_write.h>

#include <algorithm>

namespace pictures {

Sheet::Sheet(int i_Count, int i_Columns, int i_Width, int i_Height)
    : m_Columns(std::min(i_Count, i_Columns)),
      m_Rows((i_Count + m_Columns - 1) / m_Columns),
      m_Width(i_Width),
      m_Height(i_Height) {
    m_Pixels.resize(size_t(m_Columns * m_Width) * size_t(m_Rows * m_Height) * 3);
}
void Sheet::Add(const std::vector<uint8_t>& i_Pixels) {
    const int column = m_Next % m_Columns, row = m_Next / m_Columns;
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
