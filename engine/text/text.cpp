/*
 * Writes numbers and texts by patterns, reads numbers back, and cuts, joins and renames strings. A
 * float or double becomes short decimal text in a FormatValue; FormatList finds its place, and
 * ShapeNumber rounds, pads and groups the digits of that text without going back to the binary
 * value. For reading, ToPlainNumber strips the styles and ReadAll wants from_chars to use up what
 * remains. The number readers write their result only when they succeed.
 */
#include "engine/text/text.h"

#include "engine/text/errors.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

template <class T>
static std::string Shortest(T i_Value) {
    if (std::isnan(i_Value)) return "NaN";
    if (std::isinf(i_Value)) return i_Value < 0 ? "-Infinity" : "Infinity";
    // Formatted in its own type: 0.1f gives "0.1", not the longer digits it has as a double. Minus
    // zero loses its sign.
    return i_Value == 0 ? "0" : fmt::format("{}", i_Value);
}
FormatValue::FormatValue(float f) : text(Shortest(f)), isNumber(true) {}
FormatValue::FormatValue(double d) : text(Shortest(d)), isNumber(true) {}

namespace {

struct Pattern { // how many digits stand before and behind the point
    size_t whole = 1, least = 0, most = 0;
    bool grouped = false;

    // Takes a letter with up to two digits, such as N0 or D3, or a drawn pattern such as #,##0.00.
    // i_Text must not be empty, which ShapeNumber sees to.
    explicit Pattern(std::string_view i_Text) {
        char letter = char(std::toupper((unsigned char)i_Text[0]));
        if (letter == 'F' || letter == 'N' || letter == 'D') {
            // A letter alone means one digit for D, and two behind the point for F and N.
            int count = letter == 'D' ? 1 : 2;
            if (i_Text.size() > 1 && (i_Text.size() > 3 || !ReadNumber(i_Text.substr(1), count) || count < 0))
                Refuse(i_Text);
            (letter == 'D' ? whole : least) = size_t(count);
            most = least;
            grouped = letter == 'N';
            return;
        }
        size_t point = std::min(i_Text.find('.'), i_Text.size());
        std::string_view left = i_Text.substr(0, point), right = i_Text.substr(std::min(point + 1, i_Text.size()));
        if (left.find_first_not_of("0#,") != left.npos || right.find_first_not_of("0#") != right.npos) Refuse(i_Text);
        // "#,##0.00" gives whole 1, least 2 and most 2, grouped. "#.##" gives whole 0, so 0.5
        // shows as ".5".
        whole = size_t(std::count(left.begin(), left.end(), '0'));
        grouped = left.find(',') != left.npos;
        least = size_t(std::count(right.begin(), right.end(), '0'));
        most = right.size();
    }
    [[noreturn]] static void Refuse(std::string_view i_Text) {
        throw FormatError("unknown number pattern: " + std::string(i_Text));
    }
};

} // namespace

std::string ShapeNumber(std::string i_Number, std::string_view i_Pattern) {
    if (i_Pattern.empty() || i_Pattern == "G") return i_Number;
    // Read before the number is looked at, so a bad pattern throws for NaN as well.
    Pattern pattern(i_Pattern);
    if (i_Number.empty() || i_Number.back() < '0' || i_Number.back() > '9')
        return i_Number; // not a number, or no end of it
    bool bNegative = i_Number[0] == '-';
    std::string digits = "0"; // room to round up
    int point = 1, exponent = 0;
    for (size_t i = bNegative, end = std::min(i_Number.find('e'), i_Number.size()); i < end; ++i)
        if (i_Number[i] != '.') digits += i_Number[i];
    if (size_t e = i_Number.find('e'); e != i_Number.npos)
        ReadNumber(std::string_view(i_Number).substr(e + 1), exponent);
    // The number of digits before the point. "1.5e-07" has digits 015 and comes to 1 + 1 - 7 = -5;
    // the six zeros put in front below make it 0.00000015.
    point += int(std::min(i_Number.find_first_of(".e"), i_Number.size())) - bNegative + exponent;
    if (point < 1) {
        digits.insert(0, size_t(1 - point), '0');
        point = 1;
    }

    size_t keep = size_t(point) + pattern.most;
    // Half goes away from zero, judged by the written digits: 2.675 with two places has digits
    // 02675, keeps four and gives 2.68.
    bool bUp = keep < digits.size() && digits[keep] >= '5';
    digits.resize(keep, '0');
    // The carry ends at the latest at the 0 in front: 9.99 with one place goes from 099 to 100 and
    // shows as 10.0.
    for (size_t i = keep; bUp; --i) {
        char& digit = digits[i - 1];
        bUp = digit == '9';
        digit = bUp ? '0' : char(digit + 1);
    }

    std::string whole = digits.substr(0, size_t(point)), fraction = digits.substr(size_t(point));
    whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
    if (whole.size() < pattern.whole) whole.insert(0, pattern.whole - whole.size(), '0');
    // From the right, and after the padding, so zeros filled in are grouped too. 1234567 gets a
    // comma at 4, then at 1.
    if (pattern.grouped)
        for (size_t at = whole.size(); at > 3;) whole.insert(at -= 3, ",");
    while (fraction.size() > pattern.least && fraction.back() == '0') fraction.pop_back();
    // Asked after rounding: -0.04 with one place shows as 0.0, without a minus.
    if (digits.find_first_not_of('0') == digits.npos) bNegative = false;
    return (bNegative ? "-" : "") + whole + (fraction.empty() ? "" : "." + fraction);
}

std::string FormatList(std::string_view i_Pattern, const std::vector<FormatValue>& i_Values) {
    std::string text;
    for (size_t at = 0; at < i_Pattern.size(); ++at) {
        char c = i_Pattern[at];
        if (c != '{' && c != '}') {
            text += c;
            continue;
        }
        if (at + 1 < i_Pattern.size() && i_Pattern[at + 1] == c) { // doubled: the sign itself
            text += c;
            ++at;
            continue;
        }
        size_t end = i_Pattern.find('}', at);
        // Doubled braces have been dealt with above, so a closing one here stands alone.
        if (c == '}' || end == i_Pattern.npos) throw FormatError("a brace has no partner: " + std::string(i_Pattern));
        std::string_view hole = i_Pattern.substr(at + 1, end - at - 1);
        std::string_view pattern;
        // The colon comes first, since the pattern behind it may have commas of its own, as in
        // {0:#,##0}.
        if (size_t colon = hole.find(':'); colon != hole.npos) {
            pattern = hole.substr(colon + 1);
            hole = hole.substr(0, colon);
        }
        int width = 0;
        if (size_t comma = hole.find(','); comma != hole.npos) {
            if (!ReadNumber(hole.substr(comma + 1), width) || width > 1000 || width < -1000)
                throw FormatError("bad width: " + std::string(i_Pattern));
            hole = hole.substr(0, comma);
        }
        int index = -1;
        if (!ReadNumber(hole, index) || index < 0 || size_t(index) >= i_Values.size())
            throw FormatError(fmt::format("there is no argument {{{}}}: {}", hole, i_Pattern));
        const FormatValue& value = i_Values[size_t(index)];
        std::string shown = value.isNumber ? ShapeNumber(value.text, pattern) : value.text;
        // Width counts UTF-16 units, not bytes, so é fills one place. {0,6:N1} with 2.25 gives
        // three blanks and 2.3; with -6 the blanks stand behind.
        size_t length = Utf16Length(shown), room = size_t(std::abs(width));
        if (length < room) shown.insert(width > 0 ? 0 : shown.size(), room - length, ' ');
        text += shown;
        at = end;
    }
    return text;
}

std::string SafeFormatList(std::string_view i_Pattern, const std::vector<FormatValue>& i_Values) {
    try {
        return FormatList(i_Pattern, i_Values);
    } catch (const FormatError&) {
        return std::string(i_Pattern);
    }
}

// --- reading numbers ---

std::string_view Trim(std::string_view i_Text) {
    // The blank and the signs from tab to carriage return; a no-break space stays.
    auto blank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!i_Text.empty() && blank(i_Text.front())) i_Text.remove_prefix(1);
    while (!i_Text.empty() && blank(i_Text.back())) i_Text.remove_suffix(1);
    return i_Text;
}

// To what the standard library reads: "-1234.5e3". False for anything else.
static bool ToPlainNumber(std::string_view i_Text, bool i_bAnyStyle, std::string& o_Plain) {
    std::string_view text = Trim(i_Text);
    bool bNegative = false, bSigned = false;
    // This style also takes "(5)" and "5-" as minus 5, a currency sign at either end, and commas.
    // bSigned refuses a second sign, as in "(-5)".
    if (i_bAnyStyle) {
        if (text.size() > 2 && text.front() == '(' && text.back() == ')') {
            bNegative = bSigned = true;
            text = Trim(text.substr(1, text.size() - 2));
        }
        static constexpr std::string_view c_Currency = "\u00a4";
        if (text.starts_with(c_Currency)) text = Trim(text.substr(c_Currency.size()));
        if (text.ends_with(c_Currency)) text = Trim(text.substr(0, text.size() - c_Currency.size()));
        if (!text.empty() && (text.back() == '-' || text.back() == '+') && !bSigned) {
            bNegative = text.back() == '-';
            bSigned = true;
            text = Trim(text.substr(0, text.size() - 1));
        }
    }
    if (!text.empty() && (text.front() == '-' || text.front() == '+')) {
        if (bSigned) return false;
        bNegative = text.front() == '-';
        text.remove_prefix(1);
    }
    // from_chars would also read inf and nan, so a digit or a point has to come first.
    if (text.empty() || !(text[0] == '.' || (text[0] >= '0' && text[0] <= '9'))) return false;
    // A plus is dropped, because from_chars does not take one.
    o_Plain = bNegative ? "-" : "";
    size_t point = text.find('.');
    // "1,234.5" becomes "1234.5". A comma that stays makes ReadAll fail.
    for (size_t i = 0; i < text.size(); ++i) // thousands may stand anywhere before the point
        if (text[i] != ',' || i > point || !i_bAnyStyle) o_Plain += text[i];
    return true;
}

template <class T>
static bool ReadAll(std::string_view i_Plain, T& o_Value) {
    T value{};
    const char* end = i_Plain.data() + i_Plain.size();
    auto [stop, error] = std::from_chars(i_Plain.data(), end, value);
    // All of the text must be used up, so "12x" is no number. For floating types a last point may
    // be left over, as in "5.".
    if (error != std::errc() || (stop != end && !(std::is_floating_point_v<T> && stop == end - 1 && *stop == '.')))
        return false;
    o_Value = value;
    return true;
}
bool ReadNumber(std::string_view i_Text, double& o_Value, bool i_bAnyStyle) {
    std::string plain;
    return ToPlainNumber(i_Text, i_bAnyStyle, plain) && ReadAll(plain, o_Value);
}
bool ReadNumber(std::string_view i_Text, float& o_Value, bool i_bAnyStyle) {
    double value = 0;
    // 1e39 fits a double but not a float; it is refused instead of becoming infinity.
    if (!ReadNumber(i_Text, value, i_bAnyStyle) || std::isinf(float(value))) return false;
    o_Value = float(value);
    return true;
}
bool ReadNumber(std::string_view i_Text, int64_t& o_Value, bool i_bAnyStyle) {
    std::string plain;
    if (!ToPlainNumber(i_Text, i_bAnyStyle, plain)) return false;
    // "1.5e3" is read as a double and gives 1500. Above 2 to the 53rd, the limit below, doubles no
    // longer hold each whole number, so larger ones are refused.
    if (double real = 0; i_bAnyStyle && plain.find_first_of("eE") != plain.npos) {
        if (!ReadAll(plain, real) || real != std::trunc(real) || std::fabs(real) > 9007199254740992.0) return false;
        o_Value = int64_t(real);
        return true;
    }
    // "12.00" is cut to "12"; "12.50" keeps its end and fails in ReadAll.
    if (size_t point = plain.find('.');
        i_bAnyStyle && point != plain.npos && plain.find_first_not_of('0', point + 1) == plain.npos)
        plain.resize(point);
    return ReadAll(plain, o_Value);
}
bool ReadNumber(std::string_view i_Text, int32_t& o_Value, bool i_bAnyStyle) {
    int64_t value = 0;
    // 2147483648 turns negative in 32 bits, no longer equals value and is refused.
    if (!ReadNumber(i_Text, value, i_bAnyStyle) || value != int32_t(value)) return false;
    o_Value = int32_t(value);
    return true;
}

bool ReadBool(std::string_view i_Text, bool& o_Value) {
    std::string_view text = Trim(i_Text);
    if (!EqualsIgnoringCase(text, "true") && !EqualsIgnoringCase(text, "false")) return false;
    // Just the two words get this far, and their lengths tell them apart.
    o_Value = text.size() == 4;
    return true;
}

std::vector<std::string> Split(std::string_view i_Text, char i_Separator, bool i_bDropEmpty) {
    std::vector<std::string> parts;
    while (true) {
        size_t end = std::min(i_Text.find(i_Separator), i_Text.size());
        // "a||b" gives three parts, or two when empty ones are dropped; an empty text gives one
        // empty part, or none.
        if (end > 0 || !i_bDropEmpty) parts.emplace_back(i_Text.substr(0, end));
        if (end == i_Text.size()) return parts;
        i_Text.remove_prefix(end + 1);
    }
}
std::string Join(const std::vector<std::string>& i_Texts, std::string_view i_Separator) {
    return fmt::format("{}", fmt::join(i_Texts, i_Separator));
}
std::string Replace(std::string i_Text, std::string_view i_What, std::string_view i_With) {
    // An empty text is found at each place, and the loop would never end.
    if (i_What.empty()) return i_Text;
    // Goes on behind what was put in, so "a" can be replaced by "aa".
    for (size_t at = i_Text.find(i_What); at != i_Text.npos; at = i_Text.find(i_What, at + i_With.size()))
        i_Text.replace(at, i_What.size(), i_With);
    return i_Text;
}

std::string ToScreamingSnake(std::string_view i_Name) {
    std::string text;
    auto upper = [](char c) { return c >= 'A' && c <= 'Z'; };
    for (size_t i = 0; i < i_Name.size(); ++i) {
        // A capital after another capital gets no "_": playerID2Name becomes PLAYER_ID2_NAME.
        if (i > 0 && upper(i_Name[i]) && !upper(i_Name[i - 1])) text += '_';
        text += i_Name[i];
    }
    return ToUpper(text);
}
std::string FromScreamingSnake(std::string_view i_Name) {
    std::string text = ToLower(i_Name), name;
    bool bWord = true; // the first letter is still to come
    for (char c : text) {
        bool bBlank = c == '_' || c == ' ', bLetter = (c >= 'a' && c <= 'z') || c < 0;
        if (!bBlank) name += bWord && c >= 'a' && c <= 'z' ? char(c - 32) : c;
        // A digit leaves the capital still to come: 2ND_ROW becomes 2NdRow. PLAYER_ID2_NAME
        // becomes PlayerId2Name, so a run of capitals does not come back.
        bWord = bBlank || (bWord && !bLetter);
    }
    return name;
}

} // namespace engine
