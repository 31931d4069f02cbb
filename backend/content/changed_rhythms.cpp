/*
 * Compares what had begun at the last start with what the calendar says now. For each rhythm the
 * notes file holds the id, beginning and end of the occasion that began last; Find computes the
 * same id anew, and any difference gives a message. The notes are then written again, with the old
 * entry kept where something changed.
 */
#include "backend/content/changed_rhythms.h"

#include "engine/files/files.h"
#include "engine/text/log.h"
#include "engine/text/text.h"

namespace backend {

static std::string Say(DateTime i_Moment) {
    return i_Moment.Format("yyyy-MM-dd HH:mm");
}
static DateTime AtSecond(const Json& i_Seconds) {
    return DateTime::Epoch() + TimeSpan::FromSeconds(i_Seconds.AsInt64());
}

std::vector<std::string> FindChangedRhythms(const Calendar& i_Calendar, const std::string& i_Table,
                                            const std::string& i_Notes, DateTime i_Now) {
    std::string text;
    Json before, notes = Json::Object();
    // Without a readable file nothing is known of earlier starts: no message comes, and the notes
    // are simply begun.
    if (Files::Read(i_Notes, text)) Json::TryParse(text, before);
    std::vector<std::string> changed;
    constexpr double c_Told = 30 * 86400, c_Back = 90 * 86400; // s
    for (const auto& [name, line] : i_Calendar.Lines()) {
        const Json& ran = before[name];
        const DateTime begin = AtSecond(ran["begins"]), end = AtSecond(ran["ends"]);
        const auto same = i_Calendar.Find(name, ran["id"].AsText());
        const bool bRecent =
            begin <= i_Now && i_Now < end.AddSeconds(c_Told); // a clock that was ahead noted later ones
        // Say a_3 was noted as 15 to 22 January, from a line that began on the 1st with 7 days.
        // With 8 days it would begin on the 17th, so it is reported. It is also reported if the id
        // no longer exists.
        if (ran.IsObject() && bRecent && (!same || same->begin != begin || same->end != end)) {
            changed.push_back(
                Format("{0}{1}: '{2}' has begun, and may not change. {3} goes from {4} to {5}, and players "
                       "have records under its number. Write the line as it was and give it a last day; "
                       "the new one goes below it",
                       i_Table, line, name, ran["id"].AsText(), Say(begin), Say(end)));
            // The old entry stays, so the next start compares with it again. Noting the new dates
            // would silence the message after one time.
            notes.Set(name, ran);
            continue;
        }
        // Looks back 90 days, so that a rhythm in a long pause still has an entry. The last one
        // found is the latest that has begun; a rhythm without any gets no entry.
        const auto begun = i_Calendar.Between(name, i_Now.AddSeconds(-c_Back), i_Now);
        if (!begun.empty())
            notes.Set(name, Json::Object({{"id", begun.back().id},
                                          {"begins", begun.back().begin.unixSeconds()},
                                          {"ends", begun.back().end.unixSeconds()}}));
    }
    if (!Files::Write(i_Notes, notes.Write())) Log::Warning("{} cannot be written", i_Notes);
    return changed;
}

} // namespace backend
