// The calendar says what runs when, for ever: seasons, events, passes and all else that comes round. The table says how
// often, and a feature says in one line, in its own source, how a row of its document looks:
//
//   static const CalendarRows s_Seasons("LeagueSeasons", "league", [](const Occasion& o, Json i_Pattern) {
//       i_Pattern.Set("id", o.id);
//       i_Pattern.Set("seasonStart", o.begin.unixSeconds());
//       return i_Pattern;
//   });
//
// The document in content/documents may have a row of its own for a theme, with the theme as its id. It is the pattern of all
// rows with this theme, and stands in no list itself. Where it has none, the pattern is an empty object.
#pragma once

#include "backend/content/tables.h"
#include "engine/text/date_time.h"

#include <optional>

namespace backend {

struct Occasion { // one season, one event ...
    std::string id, theme;
    int number = 0; // from 1
    DateTime begin, end;
    Json Range() const; // {"from", "to"}: both ends are included, so the last moment is the one before the end
    bool IsAt(DateTime i_Moment) const { return begin <= i_Moment && i_Moment < end; }
};

class Calendar {
public:
    Calendar() = default;
    explicit Calendar(const Table& i_Table); // throws FormatError for a line that cannot be
    // Those of a rhythm that run at some moment between these two, in order. An unknown name is an error of ours, and throws.
    std::vector<Occasion> Between(const std::string& i_Rhythm, DateTime i_From, DateTime i_To) const;
    std::optional<Occasion> At(const std::string& i_Rhythm, DateTime i_Moment) const;
    std::optional<Occasion> Find(const std::string& i_Rhythm, const std::string& i_Id) const; // also one of years ago

    std::vector<std::string> ThemesOf(const std::string& i_Rhythm) const; // of its last line, which goes on
    std::map<std::string, std::string> Lines() const; // where each rhythm stands: its last line, as ", line 8"
    static DateTime DayOf(DateTime i_Moment);         // when this day of the game began

private:
    struct Rhythm {
        std::string name, place;
        DateTime begin;
        int64_t length, period; // ticks
        int64_t count;          // of occasions
        int64_t earlier;        // of the lines above
        std::vector<std::string> themes;
        Occasion Make(int64_t i_Index) const;
    };
    std::vector<Rhythm> m_Rhythms;
};

class CalendarRows {
public:
    using Write = Json (*)(const Occasion& i_Occasion, Json i_Pattern);
    // Rows are those that run today and those that begin within two weeks; and so many that are over.
    CalendarRows(const char* i_Document, const char* i_Rhythm, Write i_Write, int i_Past = 0);
    // All documents that somebody writes rows for, as they are on this day, made of those in i_Files.
    static std::map<std::string, std::string> Compute(const Calendar& i_Calendar, DateTime i_Now,
                                                      const std::map<std::string, std::string>& i_Files);

private:
    const std::string m_Document, m_Rhythm;
    const Write m_Write;
    const int m_Past;
};

} // namespace backend
