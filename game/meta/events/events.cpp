/*
 * Answers when an event is shown, upcoming, active or over, lists the visible ones of a type, and
 * remembers which the player has viewed. The time questions go through HasDates first, so a null
 * event gets false, or 0 seconds.
 */
#include "game/meta/events/events.h"

#include "framework/backend/data_version.h"
#include "game/player/account_preferences.h"

#include <algorithm>

namespace game {

static bool HasDates(const PTD_Event* i_Event) {
    // An event without a type, or with the smallest possible date as its end, counts as having no
    // dates and is in none of the states.
    return i_Event && i_Event->type != GameEventType::None && !i_Event->active.end.IsMin();
}
bool EventsUtility::IsEventVisible(const PTD_Event* i_Event, DateTime i_When) {
    return HasDates(i_Event) && i_Event->shown.start <= i_When && i_When <= i_Event->shown.end;
}
bool EventsUtility::IsEventUpcoming(const PTD_Event* i_Event, DateTime i_When) {
    return HasDates(i_Event) && i_When < i_Event->active.start;
}
bool EventsUtility::IsEventActive(const PTD_Event* i_Event, DateTime i_When) {
    // Both ends belong to the active time: at the exact end an event is still active, and it has
    // ended only after that.
    return HasDates(i_Event) && i_Event->active.start <= i_When && i_When <= i_Event->active.end;
}
bool EventsUtility::IsEventEnded(const PTD_Event* i_Event, DateTime i_When) {
    return HasDates(i_Event) && i_Event->active.end < i_When;
}
int64_t EventsUtility::GetSecondsToStart(const PTD_Event* i_Event, DateTime i_When) {
    return IsEventUpcoming(i_Event, i_When) ? int64_t((i_Event->active.start - i_When).totalSeconds()) : 0;
}
int64_t EventsUtility::GetSecondsToEnd(const PTD_Event* i_Event, DateTime i_When) {
    return IsEventActive(i_Event, i_When) ? int64_t((i_Event->active.end - i_When).totalSeconds()) : 0;
}

std::vector<EventsUtility::Event> EventsUtility::GetVisibleEvents(GameEventType i_Type, DateTime i_When,
                                                                  PlayerState& p) {
    std::vector<Event> events;
    for (const Event event : p.Title<PTD_Events>())
        if (event->type == i_Type && IsEventVisible(event.get(), i_When)) events.push_back(event);
    // Active events come first, then upcoming, then ended ones. The stable sort keeps the order of
    // the title data within each group.
    auto rank = [i_When](const Event& i_Event) {
        return IsEventActive(i_Event.get(), i_When) ? 0 : IsEventUpcoming(i_Event.get(), i_When) ? 1 : 2;
    };
    std::stable_sort(events.begin(), events.end(), [&](const Event& a, const Event& b) { return rank(a) < rank(b); });
    return events;
}

static std::string KeyOf(const PTD_Event& i_Event) {
    return "viewed_event_" + ToLower(NameOf(i_Event.type));
}
void EventsUtility::MarkViewed(const PTD_Event& i_Event) {
    // Leaving early when the mark is already there keeps the data version from moving for no
    // change.
    if (i_Event.id.empty() || IsViewed(i_Event)) return;
    AccountPreferences::Mark(KeyOf(i_Event), i_Event.id);
    DataVersion::Move(); // a badge goes out
}
bool EventsUtility::IsViewed(const PTD_Event& i_Event) {
    return AccountPreferences::IsMarked(KeyOf(i_Event), i_Event.id);
}

} // namespace game
