// These are the answers of the functions of daily tasks and achievements.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

// The answer of dealing daily tasks, of asking for another one, and of taking their rewards.
struct DailyTasksResult : CloudScriptResult {
    DailyTaskList dailyTasks;             // all of them
    int32_t vcsReward = 0, vcpReward = 0; // what was paid
    void Visit(Fields& v);
};
struct GrantedRewardsResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
