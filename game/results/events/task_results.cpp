/*
 * Ties the members of both results to their keys; Build itself fills extraResult.
 */
#include "game/results/events/task_results.h"

namespace game {

void DailyTasksResult::Visit(Fields& v) {
    v("dailyTasks", dailyTasks);
    v("vcsReward", vcsReward);
    v("vcpReward", vcpReward);
}
void GrantedRewardsResult::Visit(Fields& v) {
    v("grantedRewards", grantedRewards);
}

} // namespace game
