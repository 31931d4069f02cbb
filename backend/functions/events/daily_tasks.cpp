// The small goals of a day: dealt, paid, changed for gold. Each answer has all of them: one that is missing is gone.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/store/ads_utility.h"
#include "game/meta/events/daily_deal.h"

namespace backend {

using namespace game;

// To be called last, since it writes the tasks as they are at that moment.
static void Answer(Call& call) {
    call.result.Set("dailyTasks", call.state.Get<PUD_DailyTasks>().ToJson());
}

static const Function s_GetDailyTasks("GetDailyTasks", [](Call& call) {
    // Dealing is part of asking: the state is brought up to the present time before the list is
    // read.
    DailyTasksUtility::Deal(call.state, call.now, &Between);
    Answer(call);
});

static const Function s_CollectDailyTasksRewards("CollectDailyTasksRewards", [](Call& call) {
    // All ids go to the rules in one call, so there is one payment for the lot, and one refused id
    // undoes the others with it.
    std::vector<std::string> ids;
    for (const Json& id : call.parameters["ids"].elements()) ids.push_back(id.AsText());
    // This function only reports the two sums; it changes no balance itself.
    const auto payment = DailyTasksUtility::Collect(ids, call.state, call.now);
    call.result.Set("vcsReward", payment.silver);
    call.result.Set("vcpReward", payment.gold);
    Answer(call);
});

// --- films

static const Function s_DoubleTaskReward("DoubleTaskRewardWithAd", [](Call& call) {
    AdsUtility::CountWatch(AdsPlacementType::DailyTaskReward, call.state, call.now);
    // The 2 at the end is what sets this apart from a plain collect, and only one task is paid for
    // one film.
    const auto payment = DailyTasksUtility::Collect({call.parameters["id"].AsText()}, call.state, call.now, 2);
    call.result.Set("vcsReward", payment.silver);
    call.result.Set("vcpReward", payment.gold);
    Answer(call);
});
static const Function s_SpeedUpDailyTask("SpeedUpDailyTaskProgress", [](Call& call) {
    AdsUtility::CountWatch(AdsPlacementType::Tasks, call.state, call.now);
    DailyTasksUtility::SpeedUp(call.parameters["id"].AsText(), call.state);
    Answer(call);
});

static const Function s_ChangeDailyTask("ChangeDailyTask", [](Call& call) {
    DailyTasksUtility::Change(call.parameters["id"].AsText(), call.state, call.now, &Between);
    Answer(call);
});

} // namespace backend
