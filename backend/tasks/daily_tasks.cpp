// The daily tasks as a list of tasks: each deed of the player moves those that ask for it.
#include "backend/tasks/tasks.h"
#include "game/meta/events/daily_deal.h"

namespace backend {

using namespace game;

static const TaskBook s_DailyTasks("daily_tasks", [](const Deeds& i_Deeds, Call& call) {
    const std::vector<PUD_DailyTask> tasks = call.state.Get<PUD_DailyTasks>().tasks; // counting replaces the list
    for (const PUD_DailyTask& task : tasks) {
        if (task.id.empty() || task.refreshTimestamp > i_Deeds.when.unixSeconds()) continue; // dealt later than this
        const PlayerTask asked = DailyTasksUtility::AsPlayerTask(task.id, call.state);
        DailyTasksUtility::Count(task.id, i_Deeds.AmountFor(asked), i_Deeds.bMatch, call.state);
    }
});

} // namespace backend
