/*
 * Turns vectors, rotations, rectangles and colours into text and back. Except for colours written
 * with "#", reading goes through ReadNumbers, and each FromText then decides which counts it
 * accepts. A FromText that returns false leaves its output as it was.
 */
#include "engine/math/text_forms.h"

#include <fmt/format.h>

#include <charconv>

namespace engine {

// Empty text gives 0. On -1 the array may already hold the numbers read before the failure.
int ReadNumbers(std::string_view i_Text, float* o_Numbers, int i_Max) {
    int count = 0;
    const char *at = i_Text.data(), *end = at + i_Text.size();
    while (true) {
        while (at < end && (*at == ' ' || *at == ',' || *at == ';' || *at == '\n' || *at == '\t')) ++at;
        if (at == end) return count;
        // from_chars accepts a minus sign but no plus.
        if (*at == '+') ++at;
        float number = 0;
        auto [next, error] = std::from_chars(at, end, number);
        // The limit is tested only after one more number was read, so separators behind the last
        // allowed one do no harm.
        if (error != std::errc() || count == i_Max || std::isnan(number)) return -1;
        o_Numbers[count++] = number;
        at = next;
    }
}

std::string ToText(const Vector2& v) {
    return fmt::format("{} {}", v.x, v.y);
}
std::string ToText(const Vector3& v) {
    return fmt::format("{} {} {}", v.x, v.y, v.z);
}
std::string ToText(const Vector4& v) {
    return fmt::format("{} {} {} {}", v.x, v.y, v.z, v.w);
}
std::string ToText(const Quaternion& q) {
    return fmt::format("{} {} {} {}", q.x, q.y, q.z, q.w);
}
std::string ToText(const Rect& r) {
    return fmt::format("{} {} {} {}", r.x, r.y, r.width, r.height);
}
std::string ToText(const Color& c) {
    // Goes through bytes, so parts outside 0..1 are clamped and fine steps are lost.
    Color32 b = c;
    return b.a == 255 ? fmt::format("#{:02X}{:02X}{:02X}", b.r, b.g, b.b)
                      : fmt::format("#{:02X}{:02X}{:02X}{:02X}", b.r, b.g, b.b, b.a);
}

bool FromText(std::string_view i_Text, Vector2& o_Value) {
    float n[2];
    if (ReadNumbers(i_Text, n, 2) != 2) return false;
    o_Value = {n[0], n[1]};
    return true;
}
bool FromText(std::string_view i_Text, Vector3& o_Value) {
    float n[3];
    int count = ReadNumbers(i_Text, n, 3);
    // "2" becomes 2 2 2; two numbers are refused below.
    if (count == 1) n[1] = n[2] = n[0];
    if (count != 1 && count != 3) return false;
    o_Value = {n[0], n[1], n[2]};
    return true;
}
bool FromText(std::string_view i_Text, Vector4& o_Value) {
    float n[4];
    if (ReadNumbers(i_Text, n, 4) != 4) return false;
    o_Value = {n[0], n[1], n[2], n[3]};
    return true;
}
bool FromText(std::string_view i_Text, Quaternion& o_Value) {
    float n[4];
    int count = ReadNumbers(i_Text, n, 4);
    if (count == 3) o_Value = Quaternion::Euler(n[0], n[1], n[2]);
    if (count == 4) o_Value = Quaternion(n[0], n[1], n[2], n[3]).normalized();
    return count >= 3;
}
bool FromText(std::string_view i_Text, Rect& o_Value) {
    float n[4];
    if (ReadNumbers(i_Text, n, 4) != 4) return false;
    o_Value = {n[0], n[1], n[2], n[3]};
    return true;
}
bool FromText(std::string_view i_Text, Color& o_Value) {
    if (!i_Text.empty() && i_Text[0] == '#') {
        uint32_t bits = 0;
        auto [end, error] = std::from_chars(i_Text.data() + 1, i_Text.data() + i_Text.size(), bits, 16);
        // Parsing must reach the end of the text, so "#12345G" fails.
        if (error != std::errc() || end != i_Text.data() + i_Text.size()) return false;
        // Six digits get a full alpha: "#FF8000" gives FF8000, shifted to FF8000FF, thus 255, 128,
        // 0, 255.
        if (i_Text.size() == 7)
            bits = bits << 8 | 0xff;
        else if (i_Text.size() != 9)
            return false;
        o_Value = Color32(uint8_t(bits >> 24), uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits));
        return true;
    }
    // Alpha stays 1 when only three numbers are given.
    float n[4] = {0, 0, 0, 1};
    int count = ReadNumbers(i_Text, n, 4);
    if (count < 3) return false;
    o_Value = {n[0], n[1], n[2], n[3]};
    return true;
}

} // namespace engine
