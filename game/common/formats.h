// Numbers and spans of time as the player reads them, in his language.
//
//   AppUtils::FormatPrettyTime(90061, AppUtils::PrettyTimeFormat::Two_Major);       // "1d 1h"
//   AppUtils::PrettyPrintValue(12345);                                              // "12.34K"
#pragma once

#include "engine/text/date_time.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

namespace AppUtils {

enum class PrettyTimeFormat : int32_t {
    Days_Hours_Minutes_Seconds, // from the first that is there, down to the seconds
    Days_Hours_Minutes_Seconds_NoZero,
    Days_Hours_Minutes,
    Hours_Minutes, // "100:05 h"
    Two_Major,
    One_Major,
};
std::string FormatPrettyTime(int64_t i_Seconds, PrettyTimeFormat i_Format);

std::string PrintAmount(int64_t i_Value);      // "12,345"; "12.345" for a German
std::string PrettyPrintValue(int32_t i_Value); // from 10,000 on with two decimals, cut off, and K, M or B
std::string PrintValueWithThousandsSeparator(int32_t i_Value, const std::string& i_Separator); // below 0 is 0

} // namespace AppUtils

namespace TimeUtility { // the two largest units
std::string GetFormattedDifference(DateTime i_From, DateTime i_To);
std::string GetFromPastFormattedDifference(DateTime i_Past);
std::string GetToFutureFormattedDifference(DateTime i_Future);
} // namespace TimeUtility

namespace NumberUtility {
std::string GetRomanNumberString(int32_t i_Number); // 1 to 3999; empty for others
}

} // namespace game
