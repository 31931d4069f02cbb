/*
 * Turns seconds, amounts and plain numbers into the short texts of the interface. Letters for
 * units come from QLocalization, and decimal signs from the player's culture. The differences
 * between two dates all end in FormatPrettyTime with its two largest units; the past and future
 * variants differ only in the side on which the game's own clock stands. Nothing is kept between
 * calls.
 */
#include "game/common/formats.h"

#include "engine/text/player_culture.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"

#include <array>

namespace game {

static std::string WithUnit(int64_t i_Number, const char* i_Unit) {
    // The unit becomes part of a text key: "days" asks for "timer_days_short".
    return std::to_string(i_Number) + QLocalization::Get(std::string("timer_") + i_Unit + "_short");
}

std::string AppUtils::FormatPrettyTime(int64_t i_Seconds, PrettyTimeFormat i_Format) {
    using Form = PrettyTimeFormat;
    // Hours are not folded into days and seconds are dropped: 90061 gives "25:01 h".
    if (i_Format == Form::Hours_Minutes)
        return Format("{0}:{1:D2} ", i_Seconds / 3600, i_Seconds % 3600 / 60) + QLocalization::Get("timer_hours_short");

    constexpr const char* c_Units[] = {"days", "hours", "minutes", "seconds"};
    // Each count is what the larger units leave over: 90061 seconds are 1 day, 1 hour, 1 minute
    // and 1 second.
    const int64_t counts[] = {i_Seconds / 86400, i_Seconds % 86400 / 3600, i_Seconds % 3600 / 60, i_Seconds % 60};
    const bool bMajor = i_Format == Form::Two_Major || i_Format == Form::One_Major;
    const int smallest = i_Format == Form::Days_Hours_Minutes ? 2 : 3;
    // Skips empty units from the left but stops at the smallest one allowed, so that 0 seconds
    // still read "0s", or "0m" where minutes are the smallest.
    int first = 0;
    while (first < smallest && counts[first] <= 0) ++first;
    if (i_Seconds < 0) return "";

    int last = smallest;
    if (i_Format == Form::One_Major) last = first;
    // The limit keeps the second unit inside the table: 59 seconds begin at the last entry and
    // show "59s" alone.
    if (i_Format == Form::Two_Major) last = std::min(first + 1, smallest);
    std::string text;
    for (int i = first; i <= last; ++i) {
        // The first unit stays even when it is zero, so the text is not empty. NoZero drops each
        // later zero: 3660 gives "1h1m". Days_Hours_Minutes drops only zeros before the minutes:
        // 86400 gives "1d0m".
        bool bLeftOut = counts[i] == 0 && i > first &&
                        (i_Format == Form::Days_Hours_Minutes_Seconds_NoZero ||
                         (i_Format == Form::Days_Hours_Minutes && i < smallest));
        if (!bLeftOut) text += (bMajor && i > first ? " " : "") + WithUnit(counts[i], c_Units[i]);
    }
    return text;
}

std::string AppUtils::PrintAmount(int64_t i_Value) {
    return PlayerCulture::Current().Number(i_Value, "N0");
}
std::string AppUtils::PrettyPrintValue(int32_t i_Value) {
    std::string text = std::to_string(i_Value);
    // Negative numbers leave here too, written in full; the digit positions below need a text
    // without a minus.
    if (i_Value < 10000) return text;
    const int step = i_Value < 1000000 ? 1 : i_Value < 1000000000 ? 2 : 3;
    // Each step takes three digits off the whole part: 12345 has five digits and step 1, so "12"
    // stands before the sign and "34" after it. Digits are cut, not rounded, so 999999 becomes
    // "999.99K" and does not spill over into "1000.00K".
    const size_t whole = text.size() - size_t(step) * 3;
    return text.substr(0, whole) + std::string(PlayerCulture::Current().decimalSign()) + text.substr(whole, 2) +
           "KMB"[step - 1];
}
std::string AppUtils::PrintValueWithThousandsSeparator(int32_t i_Value, const std::string& i_Separator) {
    // Grouping is done with commas first, and these are then exchanged for the wanted separator.
    return Replace(NumberText(std::max(i_Value, 0), "N0"), ",", i_Separator);
}

std::string TimeUtility::GetFormattedDifference(DateTime i_From, DateTime i_To) {
    auto seconds = int64_t((i_To - i_From).totalSeconds());
    // Dates in reverse order count as no time at all and give "0s", because a negative span would
    // give an empty text.
    return AppUtils::FormatPrettyTime(std::max<int64_t>(seconds, 0), AppUtils::PrettyTimeFormat::Two_Major);
}
std::string TimeUtility::GetFromPastFormattedDifference(DateTime i_Past) {
    return GetFormattedDifference(i_Past, GameTime::utcNowMain());
}
std::string TimeUtility::GetToFutureFormattedDifference(DateTime i_Future) {
    return GetFormattedDifference(GameTime::utcNowMain(), i_Future);
}

std::string NumberUtility::GetRomanNumberString(int32_t i_Number) {
    // Runs from large to small with the subtractive pairs in between, so taking the largest
    // fitting value each time is enough: 1994 gives M, CM, XC, IV.
    static constexpr std::pair<int, const char*> c_Signs[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string text;
    // Zero and negative numbers need no check, as no sign fits them and the text stays empty.
    if (i_Number > 3999) return text;
    for (const auto& [value, sign] : c_Signs)
        for (; i_Number >= value; i_Number -= value) text += sign;
    return text;
}

} // namespace game
