/*
 * Reads UTF-8 one character at a time and builds on that: conversion to and from UTF-16, cutting
 * to a length, changing case and comparing for a sorted list. NextCharacter is the common step; it
 * shortens the view it is given, and the loops run until the view is empty. Broken input becomes
 * U+FFFD instead of an error. Case comes from one table of small letters, which Upper reads
 * forwards and Lower backwards, and the comparison weighs letters after making them small.
 */
#include "engine/text/characters.h"

#include <algorithm>
#include <unordered_map>

namespace engine {

static size_t LengthByFirst(unsigned i_Byte) { // 0: no character begins so
    if (i_Byte < 0x80) return 1;
    if (i_Byte >> 5 == 6) return 2;
    if (i_Byte >> 4 == 14) return 3;
    return i_Byte >> 3 == 30 ? 4 : 0;
}
// The text must not be empty, which the callers here test first. A byte beyond the end reads as 0,
// which is no continuation byte, so a character cut off at the end counts as broken.
char32_t NextCharacter(std::string_view& io_Text) {
    auto byte = [&](size_t i) { return i < io_Text.size() ? (unsigned char)io_Text[i] : 0u; };
    unsigned first = byte(0);
    size_t length = LengthByFirst(first);
    // The mask leaves the bits that belong to the character: 0x1f for two bytes, 0x0f for three,
    // 0x07 for four. So C3 A9 gives 3, then 3 << 6 | 0x29 = 0xe9.
    char32_t character = length == 1 ? first : first & (0x7fu >> length);
    for (size_t i = 1; i < length; ++i) {
        if (byte(i) >> 6 != 2) {
            length = 0;
            break;
        }
        character = character << 6 | (byte(i) & 0x3f);
    }
    // The least character that needs each length. A longer form than necessary is refused: C0 AF
    // would give 0x2f, which is below 0x80.
    static constexpr char32_t c_Least[] = {0, 0, 0x80, 0x800, 0x10000};
    if (length == 0 || character < c_Least[length] || character > 0x10ffff ||
        (character >= 0xd800 && character < 0xe000)) {
        // Only one byte is skipped, so reading starts afresh at the next one and a good character
        // behind a broken one is not lost.
        io_Text.remove_prefix(std::min<size_t>(1, io_Text.size()));
        return 0xfffd;
    }
    io_Text.remove_prefix(length);
    return character;
}

void AppendUtf8(std::string& io_Text, char32_t c) {
    if (c < 0x80)
        io_Text += char(c);
    else if (c < 0x800)
        io_Text += {char(0xc0 | c >> 6), char(0x80 | (c & 63))};
    else if (c < 0x10000)
        io_Text += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
    else
        io_Text +=
            {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
}

std::u16string ToUtf16(std::string_view i_Text) {
    std::u16string text;
    while (!i_Text.empty()) {
        char32_t c = NextCharacter(i_Text);
        // 0xd7c0 is 0xd800 less 0x10000 >> 10, which saves a subtraction: 0x1f600 becomes d83d
        // de00.
        if (c < 0x10000)
            text += char16_t(c);
        else
            text += {char16_t(0xd7c0 + (c >> 10)), char16_t(0xdc00 | (c & 0x3ff))};
    }
    return text;
}
std::string FromUtf16(std::u16string_view i_Text) {
    std::string text;
    for (size_t i = 0; i < i_Text.size(); ++i) {
        char32_t c = i_Text[i];
        // A high half counts only with a low half behind it, which is then consumed too. Any half
        // that stands alone becomes U+FFFD.
        if (c >= 0xd800 && c < 0xdc00 && i + 1 < i_Text.size() && i_Text[i + 1] >= 0xdc00 && i_Text[i + 1] < 0xe000)
            c = ((c - 0xd7c0) << 10) | (i_Text[++i] & 0x3ff);
        else if (c >= 0xd800 && c < 0xe000)
            c = 0xfffd;
        AppendUtf8(text, c);
    }
    return text;
}
size_t Utf16Length(std::string_view i_Text) {
    size_t length = 0;
    while (!i_Text.empty()) length += NextCharacter(i_Text) < 0x10000 ? 1 : 2;
    return length;
}
// Cuts before the character that would exceed the units, so a pair is never split: an "a" followed
// by U+1F600, cut to 2, leaves "a". The result is a piece of the original bytes, so broken ones in
// it stay as they were.
std::string CutUtf16(std::string_view i_Text, size_t i_Units) {
    std::string_view rest = i_Text;
    for (size_t used = 0; !rest.empty();) {
        std::string_view before = rest;
        used += NextCharacter(rest) < 0x10000 ? 1 : 2;
        if (used > i_Units) return std::string(i_Text.substr(0, i_Text.size() - before.size()));
    }
    return std::string(i_Text);
}

namespace {

struct CaseRange {
    char32_t first, last; // small letters
    int step, toUpper;    // every one or every second; what leads to the capital
};
constexpr CaseRange c_CaseRanges[] = {
    {0xe0, 0xf6, 1, -32},    {0xf8, 0xfe, 1, -32},    {0xff, 0xff, 1, 121},    {0x101, 0x12f, 2, -1},
    {0x133, 0x137, 2, -1},   {0x13a, 0x148, 2, -1},   {0x14b, 0x177, 2, -1},   {0x17a, 0x17e, 2, -1},
    {0x1a1, 0x1a5, 2, -1},   {0x1b0, 0x1b0, 1, -1},   {0x1ce, 0x1dc, 2, -1},   {0x1df, 0x1ef, 2, -1},
    {0x1f9, 0x21f, 2, -1},   {0x223, 0x233, 2, -1},   {0x3ac, 0x3ac, 1, -38},  {0x3ad, 0x3af, 1, -37},
    {0x3b1, 0x3c1, 1, -32},  {0x3c3, 0x3cb, 1, -32},  {0x3cc, 0x3cc, 1, -64},  {0x3cd, 0x3ce, 1, -63},
    {0x430, 0x44f, 1, -32},  {0x450, 0x45f, 1, -80},  {0x461, 0x481, 2, -1},   {0x48b, 0x4bf, 2, -1},
    {0x4c2, 0x4ce, 2, -1},   {0x4cf, 0x4cf, 1, -15},  {0x4d1, 0x52f, 2, -1},   {0x561, 0x586, 1, -48},
    {0x1e01, 0x1e95, 2, -1}, {0x1ea1, 0x1eff, 2, -1}, {0xff41, 0xff5a, 1, -32}};

char32_t Upper(char32_t c) {
    if (c < 0x80) return c >= 'a' && c <= 'z' ? c - 32 : c;
    if (c >= 0x2000 && c < 0xff00) return c; // no case in the scripts of East Asia
    if (c == 0x131) return 'I';
    if (c == 0x17f) return 'S';
    if (c == 0x3c2) return 0x3a3; // the sigma at a word's end
    // In ranges of step 2 small and capital letters alternate. 0x103 lies 2 behind 0x101 and
    // becomes 0x102, while 0x102 lies 1 behind and stays, being a capital already.
    for (const CaseRange& range : c_CaseRanges)
        if (c >= range.first && c <= range.last)
            return int(c - range.first) % range.step == 0 ? char32_t(int(c) + range.toUpper) : c;
    return c;
}
char32_t Lower(char32_t c) {
    if (c < 0x80) return c >= 'A' && c <= 'Z' ? c + 32 : c;
    if (c >= 0x2000 && c < 0xff00) return c;
    if (c == 0x130) return 'i';
    for (const CaseRange& range : c_CaseRanges) {
        // Undoes the step to the capital and accepts the result only if it is a small letter of
        // this range: 0xc9 gives 0xe9, but 0xe9 would give 0x109, outside the first range.
        char32_t small = char32_t(int(c) - range.toUpper);
        if (small >= range.first && small <= range.last && int(small - range.first) % range.step == 0) return small;
    }
    return c;
}

// Small letters with accents, behind the plain letter that they count as.
constexpr std::u32string_view c_Accents[] = {
    U"aàáâãäåāăąæ", U"cçćĉċč",  U"dďđ",   U"eèéêëēĕėęě",  U"gĝğġģ", U"iìíîïĩīĭįı", U"lĺļľŀł", U"nñńņň", U"oòóôõöøōŏőœ",
    U"rŕŗř",        U"sśŝşšșß", U"tţťŧț", U"uùúûüũūŭůűų", U"wŵ",    U"yýÿŷ",       U"zźżž",   U"её"};

// The letter decides the order; the accent matters only between texts whose letters are all equal.
struct Weight {
    uint32_t letter, accent;
};
Weight WeightOf(char32_t i_Small, std::u32string_view i_OwnLetters) {
    static constexpr std::u32string_view c_Signs = U"\t\n\r _-,;:!?.'\"()[]{}@*/\\&#%`^+<=>|~$0123456789";
    // Each letter has eight places, and signs and digits stay below 0x1000, so they sort before
    // all letters. With the own letters "zåäö", z is 0x13d0 and å is 0x13d1. A group of more than
    // eight would run into the places of the next letter.
    auto letter = [](char32_t c) { return 0x1000 + uint32_t(c) * 8; }; // room for own letters in between
    if (i_Small < 0x80) {
        size_t sign = c_Signs.find(i_Small);
        return {sign == c_Signs.npos ? letter(i_Small) : uint32_t(sign) + 1, 0};
    }
    if (size_t own = i_OwnLetters.find(i_Small); own != i_OwnLetters.npos) {
        size_t group = i_OwnLetters.rfind(U' ', own) + 1; // 0 when there is none before
        return {letter(i_OwnLetters[group]) + uint32_t(own - group), 0};
    }
    // Built at the first use. The accent is the place in its group, so é counts as e with accent
    // 2, and the plain letter has 0.
    static const auto accents = [] {
        std::unordered_map<char32_t, Weight> all;
        for (std::u32string_view group : c_Accents)
            for (uint32_t i = 1; i < group.size(); ++i) all[group[i]] = {0x1000 + uint32_t(group[0]) * 8, i};
        return all;
    }();
    if (auto found = accents.find(i_Small); found != accents.end()) return found->second;
    if (i_Small >= 0x30a1 && i_Small <= 0x30f6) return {letter(i_Small - 0x60), 1}; // katakana beside hiragana
    return {letter(i_Small), 0};
}

} // namespace

std::string ToUpper(std::string_view i_Text, bool i_bTurkish) {
    std::string text;
    text.reserve(i_Text.size());
    while (!i_Text.empty()) {
        char32_t c = NextCharacter(i_Text);
        // The ß has no single capital here and becomes two letters, so the result may have more
        // characters than the text.
        if (c == 0xdf)
            text += "SS";
        else
            AppendUtf8(text, i_bTurkish && c == 'i' ? 0x130 : Upper(c));
    }
    return text;
}
std::string ToLower(std::string_view i_Text, bool i_bTurkish) {
    std::string text;
    text.reserve(i_Text.size());
    while (!i_Text.empty()) {
        char32_t c = NextCharacter(i_Text);
        AppendUtf8(text, i_bTurkish && c == 'I' ? 0x131 : Lower(c));
    }
    return text;
}
bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    while (!a.empty() && !b.empty())
        if (Lower(NextCharacter(a)) != Lower(NextCharacter(b))) return false;
    return a.empty() && b.empty();
}

int CompareInvariant(std::string_view a, std::string_view b, std::u32string_view i_OwnLetters) {
    bool bTurkish = i_OwnLetters.find(0x131) != i_OwnLetters.npos;
    auto small = [&](char32_t c) { return bTurkish && c == 'I' ? 0x131 : Lower(c); };
    int byAccent = 0, byCase = 0;
    while (!a.empty() && !b.empty()) {
        char32_t x = NextCharacter(a), y = NextCharacter(b);
        if (x == y) continue;
        char32_t smallX = small(x), smallY = small(y);
        Weight weightX = WeightOf(smallX, i_OwnLetters), weightY = WeightOf(smallY, i_OwnLetters);
        if (weightX.letter != weightY.letter) return weightX.letter < weightY.letter ? -1 : 1;
        // Only the first difference in accent and the first in case are noted, since a later
        // letter may still decide. Accent outranks case: "Zoe" comes before "zoë", although its
        // capital alone would put it behind.
        if (byAccent == 0 && weightX.accent != weightY.accent) byAccent = weightX.accent < weightY.accent ? -1 : 1;
        if (byCase == 0 && (x == smallX) != (y == smallY)) byCase = x == smallX ? -1 : 1;
    }
    // A text that ends first comes first, whatever the accents were: "é" before "ea".
    if (a.empty() != b.empty()) return a.empty() ? -1 : 1;
    return byAccent ? byAccent : byCase;
}

} // namespace engine
