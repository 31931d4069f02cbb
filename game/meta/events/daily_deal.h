// The rules of the daily tasks that change something: dealing, counting, taking the reward, another task for gold. Screens only
// ask what is in economy/daily_tasks.h.
#pragma once

#include "game/economy/events/daily_task_rules.h"
#include "game/records/player_task.h"

namespace game::DailyTasksUtility {

// The task in the words that all tasks share: for its text, and for whoever counts.
PlayerTask AsPlayerTask(const PTD_DailyTask& i_Task);
PlayerTask AsPlayerTask(const std::string& i_TaskId, PlayerState& p = LivePlayer());

// With what stands in the hangar, and in the modes that are open to him.
bool CanBeDone(const PTD_DailyTask& i_Task, PlayerState& p, DateTime i_Now);

using Random = int (*)(int i_Least, int i_Most); // both included
// Fills the places whose time has come. Never two of one kind, and of all of them one pays gold.
void Deal(PlayerState& p, DateTime i_Now, Random i_Random);
// What he has had for a day when he logs in, and not done, gives way to something else. What is done waits for him.
bool IsOutdated(const PUD_DailyTask& i_Task, DateTime i_Login, DateTime i_Now, PlayerState& p);
int64_t SecondsToNext(const PUD_DailyTask& i_Place, DateTime i_Now, PlayerState& p = LivePlayer()); // 0: a task is due
void Renew(PlayerState& p, DateTime i_Login, DateTime i_Now, Random i_Random);
// One match, or one purchase, brought so much of what the task asks for.
void Count(const std::string& i_TaskId, int64_t i_Amount, bool i_bMatch, PlayerState& p);

struct Payment {
    int32_t silver = 0, gold = 0;
};
// RuleBroken when one of them is not done. Their places stay empty for a while. A film pays it several times.
Payment Collect(const std::vector<std::string>& i_TaskIds, PlayerState& p, DateTime i_Now, int32_t i_Times = 1);
void Change(const std::string& i_TaskId, PlayerState& p, DateTime i_Now, Random i_Random); // for gold
void SpeedUp(const std::string& i_TaskId, PlayerState& p);                                 // for a film

} // namespace game::DailyTasksUtility
