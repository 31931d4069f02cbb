/*
 * Reads and writes battle passes, the pools of their tasks and the settings of the pass, and looks
 * things up in them. The path leads from a player's tier to a segment, and from there by id to a
 * reward or a group of tasks. The settings put rewards in an order for display: each priority
 * tests a reward, and asks the table of drops where the mode of a drop matters. The pointers
 * handed out lead into the vectors of the document, so they must not outlive it.
 */
#include "game/titledata/events/battle_pass.h"

#include "game/common/find_by_id.h"
#include "game/records/stored_forms.h"

namespace game {

void PTD_BattlePass::Step::Visit(Fields& v) {
    v("id", id);
    v("pointsToUnlock", pointsToUnlock);
    // The stored name is plain "reward"; it is the free side, in contrast to "premiumReward"
    // below.
    v("reward", freeReward);
    v("premiumReward", premiumReward);
}
void PTD_BattlePass::LoopReward::Visit(Fields& v) {
    v("pointsPerStep", pointsPerStep);
    v("reward", reward);
}
void PTD_BattlePass::TasksGroup::Visit(Fields& v) {
    v("id", id);
    v("poolId", taskPoolId);
    v("localizationKey", localizationKey);
}
void PTD_BattlePass::Segment::Visit(Fields& v) {
    v("id", id);
    v("tierRange", tierRange);
    v("loopReward", loopReward);
    v("rewards", rewards);
    v("tasksGroups", tasksGroups);
}
void PTD_BattlePass::Visit(Fields& v) {
    v("id", id);
    v("premiumSticker", premiumSticker);
    v("extendedPremiumSticker", extendedPremiumSticker);
    v("segments", segments);
}
const PTD_BattlePass::Step* PTD_BattlePass::Segment::GetRewardById(std::string_view i_Id) const {
    return FindById(rewards, i_Id);
}
const PTD_BattlePass::TasksGroup* PTD_BattlePass::Segment::GetTasksGroupById(std::string_view i_Id) const {
    return FindById(tasksGroups, i_Id);
}
const PTD_BattlePass::Segment* PTD_BattlePass::GetSegment(int32_t i_Tier) const {
    // The range is optional and has to be tested before it is used. Where two ranges overlap, the
    // order of the segments decides.
    for (const Segment& segment : segments)
        if (segment.tierRange && segment.tierRange->IsCompatibleWith(i_Tier)) return &segment;
    return nullptr;
}

void PTD_BattlePassTasksPool::Task::Visit(Fields& v) {
    v("task", task);
    v("premium", bPremium);
    v("canUseAdsToComplete", bCanUseAdsToComplete);
}
void PTD_BattlePassTasksPool::Visit(Fields& v) {
    v("id", id);
    v("tasks", tasks);
}
// The id sits one level deeper, in the nested PlayerTask, so the comparison goes through
// task.task. An empty id finds nothing.
const PTD_BattlePassTasksPool::Task* PTD_BattlePassTasksPool::GetTask(std::string_view i_TaskId) const {
    for (const Task& task : tasks)
        if (!i_TaskId.empty() && task.task.id == i_TaskId) return &task;
    return nullptr;
}

void BattlePassConfig::Visit(Fields& v) {
    v("extendedPremiumStepsToAdvance", extendedPremiumStepsToAdvance);
    v("vcpToPointsRatio", vcpToPointsRatio);
    v("premiumPrice", premiumPrice);
    v("extendedPremiumPrice", extendedPremiumPrice);
    v("startPopupSecondsCooldown", startPopupSecondsCooldown);
    v("displayRewardsPriority", displayRewardsPriority);
}
// The result is an index, and a lower one comes first. With three kinds listed, a reward that fits
// the second and the third gives 1, and one that fits none gives 3, the size of the list.
size_t BattlePassConfig::GetRewardPriority(const Reward& i_Reward, const PTD_Drops& i_Drops) const {
    const auto found = std::ranges::find_if(
        displayRewardsPriority, [&](const RewardPriority& i_Kind) { return i_Kind.Check(i_Reward, i_Drops); });
    return size_t(found - displayRewardsPriority.begin());
}
void RewardPriority::Filter::Visit(Fields& v) {
    v("id", rewardId);
    v("dropModes", dropModes);
}
void RewardPriority::Visit(Fields& v) {
    v("type", type, ExactName<Reward::Type>{});
    v("filter", filter);
}
bool RewardPriority::Check(const Reward& i_Reward, const PTD_Drops& i_Drops) const {
    if (i_Reward.type != type) return false;
    if (!filter) return true;
    if (!filter->rewardId.empty() && filter->rewardId != i_Reward.id) return false;
    // Only for these two types is the reward's id looked up as that of a drop. For others a list
    // of modes has no effect, and a matching id is enough.
    const bool bDrop = type == Reward::Type::RandomAircraftCards || type == Reward::Type::RandomAircraftBlueprints;
    if (!bDrop || filter->dropModes.empty()) return true;
    // A drop that is not in the table, or has no mode, fails a filter that lists modes. The modes
    // are stored as texts, so the drop's mode is compared by its name.
    const auto drop = i_Drops.GetEntryById(i_Reward.id);
    return drop && drop->mode != DropMode::None &&
           std::ranges::find(filter->dropModes, NameOf(drop->mode)) != filter->dropModes.end();
}

} // namespace game

template struct framework::Document<game::PTD_BattlePasses>;
template struct framework::Document<game::PTD_BattlePassTasksPools>;
template struct framework::Document<game::PTD_BattlePassConfig>;
