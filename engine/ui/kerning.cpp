/*
 * Reads pair kerning out of a face's GPOS table and answers how far two glyphs shift against each
 * other. The constructor copies the table and notes where the pair tables used by the kern feature
 * begin. Between asks them in that order through Find, which looks up the left glyph in a coverage
 * and then the pair itself, by glyph or by class. The first table that decides ends the search,
 * and its answer is remembered for the pair.
 */
#include "engine/ui/kerning.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H

#include <bit>

namespace engine {

Kerning::Kerning(FT_Face i_Face) {
    constexpr FT_ULong c_Positions = 0x47504f53, c_Kern = 0x6b65726e; // the table "GPOS", its feature "kern"
    FT_ULong size = 0;
    // The first call has no buffer and only asks for the length. Under 10 bytes the header has no
    // room for the two offsets read below; m_Tables then stays empty and Between answers 0.
    if (FT_Load_Sfnt_Table(i_Face, c_Positions, 0, nullptr, &size) != 0 || size < 10) return;
    m_Data.resize(size);
    FT_Load_Sfnt_Table(i_Face, c_Positions, 0, m_Data.data(), &size);
    size_t features = U16(6), lookups = U16(8);
    // Lookups are marked first and walked afterwards, so one named by several features is taken
    // once, and the order is that of the lookup list.
    std::vector<bool> wanted(U16(lookups));
    for (size_t i = 0; i < U16(features); ++i) {
        // A record has 6 bytes: four of tag and two of offset, counted from the start of the
        // feature list.
        size_t entry = features + 2 + i * 6, feature = features + U16(entry + 4);
        if (U32(entry) != c_Kern) continue;
        for (size_t k = 0; k < U16(feature + 2); ++k)
            if (unsigned index = U16(feature + 4 + k * 2); index < wanted.size()) wanted[index] = true;
    }
    for (size_t i = 0; i < wanted.size(); ++i) {
        if (!wanted[i]) continue;
        size_t lookup = lookups + U16(lookups + 2 + i * 2);
        for (size_t k = 0; k < U16(lookup + 4); ++k) {
            size_t table = lookup + U16(lookup + 6 + k * 2);
            unsigned type = U16(lookup);
            // Type 9 is only a wrapper: it names the real type and holds a 32-bit offset, counted
            // from the wrapper itself.
            if (type == 9) {
                type = U16(table + 2);
                table += U32(table + 4); // lies farther away
            }
            if (type == 2) m_Tables.push_back(table);
        }
    }
}

int Kerning::CoverageOf(size_t t, unsigned i_Glyph) const {
    // Format 2 lists ranges, otherwise single glyphs, sorted in both cases. A range from 10 to 20
    // that starts at index 5 gives glyph 12 the index 7.
    bool bRanges = U16(t) == 2;
    size_t low = 0, high = U16(t + 2), stride = bRanges ? 6 : 2;
    while (low < high) {
        size_t middle = (low + high) / 2, entry = t + 4 + middle * stride;
        unsigned first = U16(entry), last = bRanges ? U16(entry + 2) : first;
        if (i_Glyph < first)
            high = middle;
        else if (i_Glyph > last)
            low = middle + 1;
        else
            return int(bRanges ? U16(entry + 4) + i_Glyph - first : middle);
    }
    return -1;
}

unsigned Kerning::ClassOf(size_t t, unsigned i_Glyph) const {
    // Format 1 is an array that starts at one glyph, otherwise sorted ranges are searched. A glyph
    // that is not listed has class 0, which is a valid class with its own row and column.
    if (U16(t) == 1) {
        unsigned first = U16(t + 2);
        return i_Glyph >= first && i_Glyph - first < U16(t + 4) ? U16(t + 6 + (i_Glyph - first) * 2) : 0;
    }
    for (size_t low = 0, high = U16(t + 2); low < high;) {
        size_t middle = (low + high) / 2, entry = t + 4 + middle * 6;
        if (i_Glyph < U16(entry))
            high = middle;
        else if (i_Glyph > U16(entry + 2))
            low = middle + 1;
        else
            return U16(entry + 4);
    }
    return 0;
}

// True when this table has the last word, even if that word is 0.
bool Kerning::Find(size_t t, unsigned i_Left, unsigned i_Right, int& o_Value) const {
    int index = CoverageOf(t + U16(t + 2), i_Left);
    if (index < 0) return false;
    unsigned first = U16(t + 4), second = U16(t + 6);
    // Each bit set in a format stands for a value of two bytes. Bit 4 is the advance, and bits 1
    // and 2 come before it: a first format of 5 with a second of 0 gives 4 bytes a pair and the
    // advance at byte 2.
    size_t size = size_t(std::popcount(first) + std::popcount(second)) * 2,
           advance = size_t(std::popcount(first & 3)) * 2;
    auto read = [&](size_t i_Values) { o_Value = first & 4 ? int16_t(U16(i_Values + advance)) : 0; };
    if (U16(t) == 2) {
        unsigned left = ClassOf(t + U16(t + 8), i_Left), right = ClassOf(t + U16(t + 10), i_Right);
        // The values form a grid with a row for each left class. With 10 right classes and 2 bytes
        // a pair, left 2 and right 3 lie 46 bytes behind the header of 16.
        read(t + 16 + (size_t(left) * U16(t + 14) + right) * size);
        return true;
    }
    // Here each left glyph has its own list, sorted by the right glyph, whose number stands before
    // the values. A pair that is not in it leaves the question to the next table.
    size_t set = t + U16(t + 10 + size_t(index) * 2);
    for (size_t low = 0, high = U16(set); low < high;) {
        size_t middle = (low + high) / 2, entry = set + 2 + middle * (size + 2);
        if (i_Right < U16(entry))
            high = middle;
        else if (i_Right > U16(entry))
            low = middle + 1;
        else {
            read(entry + 2);
            return true;
        }
    }
    return false;
}

int Kerning::Between(unsigned i_Left, unsigned i_Right) const {
    if (m_Tables.empty()) return 0;
    // Both glyphs share one 32-bit key, 16 bits each. The entry starts at 0, so a pair without
    // kerning is remembered too and not searched for again.
    auto [it, bNew] = m_Known.try_emplace(i_Left << 16 | (i_Right & 0xffff), int16_t(0));
    int value = 0;
    if (bNew)
        for (size_t table : m_Tables)
            if (Find(table, i_Left, i_Right, value)) {
                it->second = int16_t(value);
                break;
            }
    return it->second;
}

} // namespace engine
