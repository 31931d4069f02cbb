/*
 * Draws the two pages of a milestone event: the event with its stages, tasks and road, and its
 * larger table. A common base sets the title, picture and countdown and asks the server for the
 * table. The pages keep the event's id and look the record up again when they need it, so late
 * callbacks work with present data. On the event page the selected stage decides which tasks are
 * listed, and redrawing is set off by a changed record, a picked stage or the regular tick. A
 * chosen task and the button of the table are only raised as events for a listener to act on.
 */
#include "game/menu/events/milestone_event_screen.h"

#include "game/menu/events/task_way.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/hear.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/events/leaderboard.h"
#include "game/menu/events/place_rewards.h"
#include "game/menu/events/road.h"
#include "game/meta/events/task_words.h"
#include "game/requests/functions/events.h"
#include "game/results/events/league_results.h"

namespace game {

using namespace MilestoneEventsUtility;

void UIElement_MilestoneEvent_Milestone::Visit(Fields& v) {
    v("switch", m_Switch);
    v("points", m_Points);
    v("rewards", m_Rewards);
}
void UIElement_MilestoneEvent_Milestone::SetMilestone(const MilestoneEvent::Milestone& i_Milestone, bool i_bGranted) {
    // What counts is that the rewards were granted, not the points: a milestone whose points are
    // reached stays "locked" until its record says so.
    Bind(m_Switch, "state", i_bGranted ? "reached" : "locked");
    Bind(m_Points, AppUtils::PrintAmount(i_Milestone.points));
    if (m_Rewards) m_Rewards->SetRewards(i_Milestone.rewards);
}

// --- what both pages have ---

void UIContent_EventPage::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("background", m_Background);
    v("timer", m_Timer);
}
// The event's id must be set by now, as the title, the picture and the time are all looked up by
// it.
void UIContent_EventPage::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    SetTitle(GetTitle(m_EventId));
    if (m_Background) m_Background->Set(GetPictureUrl(m_EventId));
    if (m_Timer) m_Timer->SetEndedText(QLocalization::Get("events_ended"));
    ShowTime();
}
void UIContent_EventPage::ShowTime() {
    const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
    if (!m_Timer) return;
    // An event without a record is shown as ended, and so is one whose end is exactly now.
    if (!event || event->endDate <= GameTime::utcNowMain()) return m_Timer->SetEndedTimerLayout();
    m_Timer->SetActiveTimerLayout();
    m_Timer->SetTimerText(
        QLocalization::Format("events_ends_in", TimeUtility::GetToFutureFormattedDifference(event->endDate)));
}
void UIContent_EventPage::OnUpdate() {
    UIContent_Screen::OnUpdate();
    constexpr double c_Interval = 0.5; // s
    // Nothing ticks unless the page is meant to be visible. m_NextTime then limits the work to one
    // round in half a second, however high the frame rate.
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextTime) return;
    m_NextTime = Clock::realtime() + c_Interval;
    ShowTime();
    // Runs with each tick, so up to twice a second.
    OnSecond();
}
// Returns true only when a request was really sent. Without a widget or a table for the event it
// does nothing; with too few points it shows the empty text and spares the request.
bool UIContent_EventPage::AskForTable(UIElement_Leaderboard* i_Leaderboard, int i_Places) const {
    const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
    const Segment* segment = GetSegment(m_EventId);
    // At least one point is needed even where the segment asks for 0 or there is no segment, so a
    // player with 0 points always gets the empty text. A minimum of 50 stays 50.
    const int32_t needed = segment ? std::max(segment->minLeaderboardPoints, 1) : 1;
    if (!i_Leaderboard || !HasLeaderboard(m_EventId)) return false;
    i_Leaderboard->SetEmptyText(QLocalization::Format("milestone_event_leaderboard_empty", needed));
    if (!event || event->currentPoints < needed) {
        i_Leaderboard->ShowEmpty();
        return false;
    }
    // Places count from 1: the event page asks for 3 and the page of the table for 100.
    const Json places = Json::Object({{"from", 1}, {"to", i_Places}});
    i_Leaderboard->Ask<GetMilestoneEventLeaderboardResult>(
        PlayFabHandlers::Main::GetMilestoneEventLeaderboard,
        Json::Object({{"eventId", m_EventId}, {"placeRange", places}}));
    return true;
}

// --- the event ---

void UIContent_MilestoneEvent::Visit(Fields& v) {
    UIContent_EventPage::Visit(v);
    v("description", m_Description);
    v("stages", m_Stages);
    v("stage", m_StageTemplate);
    v("taskList", m_TaskList);
    v("road", m_Road);
    v("leaderboard", m_Leaderboard);
    v("leaderboardButton", m_LeaderboardButton);
    v("leaderboardSide", m_LeaderboardSide);
}
void UIContent_MilestoneEvent::ContentWillAppear() {
    UIContent_EventPage::ContentWillAppear();
    UIBinder::Bind(m_Description, GetDescription(m_EventId));
    UIBinder::BindActive(m_LeaderboardSide, HasLeaderboard(m_EventId));
    const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
    // Without a record the page keeps its title and description, and the stages, tasks, road and
    // table are left alone.
    if (!event) return;
    // Must come before Refresh, since the tabs and the list of tasks both go by the selected
    // stage.
    m_SelectedStageId = GetStageToShow(*event, GameTime::utcNowMain());
    Refresh(*event);
    // The jumps to the first task and to the goal are kept out of Refresh, so a changed record
    // does not ask for them while the player is reading.
    if (m_TaskList) m_TaskList->Show(0);
    if (m_Road) m_Road->ShowGoal(true);
    AskForTable(m_Leaderboard.get(), 3);
}
void UIContent_MilestoneEvent::ContentDidAppear() {
    UIContent_EventPage::ContentDidAppear();
    m_WhileShown.To(m_LeaderboardButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnLeaderboardEvent.Raise(); });
    m_WhileShown.To(GamePlayFab::Get<PUD_MilestoneEvents>()->onChangedEvent(), this,
                    &UIContent_MilestoneEvent::OnRecordChanged);
}
void UIContent_MilestoneEvent::OnRecordChanged(const std::string& i_Id, const PUD_MilestoneEvent& i_Before,
                                               const PUD_MilestoneEvent& i_Now) {
    if (i_Id != m_EventId) return; // another event is no reason to leave what he looks at
    Refresh(i_Now);
    // Only other points can alter the player's standing here, so a change of anything else redraws
    // the page without a new request to the server.
    if (i_Before.currentPoints != i_Now.currentPoints) AskForTable(m_Leaderboard.get(), 3);
}
void UIContent_MilestoneEvent::Refresh(const PUD_MilestoneEvent& i_Event) {
    ShowStages(i_Event);
    ShowTasks(i_Event);
    ShowRoad(i_Event);
}

void UIContent_MilestoneEvent::ShowStages(const PUD_MilestoneEvent& i_Event) {
    const Segment* segment = GetSegment(i_Event);
    if (!segment || !m_Stages || !m_StageTemplate) return;
    const DateTime now = GameTime::utcNowMain();
    const size_t count = segment->stages.size();
    // Tabs are added when needed and never removed, and each is subscribed once, when it is made.
    // If five exist and the segment has three stages, the last two are hidden below.
    while (m_StageTabs.size() < count) {
        m_StageTabs.emplace_back(
            CopyBelow(m_StageTemplate->object(), &m_Stages->transform())->GetComponent<UIElement_TaskGroupToggle>());
        m_StageTabs.back()->onSelectedClickEvent().Subscribe(this, &UIContent_MilestoneEvent::Pick);
    }
    // Remembers for each stage whether it was drawn as open; OnSecond compares against this to see
    // when one has opened or closed.
    m_OpenStages.assign(count, false);
    for (size_t i = 0; i < m_StageTabs.size(); ++i) {
        UIElement_TaskGroupToggle& tab = *m_StageTabs[i];
        UIBinder::BindActive(m_StageTabs[i], i < count);
        if (i >= count) continue;
        const MilestoneEvent::Stage& stage = segment->stages[i];
        int done = 0, all = 0;
        for (const PlayerTask& task : stage.tasks) {
            const PlayerTaskState* state = i_Event.GetTask(stage.id, task.id);
            // Endless and best-of tasks do not count towards the total: of five tasks with one
            // endless, the tab shows 4 as the whole.
            all += !task.bIsInfinite && !task.bIsBestOf;
            // A task the player has no state for counts as not done.
            done += state && task.IsCompleted(*state);
        }
        m_OpenStages[i] = IsStageUnlocked(i_Event, stage.id, now);
        // The tooltip copies the ids and fetches the event when it is asked for, so its text is up
        // to date and it holds no reference to the record or the stage used here.
        tab.SetData({.text = GetStageName(i_Event.id, stage.id),
                     .taskCompletionAmountText = Format("{0}/{1}", done, all),
                     .computeTooltipText = [id = i_Event.id, stageId = stage.id]() -> std::string {
                         const PlayerEvent event = GetPlayerMilestoneEvent(id);
                         return event ? DescribeStageLocks(*event, stageId, GameTime::utcNowMain()) : "";
                     }});
        tab.SetRefreshTimer(DescribeStageLocks(i_Event, stage.id, now));
        // Completion is tested first, so a completed stage looks completed even when its lock
        // would say otherwise.
        tab.SetLayout(IsStageCompleted(i_Event, stage.id) ? UIElement_TaskGroupToggle::Layout::Completed
                      : m_OpenStages[i]                   ? UIElement_TaskGroupToggle::Layout::Default
                                                          : UIElement_TaskGroupToggle::Layout::Locked);
        tab.SetSelected(stage.id == m_SelectedStageId);
    }
    // The widths must be set before Reposition, which lays the tabs out in the row.
    ShareWidth(count);
    m_Stages->Reposition();
}
void UIContent_MilestoneEvent::ShareWidth(size_t i_Stages) { // more than have room become narrower
    const Visual *row = m_Stages->GetComponent<Visual>(), *pattern = m_StageTemplate->GetComponent<Visual>();
    // Also keeps the division below from meeting a count of zero.
    if (!row || !pattern || i_Stages < 1) return;
    // Each tab gets an equal share less the padding on both sides. In a row of 1000 with padding
    // 5, four stages get 240 each; two could have 490, but with a pattern 300 wide they stay at
    // 300.
    const int room = row->width() / int(i_Stages) - int(2 * m_Stages->padding.x);
    for (const auto& tab : m_StageTabs)
        if (auto* visual = tab->GetComponent<Visual>()) visual->SetWidth(std::min(pattern->width(), room));
}
// The tab is found by its address, and its index gives the stage, so tabs and stages must keep the
// same order. A locked stage can be picked as well, as its lock is not asked about here.
void UIContent_MilestoneEvent::Pick(UIElement_TaskGroupToggle& i_Stage) {
    const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
    const Segment* segment = event ? GetSegment(*event) : nullptr;
    for (size_t i = 0; segment && i < std::min(m_StageTabs.size(), segment->stages.size()); ++i)
        if (m_StageTabs[i].get() == &i_Stage) m_SelectedStageId = segment->stages[i].id;
    if (!event) return;
    // Moves the selection to the new tab. The road is not redrawn, because it does not depend on
    // the stage.
    ShowStages(*event);
    ShowTasks(*event);
    if (m_TaskList) m_TaskList->Show(0);
}
void UIContent_MilestoneEvent::OnSecond() { // a stage may open while one looks at it
    const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
    const Segment* segment = event ? GetSegment(*event) : nullptr;
    const DateTime now = GameTime::utcNowMain();
    for (size_t i = 0; segment && i < std::min(m_OpenStages.size(), segment->stages.size()); ++i) {
        const std::string& id = segment->stages[i].id;
        // One difference is enough to redraw all the tabs. ShowStages also stores the new states,
        // so the next tick finds them equal and only the countdown texts are renewed.
        if (m_OpenStages[i] != IsStageUnlocked(*event, id, now)) return ShowStages(*event);
        m_StageTabs[i]->SetRefreshTimer(DescribeStageLocks(*event, id, now));
    }
}

// --- its tasks ---

void UIContent_MilestoneEvent::ShowTasks(const PUD_MilestoneEvent& i_Event) {
    // Holds copies of the tasks with their states, so the rows and Choose do not depend on the
    // record that was passed in.
    m_Tasks.clear();
    const Segment* segment = GetSegment(i_Event);
    // If the selected stage is not in the segment the list stays empty, and Fill is called with 0
    // rows.
    if (const MilestoneEvent::Stage* stage = segment ? segment->GetStageById(m_SelectedStageId) : nullptr)
        for (const PlayerTask& task : stage->tasks) {
            const PlayerTaskState* own = i_Event.GetTask(stage->id, task.id);
            // A task not begun has no state in the record, so it gets a new one that carries only
            // its id.
            m_Tasks.push_back({task, own ? *own : PlayerTaskState{.id = task.id}});
        }
    if (m_TaskList)
        m_TaskList->Fill<UIElement_Task>(int(m_Tasks.size()),
                                         [this](UIElement_Task& row, int i) { ShowTask(row, m_Tasks[size_t(i)]); });
}
void UIContent_MilestoneEvent::ShowTask(UIElement_Task& o_Row, const ListedTask& i_Listed) {
    const PlayerTask& task = i_Listed.task;
    const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
    const bool bDone = task.IsCompleted(i_Listed.state), bAgain = task.bIsInfinite || task.bIsBestOf;
    UIElement_Task::Data data{.id = task.id};
    data.icon = TaskWords::IconOf(task);
    data.description = TasksUtility::GetTaskDescription(task);
    // A finished task shows exactly its goal: with 12 collected of 10 needed it reads 10 of 10.
    data.SetProgress(bDone ? task.progressToComplete : i_Listed.state.progress, task.progressToComplete);
    data.SetGain(task, i_Listed.state);
    // Wraps the description set above, so it has to come after it.
    if (task.bIsInfinite) data.description = QLocalization::Format("milestone_event_task_endless", data.description);
    // Completed wins over infinite, so an endless or best-of task has the infinite look only while
    // it is not complete.
    data.taskType = bDone    ? UIElement_Task::TaskType::Completed
                    : bAgain ? UIElement_Task::TaskType::Infinite
                             : UIElement_Task::TaskType::Default;
    // An event can be over in two ways, by its flag or by the clock, and either one is enough to
    // stop its tasks.
    const bool bRuns = event && !event->bEnded && GameTime::utcNowMain() < event->endDate;
    if (bDone || !bRuns)
        data.interactionState = UIElement_Task::InteractionState::NotInteractable;
    else
        data.buttonText = TaskWay::InWords(task);
    o_Row.SetData(data);
    Hear(&UIElement_Task::onTaskSelectedEvent, o_Row, this, &UIContent_MilestoneEvent::Choose);
}
void UIContent_MilestoneEvent::Choose(UIElement_Task& i_Row) {
    // The row is matched by task id and not by position. The listener gets a copy, and the loop is
    // left at once, so it does no harm if the listener has m_Tasks filled anew.
    for (const ListedTask& listed : m_Tasks)
        if (listed.task.id == i_Row.data().id) return m_OnTaskSelectedEvent.Raise(PlayerTask(listed.task));
}

// --- its milestones ---

void UIContent_MilestoneEvent::ShowRoad(const PUD_MilestoneEvent& i_Event) {
    const Segment* segment = GetSegment(i_Event);
    UIBinder::BindActive(m_Road, segment && !segment->milestones.empty());
    if (!segment || !m_Road) return;
    std::vector<int32_t> needed;
    int next = -1;
    for (size_t i = 0; i < segment->milestones.size(); ++i) {
        needed.push_back(segment->milestones[i].points);
        // Takes the first milestone that needs more than the player has. With milestones at 100,
        // 250 and 500 and 250 points the goal is index 2; with 500 points it stays -1. This relies
        // on milestones sorted by rising points.
        if (next < 0 && needed.back() > i_Event.currentPoints) next = int(i);
    }
    m_Road->SetStations(std::move(needed));
    // The station looks the event up again, as the callback may run after i_Event is gone. The
    // check of the index covers a segment that has fewer milestones by then.
    m_Road->Fill<UIElement_MilestoneEvent_Milestone>([this](UIElement_MilestoneEvent_Milestone& station, int i) {
        const PlayerEvent event = GetPlayerMilestoneEvent(m_EventId);
        const Segment* ofEvent = event ? GetSegment(*event) : nullptr;
        if (!ofEvent || size_t(i) >= ofEvent->milestones.size()) return;
        const MilestoneEvent::Milestone& milestone = ofEvent->milestones[size_t(i)];
        const auto* own = event->GetMilestoneById(milestone.id);
        station.SetMilestone(milestone, own && own->bRewardsGranted);
    });
    m_Road->SetGoal(next);
    m_Road->SetThumbText(AppUtils::PrintAmount(i_Event.currentPoints));
    // The event's points serve both as the present value and as the best one, unlike the trophies
    // of an aircraft, which have a separate highest value.
    m_Road->SetProgress(i_Event.currentPoints, i_Event.currentPoints);
}

// --- its table ---

void UIContent_MilestoneLeaderboard::Visit(Fields& v) {
    UIContent_EventPage::Visit(v);
    v("leaderboard", m_Leaderboard);
    v("placeRewards", m_PlaceRewards);
}
void UIContent_MilestoneLeaderboard::ContentWillAppear() {
    UIContent_EventPage::ContentWillAppear();
    if (m_PlaceRewards) m_PlaceRewards->Begin(GetPlaceRewards(m_EventId));
    // The result can be ignored, since a player with too few points already gets the empty text
    // inside.
    AskForTable(m_Leaderboard.get(), 100);
}
void UIContent_MilestoneLeaderboard::ContentDidAppear() {
    UIContent_EventPage::ContentDidAppear();
    // The player's own place is read from the table, so it is marked in the rewards only when the
    // table tells that it has been shown.
    m_WhileShown.To(m_Leaderboard, &UIElement_Leaderboard::onShownEvent, [this] {
        if (m_PlaceRewards) m_PlaceRewards->SetOwnPlace(m_Leaderboard->leaderboard().myPlayerEntry.place);
    });
}

} // namespace game

template struct engine::Class<game::UIElement_MilestoneEvent_Milestone>;
template struct engine::Class<game::UIContent_EventPage>;
template struct engine::Class<game::UIContent_MilestoneEvent>;
template struct engine::Class<game::UIContent_MilestoneLeaderboard>;
