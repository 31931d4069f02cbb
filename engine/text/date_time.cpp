/*
 * Turns calendar dates into ticks and back, and writes and reads them as text. Build checks the
 * parts and sums them up for the constructor and Parse; parts() undoes this for Format. Format and
 * Parse both walk a pattern run by run, a run being one letter repeated. Changes between UTC and
 * local time shift the ticks by the Clock's offset and stop at the ends of the range, where
 * operator+ throws.
 */
#include "engine/text/date_time.h"

#include "engine/text/errors.h"
#include "engine/time/clock.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr int64_t c_TicksPerDay = TimeSpan::c_PerSecond * 86400;

constexpr bool IsLeap(int i_Year) {
    return i_Year % 4 == 0 && (i_Year % 100 != 0 || i_Year % 400 == 0);
}
// i_Month indexes the table unchecked, so it must lie in 1 to 12. Build therefore tests the month
// before it asks about the day.
constexpr int DaysIn(int i_Year, int i_Month) {
    constexpr int days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    return days[i_Month - 1] + (i_Month == 2 && IsLeap(i_Year));
}
// Days from 0001-01-01 to the start of i_Year, leap days included: for year 5, y is 4, which makes
// 1460 + 1 = 1461.
constexpr int64_t DaysBefore(int i_Year) {
    int64_t y = i_Year - 1;
    return y * 365 + y / 4 - y / 100 + y / 400;
}

bool Build(const DateTime::Parts& p, int64_t& o_Ticks) {
    if (p.year < 1 || p.year > 9999 || p.month < 1 || p.month > 12 || p.day < 1 || p.day > DaysIn(p.year, p.month) ||
        p.hour < 0 || p.hour > 23 || p.minute < 0 || p.minute > 59 || p.second < 0 || p.second > 59 ||
        p.millisecond < 0 || p.millisecond > 999)
        return false;
    int64_t days = DaysBefore(p.year) + p.day - 1;
    for (int month = 1; month < p.month; ++month) days += DaysIn(p.year, month);
    o_Ticks = days * c_TicksPerDay + ((p.hour * 60 + p.minute) * 60 + p.second) * TimeSpan::c_PerSecond +
              p.millisecond * TimeSpan::c_PerMillisecond;
    return true;
}

// How many times the pattern repeats its first letter.
size_t Run(std::string_view i_Pattern) {
    size_t length = 1;
    while (length < i_Pattern.size() && i_Pattern[length] == i_Pattern[0]) ++length;
    return length;
}

} // namespace

DateTime::DateTime(int i_Year, int i_Month, int i_Day, int i_Hour, int i_Minute, int i_Second, int i_Millisecond,
                   Kind i_Kind)
    : m_Kind(i_Kind) {
    if (!Build({i_Year, i_Month, i_Day, i_Hour, i_Minute, i_Second, i_Millisecond}, m_Ticks))
        throw RangeError("there is no such date");
}

DateTime DateTime::UtcNow() {
    return DateTime(Clock::UtcTicks(), Kind::Utc);
}
DateTime DateTime::Now() {
    return UtcNow().ToLocal();
}

DateTime::Parts DateTime::parts() const {
    int64_t days = m_Ticks / c_TicksPerDay, rest = m_Ticks % c_TicksPerDay;
    // 400 years have 146097 days, so this lands close, and the loops settle on the year that has
    // begun by then while the next has not.
    int year = int(days * 400 / 146097) + 1; // never too late by more than one
    while (DaysBefore(year + 1) <= days) ++year;
    while (DaysBefore(year) > days) --year;
    // Counted from 0 here: a day of 31 loses January's 31 and ends as 0 in month 2, which is
    // February 1.
    int day = int(days - DaysBefore(year)), month = 1;
    while (day >= DaysIn(year, month)) day -= DaysIn(year, month++);
    int seconds = int(rest / TimeSpan::c_PerSecond);
    return {year,
            month,
            day + 1,
            seconds / 3600,
            seconds / 60 % 60,
            seconds % 60,
            int(rest / TimeSpan::c_PerMillisecond % 1000)};
}

DateTime DateTime::ToLocal() const {
    if (m_Kind == Kind::Local) return *this;
    return DateTime(std::clamp<int64_t>(m_Ticks + Clock::LocalOffsetTicks(m_Ticks), 0, c_MaxTicks), Kind::Local);
}
DateTime DateTime::ToUniversal() const {
    if (m_Kind == Kind::Utc) return *this;
    // The offset is looked up by UTC, which is not known yet. The inner call takes the local count
    // for UTC; the outer one asks again at the time corrected by that guess, which matters close
    // to a clock change.
    int64_t offset = Clock::LocalOffsetTicks(m_Ticks - Clock::LocalOffsetTicks(m_Ticks));
    return DateTime(std::clamp<int64_t>(m_Ticks - offset, 0, c_MaxTicks), Kind::Utc);
}

DateTime DateTime::operator+(TimeSpan i_Span) const {
    int64_t sum = 0;
    // A sum that wraps round 64 bits is caught by the builtin, before its value is looked at.
    if (__builtin_add_overflow(m_Ticks, i_Span.ticks, &sum) || sum < 0 || sum > c_MaxTicks)
        throw RangeError("the date leaves the years 1 to 9999");
    return DateTime(sum, m_Kind);
}
DateTime DateTime::AddSaturated(TimeSpan i_Span) const {
    int64_t sum = 0;
    // After an overflow the sum is useless, so the sign of the span picks the end.
    if (__builtin_add_overflow(m_Ticks, i_Span.ticks, &sum)) sum = i_Span.ticks < 0 ? 0 : c_MaxTicks;
    return DateTime(std::clamp<int64_t>(sum, 0, c_MaxTicks), m_Kind);
}
DateTime DateTime::AddMilliseconds(double i_Amount, double i_Scale) const {
    // Half a unit towards the sign, then cutting: -2.5 becomes -3.0 and so -3.
    double whole = std::trunc(i_Amount * i_Scale + (i_Amount >= 0 ? 0.5 : -0.5));
    // The bound is 9999 years in milliseconds. Negating the comparison refuses NaN too, and the
    // cast and product below stay within 64 bits.
    if (!(std::fabs(whole) < 315537897600000.0)) throw RangeError("the date leaves the years 1 to 9999");
    return *this + TimeSpan{int64_t(whole) * TimeSpan::c_PerMillisecond};
}

std::string DateTime::Format(std::string_view i_Pattern) const {
    Parts p = parts();
    std::string text;
    while (!i_Pattern.empty()) {
        size_t run = Run(i_Pattern);
        auto number = [&](int i_Value) { text += fmt::format("{:0{}}", i_Value, run); };
        switch (i_Pattern[0]) {
            case 'd':
                number(p.day);
                break;
            case 'M':
                number(p.month);
                break;
            case 'y':
                number(run == 2 ? p.year % 100 : p.year);
                break;
            case 'H':
                number(p.hour);
                break;
            case 'h':
                // Hour 0 gives 12, 12 stays 12 and 13 gives 1.
                number((p.hour + 11) % 12 + 1);
                break;
            case 'm':
                number(p.minute);
                break;
            case 's':
                number(p.second);
                break;
            case '\'': { // taken as it is, up to the next one
                // Without a closing apostrophe the rest of the pattern is text, and the min below
                // keeps run from passing its end.
                size_t end = std::min(i_Pattern.find('\'', 1), i_Pattern.size());
                text.append(i_Pattern, 1, end - 1);
                run = std::min(end + 1, i_Pattern.size());
                break;
            }
            case 't':
                text += std::string_view(p.hour < 12 ? "AM" : "PM").substr(0, run);
                break;
            case 'f':
                // Cut, not rounded: 1239999 ticks show as 123 for "fff".
                text += fmt::format("{:07}", m_Ticks % TimeSpan::c_PerSecond).substr(0, run);
                break;
            default:
                text.append(i_Pattern, 0, run);
        }
        i_Pattern.remove_prefix(run);
    }
    return text;
}

// h, t and the apostrophe have no part here, so Parse wants those very characters in the text.
static int* PartFor(char i_Letter, DateTime::Parts& p) { // of a pattern; null for what stands there as it is
    switch (i_Letter) {
        case 'd':
            return &p.day;
        case 'M':
            return &p.month;
        case 'y':
            return &p.year;
        case 'H':
            return &p.hour;
        case 'm':
            return &p.minute;
        case 's':
            return &p.second;
        case 'f':
            return &p.millisecond;
        default:
            return nullptr;
    }
}
bool DateTime::Parse(std::string_view i_Text, std::string_view i_Pattern, DateTime& o_Value) {
    // Parts that the pattern leaves out keep these values: "7:30" read by "H:mm" is 07:30 on
    // 0001-01-01.
    Parts p{1, 1, 1, 0, 0, 0, 0};
    while (!i_Pattern.empty()) {
        size_t run = Run(i_Pattern);
        char letter = i_Pattern[0];
        if (int* target = PartFor(letter, p)) { // "H" takes one or two digits, "HH" exactly two
            size_t digits = 0;
            int value = 0;
            // Longer runs take exactly their length, so "yyyyMMdd" needs no separators.
            size_t most = run == 1 && letter != 'f' ? 2 : run;
            while (digits < most && digits < i_Text.size() && i_Text[digits] >= '0' && i_Text[digits] <= '9')
                value = value * 10 + (i_Text[digits++] - '0');
            if (digits < run) return false;
            // Fraction digits count from the left: "5" for "f" means 500 ms.
            if (letter == 'f')
                for (size_t i = run; i < 3; ++i) value *= 10;
            *target = value;
            i_Text.remove_prefix(digits);
        } else {
            if (i_Text.substr(0, run) != i_Pattern.substr(0, run)) return false;
            i_Text.remove_prefix(run);
        }
        i_Pattern.remove_prefix(run);
    }
    int64_t ticks = 0;
    // Leftover text fails, as does a February 30. o_Value changes only on success.
    if (!i_Text.empty() || !Build(p, ticks)) return false;
    o_Value = DateTime(ticks);
    return true;
}

int64_t DateTime::ToBinary() const {
    int64_t ticks = m_Kind == Kind::Local ? ToUniversal().m_Ticks : m_Ticks;
    // c_MaxTicks is below 2^62, so the kind fits above it: 0 unspecified, 1 UTC, 2 local.
    return int64_t(uint64_t(ticks) | uint64_t(m_Kind) << 62);
}
DateTime DateTime::FromBinary(int64_t i_Binary) {
    // 62 bits can hold more than c_MaxTicks; such a count becomes the last date.
    int64_t ticks = std::min<int64_t>(i_Binary & 0x3fffffffffffffff, c_MaxTicks);
    switch (uint64_t(i_Binary) >> 62) {
        case 0:
            return DateTime(ticks);
        case 1:
            return DateTime(ticks, Kind::Utc);
        default:
            return DateTime(ticks, Kind::Utc).ToLocal();
    }
}

} // namespace engine
