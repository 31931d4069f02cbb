// EventsUtility knows what the game announces with dates of its own, such as the trade shop: seen from some day on, and
// open between two others. Events with tasks are no such thing: their dates are in the player's record
// (game/meta/events/milestone_events.h).
//
//   const DateTime now = GameTime::utcNowMain();
//   for (const auto& event : EventsUtility::GetVisibleEvents(GameEventType::TradeShop, now))
//       if (EventsUtility::IsEventActive(event.get(), now)) ...
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/events/events.h"

namespace game::EventsUtility {

using Event = PTD_Events::Record;

// Both ends are included. None for what is no event, and for one without dates.
bool IsEventVisible(const PTD_Event* i_Event, DateTime i_When);
bool IsEventUpcoming(const PTD_Event* i_Event, DateTime i_When);
bool IsEventActive(const PTD_Event* i_Event, DateTime i_When);
bool IsEventEnded(const PTD_Event* i_Event, DateTime i_When);
int64_t GetSecondsToStart(const PTD_Event* i_Event, DateTime i_When); // 0 for one that has begun
int64_t GetSecondsToEnd(const PTD_Event* i_Event, DateTime i_When);   // 0 for one that does not run

// What is shown now: first what runs, then what comes, then what is over.
std::vector<Event> GetVisibleEvents(GameEventType i_Type, DateTime i_When, PlayerState& p = LivePlayer());

void MarkViewed(const PTD_Event& i_Event);
bool IsViewed(const PTD_Event& i_Event);

} // namespace game::EventsUtility
