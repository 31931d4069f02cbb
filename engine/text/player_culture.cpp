/*
 * Holds a constant table of languages and a pointer to the one in use, which is English until
 * SetLanguage is called. Numbers and texts are first written in the neutral form by NumberText and
 * the engine's FormatList, then get the player's signs. Long dates go the other way round: the
 * names are put into the pattern before DateTime formats it. ReadDate eats its text from the
 * front, piece by piece, and gives a date only when nothing is left over.
 */
#include "engine/text/player_culture.h"

#include "engine/text/errors.h"
#include "engine/text/right_to_left.h"

#include <algorithm>

namespace engine {

// English must stay first, as SetLanguage falls back to it. Where day or month names are left out,
// the long pattern has no dddd or MMMM for them to fill: Korean has days but writes its month as a
// number. If one name began with another, the later entry would win where both match.
static constexpr PlayerCulture c_Cultures[] = {
    {"English", ".", ",", "dd/MM/yyyy HH:mm", "dddd, d MMMM yyyy HH:mm",
     "Sunday|Monday|Tuesday|Wednesday|Thursday|Friday|Saturday",
     "January|February|March|April|May|June|July|August|September|October|November|December"},
    {"Chinese", ".", ",", "yyyy/M/d H:mm", "yyyy年M月d日 H:mm"},
    {"French", ",", "\u202f", "dd/MM/yyyy HH:mm", "dddd d MMMM yyyy HH:mm",
     "dimanche|lundi|mardi|mercredi|jeudi|vendredi|samedi",
     "janvier|février|mars|avril|mai|juin|juillet|août|septembre|octobre|novembre|décembre"},
    {"German", ",", ".", "dd.MM.yyyy HH:mm", "dddd, d. MMMM yyyy HH:mm",
     "Sonntag|Montag|Dienstag|Mittwoch|Donnerstag|Freitag|Samstag",
     "Januar|Februar|März|April|Mai|Juni|Juli|August|September|Oktober|November|Dezember"},
    {"Indonesian", ",", ".", "dd/MM/yyyy HH.mm", "dddd, d MMMM yyyy HH.mm",
     "Minggu|Senin|Selasa|Rabu|Kamis|Jumat|Sabtu",
     "Januari|Februari|Maret|April|Mei|Juni|Juli|Agustus|September|Oktober|November|Desember"},
    {"Italian", ",", ".", "dd/MM/yyyy HH:mm", "dddd d MMMM yyyy HH:mm",
     "domenica|lunedì|martedì|mercoledì|giovedì|venerdì|sabato",
     "gennaio|febbraio|marzo|aprile|maggio|giugno|luglio|agosto|settembre|ottobre|novembre|dicembre"},
    {"Japanese", ".", ",", "yyyy/MM/dd H:mm", "yyyy年M月d日 H:mm"},
    {"Korean", ".", ",", "yyyy-MM-dd HH:mm", "yyyy년 M월 d일 dddd HH:mm",
     "일요일|월요일|화요일|수요일|목요일|금요일|토요일"},
    {"Polish", ",", "\u00a0", "dd.MM.yyyy HH:mm", "dddd, d MMMM yyyy HH:mm",
     "niedziela|poniedziałek|wtorek|środa|czwartek|piątek|sobota",
     "stycznia|lutego|marca|kwietnia|maja|czerwca|lipca|sierpnia|września|października|listopada|grudnia",
     U"aą cć eę lł nń oó sś zźż"},
    {"Portuguese", ",", ".", "dd/MM/yyyy HH:mm", "dddd, d 'de' MMMM 'de' yyyy HH:mm",
     "domingo|segunda-feira|terça-feira|quarta-feira|quinta-feira|sexta-feira|sábado",
     "janeiro|fevereiro|março|abril|maio|junho|julho|agosto|setembro|outubro|novembro|dezembro"},
    {"Russian", ",", "\u00a0", "dd.MM.yyyy HH:mm", "dddd, d MMMM yyyy 'г.' HH:mm",
     "воскресенье|понедельник|вторник|среда|четверг|пятница|суббота",
     "января|февраля|марта|апреля|мая|июня|июля|августа|сентября|октября|ноября|декабря"},
    {"Spanish", ",", ".", "dd/MM/yyyy H:mm", "dddd, d 'de' MMMM 'de' yyyy H:mm",
     "domingo|lunes|martes|miércoles|jueves|viernes|sábado",
     "enero|febrero|marzo|abril|mayo|junio|julio|agosto|septiembre|octubre|noviembre|diciembre", U"nñ"},
    {"Turkish", ",", ".", "dd.MM.yyyy HH:mm", "d MMMM yyyy dddd HH:mm",
     "Pazar|Pazartesi|Salı|Çarşamba|Perşembe|Cuma|Cumartesi",
     "Ocak|Şubat|Mart|Nisan|Mayıs|Haziran|Temmuz|Ağustos|Eylül|Ekim|Kasım|Aralık", U"cç gğ hı oö sş uü"},
};
// Points into the constant table, so a reference from Current() stays valid after a change of
// language, though it goes on showing the old one.
static const PlayerCulture* s_Culture = &c_Cultures[0];

const PlayerCulture& PlayerCulture::Current() {
    return *s_Culture;
}
void PlayerCulture::SetLanguage(std::string_view i_Language) {
    // Back to English first, so that an unknown or empty name does not keep the language set
    // before.
    s_Culture = &c_Cultures[0];
    for (const PlayerCulture& culture : c_Cultures)
        if (i_Language.starts_with(culture.m_Language)) s_Culture = &culture; // "ChineseTraditional" too
}

std::string PlayerCulture::WithOwnSigns(std::string i_Number) const {
    std::string shown;
    // One pass, because the signs may trade places: in German "1,234.5" becomes "1.234,5". Two
    // replacements in a row would turn the result of the first round again.
    for (char c : i_Number) c == '.' ? shown += m_DecimalSign : c == ',' ? shown += m_GroupSign : shown += c;
    return shown;
}

std::string PlayerCulture::FormatList(std::string_view i_Pattern, const std::vector<FormatValue>& i_Values) const try {
    std::string text;
    // Each place, such as {0:N2}, and each stretch of plain text goes through the engine's
    // FormatList alone. So the signs change in the values, while a point in the sentence stays a
    // point.
    for (size_t at = 0; at < i_Pattern.size();) {
        size_t open = i_Pattern.find('{', at), close = i_Pattern.find('}', open);
        if (open == at && close != i_Pattern.npos && i_Pattern[at + 1] != '{') { // a place
            const std::string shown = engine::FormatList(i_Pattern.substr(at, close + 1 - at), i_Values);
            // The call above has already thrown for an index outside the values, so this must stay
            // behind it. atoi stops at the comma, colon or brace after the digits.
            const size_t index = size_t(std::atoi(i_Pattern.data() + at + 1));
            text += i_Values[index].isNumber ? WithOwnSigns(shown) : RightToLeft::Enclose(shown);
            at = close + 1;
        } else {
            // A brace that opens no place is passed on with the sign behind it: "{{" comes back as
            // "{", and one without a partner makes FormatList throw. Other text reaches to the
            // next open brace or the end.
            size_t end = open == at ? at + 2 : std::min(open, i_Pattern.size());
            text += engine::FormatList(i_Pattern.substr(at, end - at), i_Values);
            at = end;
        }
    }
    return text;
} catch (const FormatError&) {
    // The pieces already written are dropped too, so nobody sees half a sentence.
    return std::string(i_Pattern);
}

std::string PlayerCulture::LongDate(DateTime i_Date) const {
    // The quotes keep Format from reading letters of a name as date fields, such as the d in
    // Sunday. For 22 December 2026 the German pattern becomes "'Dienstag', d. 'Dezember' yyyy
    // HH:mm".
    auto name = [](std::string_view i_Names, int i_Index) { return "'" + Split(i_Names, '|')[size_t(i_Index)] + "'"; };
    std::string pattern(m_LongDate);
    if (!m_Days.empty()) pattern = Replace(pattern, "dddd", name(m_Days, i_Date.dayOfWeek()));
    if (!m_Months.empty()) pattern = Replace(pattern, "MMMM", name(m_Months, i_Date.parts().month - 1));
    return i_Date.Format(pattern);
}

bool PlayerCulture::ReadDate(std::string_view i_Text, DateTime& o_Date) const {
    std::string_view rest = Trim(i_Text);
    auto take = [&](std::string_view i_Signs) { // one of these
        bool bThere = !rest.empty() && i_Signs.find(rest[0]) != i_Signs.npos;
        if (bThere) rest.remove_prefix(1);
        return bThere;
    };
    auto number = [&](int& o_Number) {
        // Nine digits always fit an int; a tenth stays in rest and makes a later step fail. No
        // digit at all reads as false.
        size_t digits = std::min({rest.find_first_not_of("0123456789"), rest.size(), size_t(9)});
        bool bRead = ReadNumber(rest.substr(0, digits), o_Number);
        rest.remove_prefix(digits);
        return bRead;
    };
    auto clock = [&](int& o_Hour, int& o_Minute) { return number(o_Hour) && take(":.") && number(o_Minute); };
    int date[3], hour = 0, minute = 0, second = 0;
    if (!number(date[0]) || !take("/-.") || !number(date[1]) || !take("/-.") || !number(date[2])) return false;
    // Sorts the numbers into year, month, day. "2026-12-22" stands so already; "22/12/26" becomes
    // 26, 12, 22, unless the player's short date begins with the year.
    if (date[0] < 100 && !m_ShortDate.starts_with('y')) std::swap(date[0], date[2]);
    // 26 becomes 2026, 50 becomes 1950.
    if (date[0] < 100) date[0] += date[0] < 50 ? 2000 : 1900;
    double fraction = 0, offset = 0;
    bool bZone = false;
    if (take("Tt ")) {
        rest = Trim(rest);
        if (!clock(hour, minute)) return false;
        // A point straight after the minutes begins the seconds, so a fraction can only follow
        // seconds.
        if (take(":.") && !number(second)) return false;
        if (rest.starts_with('.')) {
            size_t end = std::min(rest.find_first_not_of("0123456789", 1), rest.size());
            if (!ReadNumber(rest.substr(0, end), fraction)) return false;
            rest.remove_prefix(end);
        }
        rest = Trim(rest);
        if (EqualsIgnoringCase(rest.substr(0, 2), "pm") || EqualsIgnoringCase(rest.substr(0, 2), "am")) {
            if (hour < 1 || hour > 12) return false;
            // 12 counts as 0 before the afternoon's 12 hours are added: 12 am gives 0, 12 pm gives
            // 12, 9 pm gives 21.
            hour = hour % 12 + (EqualsIgnoringCase(rest.substr(0, 1), "p") ? 12 : 0);
            rest = Trim(rest.substr(2));
        }
        if (take("Zz")) {
            bZone = true;
        } else if (bool bEast = rest.starts_with('+'); take("+-")) {
            int hours = 0, minutes = 0;
            // A zone needs its minutes and the sign between: "+01:00" is read, "+01" and "+0100"
            // are not.
            if (!clock(hours, minutes) || hours > 14 || minutes > 59) return false;
            // In seconds, positive to the east, and taken off below: 21:05 at "+01:00" is 20:05
            // UTC.
            offset = (hours * 60 + minutes) * (bEast ? 60 : -60);
            bZone = true;
        }
    }
    if (!rest.empty()) return false;
    try {
        // Whether such a day and time exist is left to DateTime, whose RangeError ends as false.
        DateTime read(date[0], date[1], date[2], hour, minute, second, 0,
                      bZone ? DateTime::Kind::Utc : DateTime::Kind::Unspecified);
        // The rounded fraction is added as a span, so one that rounds up to a full second carries
        // over by itself. o_Date is written last and keeps its value after a failure.
        o_Date =
            read + TimeSpan{int64_t(fraction * TimeSpan::c_PerSecond + 0.5)} - TimeSpan::FromSeconds(int64_t(offset));
        return true;
    } catch (const RangeError&) {
        return false;
    }
}

} // namespace engine
