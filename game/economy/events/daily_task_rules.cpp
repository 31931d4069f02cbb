/*
 * Computes targets, rewards and prices of daily tasks for whichever player state is handed in.
 * Each figure starts as a pair of least and greatest value in the title data; Interpolate places
 * it between the two by the levelFactor of the player's own task, and Value then rounds it. The
 * target, silver, gold and change price go through Value, while the films take the interpolated
 * number directly. The rounding and the progress sum follow the same arithmetic as
 * daily_tasks.cpp, so both have to change together or they would disagree about when a task is
 * done.
 */
#include "game/economy/events/daily_task_rules.h"

#include "game/economy/store/shops.h"

#include <cmath>

namespace game {

using Between = PTD_DailyTask::Between;

const PUD_DailyTask* DailyTasksUtility::GetPlayerDailyTask(const std::string& i_TaskId, PlayerState& p) {
    // An empty id finds nothing, even if a task in the document has an empty id too. The pointer
    // leads into the player's document, so use it before that changes.
    for (const PUD_DailyTask& task : p.Get<PUD_DailyTasks>().tasks)
        if (!i_TaskId.empty() && task.id == i_TaskId) return &task;
    return nullptr;
}
static std::shared_ptr<const PTD_DailyTask> FindDefinition(const std::string& i_TaskId, PlayerState& p) {
    const PTD_DailyTasks& all = p.Title<PTD_DailyTasks>();
    return all.GetEntryByIndex(all.FindEntryIndexById(i_TaskId));
}

int32_t DailyTasksUtility::RoundValue(int64_t i_Value, int32_t i_Min, int32_t i_Max) {
    const int64_t range = int64_t(i_Max) - i_Min;
    if (range < 1) return i_Min;
    int64_t step = 1; // half of the range's first digit: 5 for 10 to 99, 50 for 100 to 999
    for (int64_t digits = range / 10; digits > 0; digits /= 10) step *= 10;
    if (step > 1) step /= 2;
    const int64_t above = std::clamp<int64_t>(i_Value - i_Min, 0, range);
    // The upper neighbour stops at the range, so the greatest value can be reached even off the
    // grid: in 10 to 33 the step is 5, and 32 becomes 33, not 35. A tie goes up.
    const int64_t lower = above / step * step, upper = std::min(lower + step, range);
    return int32_t(i_Min + (upper - above > above - lower ? lower : upper));
}
static int64_t Interpolate(const std::string& i_TaskId, const Between& i_Between, PlayerState& p) {
    const PUD_DailyTask* own = DailyTasksUtility::GetPlayerDailyTask(i_TaskId, p);
    // A player who doesn't hold the task gets the factor 0 and thus the least value.
    return std::llrint(float(i_Between.min) +
                       (own ? own->levelFactor : 0) * (float(i_Between.max) - float(i_Between.min)));
}
// The member pointer chooses which pair of the definition is meant. With 100 to 400 and a factor
// of 0.33, Interpolate gives 199, and the step of 50 makes it 200.
static int32_t Value(const std::string& i_TaskId, Between PTD_DailyTask::*i_What, PlayerState& p) {
    const auto definition = FindDefinition(i_TaskId, p);
    if (!definition) return 0;
    const Between& between = (*definition).*i_What;
    return DailyTasksUtility::RoundValue(Interpolate(i_TaskId, between, p), between.min, between.max);
}
int32_t DailyTasksUtility::GetRefValue(const std::string& i_TaskId, PlayerState& p) {
    return Value(i_TaskId, &PTD_DailyTask::refValue, p);
}
int32_t DailyTasksUtility::GetSilver(const std::string& i_TaskId, PlayerState& p) {
    const auto definition = FindDefinition(i_TaskId, p);
    const int32_t silver = Value(i_TaskId, &PTD_DailyTask::vcs, p);
    // Growth comes after the rounding, so it works on the round figure and not on the raw one.
    return definition && definition->bGrows ? Shops::Grown(silver, p) : silver;
}
int32_t DailyTasksUtility::GetGold(const std::string& i_TaskId, PlayerState& p) {
    return Value(i_TaskId, &PTD_DailyTask::vcp, p);
}
int32_t DailyTasksUtility::GetChangePrice(const std::string& i_TaskId, PlayerState& p) {
    return Value(i_TaskId, &PTD_DailyTask::vcpChangeCost, p);
}
int32_t DailyTasksUtility::GetFilms(const std::string& i_TaskId, PlayerState& p) {
    const auto definition = FindDefinition(i_TaskId, p);
    // Films skip RoundValue, which would also have held the number between least and greatest.
    return definition ? int32_t(Interpolate(i_TaskId, definition->adsCost, p)) : 0;
}

int64_t DailyTasksUtility::GetDailyTaskProgress(const PUD_DailyTask& i_Task) {
    int64_t sum = 0;
    // A negative part counts as 0, so it can't eat up what the other parts have reached.
    for (int32_t part : i_Task.progress) sum += std::max(part, 0);
    return sum;
}
bool DailyTasksUtility::IsDailyTaskCompleted(const std::string& i_TaskId, PlayerState& p) {
    const PUD_DailyTask* own = GetPlayerDailyTask(i_TaskId, p);
    return own && FindDefinition(i_TaskId, p) && GetDailyTaskProgress(*own) >= GetRefValue(i_TaskId, p);
}

} // namespace game
