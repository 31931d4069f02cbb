// What the daily tasks of this player ask, and how far he is with them.
#pragma once

#include "game/titledata/profile/daily_tasks.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game::DailyTasksUtility {

int32_t GetRefValue(const std::string& i_TaskId); // with which it is done: a round figure; 0 for an unknown task
int32_t RoundValue(int64_t i_Value, int32_t i_Min, int32_t i_Max); // on the grid that begins at the least value

int64_t GetDailyTaskProgress(const PUD_DailyTask& i_Task);
bool IsDailyTaskCompleted(const std::string& i_TaskId);

} // namespace game::DailyTasksUtility
