/*
 * Turns the lines of a table into numbered occasions and these into rows of documents. The
 * constructor checks the lines and counts how many occasions those of the same name had before;
 * Rhythm::Make then computes any occasion from its index, so no list of dates is kept. Between, At
 * and Find all go through Make. CalendarRows objects enter themselves in a common list when
 * constructed, and Compute walks it to write the documents of a day. Times are UTC, and spans are
 * counted in ticks.
 */
#include "backend/content/calendar.h"

#include "engine/text/errors.h"
#include "engine/text/text.h"
#include "game/records/ranges.h"

#include <algorithm>

namespace backend {

static constexpr int64_t c_Day = TimeSpan::c_PerSecond * 86400, c_Hour = TimeSpan::c_PerSecond * 3600;

Json Occasion::Range() const {
    // The end of an occasion is the first moment that is no longer part of it, hence one
    // millisecond less.
    return game::DateRange(begin, end - TimeSpan{TimeSpan::c_PerMillisecond}).ToJson();
}

static DateTime ReadMoment(const Table::Row& i_Row, const char* i_Column, const char* i_Pattern) {
    const std::string text = i_Row.Text(i_Column);
    DateTime moment;
    if (!DateTime::Parse(text, i_Pattern, moment)) throw FormatError(i_Row.place() + ": '" + text + "' is no date");
    return moment.As(DateTime::Kind::Utc);
}

Calendar::Calendar(const Table& i_Table) {
    for (const Table::Row& row : i_Table.rows()) {
        Rhythm rhythm{
            .name = row.Text("name"), .place = row.place(), .begin = ReadMoment(row, "begins", "yyyy-MM-ddTHH:mm")};
        // Days and pause may be fractions: 0.5 is twelve hours. The period runs from one beginning
        // to the next.
        rhythm.length = int64_t(row.Number("days") * double(c_Day));
        rhythm.period = rhythm.length + int64_t(row.Number("pause") * double(c_Day));
        rhythm.themes = Split(row.Text("themes"), '|', true);
        rhythm.count = INT64_MAX;
        if (row.Has("last")) { // nothing begins after it
            // The last day counts in full, so the limit is the midnight after it. The division
            // below rounds up: from 2026-01-01T06:00 with 7 days and last 2026-01-08, 7.75 days
            // remain, which makes 2 occasions, the second beginning on the last day itself.
            const DateTime last = ReadMoment(row, "last", "yyyy-MM-dd") + TimeSpan{c_Day};
            rhythm.count = std::max<int64_t>((last - rhythm.begin).ticks + rhythm.period - 1, 0) / rhythm.period;
        }
        rhythm.earlier = 0;
        for (const Rhythm& before : m_Rhythms) {
            if (before.name != rhythm.name) continue;
            if (before.count == INT64_MAX)
                throw FormatError(row.place() + ": the line '" + rhythm.name + "' before this one has no last day");
            // The new line may begin at the very moment the old one ends, but no earlier. Together
            // with the check above, this keeps the lines of one name in order of time and free of
            // overlaps, which Between and At rely on.
            if (const DateTime end = before.Make(before.count - 1).end; end > rhythm.begin)
                throw FormatError(row.place() + ": '" + rhythm.name +
                                  "' begins anew before its last line is over, at " + end.Format("yyyy-MM-ddTHH:mm"));
            // Players' records hang on the numbers, so a new line goes on counting: after two
            // occasions its first is number 3.
            rhythm.earlier += before.count;
        }
        // The period is a divisor and the number of themes a modulus later on, so neither may be
        // zero. A negative pause is refused too, as occasions would overlap.
        if (rhythm.length <= 0 || rhythm.period < rhythm.length || rhythm.themes.empty())
            throw FormatError(row.place() + ": '" + rhythm.name + "' has no length or no theme");
        m_Rhythms.push_back(std::move(rhythm));
    }
}

Occasion Calendar::Rhythm::Make(int64_t i_Index) const {
    // Themes take turns by the index in this line, numbers go on over all lines. With a|b|c, index
    // 3 is about a again and becomes a_4, if no line came before.
    Occasion occasion{.theme = themes[size_t(i_Index) % themes.size()], .number = int(earlier + i_Index + 1)};
    occasion.id = occasion.theme + "_" + std::to_string(occasion.number);
    occasion.begin = begin + TimeSpan{i_Index * period};
    occasion.end = occasion.begin + TimeSpan{length};
    return occasion;
}

std::vector<Occasion> Calendar::Between(const std::string& i_Rhythm, DateTime i_From, DateTime i_To) const {
    std::vector<Occasion> found;
    bool bKnown = false;
    for (const Rhythm& rhythm : m_Rhythms) {
        if (rhythm.name != i_Rhythm) continue;
        bKnown = true;
        const int64_t sinceFirst = (i_From - rhythm.begin).ticks;
        // Division leads straight to the period that holds i_From; an earlier i_From starts at 0.
        // That occasion may be over already, when i_From lies in the pause, so its end is checked
        // below. An endless line stops at i_To.
        for (int64_t index = std::max<int64_t>(sinceFirst, 0) / rhythm.period; index < rhythm.count; ++index) {
            Occasion occasion = rhythm.Make(index);
            if (occasion.begin > i_To) break;
            if (occasion.end > i_From) found.push_back(std::move(occasion));
        }
    }
    if (!bKnown)
        throw std::logic_error("calendar: there is no line '" + i_Rhythm +
                               "'; what is not to come round any more gets a last day");
    return found;
}
std::optional<Occasion> Calendar::At(const std::string& i_Rhythm, DateTime i_Moment) const {
    // With both ends equal, at most one occasion can be found, since those of a rhythm do not
    // overlap.
    auto found = Between(i_Rhythm, i_Moment, i_Moment);
    return found.empty() ? std::nullopt : std::optional(found.front());
}
std::optional<Occasion> Calendar::Find(const std::string& i_Rhythm, const std::string& i_Id) const {
    int number = 0;
    // The number stands after the last underscore, so a theme may have underscores of its own. The
    // 0 from above leads to a negative index, and so to nothing.
    ReadNumber(i_Id.substr(i_Id.rfind('_') + 1), number);
    for (const Rhythm& rhythm : m_Rhythms) {
        const int64_t index = number - 1 - rhythm.earlier;
        // Anybody may ask for any number. One beyond all dates would come round to today, as a season of his own.
        const int64_t last = (DateTime::Max() - rhythm.begin).ticks / rhythm.period - 1;
        if (rhythm.name != i_Rhythm || index < 0 || index >= rhythm.count || index > last) continue;
        // The number alone does not do: b_4 is refused where the fourth is a_4. So is a_04, as the
        // whole id is compared.
        if (Occasion occasion = rhythm.Make(index); occasion.id == i_Id) return occasion;
    }
    return std::nullopt;
}

std::vector<std::string> Calendar::ThemesOf(const std::string& i_Rhythm) const {
    std::vector<std::string> themes;
    for (const Rhythm& rhythm : m_Rhythms)
        if (rhythm.name == i_Rhythm) themes = rhythm.themes;
    return themes;
}
std::map<std::string, std::string> Calendar::Lines() const {
    std::map<std::string, std::string> lines;
    // A place without a comma gives an empty text; without the min, substr would throw for npos.
    for (const Rhythm& rhythm : m_Rhythms)
        lines[rhythm.name] = rhythm.place.substr(std::min(rhythm.place.find(','), rhythm.place.size()));
    return lines;
}
DateTime Calendar::DayOf(DateTime i_Moment) {
    // A day of the game begins at 06:00 UTC. Shifting by six hours before rounding down puts 05:58
    // on the 14th into the day that began on the 13th at 06:00.
    const int64_t since = i_Moment.ticks() - 6 * c_Hour;
    return DateTime(since - since % c_Day + 6 * c_Hour, DateTime::Kind::Utc);
}

// --- rows

static std::vector<const CalendarRows*>& AllRows() {
    // Local to the function, so that it exists as soon as the first static CalendarRows of any
    // source file asks for it, whatever the order of their construction.
    static std::vector<const CalendarRows*> rows;
    return rows;
}
CalendarRows::CalendarRows(const char* i_Document, const char* i_Rhythm, Write i_Write, int i_Past)
    : m_Document(i_Document), m_Rhythm(i_Rhythm), m_Write(i_Write), m_Past(i_Past) {
    // The list keeps the bare pointer, so the object must live as long as Compute may be called,
    // as a static one does.
    AllRows().push_back(this);
}

std::map<std::string, std::string> CalendarRows::Compute(const Calendar& i_Calendar, DateTime i_Now,
                                                         const std::map<std::string, std::string>& i_Files) {
    // Fifteen days from the beginning of today reach two weeks beyond its end, so what begins
    // within two weeks is listed at each hour of the day.
    const DateTime today = Calendar::DayOf(i_Now), soon = today + TimeSpan{15 * c_Day};
    std::map<std::string, Json> patterns, documents;
    for (const CalendarRows* rows : AllRows()) {
        Json& document = documents.emplace(rows->m_Document, Json::Array()).first->second;
        auto [ofDocument, bNew] = patterns.try_emplace(rows->m_Document);
        // Several CalendarRows may write into one document. Its file is parsed for the first of
        // them only, or the rows that stand by themselves would be appended again for each.
        if (auto file = i_Files.find(rows->m_Document); bNew && file != i_Files.end()) {
            ofDocument->second = Json::Parse(file->second);
            for (const Json& row : ofDocument->second.elements()) {
                if (!row["stands"].AsBool()) continue; // it is no pattern, but a row beside those of the calendar
                Json own = row.Clone();
                own.Remove("stands");
                document.Append(own);
            }
        }

        // All occasions since the first are asked for, so that there is something to step back to.
        auto occasions = i_Calendar.Between(rows->m_Rhythm, DateTime::Min(), soon);
        auto first = std::find_if(occasions.begin(), occasions.end(), [&](const Occasion& o) { return o.end > today; });
        // Steps back over at most m_Past finished occasions, and not beyond the first. If none
        // runs or is to come, the last finished ones are still listed.
        first -= std::min<int64_t>(rows->m_Past, first - occasions.begin());
        for (; first != occasions.end(); ++first) {
            Json pattern = Json::Object();
            // The pattern is cloned for each occasion, so what one m_Write sets does not show in
            // the next row of the same theme.
            for (const Json& row : ofDocument->second.elements())
                if (row["id"].AsText() == first->theme) pattern = row.Clone();
            document.Append(rows->m_Write(*first, pattern));
        }
    }
    std::map<std::string, std::string> texts;
    for (auto& [key, document] : documents) texts[key] = document.Write();
    return texts;
}

} // namespace backend
