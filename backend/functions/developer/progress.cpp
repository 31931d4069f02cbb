// These functions give developers at once what otherwise takes weeks: points and tasks of the pass and of events, the
// squadron's chest, and what a tier has learnt. Tasks, claimed rewards and the chest can begin again.
#include "backend/activities/milestone_events.h"
#include "backend/player/function.h"
#include "backend/squadrons/chest.h"
#include "backend/squadrons/contributions.h"
#include "backend/squadrons/show.h"
#include "game/economy/hangar/ladder.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/meta/events/battle_pass.h"

#include <algorithm>

namespace backend {

using namespace game;

// Each function here changes one kind of progress and answers with the document it belongs to, so
// the caller sees the new state at once. Tasks of the pass go through BattlePassUtility and those
// of events through MilestoneEvents, while points, resets and claims are written straight into the
// pass. The squadron's chest is kept apart from the player's state, in contribution rows of the
// database, which are changed first and then shown as part of the squadron. Where nothing fits the
// parameters, Expect ends the call with an error.
static void AnswerWithPass(Call& call) {
    call.result.Set("battlePass", call.state.Get<PUD_BattlePass>().ToJson());
}
static const Function s_AddPassPoints(
    "BattlePass.Debug.addPoints",
    [](Call& call) {
        Expect(BattlePassUtility::GetSegment(call.state) != nullptr, "The player has no pass");
        const int64_t added = call.parameters["pointsToAdd"].AsInt64();
        call.state.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
            // Added in 64 bits and then held within 0 and INT32_MAX. A negative number takes
            // points away: 100 with -150 ends at 0, and 2147483600 with 100 ends at 2147483647.
            o_Pass.points = int32_t(std::clamp<int64_t>(o_Pass.points + added, 0, INT32_MAX));
        });
        AnswerWithPass(call);
    },
    Function::Caller::Developer);
static const Function s_CompletePassTask(
    "BattlePass.Debug.completeTask",
    [](Call& call) {
        const Json& p = call.parameters;
        // A task that cannot be finished is an error here, unlike in the call for a whole group.
        Expect(BattlePassUtility::FinishTask(p["tasksGroupId"].AsText(), p["taskId"].AsText(), call.state),
               "The task is done, or was not dealt");
        AnswerWithPass(call);
    },
    Function::Caller::Developer);
static const Function s_ProgressPassTask(
    "BattlePass.Debug.progressTask",
    [](Call& call) {
        const Json& p = call.parameters;
        Expect(BattlePassUtility::AdvanceTask(p["tasksGroupId"].AsText(), p["taskId"].AsText(),
                                              p["progressToApply"].AsInt(), call.state),
               "The task is done, or was not dealt");
        AnswerWithPass(call);
    },
    Function::Caller::Developer);
static const Function s_CompletePassTasks(
    "BattlePass.Debug.completeTasksGroup",
    [](Call& call) {
        const std::string& id = call.parameters["tasksGroupId"].AsText();
        // This is a copy on purpose: FinishTask changes the pass while the loop below still walks
        // through the tasks of the group.
        const std::vector<BattlePass::TasksGroup> groups = call.state.Get<PUD_BattlePass>().tasksGroups;
        const auto group = std::ranges::find(groups, id, &BattlePass::TasksGroup::id);
        Expect(group != groups.end(), "The pass has no such group of tasks");
        // The result is not looked at, so a task that is already done does not keep the rest from
        // being finished.
        for (const BattlePass::Task& task : group->tasks) BattlePassUtility::FinishTask(id, task.task.id, call.state);
        AnswerWithPass(call);
    },
    Function::Caller::Developer);

static const Function s_ResetPassTasks(
    "BattlePass.Debug.resetTasksGroup",
    [](Call& call) { // the same tasks, as if they had just been dealt
        const std::string& id = call.parameters["tasksGroupId"].AsText();
        bool bFound = false;
        // Change hands the pass to the lambda, so the lambda can only note whether the group was
        // there. If it was not, nothing has been altered when Expect refuses the call below.
        call.state.Get<PUD_BattlePass>().Change([&](BattlePass& o_Pass) {
            for (BattlePass::TasksGroup& group : o_Pass.tasksGroups) {
                if (group.id != id) continue;
                bFound = true;
                // Only the id is carried over; every other field of the inner task falls back to
                // its default, and its progress with them.
                for (BattlePass::Task& own : group.tasks) own.task = {.id = own.task.id};
            }
        });
        Expect(bFound, "The pass has no such group of tasks");
        AnswerWithPass(call);
    },
    Function::Caller::Developer);
static const Function s_UnclaimPass(
    "BattlePass.Debug.unclaimAll",
    [](Call& call) {
        // The points stay, so all that they had reached can be claimed again, the steps of the
        // loop reward included.
        call.state.Get<PUD_BattlePass>().Change([](BattlePass& o_Pass) {
            o_Pass.claimedRewards.clear();
            o_Pass.loopRewardClaimedSteps = 0;
        });
        AnswerWithPass(call);
    },
    Function::Caller::Developer);

// Serves both a single task and a whole stage, for which the caller names no task. Finish returns
// how many it finished, and none at all is an error.
static void FinishEventTasks(const std::string& i_TaskId, Call& call) {
    const Json& p = call.parameters;
    Expect(MilestoneEvents::Finish(p["eventId"].AsText(), p["stageId"].AsText(), i_TaskId, call) > 0,
           "No such task is open in this event");
    call.result.Set("milestoneEvents", call.state.Get<PUD_MilestoneEvents>().ToJson());
}
static const Function s_CompleteEventTask(
    "MilestoneEvents.Debug.completeTask",
    [](Call& call) { FinishEventTasks(call.parameters["taskId"].AsText(), call); }, Function::Caller::Developer);
static const Function s_ProgressEventTask(
    "MilestoneEvents.Debug.progressTask",
    [](Call& call) {
        const Json& p = call.parameters;
        // A reference, so ToJson gives the old state before AdvanceTask and the new one after it.
        const auto& events = call.state.Get<PUD_MilestoneEvents>();
        const Json before = events.ToJson();
        MilestoneEvents::AdvanceTask(p["eventId"].AsText(), p["stageId"].AsText(), p["taskId"].AsText(),
                                     p["progressToApply"].AsInt(), call);
        const Json now = events.ToJson();
        // The two states are compared as text to learn whether anything moved. A step that leaves
        // the document as it was is therefore refused with the same error as an unknown task.
        Expect(now.Write() != before.Write(), "No such task is open in this event");
        call.result.Set("milestoneEvents", now);
    },
    Function::Caller::Developer);
static const Function s_CompleteEventStage(
    "MilestoneEvents.Debug.completeStage", [](Call& call) { FinishEventTasks("", call); }, Function::Caller::Developer);

static const Function s_FillChest(
    "DebugSetCurrentSquadronChestContributedPoints",
    [](Call& call) { // how much of it the player has brought himself
        const Squadron squadron = Squadrons::Mine(call);
        const auto chest = call.content.calendar().At("chest", call.now);
        Expect(chest.has_value(), "No chest is being filled now");
        // Contributions belong to a squadron as well as to a player. If his still count for the
        // one he was in before, filling the chest here would credit the wrong squadron.
        Expect(Contributions::SquadronAt(call.now, *chest, call) == squadron.id,
               "The player still counts for another squadron");
        // His points for this chest go to 0 first, because the wanted number is a total and Add
        // counts on from what is there: with 300 held and 500 asked he ends at 500, not 800. The
        // other members' rows are not touched.
        call.player.database().Run("UPDATE contribution SET points = 0 WHERE occasion = ? AND player = ?", chest->id,
                                   Squadrons::PlayerId(call));
        Contributions::Add(*chest, call.parameters["points"].AsInt(), call.now, call);
        Squadrons::Touch(call.player.database(), squadron.id);
        call.result.Set("FullSquadronInfo", Show::Now(squadron.id, call));
    },
    Function::Caller::Developer);
static const Function s_ResetChest(
    "DebugForceSquadronChestInitialization",
    [](Call& call) { // the pilots of the game keep their share: it follows from their careers
        const Squadron squadron = Squadrons::Mine(call);
        // The latest chest and not only one being filled now, so that it can also be reset after
        // its time is over.
        const auto chest = SquadronChest::Latest(call);
        Expect(chest.has_value(), "There was no chest yet");
        // This clears the rows of the whole squadron, not just the caller's. Points and claims go
        // together, so that each member can fill the chest and claim it again.
        call.player.database().Run(
            "UPDATE contribution SET points = 0, claimed = 0 WHERE occasion = ? AND squadron = ?", chest->id,
            squadron.id);
        Squadrons::Touch(call.player.database(), squadron.id);
        call.result.Set("FullSquadronInfo", Show::Now(squadron.id, call));
    },
    Function::Caller::Developer);

static const Function s_SetSkill(
    "SkillTrees.Debug.debugSetSkill",
    [](Call& call) {
        const int tier = call.parameters["tier"].AsInt(-1);
        const auto tree = SkillTreeUtility::GetTree(tier, call.state);
        const std::string& id = call.parameters["skill"].AsText();
        // The tree may be null for an unknown tier, and the node for an unknown id; both end in
        // the same error.
        const PTD_SkillTree::Node* skill = tree ? tree->GetNodeById(id) : nullptr;
        Expect(skill != nullptr, "This tier has no such skill");
        // The value is held within the skill's own limits: with 0.1 and 0.5 as limits, 0.7 becomes
        // 0.5. Unlike a trait's value, it is not divided by 100, nor moved to the nearest step of
        // the ladder.
        const float value = std::clamp(call.parameters["targetAbsValue"].AsFloat(), skill->minValue, skill->maxValue);
        // The relative part is worked out from the clamped value, so the two that are stored
        // agree.
        call.state.Get<PUD_SkillTrees>().Put(tier, {id, Ladder::PartOf(skill->ladder, value), value});
        if (const auto now = call.state.Get<PUD_SkillTrees>().GetByTier(tier))
            call.result.Set("skillTree", ToJson(*now));
    },
    Function::Caller::Developer);

} // namespace backend
