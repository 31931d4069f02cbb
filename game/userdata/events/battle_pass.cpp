/*
 * Binds the player's pass, with its claimed rewards and groups of tasks, to stored keys, and
 * answers whether a reward was claimed. The free and the premium claim of one reward share an
 * entry.
 */
#include "game/userdata/events/battle_pass.h"

#include "game/records/stored_forms.h"

namespace game {

void BattlePass::ClaimedReward::Visit(Fields& v) {
    v("id", id);
    v("freeRewardClaimed", bFreeRewardClaimed);
    v("premiumClaimed", bPremiumRewardClaimed);
}
void BattlePass::Task::Visit(Fields& v) {
    v("task", task);
    v("premium", bPremium);
}
void BattlePass::TasksGroup::Visit(Fields& v) {
    v("id", id);
    v("resetDate", resetDate, BackendDate{});
    v("tasks", tasks);
}
void BattlePass::Visit(Fields& v) {
    v("id", id);
    v("points", points);
    v("premium", premiumType, ExactName<BattlePassPremiumType>{});
    v("loopRewardClaimedStep", loopRewardClaimedSteps);
    v("tierWhenStarted", tierWhenStarted);
    v("claimedRewards", claimedRewards);
    v("tasksGroups", tasksGroups);
    v("rewardsAmountForExtendedPremium", rewardsAmountForExtendedPremium);
}
// The first entry with the id decides, even when a later one has the same id; a reward without an
// entry counts as unclaimed.
bool BattlePass::IsClaimed(std::string_view i_RewardId, bool i_bPremium) const {
    for (const ClaimedReward& claimed : claimedRewards)
        if (claimed.id == i_RewardId) return i_bPremium ? claimed.bPremiumRewardClaimed : claimed.bFreeRewardClaimed;
    return false;
}

} // namespace game

template struct framework::Document<game::PUD_BattlePass>;
