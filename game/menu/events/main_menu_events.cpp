/*
 * Leads through the milestone events in the main menu: a gallery, a single event and its
 * leaderboard, each a state of one feature. The states share m_EventId, which has to be set before
 * the event or its table is entered, since both hand it to their screens. Each state listens to
 * its screen until it is left and turns the screen's events into steps of the feature. Further
 * down, the same activities become gallery cards and a home button with an end time and a badge.
 */
#include "game/menu/events/main_menu_events.h"

#include "game/common/game_time.h"
#include "game/menu/base/event_cards.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/refresh_activities.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/events/event_news.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/events/task_way.h"
#include "game/menu/home/new_aircraft_decorators.h"
#include "game/menu/home/pending_rewards.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"

#include <algorithm>

namespace game {

using namespace MilestoneEventsUtility;

void MainMenu_Events::OnInitializeState() {
    AddState<Events_Gallery>(s_StateName_Gallery);
    AddState<Events_MilestoneEvent>(s_StateName_MilestoneEvent);
    AddState<MilestoneEvent_Leaderboard>(s_StateName_Leaderboard);
    AddDecorator<FsmStateDecorator_TierUnlocked>();
    AddDecorator<FsmStateDecorator_EventNews>();
    AddDecorator<FsmStateDecorator_PendingRewards>();
    AddDecorator<FsmStateDecorator_RefreshActivities>();
}
void MainMenu_Events::OnEnterState() {
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({});
        bar->ShowImmediate();
    }
}
// An id for which the player has no event becomes empty, and startingStateName then leads to the
// gallery. The stack is cleared so that no page of an earlier visit is left under the new one.
void MainMenu_Events::Open(std::string i_EventId) {
    ClearStack();
    m_EventId = GetPlayerMilestoneEvent(i_EventId) ? std::move(i_EventId) : "";
}
// The id is set before the push, because Events_MilestoneEvent reads it on entering. The stack
// stays, so GoBack leads from here to the gallery.
void MainMenu_Events::Show(std::string i_EventId) {
    m_EventId = std::move(i_EventId);
    PushState(s_StateName_MilestoneEvent);
}
// From gallery to event to table, two calls lead back to the gallery and the third leaves; an
// event opened directly is left with the first call.
void MainMenu_Events::GoBack() {
    if (!PopState()) Return();
}
// Null when the owner is not a Menu_MainMenu.
Menu_MainMenu* MainMenu_Events::menu() const {
    return dynamic_cast<Menu_MainMenu*>(ownerFsm());
}
void MainMenu_Events::GoToTask(const PlayerTask& i_Task) {
    TaskWay::Take(i_Task, menu(), [this] { Return(); });
}

// --- its screens ---

static MainMenu_Events& FeatureOf(const ZoFsmState& i_State) {
    // The cast is unchecked; it relies on these states being added by MainMenu_Events, which makes
    // it their owner.
    return static_cast<MainMenu_Events&>(*i_State.ownerFsm());
}

void Events_Gallery::OnEnterState() {
    MainMenu_Events& feature = FeatureOf(*this);
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Events>();
    if (!screen) return feature.Return();
    m_WhileHere.To(screen->onBackEvent(), [&feature] { feature.Return(); });
    m_WhileHere.To(screen->onSelectedEvent(), [&feature](const EventCard& i_Card) {
        // MakeCard leaves open unset for an event in which the player has no part, and a click
        // there does nothing.
        if (Menu_MainMenu* menu = feature.menu(); menu && i_Card.open) i_Card.open(*menu);
    });
    screen->ShowImmediate();
}
void Events_Gallery::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_Events>();
}

void Events_MilestoneEvent::OnEnterState() {
    MainMenu_Events& feature = FeatureOf(*this);
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_MilestoneEvent>();
    if (!screen) return feature.GoBack();
    screen->SetMilestoneEventId(feature.eventId());
    m_WhileHere.To(screen->onBackEvent(), [&feature] { feature.GoBack(); });
    m_WhileHere.To(screen->onTaskSelectedEvent(), [&feature](const PlayerTask& i_Task) { feature.GoToTask(i_Task); });
    m_WhileHere.To(screen->onLeaderboardFullRankButtonEvent(),
                   [&feature] { feature.PushState(MainMenu_Events::s_StateName_Leaderboard); });
    screen->ShowImmediate();
    // Marked on entering the page; the card's new mark and the badge at home ask IsViewed.
    if (const Activity* activity =
            ApplicationContext::userMain()->activities().Get(ActivityType::MilestoneEvent, feature.eventId()))
        ActivityUtility::MarkViewed(*activity);
}
void Events_MilestoneEvent::OnExitState() {
    m_WhileHere.Stop();
    EventNews::KnowAllOf(FeatureOf(*this).eventId());
    Hide<UIContent_MilestoneEvent>();
}

void MilestoneEvent_Leaderboard::OnEnterState() {
    MainMenu_Events& feature = FeatureOf(*this);
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_MilestoneLeaderboard>();
    if (!screen) return feature.GoBack();
    screen->SetMilestoneEventId(feature.eventId());
    m_WhileHere.To(screen->onBackEvent(), [&feature] { feature.GoBack(); });
    screen->ShowImmediate();
}
void MilestoneEvent_Leaderboard::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_MilestoneLeaderboard>();
}

// --- the event of the week in the gallery and at home ---

static void OpenEvent(Menu_MainMenu& io_Menu, const std::string& i_EventId) {
    // From the gallery the feature is already running and the event is pushed on top. From
    // elsewhere the id is set first, since the starting state is chosen from it on entering.
    auto& feature = io_Menu.GetFeature<MainMenu_Events>();
    if (feature.bRunning()) return feature.Show(i_EventId);
    feature.Open(i_EventId);
    io_Menu.Open<MainMenu_Events>();
}
static std::vector<const Activity*> GetEvents() { // those that are no war
    std::vector<const Activity*> events;
    // The pointers lead into the user's list of activities, so use them at once and do not keep
    // them across a change of that list. An id without event data is left out as well.
    for (const Activity& activity : ApplicationContext::userMain()->activities().all()) {
        const PTD_MilestoneEvent* event =
            activity.type == ActivityType::MilestoneEvent ? GetMilestoneEvent(activity.id) : nullptr;
        if (event && !event->squadronWar) events.push_back(&activity);
    }
    return events;
}
static EventCard MakeCard(const Activity& i_Activity) {
    // May be empty: then the card still has its title, picture and state, but no value, progress
    // or open.
    const PlayerEvent own = GetPlayerMilestoneEvent(i_Activity.id);
    EventCard card{.title = GetTitle(i_Activity.id),
                   .description = GetDescription(i_Activity.id),
                   .coverUrl = GetPictureUrl(i_Activity.id),
                   .changes = i_Activity.currentStateEnd.value_or(DateTime::Max())};
    // Whatever is neither Active nor Approaching counts as Ended.
    card.state = i_Activity.state == ActivityState::Active        ? EventCard::State::Current
                 : i_Activity.state == ActivityState::Approaching ? EventCard::State::Upcoming
                                                                  : EventCard::State::Ended;
    card.bNew = card.state == EventCard::State::Current && !ActivityUtility::IsViewed(i_Activity);
    if (!own) return card;
    card.value = GetPointsText(own->currentPoints);
    card.progress = GetFilledPart(*own);
    // The id is copied into the closure, so the card does not depend on the activity it was made
    // from.
    card.open = [id = i_Activity.id](Menu_MainMenu& io_Menu) { OpenEvent(io_Menu, id); };
    return card;
}
static const EventCards s_Cards([] {
    std::vector<EventCard> cards;
    if (AreMilestoneEventsAccessible())
        for (const Activity* event : GetEvents()) cards.push_back(MakeCard(*event));
    return cards;
});

static const Activity* FindNext() { // what runs, else what comes
    // Takes the first match in the order of the list and compares no dates; an activity whose
    // state has no end is passed over.
    for (const Activity* event : GetEvents())
        if (event->state != ActivityState::Ended && event->currentStateEnd) return event;
    return nullptr;
}
static const HomeButton s_Events(
    {.name = "events",
     .icon = "icon tally5",
     .place = HomePlace::Runs,
     .features = {Feature::MilestoneEvents},
     .ends = []() -> std::optional<DateTime> {
         const Activity* next = FindNext();
         return next ? next->currentStateEnd : std::nullopt;
     },
     .badge =
         [] {
             return HomeBadge{.unseen = int(std::ranges::count_if(GetEvents(), [](const Activity* i_Event) {
                                  // Of three events, two active and one of these viewed, the badge
                                  // counts 1.
                                  return i_Event->state == ActivityState::Active &&
                                         !ActivityUtility::IsViewed(*i_Event);
                              }))};
         },
     .event = "Events",
     .open =
         [](Menu_MainMenu& io_Menu) { // also to a single card: beside it the one that is over or comes next may stand
             io_Menu.GetFeature<MainMenu_Events>().Open();
             io_Menu.Open<MainMenu_Events>();
         }});

} // namespace game

template struct engine::Class<game::MainMenu_Events>;
template struct engine::Class<game::Events_Gallery>;
template struct engine::Class<game::Events_MilestoneEvent>;
template struct engine::Class<game::MilestoneEvent_Leaderboard>;
