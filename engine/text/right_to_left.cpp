/*
 * Works out how writing directions are nested in a paragraph, joins Arabic letters, both with
 * FriBidi, and puts lines into the order seen. Join and FindDepths want whole paragraphs, since
 * the direction comes from the first letter and the forms from the neighbours; SeenOrder takes the
 * depths of one line. Join keeps the length of its text, so places in it stay the same.
 */
#include "engine/text/right_to_left.h"

#include "engine/text/characters.h"

#include <fribidi/fribidi.h>

#include <algorithm>
#include <numeric>

namespace engine::RightToLeft {

// Arrays go to FriBidi as they are, without a copy, so the sizes must agree.
static_assert(sizeof(FriBidiChar) == sizeof(char32_t) && sizeof(FriBidiLevel) == sizeof(int8_t));

bool IsIn(std::string_view i_Text) {
    // 0xfeff is left out, so a byte order mark does not make a text right-to-left.
    auto isSo = [](char32_t c) {
        return (c >= 0x590 && c < 0x900) || (c >= 0xfb1d && c < 0xfe00) || (c >= 0xfe70 && c < 0xfeff) ||
               (c >= 0x10800 && c < 0x11000) || (c >= 0x1e800 && c < 0x1f000);
    };
    // Latin, Greek and Cyrillic letters begin with lower bytes: most texts end here.
    if (std::none_of(i_Text.begin(), i_Text.end(), [](char c) { return uint8_t(c) >= 0xd6; })) return false;
    while (!i_Text.empty())
        if (isSo(NextCharacter(i_Text))) return true;
    return false;
}

std::string Enclose(const std::string& i_Name) {
    // U+2068 takes its direction from the first letter of the name itself, and U+2069 ends its
    // reach.
    return IsIn(i_Name) ? "\u2068" + i_Name + "\u2069" : i_Name;
}

static bool IsUnseen(char32_t c) { // joins, parts or turns what is beside it
    return (c >= 0x200b && c <= 0x200f) || (c >= 0x202a && c <= 0x202e) || (c >= 0x2060 && c <= 0x2069) || c == 0xfeff;
}

static const FriBidiChar* AsBidi(std::u32string_view i_Text) {
    return reinterpret_cast<const FriBidiChar*>(i_Text.data());
}

std::vector<int8_t> FindDepths(std::u32string_view i_Paragraph) {
    const auto count = FriBidiStrIndex(i_Paragraph.size());
    std::vector<int8_t> depths(i_Paragraph.size());
    std::vector<FriBidiCharType> types(depths.size());
    std::vector<FriBidiBracketType> brackets(depths.size());
    FriBidiParType direction = FRIBIDI_PAR_ON; // that of its first letter
    fribidi_get_bidi_types(AsBidi(i_Paragraph), count, types.data());
    fribidi_get_bracket_types(AsBidi(i_Paragraph), count, types.data(), brackets.data());
    const int found =
        fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, depths.data());
    if (found == 0) std::fill(depths.begin(), depths.end(), int8_t(0)); // no memory is left: as it was written
    return depths;
}

void Join(std::u32string& io_Paragraph) {
    // Done before the depths are found, so these signs have no say in them. They are replaced, not
    // removed, to keep the length.
    for (char32_t& c : io_Paragraph)
        if (c >= 0x202a && c <= 0x202e) c = 0x200b; // who may turn any word round can pass for somebody else
    const auto count = FriBidiStrIndex(io_Paragraph.size());
    const std::vector<int8_t> depths = FindDepths(io_Paragraph);
    std::vector<FriBidiCharType> types(depths.size());
    std::vector<FriBidiJoiningType> joins(depths.size());
    fribidi_get_bidi_types(AsBidi(io_Paragraph), count, types.data());
    fribidi_get_joining_types(AsBidi(io_Paragraph), count, joins.data());
    // Turns the joining types into the form each letter takes here, which fribidi_shape then
    // needs.
    fribidi_join_arabic(types.data(), count, depths.data(), joins.data());
    // Also mirrors brackets in runs to the left. Lam and alef become one sign and leave U+FEFF in
    // the free place, which the loop below sets to 0.
    fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, depths.data(), count, joins.data(),
                  reinterpret_cast<FriBidiChar*>(io_Paragraph.data()));
    for (char32_t& c : io_Paragraph)
        if (IsUnseen(c) && !IsEnclosing(c)) c = 0;
}

std::vector<size_t> SeenOrder(std::span<const int8_t> i_Depths) {
    std::vector<size_t> order(i_Depths.size());
    std::iota(order.begin(), order.end(), size_t(0));
    const int deepest = i_Depths.empty() ? 0 : *std::max_element(i_Depths.begin(), i_Depths.end());
    // Depths 0 1 1 2 2 0 give the order 0 1 2 4 3 5 after depth 2 and 0 3 4 2 1 5 after depth 1:
    // the number at places 3 and 4 reads forwards again.
    for (int depth = deepest; depth > 0; --depth) // what is nested in something that is turned round turns twice
        for (size_t first = 0, end = 0; first < order.size(); first = end + 1) {
            // The entry at end is too shallow for this run, so the next one is looked for behind
            // it.
            for (end = first; end < order.size() && i_Depths[order[end]] >= depth;) ++end;
            std::reverse(order.begin() + ptrdiff_t(first), order.begin() + ptrdiff_t(end));
        }
    return order;
}

} // namespace engine::RightToLeft
