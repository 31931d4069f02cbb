// Pictures of one size side by side, to look at.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace pictures {

class Sheet {
public:
    static constexpr int c_Width = 480, c_Height = 270;
    explicit Sheet(int i_Count, int i_Columns = 4, int i_Width = c_Width, int i_Height = c_Height);
    void Add(const std::vector<uint8_t>& i_Pixels); // RGB, the upper row first
    void Save(const std::string& i_Path) const;

private:
    int m_Columns, m_Rows, m_Width, m_Height, m_Next = 0;
    std::vector<uint8_t> m_Pixels;
};

// What was drawn, read from the lowest row on, as files and sheets want it: RGB, the upper row first. It may be drawn finer than
// that, so many pixels along each side for one.
std::vector<uint8_t> FromAbove(const std::vector<uint8_t>& i_Drawn, int i_Width, int i_Height, int i_Fine = 1);

} // namespace pictures
