#include "engine/text/text.h"

#include "engine/text/errors.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cwctype>

namespace engine {

FormatValue::FormatValue(float f) : kind(Real) { // the shortest decimal that means this float
    char text[32];
    auto end = std::to_chars(text, text + sizeof text, f).ptr;
    std::from_chars(text, end, real);
    if (!std::isfinite(f)) real = f;
}

std::string NumberText(double i_Value, std::string_view i_Pattern) {
    if (std::isnan(i_Value)) return "NaN";
    if (std::isinf(i_Value)) return i_Value < 0 ? "-Infinity" : "Infinity";
    if (i_Pattern.empty() || i_Pattern == "G") {
        std::string text = fmt::format("{}", i_Value);
        return text == "-0" ? "0" : text;
    }
    int least = 0, most = 0;
    size_t whole = 1;
    if ((i_Pattern[0] == 'F' || i_Pattern[0] == 'N') && i_Pattern.size() <= 3) {
        least = 2;
        std::from_chars(i_Pattern.data() + 1, i_Pattern.data() + i_Pattern.size(), least);
        most = least;
    } else {
        size_t point = i_Pattern.find('.');
        std::string_view left = i_Pattern.substr(0, point);
        if (left.find_first_not_of("0#,") != left.npos) throw FormatError("unknown number pattern: " + std::string(i_Pattern));
        whole = size_t(std::count(left.begin(), left.end(), '0'));
        if (point != i_Pattern.npos) {
            std::string_view right = i_Pattern.substr(point + 1);
            most = int(right.size());
            least = int(std::count(right.begin(), right.end(), '0'));
        }
    }
    std::string text = fmt::format("{:.{}f}", std::fabs(i_Value), most);
    size_t point = text.find('.');
    if (point != text.npos) {
        while (int(text.size() - point - 1) > least && text.back() == '0') text.pop_back();
        if (text.back() == '.') text.pop_back();
    }
    point = std::min(text.find('.'), text.size());
    if (point < whole) text.insert(0, whole - point, '0');
    if (whole == 0 && text[0] == '0' && text.size() > 1) text.erase(0, 1);
    bool bZero = text.find_first_of("123456789") == text.npos;
    return i_Value < 0 && !bZero ? "-" + text : text;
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
        if (c == '}' || end == i_Pattern.npos) throw FormatError("a brace has no partner: " + std::string(i_Pattern));
        std::string_view hole = i_Pattern.substr(at + 1, end - at - 1);
        std::string_view pattern;
        if (size_t colon = hole.find(':'); colon != hole.npos) {
            pattern = hole.substr(colon + 1);
            hole = hole.substr(0, colon);
        }
        int width = 0;
        if (size_t comma = hole.find(','); comma != hole.npos) {
            if (!ReadNumber(hole.substr(comma + 1), width)) throw FormatError("bad width: " + std::string(i_Pattern));
            hole = hole.substr(0, comma);
        }
        int index = -1;
        if (!ReadNumber(hole, index) || index < 0 || size_t(index) >= i_Values.size())
            throw FormatError(fmt::format("there is no argument {{{}}}: {}", hole, i_Pattern));
        const FormatValue& value = i_Values[size_t(index)];
        std::string shown = value.kind == FormatValue::Text ? value.text
                            : value.kind == FormatValue::Integer && pattern.empty()
                                ? std::to_string(value.integer)
                                : NumberText(value.real, !pattern.empty() && (pattern[0] == 'D' || pattern[0] == 'd')
                                                             ? std::string(size_t(std::max(1, std::atoi(std::string(pattern.substr(1)).c_str()))), '0')
                                                             : std::string(pattern));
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
    auto blank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!i_Text.empty() && blank(i_Text.front())) i_Text.remove_prefix(1);
    while (!i_Text.empty() && blank(i_Text.back())) i_Text.remove_suffix(1);
    return i_Text;
}

bool ReadNumber(std::string_view i_Text, double& o_Value, bool i_bAnyStyle) {
    std::string_view text = Trim(i_Text);
    std::string plain;
    bool bNegative = false, bSigned = false;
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
    if (i_bAnyStyle && !text.empty() && text.front() != ',') { // thousands may stand anywhere before the point
        size_t point = text.find('.');
        for (size_t i = 0; i < text.size(); ++i)
            if (text[i] != ',' || i > point) plain += text[i];
        text = plain;
    }
    if (text.empty() || !(text[0] == '.' || (text[0] >= '0' && text[0] <= '9'))) return false;
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (end == text.data() + text.size() - 1 && *end == '.') ++end; // "5."
    if (end != text.data() + text.size() || error == std::errc::invalid_argument) return false;
    if (error == std::errc::result_out_of_range) return false;
    o_Value = bNegative ? -value : value;
    return true;
}

bool ReadNumber(std::string_view i_Text, int64_t& o_Value, bool i_bAnyStyle) {
    std::string_view text = Trim(i_Text);
    int64_t value = 0;
    std::string_view digits = text.starts_with('+') ? text.substr(1) : text;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (!digits.empty() && error == std::errc() && end == digits.data() + digits.size()) {
        o_Value = value;
        return true;
    }
    double real = 0;
    if (!i_bAnyStyle || error == std::errc::result_out_of_range || !ReadNumber(text, real, true) ||
        real != std::trunc(real) || std::fabs(real) > 9007199254740992.0)
        return false;
    o_Value = int64_t(real);
    return true;
}
bool ReadNumber(std::string_view i_Text, int32_t& o_Value, bool i_bAnyStyle) {
    int64_t value = 0;
    if (!ReadNumber(i_Text, value, i_bAnyStyle) || value != int32_t(value)) return false;
    o_Value = int32_t(value);
    return true;
}

bool ReadBool(std::string_view i_Text, bool& o_Value) {
    std::string_view text = Trim(i_Text);
    if (!EqualsIgnoringCase(text, "true") && !EqualsIgnoringCase(text, "false")) return false;
    o_Value = text.size() == 4;
    return true;
}

// --- characters ---

char32_t NextCharacter(std::string_view& io_Text) {
    auto byte = [&](size_t i) { return i < io_Text.size() ? (unsigned char)io_Text[i] : 0u; };
    unsigned first = byte(0);
    size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = length == 1 ? first : first & (0x7fu >> length);
    for (size_t i = 1; i < length; ++i) {
        if (byte(i) >> 6 != 2) length = 0;
        character = character << 6 | (byte(i) & 0x3f);
    }
    static constexpr char32_t c_Least[] = {0, 0, 0x80, 0x800, 0x10000};
    if (length == 0 || character < c_Least[length] || character > 0x10ffff || (character >= 0xd800 && character < 0xe000)) {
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
        io_Text += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
}

std::u16string ToUtf16(std::string_view i_Text) {
    std::u16string text;
    while (!i_Text.empty()) {
        char32_t c = NextCharacter(i_Text);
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

// Latin, Greek and Cyrillic letters; the other scripts of the game have no case.
char32_t Upper(char32_t c) {
    if (c < 0x80) return c >= 'a' && c <= 'z' ? c - 32 : c;
    if ((c >= 0xe0 && c <= 0xfe && c != 0xf7)) return c - 32;
    if (c == 0xff) return 0x178;
    if (c == 0x131) return 'I';
    if (c == 0x17f) return 'S';
    if ((c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17e)) return c % 2 == 0 ? c - 1 : c;
    if (c >= 0x100 && c <= 0x17f) return c % 2 == 1 && c != 0x149 ? c - 1 : c;
    if (c >= 0x3b1 && c <= 0x3c9) return c == 0x3c2 ? 0x3a3 : c - 32;
    if (c >= 0x430 && c <= 0x44f) return c - 32;
    if (c >= 0x450 && c <= 0x45f) return c - 80;
    if (c >= 0x460 && c <= 0x4ff) return c % 2 == 1 ? c - 1 : c;
    if (c >= 0x1e00 && c <= 0x1eff) return c % 2 == 1 ? c - 1 : c;
    return c;
}
char32_t Lower(char32_t c) {
    if (c < 0x80) return c >= 'A' && c <= 'Z' ? c + 32 : c;
    if (c >= 0xc0 && c <= 0xde && c != 0xd7) return c + 32;
    if (c == 0x178) return 0xff;
    if (c == 0x130) return 'i';
    if ((c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17e)) return c % 2 == 1 ? c + 1 : c;
    if (c >= 0x100 && c <= 0x17f) return c % 2 == 0 && c != 0x138 ? c + 1 : c;
    if (c >= 0x391 && c <= 0x3a9) return c + 32;
    if (c >= 0x410 && c <= 0x42f) return c + 32;
    if (c >= 0x400 && c <= 0x40f) return c + 80;
    if (c >= 0x460 && c <= 0x4ff) return c % 2 == 0 ? c + 1 : c;
    if (c >= 0x1e00 && c <= 0x1eff) return c % 2 == 0 ? c + 1 : c;
    return c;
}

PlayerCulture s_Culture;

} // namespace

std::string ToUpper(std::string_view i_Text, bool i_bTurkish) {
    std::string text;
    while (!i_Text.empty()) {
        char32_t c = NextCharacter(i_Text);
        if (c == 0xdf) { // sharp s
            text += "SS";
            continue;
        }
        AppendUtf8(text, i_bTurkish && c == 'i' ? 0x130 : Upper(c));
    }
    return text;
}
std::string ToLower(std::string_view i_Text, bool i_bTurkish) {
    std::string text;
    while (!i_Text.empty()) {
        char32_t c = NextCharacter(i_Text);
        AppendUtf8(text, i_bTurkish && c == 'I' ? 0x131 : Lower(c));
    }
    return text;
}

int CompareInvariant(std::string_view a, std::string_view b) {
    std::string_view restA = a, restB = b;
    int byCase = 0;
    while (!restA.empty() && !restB.empty()) {
        char32_t x = NextCharacter(restA), y = NextCharacter(restB);
        if (x == y) continue;
        char32_t lowX = Lower(x), lowY = Lower(y);
        if (lowX != lowY) return lowX < lowY ? -1 : 1;
        if (byCase == 0) byCase = x == lowX ? -1 : 1; // small letters first
    }
    if (restA.empty() != restB.empty()) return restA.empty() ? -1 : 1;
    return byCase;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return a.size() == b.size() ? ToLower(a) == ToLower(b) : false;
}

std::vector<std::string> Split(std::string_view i_Text, char i_Separator, bool i_bDropEmpty) {
    std::vector<std::string> parts;
    while (true) {
        size_t end = std::min(i_Text.find(i_Separator), i_Text.size());
        if (end > 0 || !i_bDropEmpty) parts.emplace_back(i_Text.substr(0, end));
        if (end == i_Text.size()) return parts;
        i_Text.remove_prefix(end + 1);
    }
}
std::string Join(const std::vector<std::string>& i_Texts, std::string_view i_Separator) {
    return fmt::format("{}", fmt::join(i_Texts, i_Separator));
}
std::string Replace(std::string i_Text, std::string_view i_What, std::string_view i_With) {
    if (i_What.empty()) return i_Text;
    for (size_t at = i_Text.find(i_What); at != i_Text.npos; at = i_Text.find(i_What, at + i_With.size()))
        i_Text.replace(at, i_What.size(), i_With);
    return i_Text;
}

std::string ToScreamingSnake(std::string_view i_Name) {
    std::string text;
    for (size_t i = 0; i < i_Name.size(); ++i) {
        bool bUpper = std::isupper((unsigned char)i_Name[i]);
        if (i > 0 && bUpper && (!std::isupper((unsigned char)i_Name[i - 1]) ||
                                (i + 1 < i_Name.size() && std::islower((unsigned char)i_Name[i + 1]))))
            text += '_';
        text += char(std::toupper((unsigned char)i_Name[i]));
    }
    return text;
}
std::string FromScreamingSnake(std::string_view i_Name) {
    std::string text;
    bool bWord = true;
    for (char c : i_Name) {
        if (c == '_') {
            bWord = true;
            continue;
        }
        text += char(bWord ? std::toupper((unsigned char)c) : std::tolower((unsigned char)c));
        bWord = false;
    }
    return text;
}

const PlayerCulture& PlayerCulture::Current() { return s_Culture; }
void PlayerCulture::SetLanguage(std::string_view i_Language) {
    struct Signs {
        std::string_view language, decimal, group, date;
    };
    static constexpr Signs c_Signs[] = {
        {"Chinese", ".", ",", "yyyy/M/d H:mm"},       {"French", ",", "\u202f", "dd/MM/yyyy HH:mm"},
        {"German", ",", ".", "dd.MM.yyyy HH:mm"},     {"Indonesian", ",", ".", "dd/MM/yyyy HH.mm"},
        {"Italian", ",", ".", "dd/MM/yyyy HH:mm"},    {"Japanese", ".", ",", "yyyy/MM/dd H:mm"},
        {"Korean", ".", ",", "yyyy-MM-dd HH:mm"},     {"Polish", ",", "\u00a0", "dd.MM.yyyy HH:mm"},
        {"Portuguese", ",", ".", "dd/MM/yyyy HH:mm"}, {"Russian", ",", "\u00a0", "dd.MM.yyyy HH:mm"},
        {"Spanish", ",", ".", "dd/MM/yyyy H:mm"},     {"Turkish", ",", ".", "dd.MM.yyyy HH:mm"},
    };
    s_Culture = {};
    for (const Signs& signs : c_Signs)
        if (signs.language == i_Language)
            s_Culture = {std::string(i_Language), std::string(signs.decimal), std::string(signs.group), std::string(signs.date)};
}
std::string PlayerCulture::Number(double i_Value, int i_Decimals) const {
    std::string text = NumberText(std::fabs(i_Value), fmt::format("F{}", i_Decimals));
    size_t point = std::min(text.find('.'), text.size());
    std::string shown = text.substr(0, point);
    for (int at = int(point) - 3; at > 0; at -= 3) shown.insert(size_t(at), groupSign);
    if (point < text.size()) shown += decimalSign + text.substr(point + 1);
    return i_Value < 0 && text.find_first_of("123456789") != text.npos ? "-" + shown : shown;
}

} // namespace engine
