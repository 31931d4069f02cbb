// PlayerCulture writes numbers, dates and sorted lists as the player is used to them. It is chosen by the game's
// language, never by the machine. Data, files and messages don't use it: they are written with Format and NumberText.
#pragma once

#include "engine/text/date_time.h"
#include "engine/text/text.h"

namespace engine {

class PlayerCulture {
public:
    static const PlayerCulture& Current();
    // By the language's English name; one that the game doesn't speak shows as English.
    static void SetLanguage(std::string_view i_Language);

    std::string_view language() const { return m_Language; }
    std::string_view decimalSign() const { return m_DecimalSign; }

    template <class T>
    std::string Number(T i_Value, std::string_view i_Pattern = {}) const { // patterns of NumberText
        return WithOwnSigns(NumberText(i_Value, i_Pattern));
    }
    // A translated text with its values. One whose places do not fit shows as it is written.
    template <class... A>
    std::string Format(std::string_view i_Pattern, const A&... args) const {
        return FormatList(i_Pattern, {FormatValue(args)...});
    }
    std::string FormatList(std::string_view i_Pattern, const std::vector<FormatValue>& i_Values) const;
    std::string ShortDate(DateTime i_Date) const { return i_Date.Format(m_ShortDate); } // "22/12/2026 21:05"
    std::string LongDate(DateTime i_Date) const; // "Tuesday, 22 December 2026 21:05"
    // Dates as people and services write them: "22/12/2026", "2026-12-22T21:05:30.5+01:00", "22.12.2026 9:05". With a zone
    // the result is UTC, without one it has no kind.
    bool ReadDate(std::string_view i_Text, DateTime& o_Date) const;
    int Compare(std::string_view a, std::string_view b) const { return CompareInvariant(a, b, m_OwnLetters); }
    std::string ToUpper(std::string_view i_Text) const { return engine::ToUpper(i_Text, m_Language == "Turkish"); }
    std::string ToLower(std::string_view i_Text) const { return engine::ToLower(i_Text, m_Language == "Turkish"); }

    constexpr PlayerCulture(std::string_view i_Language, std::string_view i_DecimalSign, std::string_view i_GroupSign,
                            std::string_view i_ShortDate, std::string_view i_LongDate, std::string_view i_Days = {},
                            std::string_view i_Months = {}, std::u32string_view i_OwnLetters = {})
        : m_Language(i_Language),
          m_DecimalSign(i_DecimalSign),
          m_GroupSign(i_GroupSign),
          m_ShortDate(i_ShortDate),
          m_LongDate(i_LongDate),
          m_Days(i_Days),
          m_Months(i_Months),
          m_OwnLetters(i_OwnLetters) {}

private:
    std::string WithOwnSigns(std::string i_Number) const;

    std::string_view m_Language, m_DecimalSign, m_GroupSign, m_ShortDate, m_LongDate;
    std::string_view m_Days, m_Months; // names between "|", beginning with Sunday and January
    std::u32string_view m_OwnLetters;  // see CompareInvariant
};

} // namespace engine
