#include "framework/core/strings.h"

#include "engine/math/smoothing.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/text/regex.h"

#include <algorithm>

namespace framework {

namespace ZoStringFunctionLibrary {

std::string Between(std::string_view value, std::string_view a, std::string_view b) {
    size_t from = value.find(a), to = value.rfind(b);
    if (from == value.npos || to == value.npos || from + a.size() >= to) return {};
    return std::string(value.substr(from + a.size(), to - from - a.size()));
}
std::string Before(std::string_view value, std::string_view a) {
    size_t at = value.find(a);
    return at == value.npos ? std::string() : std::string(value.substr(0, at));
}
std::string After(std::string_view value, std::string_view a) {
    size_t at = value.rfind(a);
    return at == value.npos ? std::string() : std::string(value.substr(at + a.size()));
}
std::string TrimStart(std::string_view target, std::string_view trimString) {
    while (!trimString.empty() && target.starts_with(trimString)) target.remove_prefix(trimString.size());
    return std::string(target);
}
std::string TrimEnd(std::string_view target, std::string_view trimString) {
    while (!trimString.empty() && target.ends_with(trimString)) target.remove_suffix(trimString.size());
    return std::string(target);
}
std::string NewLine(std::string_view i_Str, bool i_bSkipIfEmpty) {
    std::string text(i_Str);
    return text.empty() && i_bSkipIfEmpty ? text : text + "\n";
}
std::string Padding(int32_t i_IntValue, int32_t i_NumDigits) {
    std::string digits = std::to_string(i_IntValue);
    return std::string(size_t(std::max(i_NumDigits - int(digits.size()), 0)), '0') + digits;
}

template <class T, class F>
static void ReadPieces(std::string_view i_Str, char i_Separator, std::vector<T>& io_List, F i_Read) {
    io_List.clear();
    for (const std::string& piece : Split(i_Str, i_Separator, true)) io_List.push_back(i_Read(piece));
}
template <class T>
static T ReadWhole(const std::string& i_Piece) {
    double value = 0;
    T exact{};
    if (i_Piece.find_first_of(".eE") != std::string::npos || !ReadNumber(i_Piece, value))
        throw FormatError("'" + i_Piece + "' is no whole number");
    if (!ReadNumber(i_Piece, exact)) throw OverflowError("'" + i_Piece + "' is out of range");
    return exact;
}
void ReadList(std::string_view i_Str, char i_Separator, std::vector<int32_t>& io_List) {
    ReadPieces(i_Str, i_Separator, io_List, ReadWhole<int32_t>);
}
void ReadList(std::string_view i_Str, char i_Separator, std::vector<int64_t>& io_List) {
    ReadPieces(i_Str, i_Separator, io_List, ReadWhole<int64_t>);
}
void ReadList(std::string_view i_Str, char i_Separator, std::vector<float>& io_List) {
    ReadPieces(i_Str, i_Separator, io_List, [](const std::string& i_Piece) {
        double value = 0;
        if (!ReadNumber(i_Piece, value) && !ReadNumber(Replace(i_Piece, ",", ""), value))
            throw FormatError("'" + i_Piece + "' is no number");
        return float(value);
    });
}
void ReadList(std::string_view i_Str, char i_Separator, std::vector<std::string>& io_List) {
    io_List = Split(i_Str, i_Separator, true);
}
Vector2 ReadVector2AsList(std::string_view i_Str, char i_Separator) {
    return ReadVector3AsList(i_Str, i_Separator).xy();
}
Vector3 ReadVector3AsList(std::string_view i_Str, char i_Separator) {
    auto parts = ReadList<float>(i_Str, i_Separator);
    parts.resize(3);
    return {parts[0], parts[1], parts[2]};
}

} // namespace ZoStringFunctionLibrary

namespace QStringFunctionLibrary {

std::string Truncate(std::string_view i_String, int i_MaxLength) {
    return CutUtf16(i_String, size_t(std::max(i_MaxLength, 0)));
}
std::string TruncateWithThreeDots(std::string_view i_String, int i_MaxLength) {
    if (Utf16Length(i_String) <= size_t(std::max(i_MaxLength, 0))) return std::string(i_String);
    return Truncate(i_String, i_MaxLength - 3) + "...";
}
std::string GenerateGUID(std::string_view i_Format, const std::string& i_Replace) {
    return Regex(i_Replace).Replace(i_Format, [](const Regex::Match& i_Match) {
        std::string random;
        for (size_t i = Utf16Length(i_Match.groups[0]); i > 0; --i) {
            float r = Random::Shared().Value();
            int kind = Random::Shared().Range(0, 3);
            random += char(kind == 0 ? '0' + int(9 * r) : (kind == 1 ? 'A' : 'a') + int(25 * r));
        }
        return random;
    });
}
std::string MakeText(const std::vector<std::string>& i_Lines) {
    std::string text;
    for (const std::string& line : i_Lines)
        if (!line.empty()) text += (text.empty() ? "" : "\n") + line;
    return text;
}

} // namespace QStringFunctionLibrary

static bool ReadHexByte(std::string_view i_Pair, int& o_Byte) {
    o_Byte = 0;
    i_Pair = Trim(i_Pair);
    if (i_Pair.empty()) return false;
    for (char c : i_Pair) {
        if (!isxdigit(uint8_t(c))) return false;
        o_Byte = o_Byte * 16 + (isdigit(uint8_t(c)) ? c - '0' : tolower(c) - 'a' + 10);
    }
    return true;
}
static std::string HexOf(std::initializer_list<int> i_Bytes) {
    std::string text;
    for (int byte : i_Bytes) text += fmt::format("{:02X}", byte & 255);
    return text;
}

namespace ZoColorFunctionLibrary {

std::string ColorToHex(const Color& c, bool i_AddHashtag, bool i_ConvertR, bool i_ConvertG, bool i_ConvertB) {
    return (i_AddHashtag ? "#" : "") +
           HexOf({i_ConvertR ? int(c.r * 255) : 0, i_ConvertG ? int(c.g * 255) : 0, i_ConvertB ? int(c.b * 255) : 0});
}
Color HexToColor(std::string_view i_Hex) {
    if (i_Hex.empty()) return {};
    if (i_Hex.starts_with('#')) i_Hex.remove_prefix(1);
    int bytes[4] = {0, 0, 0, 255};
    for (size_t i = 0; i < 4 && i_Hex.size() >= 2 * i + 2; ++i)
        if (!ReadHexByte(i_Hex.substr(2 * i, 2), bytes[i]))
            throw FormatError("'" + std::string(i_Hex) + "' is no colour");
    return {bytes[0] / 255.f, bytes[1] / 255.f, bytes[2] / 255.f, bytes[3] / 255.f};
}
static bool Near(float a, float b, float i_Threshold) {
    return std::abs(a - b) <= Clamp01(i_Threshold);
}
bool ApproximatelyEqualWithoutAlpha(const Color& a, const Color& b, float i_R, float i_G, float i_B) {
    return Near(a.r, b.r, i_R) && Near(a.g, b.g, i_G) && Near(a.b, b.b, i_B);
}
bool ApproximatelyEqual(const Color& a, const Color& b, float i_R, float i_G, float i_B, float i_A) {
    return ApproximatelyEqualWithoutAlpha(a, b, i_R, i_G, i_B) && Near(a.a, b.a, i_A);
}
Color ContrastColor(const Color& c) {
    float shade = c.r * 0.299f + c.g * 0.587f + c.b * 0.114f > 0.5f ? 0.f : 1.f;
    return {shade, shade, shade, c.a};
}

} // namespace ZoColorFunctionLibrary

namespace QColorFunctionLibrary {

std::string ToHex(Color32 c) {
    return HexOf({c.r, c.g, c.b, c.a});
}
std::string ToHexNoAlpha(Color32 c) {
    return HexOf({c.r, c.g, c.b});
}
Color FromColor(std::string_view i_Hex) {
    std::string hex = Replace(Replace(std::string(i_Hex), "0x", ""), "#", "");
    int bytes[4] = {0, 0, 0, 255};
    bool bGood = hex.size() == 6 || hex.size() == 8;
    for (size_t i = 0; bGood && i < 3; ++i)
        if (!ReadHexByte(std::string_view(hex).substr(2 * i, 2), bytes[i])) bytes[i] = 0;
    if (bGood && hex.size() == 8) bGood = ReadHexByte(std::string_view(hex).substr(6), bytes[3]);
    if (!bGood) {
        Log::Error("Can not convert hex color: {}, return black", hex);
        return {0, 0, 0, 1};
    }
    return {bytes[0] / 255.f, bytes[1] / 255.f, bytes[2] / 255.f, bytes[3] / 255.f};
}

} // namespace QColorFunctionLibrary

namespace ZoDateTimeFunctionLibrary {

DateTime Min(const std::vector<DateTime>& i_Values) {
    return i_Values.empty() ? DateTime::Min() : *std::min_element(i_Values.begin(), i_Values.end());
}
DateTime Max(const std::vector<DateTime>& i_Values) {
    return i_Values.empty() ? DateTime::Max() : *std::max_element(i_Values.begin(), i_Values.end());
}
int64_t GetLongMillisecondsSince(DateTime i_Obj, DateTime i_DateTime) {
    return RoundToLongChecked(GetMillisecondsSince(i_Obj, i_DateTime));
}
int64_t GetLongSecondsSince(DateTime i_Obj, DateTime i_DateTime) {
    return RoundToLongChecked(GetSecondsSince(i_Obj, i_DateTime));
}
DateTime BuildFromTimestampUtc(int64_t i_Milliseconds, bool i_bRoundToSeconds) {
    if (i_Milliseconds < 0) return DateTime::Min();
    if (i_bRoundToSeconds) return BuildFromSecondsTimestampUtc(double(i_Milliseconds / 1000));
    return BuildFromTimestampUtc(double(i_Milliseconds));
}
DateTime BuildFromTimestampUtc(double i_Milliseconds) {
    return i_Milliseconds < 0 ? DateTime::Min() : DateTime::Epoch().AddMilliseconds(i_Milliseconds);
}
int32_t BuildSecondsTimeSpan(std::string_view i_String) {
    auto secondsIn = [](char i_Unit) {
        switch (i_Unit) {
            case 'y':
                return 31536000;
            case 'w':
                return 604800;
            case 'd':
                return 86400;
            case 'h':
                return 3600;
            case 'm':
                return 60;
            case 's':
                return 1;
            default:
                return 0;
        }
    };
    int32_t total = 0;
    for (const std::string& piece : Split(i_String, ' ', true)) {
        int32_t number = 0;
        if (piece.size() > 1 && ReadNumber(std::string_view(piece).substr(0, piece.size() - 1), number, true) &&
            number > 0)
            total = WrapAdd(total, WrapMultiply(number, secondsIn(piece.back())));
    }
    return total;
}

} // namespace ZoDateTimeFunctionLibrary

namespace ZoTimeFunctionLibrary {

static std::string MinutesAndSeconds(double i_Time, bool i_MinutesZero, bool i_SecondsZero, const char* i_Between) {
    int32_t n = int32_t(i_Time < -2147483648.0 ? -2147483648.0 : i_Time > 2147483647.0 ? 2147483647.0 : i_Time);
    auto part = [](int32_t i_Part, bool i_bZero) {
        return (i_bZero && i_Part <= 9 ? "0" : "") + std::to_string(i_Part);
    };
    return part(n / 60, i_MinutesZero) + i_Between + part(n % 60, i_SecondsZero);
}
std::string TimeToString(double i_Time, bool i_MinutesZero, bool i_SecondsZero) {
    return MinutesAndSeconds(i_Time, i_MinutesZero, i_SecondsZero, ":");
}
std::string TimeToString(float i_Time, bool i_MinutesZero, bool i_SecondsZero, bool i_Space) {
    return MinutesAndSeconds(i_Time, i_MinutesZero, i_SecondsZero, i_Space ? " : " : ":");
}
double RoundTime(double i_Time) {
    return std::trunc(Clamp(float(i_Time), -2147483648.f, 2147483648.f) == float(i_Time) ? i_Time : 0);
}
int32_t GetRoundedSecond(float i_Seconds) {
    return RoundToInt(i_Seconds);
}
std::string GetFileNameTimestamp(DateTime i_DateTime) {
    return i_DateTime.Format("yyyy_MM_dd_HH_mm_ss");
}

} // namespace ZoTimeFunctionLibrary

} // namespace framework
