// The passes: one follows the other, and what was reached and not taken is granted when one ends.
#include "backend/activities/activity_kinds.h"
#include "backend/rewards/draw.h"
#include "backend/storage/schema.h"
#include "backend/tasks/tasks.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/events/tasks.h"

namespace backend {

using namespace game;

static PTD_Activities::Record Running(PlayerState& p, DateTime i_Now) {
    for (const PTD_Activities::Record activity : p.Title<PTD_Activities>())
        if (activity->type == ActivityType::BattlePass &&
            activity->activeRange.IsCompatibleWith(i_Now.As(DateTime::Kind::Unspecified)))
            return activity;
    return nullptr;
}
// A pass that was ended by a clock that was ahead goes on where it was: what was bought of it is there, and what was taken
// isn't given again.
static const Schema s_Ended("ended_passes", {R"(
    CREATE TABLE ended_pass (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, id TEXT NOT NULL, pass TEXT NOT NULL,
                             PRIMARY KEY (account, id)) WITHOUT ROWID;
)"});
static void KeepEnded(const BattlePass& i_Pass, Call& call) {
    call.player.database().Run("INSERT OR REPLACE INTO ended_pass (account, id, pass) VALUES (?, ?, ?)",
                               call.player.id(), i_Pass.id, engine::ToJson(i_Pass).Write());
}
static std::optional<BattlePass> ReadEnded(const std::string& i_Id, Call& call) {
    const auto pass =
        call.player.database().Text("SELECT pass FROM ended_pass WHERE account = ? AND id = ?", call.player.id(), i_Id);
    return pass ? std::optional(engine::FromJson<BattlePass>(Json::Parse(*pass))) : std::nullopt;
}

// Ends the pass that is over, and begins the one that runs. False: the old one has to wait.
static bool Renew(ActivityNews& io_News, Call& call) {
    const PTD_Activities::Record running = Running(call.state, call.now);
    const BattlePass& own = call.state.Get<PUD_BattlePass>();
    if (!own.id.empty() && (!running || running->id != own.id)) {
        const auto old = call.state.Title<PTD_Activities>().GetActivityById(own.id);
        if (!io_News.MayEnd(old ? old->activeRange.toDate : call.now, call)) return false; // a match may still count
        std::vector<Reward> rewards = BattlePassUtility::TakeUnclaimed(call.state);
        for (Reward& reward : rewards)
            reward.source.customData = Json::Object({{"battlePass", own.id}}); // shown together, under its name
        KeepEnded(own, call);
        call.state.Get<PUD_BattlePass>().Update({});
        GrantAndTell(rewards, call); // may count for the next one
    }
    if (!running || !own.id.empty()) return true;
    if (const auto before = ReadEnded(running->id, call))
        call.state.Get<PUD_BattlePass>().Update(*before);
    else
        BattlePassUtility::Begin(running->id, call.state, call.now, &Between);
    if (BattlePassUtility::GetSegment(call.state))
        io_News.result.actionResults.push_back({running->id, running->type, ActivityActionType::Start, {}});
    else
        call.state.Get<PUD_BattlePass>().Update({}); // not for him
    return true;
}

static const ActivityKind s_Passes("passes", [](ActivityNews& io_News, Call& call) {
    if (!BattlePassUtility::IsAccessible(call.state) || !Renew(io_News, call)) return;
    const PTD_Activities::Record running = Running(call.state, call.now);
    const BattlePass& own = call.state.Get<PUD_BattlePass>();
    if (!running || own.id.empty()) return;
    bool bMayDeal = true; // a match that waits to be paid still counts for the old tasks
    for (const BattlePass::TasksGroup& group : own.tasksGroups)
        if (group.resetDate.unixSeconds() <= call.now.unixSeconds() &&
            !io_News.MayEnd(group.resetDate.As(DateTime::Kind::Utc), call))
            bMayDeal = false;
    if (bMayDeal) BattlePassUtility::DealTasks(call.state, call.now, call.now, &Between);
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

static const TaskBook s_PassBook("battle_pass", [](const Deeds& i_Deeds, Call& call) {
    PlayerState& p = call.state;
    if (!BattlePassUtility::IsAccessible(p)) return;
    ActivityNews news; // nobody hears of them: his game asks soon
    if (!BattlePassUtility::RunsAt(i_Deeds.when, p)) Renew(news, call);
    if (!BattlePassUtility::RunsAt(i_Deeds.when, p)) return;
    BattlePassUtility::DealTasks(p, i_Deeds.when, call.now, &Between); // a match counts for the tasks of its own day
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
    BattlePassUtility::AddPoints(int32_t(std::min<int64_t>(points, INT32_MAX)), p);
});

} // namespace backend
