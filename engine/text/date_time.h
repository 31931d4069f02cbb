// Dates and times: a count of 100 ns since 0001-01-01, and how to read it. Differences and comparisons use the count
// alone. The minimum means "no date".
#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

struct TimeSpan {
    int64_t ticks = 0;

    static constexpr int64_t c_PerMillisecond = 10000, c_PerSecond = 10000000;
    static constexpr TimeSpan FromSeconds(int64_t s) { return {s * c_PerSecond}; }
    constexpr double totalSeconds() const { return double(ticks) / c_PerSecond; }
    constexpr double totalMilliseconds() const { return double(ticks) / c_PerMillisecond; }
    constexpr int days() const { return int(ticks / (c_PerSecond * 86400)); }
    constexpr int hours() const { return int(ticks / (c_PerSecond * 3600) % 24); }
    constexpr int minutes() const { return int(ticks / (c_PerSecond * 60) % 60); }
    constexpr int seconds() const { return int(ticks / c_PerSecond % 60); }
    constexpr int milliseconds() const { return int(ticks / c_PerMillisecond % 1000); }
    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator+(TimeSpan o) const { return {ticks + o.ticks}; }
    constexpr TimeSpan operator-(TimeSpan o) const { return {ticks - o.ticks}; }
};

class DateTime {
public:
    enum class Kind : uint8_t { Unspecified, Utc, Local };

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t i_Ticks, Kind i_Kind = Kind::Unspecified) : m_Ticks(i_Ticks), m_Kind(i_Kind) {}
    // Throws RangeError for a date that does not exist.
    DateTime(int i_Year, int i_Month, int i_Day, int i_Hour = 0, int i_Minute = 0, int i_Second = 0,
             int i_Millisecond = 0, Kind i_Kind = Kind::Unspecified);

    static constexpr int64_t c_MaxTicks = 3155378975999999999, c_EpochTicks = 621355968000000000;
    static constexpr DateTime Min() { return {}; }
    static constexpr DateTime Max() { return DateTime(c_MaxTicks); }
    static constexpr DateTime Epoch() { return DateTime(c_EpochTicks, Kind::Utc); } // 1970
    static DateTime UtcNow();
    static DateTime Now(); // the local wall clock

    constexpr int64_t ticks() const { return m_Ticks; }
    constexpr Kind kind() const { return m_Kind; }
    constexpr bool IsMin() const { return m_Ticks == 0; }
    struct Parts {
        int year, month, day, hour, minute, second, millisecond;
    };
    Parts parts() const;
    int dayOfWeek() const { return int((m_Ticks / (TimeSpan::c_PerSecond * 86400) + 1) % 7); } // 0 = Sunday
    constexpr DateTime date() const { return DateTime(m_Ticks - m_Ticks % (TimeSpan::c_PerSecond * 86400), m_Kind); }
    constexpr DateTime As(Kind i_Kind) const { return DateTime(m_Ticks, i_Kind); }
    DateTime ToUniversal() const; // one without a kind counts as local
    DateTime ToLocal() const;     // one without a kind counts as UTC

    // Outside the years 1 to 9999 adding throws RangeError; the saturating form stops at the ends. Seconds become whole
    // milliseconds, halves away from zero.
    DateTime operator+(TimeSpan i_Span) const;
    DateTime operator-(TimeSpan i_Span) const { return *this + TimeSpan{-i_Span.ticks}; }
    DateTime AddSeconds(double i_Seconds) const { return AddMilliseconds(i_Seconds, 1000); }
    DateTime AddMilliseconds(double i_Amount, double i_Scale = 1) const;
    DateTime AddSaturated(TimeSpan i_Span) const;
    constexpr TimeSpan operator-(DateTime o) const { return {m_Ticks - o.m_Ticks}; }

    constexpr bool operator==(DateTime o) const { return m_Ticks == o.m_Ticks; }
    constexpr auto operator<=>(DateTime o) const { return m_Ticks <=> o.m_Ticks; }

    int64_t unixSeconds() const { return (m_Ticks - c_EpochTicks) / TimeSpan::c_PerSecond; }
    int64_t unixMilliseconds() const { return (m_Ticks - c_EpochTicks) / TimeSpan::c_PerMillisecond; }

    // Patterns of d, M, y, H, h, m, s, f, t and plain characters: "dd/MM/yyyy H:mm:ss.fff", "yyyyMMdd-HHmmss". Words
    // stand between apostrophes when they are written, and can't be read. Other languages: see PlayerCulture.
    std::string Format(std::string_view i_Pattern) const;
    static bool Parse(std::string_view i_Text, std::string_view i_Pattern, DateTime& o_Value);

    // 62 bits of time and 2 of kind; a local time travels as its UTC ticks.
    int64_t ToBinary() const;
    static DateTime FromBinary(int64_t i_Binary);

private:
    int64_t m_Ticks = 0;
    Kind m_Kind = Kind::Unspecified;
};

} // namespace engine
