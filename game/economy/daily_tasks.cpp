/*
 * Works out, for the live player, which target a daily task has and whether his progress has
 * reached it. The title data gives a least and a greatest target, the levelFactor in the player's
 * own copy of the task picks a point between them, and that point is rounded to a handy figure.
 * Nothing is kept between calls, so a change in either document shows at the next one.
 */
#include "game/economy/daily_tasks.h"
#include "game/userdata/profile/daily_tasks.h"

#include <cmath>

namespace game {

static const PUD_DailyTask* FindOwn(const std::string& i_TaskId) {
    for (const PUD_DailyTask& task : GamePlayFab::Get<PUD_DailyTasks>()->tasks)
        if (!i_TaskId.empty() && task.id == i_TaskId) return &task;
    return nullptr;
}
static std::shared_ptr<const PTD_DailyTask> FindDefinition(const std::string& i_TaskId) {
    const PTD_DailyTasks& all = *GamePlayFab::Get<PTD_DailyTasks>();
    return all.GetEntryByIndex(all.FindEntryIndexById(i_TaskId));
}

int32_t DailyTasksUtility::RoundValue(int64_t i_Value, int32_t i_Min, int32_t i_Max) {
    const int64_t range = int64_t(i_Max) - i_Min;
    if (range < 1) return i_Min;
    int64_t step = 1; // half of the range's first digit: 5 for 10 to 99, 50 for 100 to 999
    for (int64_t digits = range / 10; digits > 0; digits /= 10) step *= 10;
    if (step > 1) step /= 2;
    // With 20 to 70 the range is 50 and the step 5: 43 lies 23 above the least value, between 20
    // and 25, and becomes 45.
    const int64_t above = std::clamp<int64_t>(i_Value - i_Min, 0, range);
    const int64_t lower = above / step * step, upper = std::min(lower + step, range);
    return int32_t(i_Min + (upper - above > above - lower ? lower : upper));
}
int32_t DailyTasksUtility::GetRefValue(const std::string& i_TaskId) {
    const auto definition = FindDefinition(i_TaskId);
    if (!definition) return 0;
    const auto [min, max] = definition->refValue;
    const PUD_DailyTask* own = FindOwn(i_TaskId);
    const float value = float(min) + (own ? own->levelFactor : 0) * (float(max) - float(min));
    return RoundValue(std::llrint(value), min, max);
}

int64_t DailyTasksUtility::GetDailyTaskProgress(const PUD_DailyTask& i_Task) {
    int64_t sum = 0;
    for (int32_t part : i_Task.progress) sum += std::max(part, 0);
    return sum;
}
bool DailyTasksUtility::IsDailyTaskCompleted(const std::string& i_TaskId) {
    const PUD_DailyTask* own = FindOwn(i_TaskId);
    // A task without a definition has the target 0, which any progress would meet, so the
    // definition is asked for as well.
    return own && FindDefinition(i_TaskId) && GetDailyTaskProgress(*own) >= GetRefValue(i_TaskId);
}

} // namespace game
