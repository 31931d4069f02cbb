// Texts: cutting, joining, lists written as one text, colours and dates as the documents write them. Lengths count UTF-16
// units, as the stored data does.
#pragma once

#include "engine/math/shapes.h"
#include "engine/text/date_time.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"
#include "framework/core/name.h"

#include <vector>

namespace framework {

namespace ZoStringFunctionLibrary {

inline const std::string s_EMPTY, s_INVALID = "a32bfd9e"; // the second stands for a missing name

inline bool IsInvalidOrEmpty(std::string_view target) {
    return target.empty() || target == s_INVALID;
}
inline int32_t GetHashCode(std::string_view input) {
    return ZoHashFunctionLibrary::Hash(input, false);
}
std::string Between(std::string_view value, std::string_view a, std::string_view b); // first a, last b
std::string Before(std::string_view value, std::string_view a);                      // the first a
std::string After(std::string_view value, std::string_view a);                       // the last a
std::string TrimStart(std::string_view target, std::string_view trimString);
std::string TrimEnd(std::string_view target, std::string_view trimString);
std::string NewLine(std::string_view i_Str, bool i_bSkipIfEmpty);
std::string Padding(int32_t i_IntValue, int32_t i_NumDigits);

// "1,,2," reads as 1 and 2. A piece that is no number throws FormatError or OverflowError; what came before stays.
void ReadList(std::string_view i_Str, char i_Separator, std::vector<int32_t>& io_List);
void ReadList(std::string_view i_Str, char i_Separator, std::vector<int64_t>& io_List);
void ReadList(std::string_view i_Str, char i_Separator, std::vector<float>& io_List);
void ReadList(std::string_view i_Str, char i_Separator, std::vector<std::string>& io_List);
template <class T>
std::vector<T> ReadList(std::string_view i_Str, char i_Separator) {
    std::vector<T> list;
    ReadList(i_Str, i_Separator, list);
    return list;
}
Vector2 ReadVector2AsList(std::string_view i_Str, char i_Separator);
Vector3 ReadVector3AsList(std::string_view i_Str, char i_Separator);
// ",1,2,3,": a separator at each end, so that one entry can be searched for.
template <class T>
std::string WriteList(const std::vector<T>& i_List, char i_Separator) {
    std::string text;
    for (const T& element : i_List) {
        std::string one;
        if constexpr (std::is_same_v<T, std::string>)
            one = element;
        else
            one = FormatList("{0}", {FormatValue(element)});
        if (!one.empty()) text += one + i_Separator;
    }
    return i_List.empty() ? "" : i_Separator + text;
}

} // namespace ZoStringFunctionLibrary

namespace QStringFunctionLibrary {

std::string Truncate(std::string_view i_String, int i_MaxLength);
std::string TruncateWithThreeDots(std::string_view i_String, int i_MaxLength);
inline bool EqualsIgnoreCase(std::string_view i_String, std::string_view i_Other) {
    return EqualsIgnoringCase(i_String, i_Other);
}
// "xxxx-xxxx" with "x+" as the part to fill: random letters and digits. Good for names of things, useless as a secret.
std::string GenerateGUID(std::string_view i_Format, const std::string& i_Replace);
template <class... A>
std::string Format(std::string_view i_Format, const A&... args) {
    return SafeFormat(i_Format, args...);
}
std::string MakeText(const std::vector<std::string>& i_Lines); // the lines that say something

} // namespace QStringFunctionLibrary

namespace ZoColorFunctionLibrary {
std::string ColorToHex(const Color& i_Color, bool i_AddHashtag = false, bool i_ConvertR = true, bool i_ConvertG = true,
                       bool i_ConvertB = true);
Color HexToColor(std::string_view i_Hex); // no text is white; a wrong digit throws FormatError
bool ApproximatelyEqualWithoutAlpha(const Color& i_C1, const Color& i_C2, float i_RThreshold = 0,
                                    float i_GThreshold = 0, float i_BThreshold = 0);
bool ApproximatelyEqual(const Color& i_C1, const Color& i_C2, float i_RThreshold = 0, float i_GThreshold = 0,
                        float i_BThreshold = 0, float i_AThreshold = 0);
Color ContrastColor(const Color& i_Color); // black on light, white on dark
} // namespace ZoColorFunctionLibrary

namespace QColorFunctionLibrary {
std::string ToHex(Color32 i_Color);
std::string ToHexNoAlpha(Color32 i_Color);
inline std::string ToBBCode(Color32 i_Color) {
    return ToHexNoAlpha(i_Color);
}
Color FromColor(std::string_view i_Hex); // an unreadable text is black, with an error line
inline int Red(const Color& i_Color) {
    return int(i_Color.r * 255);
}
inline int Green(const Color& i_Color) {
    return int(i_Color.g * 255);
}
inline int Blue(const Color& i_Color) {
    return int(i_Color.b * 255);
}
inline int Alpha(const Color& i_Color) {
    return int(i_Color.a * 255);
}
} // namespace QColorFunctionLibrary

// Dates and the timestamps of the documents. The kind of a date is ignored: pass UTC.
namespace ZoDateTimeFunctionLibrary {
DateTime Min(const std::vector<DateTime>& i_Values); // no values: the minimum
DateTime Max(const std::vector<DateTime>& i_Values); // no values: the maximum
inline double GetMillisecondsSince(DateTime i_Obj, DateTime i_DateTime) {
    return (i_Obj - i_DateTime).totalMilliseconds();
}
inline double GetMillisecondsSince1970(DateTime i_Obj) {
    return GetMillisecondsSince(i_Obj, DateTime::Epoch());
}
inline double GetSecondsSince(DateTime i_Obj, DateTime i_DateTime) {
    return (i_Obj - i_DateTime).totalSeconds();
}
inline double GetSecondsSince1970(DateTime i_Obj) {
    return GetSecondsSince(i_Obj, DateTime::Epoch());
}
int64_t GetLongMillisecondsSince(DateTime i_Obj, DateTime i_DateTime); // halves to even
inline int64_t GetLongMillisecondsSince1970(DateTime i_Obj) {
    return GetLongMillisecondsSince(i_Obj, DateTime::Epoch());
}
int64_t GetLongSecondsSince(DateTime i_Obj, DateTime i_DateTime);
inline int64_t GetLongSecondsSince1970(DateTime i_Obj) {
    return GetLongSecondsSince(i_Obj, DateTime::Epoch());
}
DateTime BuildFromTimestampUtc(int64_t i_Milliseconds, bool i_bRoundToSeconds = false); // below 0: no date
DateTime BuildFromTimestampUtc(double i_Milliseconds);
inline DateTime BuildFromSecondsTimestampUtc(double i_Seconds) {
    return DateTime::Epoch().AddSeconds(i_Seconds);
}
inline DateTime BuildTimestampFromNow(DateTime i_Now, double i_Seconds) {
    return i_Now.AddSeconds(i_Seconds);
}
int32_t BuildSecondsTimeSpan(std::string_view i_String); // "1w 2d 3h 4m 5s"
} // namespace ZoDateTimeFunctionLibrary

namespace QDateTimeFunctionLibrary {
inline constexpr DateTime s_UnixOrigineDate{DateTime::c_EpochTicks};
inline double ToUnixTimestamp(DateTime i_DateTime) {
    return (i_DateTime - s_UnixOrigineDate).totalSeconds();
}
inline DateTime FromUnixTimestamp(double i_Seconds) {
    return s_UnixOrigineDate.AddSeconds(i_Seconds);
}
} // namespace QDateTimeFunctionLibrary

namespace ZoTimeFunctionLibrary {
std::string TimeToString(double i_Time, bool i_ForceZeroInMinutes = false, bool i_ForceZeroInSeconds = false);
std::string TimeToString(float i_Time, bool i_ForceZeroInMinutes = false, bool i_ForceZeroInSeconds = true,
                         bool i_SpaceNearSemicolon = false);
double RoundTime(double i_Time); // towards zero
int32_t GetRoundedSecond(float i_Seconds);
inline bool CheckSeconds(float i_A, float i_B) {
    return GetRoundedSecond(i_A) != GetRoundedSecond(i_B); // does the clock show another one?
}
std::string GetFileNameTimestamp(DateTime i_DateTime);
} // namespace ZoTimeFunctionLibrary

} // namespace framework
