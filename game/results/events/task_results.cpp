#include "game/results/events/task_results.h"

namespace game {

void DailyTasksResult::Visit(Fields& v) {
    v("dailyTasks", dailyTasks);
    v("vcsReward", vcsReward);
    v("vcpReward", vcpReward);
}
void CollectAchievementResult::Visit(Fields& v) {
    v("grantedRewards", grantedRewards);
    v("achievements", achievements);
}

} // namespace game
