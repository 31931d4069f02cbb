// Kerning tells how much closer or farther apart two letters of a face stand than their widths say. It is read from the
// pair tables of an OpenType face; FreeType itself knows only the older kind.
#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <vector>

typedef struct FT_FaceRec_* FT_Face;

namespace engine {

class Kerning {
public:
    explicit Kerning(FT_Face i_Face);
    int Between(unsigned i_Left, unsigned i_Right) const; // glyph numbers; in units of the face

private:
    // Reads beyond the end answer 0: a damaged face kerns nothing.
    unsigned U16(size_t i_At) const {
        return i_At + 1 < m_Data.size() ? unsigned(m_Data[i_At]) << 8 | m_Data[i_At + 1] : 0;
    }
    size_t U32(size_t i_At) const { return size_t(U16(i_At)) << 16 | U16(i_At + 2); }
    int CoverageOf(size_t i_Table, unsigned i_Glyph) const; // -1: not in it
    unsigned ClassOf(size_t i_Table, unsigned i_Glyph) const;
    bool Find(size_t i_Table, unsigned i_Left, unsigned i_Right, int& o_Value) const;

    std::vector<uint8_t> m_Data;
    std::vector<size_t> m_Tables; // of pairs, in the order in which they count
    mutable std::unordered_map<uint32_t, int16_t> m_Known;
};

} // namespace engine
