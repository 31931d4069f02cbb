// Texts are UTF-8. Numbers are written and read without regard to the machine's locale.
//
//   Format("{0} of {1:F2}", 3, 7.5)          // "3 of 7.50"; throws FormatError for a bad pattern
//   SafeFormat(pattern, ...)                 // answers the pattern itself then: for translated texts
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// One argument of Format: a text or a number with what its pattern may ask for.
struct FormatValue {
    enum Kind { Text, Integer, Real } kind;
    std::string text;
    int64_t integer = 0;
    double real = 0;

    FormatValue(std::string_view s) : kind(Text), text(s) {}
    FormatValue(const std::string& s) : kind(Text), text(s) {}
    FormatValue(const char* s) : kind(Text), text(s) {}
    FormatValue(bool b) : kind(Text), text(b ? "True" : "False") {}
    template <class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
    FormatValue(T i) : kind(Integer), integer(int64_t(i)), real(double(i)) {}
    FormatValue(float f);
    FormatValue(double d) : kind(Real), real(d) {}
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

// Patterns: "" the shortest that reads back; F0, F2, ...; "0", "000", "0.#", "0.##", "0.00".
std::string NumberText(double i_Value, std::string_view i_Pattern = {});

// Plain: sign, digits, point, exponent, and blanks around. Any style: thousands, parentheses, a sign behind and a
// currency sign as well. An integer may end in ".0".
bool ReadNumber(std::string_view i_Text, double& o_Value, bool i_bAnyStyle = false);
bool ReadNumber(std::string_view i_Text, int32_t& o_Value, bool i_bAnyStyle = false);
bool ReadNumber(std::string_view i_Text, int64_t& o_Value, bool i_bAnyStyle = false);
bool ReadBool(std::string_view i_Text, bool& o_Value); // "true" or "false" in any case, blanks around

// Lengths and hashes count UTF-16 units.
std::u16string ToUtf16(std::string_view i_Text);
std::string FromUtf16(std::u16string_view i_Text);
size_t Utf16Length(std::string_view i_Text);
std::string CutUtf16(std::string_view i_Text, size_t i_Units); // never splits a character
char32_t NextCharacter(std::string_view& io_Text);             // takes it off; U+FFFD for broken bytes
void AppendUtf8(std::string& io_Text, char32_t i_Character);

// Upper and lower case of the 13 languages' letters; Turkish rules only when the player's language is Turkish.
std::string ToUpper(std::string_view i_Text, bool i_bTurkish = false);
std::string ToLower(std::string_view i_Text, bool i_bTurkish = false);
int CompareInvariant(std::string_view a, std::string_view b); // letters before their case: a A b B
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

std::string_view Trim(std::string_view i_Text);
std::vector<std::string> Split(std::string_view i_Text, char i_Separator, bool i_bDropEmpty = false);
std::string Join(const std::vector<std::string>& i_Texts, std::string_view i_Separator);
std::string Replace(std::string i_Text, std::string_view i_What, std::string_view i_With);

std::string ToScreamingSnake(std::string_view i_Name); // SkillToken: SKILL_TOKEN
std::string FromScreamingSnake(std::string_view i_Name); // SKILL_TOKEN, skill_token: SkillToken

// How numbers and dates are shown to the player: chosen by the game's language, never by the machine.
struct PlayerCulture {
    std::string language = "English";
    std::string decimalSign = ".", groupSign = ",";
    std::string datePattern = "dd/MM/yyyy HH:mm";

    static const PlayerCulture& Current();
    static void SetLanguage(std::string_view i_Language);
    std::string Number(double i_Value, int i_Decimals = 0) const; // with groups of three
};

} // namespace engine
