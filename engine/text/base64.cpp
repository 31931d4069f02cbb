/*
 * Turns bytes into Base64 letters and back, three bytes to four letters at a time.
 */
#include "engine/text/base64.h"

#include <cstdint>

namespace engine {

static constexpr char c_Letters64[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::string_view i_Bytes) {
    std::string text;
    text.reserve((i_Bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < i_Bytes.size(); i += 3) {
        uint32_t bits = 0;
        for (size_t k = 0; k < 3; ++k) bits = bits << 8 | (i + k < i_Bytes.size() ? uint8_t(i_Bytes[i + k]) : 0u);
        // One byte leaves two places to pad: "M" becomes "TQ==".
        for (size_t k = 0; k < 4; ++k) text += i + k > i_Bytes.size() ? '=' : c_Letters64[bits >> (18 - 6 * k) & 63];
    }
    return text;
}

bool FromBase64(std::string_view i_Text, std::string& o_Bytes) {
    o_Bytes.clear();
    uint32_t bits = 0;
    size_t letters = 0, padding = 0;
    for (char c : i_Text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        size_t value = c == '=' ? 0 : std::string_view(c_Letters64, 64).find(c);
        // Once a '=' has come, only more of them or blanks may follow. On failure o_Bytes may
        // already hold a part.
        if (value == std::string_view::npos || (padding && c != '=')) return false;
        padding += c == '=';
        bits = bits << 6 | uint32_t(value);
        if (++letters % 4) continue;
        for (int shift : {16, 8, 0}) o_Bytes += char(bits >> shift & 255);
        bits = 0;
    }
    if (letters % 4 || padding > 2) return false;
    // Each '=' stood for six zero bits and costs one byte: "TQ==" gives three bytes, of which one
    // stays.
    o_Bytes.resize(o_Bytes.size() - padding);
    return true;
}

} // namespace engine
