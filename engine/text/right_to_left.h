// Names and messages in Arabic, Hebrew and their like run from right to left, with numbers and Latin words in between that
// do not; and Arabic letters have other forms where they join. A label asks here for both, paragraph by paragraph, and
// puts each of its lines into the order in which it is seen.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine::RightToLeft {

bool IsIn(std::string_view i_Text); // quick, and mostly false

// A name that becomes part of a sentence does not turn the sentence round: "<name> is waiting" stays in this order.
std::string Enclose(const std::string& i_Name);
constexpr bool IsEnclosing(char32_t c) { // such signs stay in a text to the end, and nobody sees them
    return c == 0x2068 || c == 0x2069;
}

// Gives the letters of a paragraph the forms in which they join. Those that became one with another, and other signs that
// nobody sees, are 0 afterwards.
void Join(std::u32string& io_Paragraph);

// How deeply each letter of a paragraph is nested: what is odd runs to the left.
std::vector<int8_t> FindDepths(std::u32string_view i_Paragraph);

// The letters of a line from left to right, as places in it, by their depths.
std::vector<size_t> SeenOrder(std::span<const int8_t> i_Depths);

} // namespace engine::RightToLeft
