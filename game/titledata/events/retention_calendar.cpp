/*
 * Ties the calendar and its steps to the keys of their document, and instantiates that document's
 * template.
 */
#include "game/titledata/events/retention_calendar.h"

#include "game/records/date_forms.h"

namespace game {

void RetentionCalendar::StepReward::Visit(Fields& v) {
    v("step", step);
    v("reward", reward);
}
void RetentionCalendar::Visit(Fields& v) {
    v("stepRewards", stepRewards);
    // The key differs from the member's name; renaming it would orphan stored values.
    v("claimStepAfter", secondsToNextClaim, TimeSpanText{});
    v("maxCompletions", maxCompletions);
    v("disableConditions", disableConditions);
}

} // namespace game

template struct framework::Document<game::PTD_RetentionCalendar>;
