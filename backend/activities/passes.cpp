// The passes: one follows the other, and what was reached and not taken is granted when one ends.
#include "backend/activities/activity_kinds.h"
#include "backend/rewards/draw.h"
#include "game/meta/battle_pass.h"

namespace backend {

using namespace game;

static PTD_Activities::Record Running(PlayerState& p, DateTime i_Now) {
    for (const PTD_Activities::Record activity : p.Title<PTD_Activities>())
        if (activity->type == ActivityType::BattlePass &&
            activity->activeRange.IsCompatibleWith(i_Now.As(DateTime::Kind::Unspecified)))
            return activity;
    return nullptr;
}
static const ActivityKind s_Passes("passes", [](ActivityNews& io_News, Call& call) {
    if (!BattlePassUtility::IsAccessible(call.state)) return;
    const PTD_Activities::Record running = Running(call.state, call.now);
    const BattlePass& own = call.state.Get<PUD_BattlePass>();
    const auto old = own.id.empty() ? nullptr : call.state.Title<PTD_Activities>().GetActivityById(own.id);
    const DateTime oldEnd = old ? old->activeRange.toDate : call.now;
    if (!own.id.empty() && (!running || running->id != own.id)) {
        if (!io_News.MayEnd(oldEnd, call)) return; // his last match may still bring something
        std::vector<Reward> rewards = BattlePassUtility::TakeUnclaimed(call.state);
        for (Reward& reward : rewards)
            reward.source.customData = Json::Object({{"battlePass", own.id}}); // shown together, under its name
        if (const Json granted = GrantAll(rewards, call); granted.size()) call.extra.Set("GrantedRewards", granted);
        call.state.Get<PUD_BattlePass>().Update({});
    }
    if (!running) return;
    if (own.id.empty()) {
        BattlePassUtility::Begin(running->id, call.state, call.now, &Between);
        if (!BattlePassUtility::GetSegment(call.state))
            return call.state.Get<PUD_BattlePass>().Update({}); // not for him
        io_News.result.actionResults.push_back({running->id, running->type, ActivityActionType::Start, {}});
    }
    BattlePassUtility::DealTasks(call.state, call.now, &Between);
    const DateTime end = running->activeRange.toDate.As(DateTime::Kind::Utc);
    io_News.result.statuses.push_back({.id = running->id,
                                       .type = running->type,
                                       .state = ActivityState::Active,
                                       .currentStateStart = running->activeRange.fromDate.As(DateTime::Kind::Utc),
                                       .currentStateEnd = end,
                                       .data = engine::ToJson(own)});
    io_News.ChangesAt(end.AddSeconds(1));
    for (const BattlePass::TasksGroup& group : own.tasksGroups)
        if (group.resetDate < end) io_News.ChangesAt(group.resetDate.As(DateTime::Kind::Utc));
});

} // namespace backend
