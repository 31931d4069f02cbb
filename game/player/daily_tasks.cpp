/*
 * Builds the list for the screens from the player's document and from marks kept in the account's
 * preferences. The document says which tasks there are, the marks say which of them are new.
 * UpdateDailyTasks writes the marks first, then the document, and lets AlignDailyTasks join the
 * two and tell the listeners.
 */
#include "game/player/daily_tasks.h"

#include "game/economy/events/daily_task_rules.h"
#include "game/player/account_preferences.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

static constexpr const char* c_New = "new_daily_tasks"; // those that the player has not looked at

DailyTaskStatus DailyTask::GetStatus() const {
    if (record.id.empty()) return DailyTaskStatus::Empty;
    return DailyTasksUtility::IsDailyTaskCompleted(record.id) ? DailyTaskStatus::Collectable
                                                              : DailyTaskStatus::InProgress;
}

void DailyTasks::AlignDailyTasks() {
    m_Tasks.clear();
    for (const PUD_DailyTask& record : GamePlayFab::Get<PUD_DailyTasks>()->tasks)
        m_Tasks.push_back({record, !record.id.empty() && AccountPreferences::IsMarked(c_New, record.id)});
    m_OnDailyTasksChanged.Raise();
}
void DailyTasks::UpdateDailyTasks(const DailyTaskList& i_Tasks) {
    for (const PUD_DailyTask& dealt : i_Tasks.tasks) {
        // This has to run while m_Tasks still holds the tasks from before the deal. After
        // AlignDailyTasks each dealt task would be known, and none would be marked as new.
        const bool bKnown = std::any_of(m_Tasks.begin(), m_Tasks.end(),
                                        [&](const DailyTask& i_Task) { return i_Task.record.id == dealt.id; });
        if (!dealt.id.empty() && !bKnown) AccountPreferences::Mark(c_New, dealt.id);
    }
    GamePlayFab::Get<PUD_DailyTasks>()->Update(i_Tasks);
    AlignDailyTasks();
}
void DailyTasks::MarkDailyTasksAsSeen() {
    for (DailyTask& task : m_Tasks) task.bNew = false;
    // Without this the next AlignDailyTasks would read the marks again and show the same tasks as
    // new.
    if (AccountPreferences::Has(c_New)) AccountPreferences::Delete(c_New);
    m_OnDailyTasksSeen.Raise();
}

int DailyTasks::GetNewDailyTaskCount() const {
    return int(std::count_if(m_Tasks.begin(), m_Tasks.end(), [](const DailyTask& i_Task) { return i_Task.bNew; }));
}
int DailyTasks::GetCollectableDailyTaskCount() const {
    return int(std::count_if(m_Tasks.begin(), m_Tasks.end(), [](const DailyTask& i_Task) {
        return i_Task.GetStatus() == DailyTaskStatus::Collectable;
    }));
}

} // namespace game
