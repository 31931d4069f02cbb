#include "game/player/daily_tasks.h"

#include "engine/files/preferences.h"
#include "game/economy/daily_tasks.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

static std::string PreferenceOf(const DailyTask& i_Task) { // is there as long as the task is new
    return "Daily_Task_" + i_Task.record.id + "_NotificationState";
}

DailyTaskStatus DailyTask::GetStatus() const {
    if (record.id.empty()) return DailyTaskStatus::Empty;
    return DailyTasksUtility::IsDailyTaskCompleted(record.id) ? DailyTaskStatus::Collectable
                                                              : DailyTaskStatus::InProgress;
}

void DailyTasks::AlignDailyTasks() {
    m_Tasks.clear();
    for (const PUD_DailyTask& record : GamePlayFab::Get<PUD_DailyTasks>()->tasks) {
        DailyTask& task = m_Tasks.emplace_back(DailyTask{record});
        task.bNew = !record.id.empty() && Preferences::Has(PreferenceOf(task));
    }
    m_OnDailyTasksChanged.Raise();
}
void DailyTasks::UpdateDailyTasks(const DailyTaskList& i_Tasks) {
    bool bAnyNew = false;
    for (const PUD_DailyTask& dealt : i_Tasks.tasks) {
        const bool bKnown = std::any_of(m_Tasks.begin(), m_Tasks.end(),
                                        [&](const DailyTask& i_Task) { return i_Task.record.id == dealt.id; });
        if (dealt.id.empty() || bKnown) continue;
        Preferences::SetInt(PreferenceOf({dealt}), 1);
        bAnyNew = true;
    }
    if (bAnyNew) Preferences::Save();
    GamePlayFab::Get<PUD_DailyTasks>()->Update(i_Tasks);
    AlignDailyTasks();
}
void DailyTasks::MarkDailyTasksAsSeen() {
    for (DailyTask& task : m_Tasks) {
        task.bNew = false;
        Preferences::Delete(PreferenceOf(task));
    }
    Preferences::Save();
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
