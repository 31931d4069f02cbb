// What the functions of daily tasks and achievements answer.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

struct DailyTasksResult : CloudScriptResult { // of dealing, of another task, and of those that are taken
    DailyTaskList dailyTasks;                 // all of them
    int32_t vcsReward = 0, vcpReward = 0;     // what was paid
    void Visit(Fields& v);
};
struct GrantedRewardsResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
