#include "game/userdata/events/retention_calendar.h"

#include "game/records/stored_forms.h"

namespace game {

namespace {
struct UtcDate { // none is an empty text
    DateTime In(const std::string& i_Text) const { return ReadBackendDate(i_Text).As(DateTime::Kind::Utc); }
    std::string Out(DateTime i_Date) const { return i_Date.IsMin() ? "" : WriteBackendDate(i_Date); }
};
} // namespace
void CalendarProgress::Visit(Fields& v) {
    v("claimedSteps", claimedSteps);
    v("lastClaim", lastClaim, UtcDate{});
    v("completions", completions);
}

} // namespace game

template struct framework::Document<game::PUD_RetentionCalendar>;
