// These rules say what the daily tasks of a player ask and pay, and how far he is with them.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/profile/daily_tasks.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game::DailyTasksUtility {

const PUD_DailyTask* GetPlayerDailyTask(const std::string& i_TaskId, PlayerState& p = LivePlayer()); // or none

// All of them round figures, and 0 for an unknown task.
int32_t GetRefValue(const std::string& i_TaskId, PlayerState& p = LivePlayer()); // with which it is done
int32_t GetSilver(const std::string& i_TaskId, PlayerState& p = LivePlayer());   // what it pays
int32_t GetGold(const std::string& i_TaskId, PlayerState& p = LivePlayer());
int32_t GetChangePrice(const std::string& i_TaskId, PlayerState& p = LivePlayer()); // gold for another task instead
int32_t GetFilms(const std::string& i_TaskId, PlayerState& p = LivePlayer()); // that do the whole task; not rounded
int32_t RoundValue(int64_t i_Value, int32_t i_Min, int32_t i_Max); // on the grid that begins at the least value

int64_t GetDailyTaskProgress(const PUD_DailyTask& i_Task);
bool IsDailyTaskCompleted(const std::string& i_TaskId, PlayerState& p = LivePlayer());

} // namespace game::DailyTasksUtility
