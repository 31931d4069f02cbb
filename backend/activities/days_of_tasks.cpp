// Each day has other daily tasks. They change when the player logs in, not while he is after them.
#include "backend/activities/activity_kinds.h"
#include "backend/rewards/draw.h"
#include "game/meta/events/daily_deal.h"

#include <algorithm>

namespace backend {

using namespace game;

static const ActivityKind s_DaysOfTasks("daily_tasks", [](ActivityNews& io_News, Call& call) {
    const int64_t login = // ms since 1970
        call.player.database().Int("SELECT last_login FROM account WHERE id = ?", call.player.id()).value_or(0);
    const DateTime loggedIn = DateTime::Epoch().AddSeconds(double(login / 1000));
    const std::vector<PUD_DailyTask>& tasks = call.state.Get<PUD_DailyTasks>().tasks;
    const bool bOutdated = std::any_of(tasks.begin(), tasks.end(), [&](const PUD_DailyTask& i_Task) {
        return DailyTasksUtility::IsOutdated(i_Task, loggedIn, call.now, call.state);
    });
    if (bOutdated && io_News.MayEnd(loggedIn, call)) DailyTasksUtility::Renew(call.state, loggedIn, call.now, &Between);
});

} // namespace backend
