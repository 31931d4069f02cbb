/*
 * Binds the calendar's progress to stored keys; the last claim passes through a date form, while
 * earlier ones stay plain numbers.
 */
#include "game/userdata/events/retention_calendar.h"

#include "game/records/date_forms.h"

namespace game {

void CalendarProgress::Visit(Fields& v) {
    v("claimedSteps", claimedSteps);
    v("lastClaim", lastClaim, UtcDate{});
    v("earlierClaims", earlierClaims);
    v("completions", completions);
}

} // namespace game

template struct framework::Document<game::PUD_RetentionCalendar>;
