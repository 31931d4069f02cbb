// Texts are UTF-8. Numbers are written and read without regard to the machine's locale.
//
//   Format("{0} of {1:F2}", 3, 7.5)          // "3 of 7.50"; throws FormatError for a bad pattern
//   SafeFormat(pattern, ...)                 // answers the pattern itself then: for translated texts
#pragma once

#include "engine/text/characters.h"
#include "engine/text/enum.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// One argument of Format: a text, or a number that a pattern can shape.
struct FormatValue {
    std::string text; // of a number the shortest form that reads back
    bool isNumber = false;

    FormatValue(std::string_view s) : text(s) {}
    FormatValue(const std::string& s) : text(s) {}
    FormatValue(const char* s) : text(s) {}
    FormatValue(char c) : text(1, c) {}
    FormatValue(bool b) : text(b ? "True" : "False") {}
    template <NamedEnum E>
    FormatValue(E e) : text(NameOf(e)) {}
    template <std::integral T>
    FormatValue(T i) : text(std::to_string(i)), isNumber(true) {}
    FormatValue(float f);
    FormatValue(double d);
};

std::string FormatList(std::string_view i_Pattern, const std::vector<FormatValue>& i_Values);
template <class... A>
std::string Format(std::string_view i_Pattern, const A&... args) {
    return FormatList(i_Pattern, {FormatValue(args)...});
}
std::string SafeFormatList(std::string_view i_Pattern, const std::vector<FormatValue>& i_Values);
template <class... A>
std::string SafeFormat(std::string_view i_Pattern, const A&... args) {
    return SafeFormatList(i_Pattern, {FormatValue(args)...});
}

// Patterns: "" the shortest that reads back; F0, F2, ...; N0 with "," between groups of three; D3 or "000"; "0.#", "0.##",
// "0.00", "#,0". Halves are rounded away from zero, as they stand in the shortest form: 1.005 shows as 1.01.
std::string ShapeNumber(std::string i_Number, std::string_view i_Pattern); // throws FormatError for another pattern
template <class T>
requires(std::is_arithmetic_v<T>) std::string NumberText(T i_Value, std::string_view i_Pattern = {}) {
    return ShapeNumber(FormatValue(i_Value).text, i_Pattern);
}

// Plain: sign, digits, point, exponent, and blanks around. Any style: thousands, parentheses, a sign behind and a
// currency sign as well, and an integer may end in ".0". False, and the value stays, for anything else and for numbers
// that the type can't hold.
bool ReadNumber(std::string_view i_Text, double& o_Value, bool i_bAnyStyle = false);
bool ReadNumber(std::string_view i_Text, float& o_Value, bool i_bAnyStyle = false);
bool ReadNumber(std::string_view i_Text, int32_t& o_Value, bool i_bAnyStyle = false);
bool ReadNumber(std::string_view i_Text, int64_t& o_Value, bool i_bAnyStyle = false);
bool ReadBool(std::string_view i_Text, bool& o_Value); // "true" or "false" in any case, blanks around

std::string_view Trim(std::string_view i_Text);
std::vector<std::string> Split(std::string_view i_Text, char i_Separator, bool i_bDropEmpty = false);
std::string Join(const std::vector<std::string>& i_Texts, std::string_view i_Separator);
std::string Replace(std::string i_Text, std::string_view i_What, std::string_view i_With);

std::string ToScreamingSnake(std::string_view i_Name);   // SkillToken: SKILL_TOKEN; ABTest: ABTEST
std::string FromScreamingSnake(std::string_view i_Name); // SKILL_TOKEN, skill_token: SkillToken

} // namespace engine
