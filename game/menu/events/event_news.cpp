/*
 * Finds event news that the player has not had yet and shows it in two ways. Milestones and ends
 * become popups: a queued request walks through the events, and a mark in AccountPreferences is
 * set after each popup, so what was told stays known beyond the session. Finished tasks and opened
 * stages become banners: the events are compared with the snapshot in s_Known, which lives only as
 * long as the program, and the results wait there for their turn. The popup path is woken by the
 * change event of PUD_MilestoneEvents, the banner path by a new data version that it checks at
 * each step.
 */
#include "game/menu/events/event_news.h"

#include "framework/backend/data_version.h"
#include "game/common/game_time.h"
#include "game/common/wrong_clock.h"
#include "game/menu/events/event_popups.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/requests/scheduled_requests.h"

#include <map>

namespace game {

using namespace MilestoneEventsUtility;

// --- what was not told yet ---

static constexpr const char* c_Told = "told_events";
// The mark joins event and item, as in "e1/m2", so equal milestone ids in two events do not hide
// each other. The end uses "end" in the place of a milestone id.
static std::string MarkOf(const PUD_MilestoneEvent& i_Event, const std::string& i_What) {
    return i_Event.id + "/" + i_What;
}
// Without a settling time after the epoch the planned end date stands in, so that IsLongPast can
// compare any two events.
static DateTime SettledAt(const PUD_MilestoneEvent& i_Event) {
    return i_Event.settled > DateTime::Epoch() ? i_Event.settled : i_Event.endDate;
}
// Another was settled since, so this one was told long ago, perhaps on another machine. After an absence several are settled
// together, and each is told.
static bool IsLongPast(const PUD_MilestoneEvent& i_Event) {
    // One hour. With this event settled at 10:00, another settled at 10:30 leaves both to be told,
    // while one settled at 11:30 makes this one long past. Exactly an hour apart still counts as
    // together.
    constexpr TimeSpan c_Together{3600 * TimeSpan::c_PerSecond};
    if (!i_Event.bEnded) return false;
    for (const PlayerEvent other : *GamePlayFab::Get<PUD_MilestoneEvents>())
        if (other->type == MilestoneEventType::Normal && other->bEnded &&
            SettledAt(*other) - SettledAt(i_Event) > c_Together &&
            !WrongClock::Wrote(SettledAt(*other), GameTime::utcNowMain()))
            return true;
    return false;
}
std::vector<std::string> EventNews::GetUntoldMilestones(const PUD_MilestoneEvent& i_Event) {
    std::vector<std::string> untold;
    if (i_Event.type != MilestoneEventType::Normal || IsLongPast(i_Event)) return untold; // a war tells of itself
    for (const PUD_MilestoneEvent::Milestone& milestone : i_Event.milestones)
        if (milestone.bRewardsGranted && !AccountPreferences::IsMarked(c_Told, MarkOf(i_Event, milestone.id)))
            untold.push_back(milestone.id);
    return untold;
}
// A player who ended without points is not told of the end at all.
bool EventNews::IsEndUntold(const PUD_MilestoneEvent& i_Event) {
    return i_Event.type == MilestoneEventType::Normal && i_Event.bEnded && i_Event.currentPoints > 0 &&
           !IsLongPast(i_Event) && !AccountPreferences::IsMarked(c_Told, MarkOf(i_Event, "end"));
}
// Schedule asks this before it queues a request, so it has to use the same two tests as TellAll.
bool EventNews::IsAnythingUntold() {
    for (const PlayerEvent event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        if (IsEndUntold(*event) || !GetUntoldMilestones(*event).empty()) return true;
    return false;
}

// The listener catches changes that arrive while the state lasts; the direct call catches what was
// already untold on entering.
void FsmStateDecorator_EventNews::OnStateEnter() {
    m_WhileHere.To(GamePlayFab::Get<PUD_MilestoneEvents>()->onChangedEvent(), [this](const auto&...) { Schedule(); });
    Schedule();
}
void FsmStateDecorator_EventNews::OnStateExit() {
    m_WhileHere.Stop();
    if (IsHandling()) {
        UIContent_MilestoneEvent_Progress::Dismiss();
        UIContent_MilestoneEvent_End::Dismiss();
    }
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_EventNews::Schedule() {
    // The events may change several times before the request gets its turn. Dropping the earlier
    // one first keeps them from piling up, and it also withdraws a request when nothing is left to
    // tell.
    CancelQueued();
    if (!EventNews::IsAnythingUntold()) return;
    // The request can run later than this call, so it holds a Ref and checks it before use instead
    // of relying on a bare this.
    Ref<FsmStateDecorator_EventNews> self = this;
    auto request = std::make_shared<ScheduledCustomActionRequest>([self] {
        if (self) self->Handle(TellAll());
    });
    request->requestName = "EventNews";
    request->priority = RequestsSchedulerUtility::GetBasePriority(RequestsSchedulerUtility::Scope::Milestone);
    Queue(request);
}
// Each is noted when the player has gone on: who leaves before sees it again.
Routine FsmStateDecorator_EventNews::TellAll() {
    // The loop waits for the player between events, and the backend data may change meanwhile.
    // Walking a copied list keeps such a change from disturbing the iteration.
    std::vector<PlayerEvent> events;
    for (const PlayerEvent event : *GamePlayFab::Get<PUD_MilestoneEvents>()) events.push_back(event);
    for (const PlayerEvent& event : events) {
        if (const std::vector<std::string> milestones = EventNews::GetUntoldMilestones(*event); !milestones.empty()) {
            co_await UIContent_MilestoneEvent_Progress::Tell(event, milestones);
            // All milestones that shared the popup are marked together, and only after the wait.
            for (const std::string& milestone : milestones) AccountPreferences::Mark(c_Told, MarkOf(*event, milestone));
        }
        if (EventNews::IsEndUntold(*event)) {
            co_await UIContent_MilestoneEvent_End::Tell(event);
            AccountPreferences::Mark(c_Told, MarkOf(*event, "end"));
        }
    }
}

// --- in passing ---

static void Compare(const PUD_MilestoneEvent& i_Before, const PUD_MilestoneEvent& i_Now, DateTime i_When,
                    std::vector<MilestoneEventNotification>& o_News) {
    const Segment* segment = GetSegment(i_Now);
    if (!segment) return;
    for (const MilestoneEvent::Stage& stage : segment->stages)
        for (const PlayerTask& task : stage.tasks) {
            const PlayerTaskState *before = i_Before.GetTask(stage.id, task.id),
                                  *now = i_Now.GetTask(stage.id, task.id);
            // A missing state counts as zero completions. From 2 to 5 completions at 10 points
            // each gives more = 3 and a notification with 30 points; an unchanged or lower count
            // gives none.
            const int32_t more = (now ? now->completions : 0) - (before ? before->completions : 0);
            if (more > 0) o_News.push_back({i_Now.id, stage.id, task, more * task.pointsPerCompletion});
        }
    if (i_Now.type != MilestoneEventType::Normal) return; // a war's tasks are all there from its beginning
    for (const std::string& stage : GetStagesOpenedByPoints(i_Before, i_Now, i_When))
        o_News.push_back({.eventId = i_Now.id, .stageId = stage});
}
// The snapshot and the queue belong to one player. They are shared by TakeNotifications, KnowAllOf
// and the banner decorator, and stay when a menu state is left.
struct KnownEvents { // to the player who is here
    std::string player;
    std::map<std::string, PlayerEvent> events;
    std::vector<MilestoneEventNotification> waiting; // for their turn as a banner
};
static KnownEvents s_Known;
std::vector<MilestoneEventNotification> EventNews::TakeNotifications(DateTime i_Now) {
    std::vector<MilestoneEventNotification> news;
    const std::string& player = ApplicationContext::userMain()->playerPlayFabId();
    // The exchange stores the present player and yields the former one. If they differ, banners of
    // the former player are dropped and this look only fills the snapshot.
    const bool bFirst = std::exchange(s_Known.player, player) != player;
    if (bFirst) s_Known.waiting.clear();
    std::map<std::string, PlayerEvent> events;
    for (const PlayerEvent event : *GamePlayFab::Get<PUD_MilestoneEvents>()) {
        events[event->id] = event;
        if (bFirst) continue;
        const auto before = s_Known.events.find(event->id);
        // An event that appeared since the last look is compared with an empty one of the same id
        // and dates, so everything done in it counts as new.
        if (before == s_Known.events.end())
            Compare({.id = event->id, .startDate = event->startDate, .endDate = event->endDate}, *event, i_Now, news);
        else if (before->second != event)
            Compare(*before->second, *event, i_Now, news);
    }
    // The whole map is replaced, so events that are gone from the player's data are forgotten too.
    s_Known.events = std::move(events);
    return news;
}

void EventNews::KnowAllOf(const std::string& i_EventId) {
    std::erase_if(s_Known.waiting, [&](const auto& i_One) { return i_One.eventId == i_EventId; });
    const PlayerEvent event = GetPlayerMilestoneEvent(i_EventId);
    // The snapshot moves forward to the present state, so the next look finds no difference for
    // what the page has shown. For another player it stays untouched, since the next look starts
    // afresh anyway.
    if (event && s_Known.player == ApplicationContext::userMain()->playerPlayFabId()) s_Known.events[i_EventId] = event;
}

void FsmStateDecorator_MilestoneEventProgressNotification::OnStateEnter() {
    // Forgetting the seen version makes the first step after entering look at the events again,
    // even if the data has not changed.
    m_SeenVersion = 0;
}
void FsmStateDecorator_MilestoneEventProgressNotification::OnStateExit() {
    if (m_Showing.IsRunning()) UIContent_MilestoneEvent_Notification::Dismiss();
    m_Showing.Stop();
}
void FsmStateDecorator_MilestoneEventProgressNotification::OnStateStep(float) {
    // The events are compared only when the data version has moved, not at each step.
    if (std::exchange(m_SeenVersion, DataVersion::Now()) != DataVersion::Now() && AreMilestoneEventsAccessible())
        for (auto& one : EventNews::TakeNotifications(GameTime::utcNowMain()))
            s_Known.waiting.push_back(std::move(one));
    if (s_Known.waiting.empty() || m_Showing.IsRunning() || !RequestsScheduler::bScheduledRequestsQueueRunningMain())
        return; // under a popup nobody would see it
    // One banner at a time, oldest first. It leaves the queue before it is shown, so it is not
    // repeated if the state is left halfway.
    const MilestoneEventNotification next = s_Known.waiting.front();
    s_Known.waiting.erase(s_Known.waiting.begin());
    StartRoutine(UIContent_MilestoneEvent_Notification::Tell(next), m_Showing);
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_EventNews>;
template struct engine::Class<game::FsmStateDecorator_MilestoneEventProgressNotification>;
