// The daily tasks as the screens show them: how far each is, and whether the player has seen it yet. That outlasts a restart.
#pragma once

#include "engine/objects/event.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

enum class DailyTaskStatus : int32_t { None, Empty, InProgress, Collectable };

struct DailyTask {
    PUD_DailyTask record;
    bool bNew = false;
    DailyTaskStatus GetStatus() const;
};

class DailyTasks {
public:
    void AlignDailyTasks(); // with the player's document
    // Those that the backend has dealt meanwhile; the ones that were not there before are new.
    void UpdateDailyTasks(const DailyTaskList& i_Tasks);
    void MarkDailyTasksAsSeen();
    void Restart() { m_Tasks.clear(); }

    const std::vector<DailyTask>& tasks() const { return m_Tasks; }
    int GetNewDailyTaskCount() const;
    int GetCollectableDailyTaskCount() const;
    auto& onDailyTasksChanged() { return m_OnDailyTasksChanged.port(); }
    auto& onDailyTasksSeen() { return m_OnDailyTasksSeen.port(); }

private:
    std::vector<DailyTask> m_Tasks;
    Event<> m_OnDailyTasksChanged, m_OnDailyTasksSeen;
};

} // namespace game
