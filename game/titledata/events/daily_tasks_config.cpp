/*
 * Carries the settings for daily tasks to and from their stored fields, whose names begin with
 * capitals here.
 */
#include "game/titledata/events/daily_tasks_config.h"

#include "game/records/stored_forms.h"

namespace game {

void DailyTasksConfig::Visit(Fields& v) {
    v("NumOfTasks", numOfTasks);
    v("TasksRefreshInterval", tasksRefreshInterval);
    v("NumRefreshedTasks", numRefreshedTasks);
    // Goes through the FlagAsText converter, unlike the numbers around it, so the converter has to
    // stay for stored values to be understood.
    v("ChangeTasksInstantly", bChangeTasksInstantly, FlagAsText{});
    v("NumStartingTasks", numStartingTasks);
}

} // namespace game

template struct framework::Document<game::PTD_DailyTasksConfig>;
