/*
 * Moves the tasks of the player's battle pass by what he has done and turns completions into
 * points. Deeds outside the time of the pass he holds change nothing here.
 */
#include "game/meta/battle_pass.h"
#include "backend/rewards/draw.h"
#include "backend/tasks/tasks.h"
#include "game/meta/tasks.h"
#include "game/titledata/events/activities.h"

namespace backend {

using namespace game;

static const TaskBook s_BattlePass("battle_pass", [](const Deeds& i_Deeds, Call& call) {
    PlayerState& p = call.state;
    const auto activity = p.Title<PTD_Activities>().GetActivityById(p.Get<PUD_BattlePass>().id);
    if (!activity || !activity->activeRange.IsCompatibleWith(i_Deeds.when.As(DateTime::Kind::Unspecified))) return;
    // Dealt before the count, so that new tasks take part in it.
    BattlePassUtility::DealTasks(p, call.now, &Between);
    int64_t points = 0;
    p.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
        for (BattlePass::TasksGroup& group : o_Pass.tasksGroups)
            for (BattlePass::Task& own : group.tasks) {
                const PTD_BattlePassTasksPool::Task* task = BattlePassUtility::GetTask(group.id, own.task.id, p);
                if (!task || (task->bPremium && !o_Pass.IsPremium())) continue;
                const int32_t completed = TasksUtility::Advance(own.task, task->task, i_Deeds.AmountFor(task->task));
                points += int64_t(completed) * task->task.pointsPerCompletion;
            }
    });
    // The sum is kept in 64 bits and capped here, so it cannot wrap. It is added after Change has
    // ended, not from inside it.
    BattlePassUtility::AddPoints(int32_t(std::min<int64_t>(points, INT32_MAX)), p);
});

} // namespace backend
