#include "game/player/pending_rewards.h"

#include "game/player/application_context.h"
#include "game/results/extra_result.h"

namespace game {

void PendingRewards::Changed(bool i_bNotifyChange) {
    m_bChanged = true;
    if (i_bNotifyChange) NotifyChanges();
}
bool PendingRewards::AddPendingReward(const Reward& i_Reward, bool i_bNotifyChange) {
    if (!IsValidReward(i_Reward)) return false;
    m_Rewards.push_back(std::make_shared<const Reward>(i_Reward));
    Changed(i_bNotifyChange);
    return true;
}
void PendingRewards::RemovePendingReward(const Entry& i_Reward, bool i_bNotifyChange) {
    if (std::erase(m_Rewards, i_Reward)) Changed(i_bNotifyChange);
}
void PendingRewards::NotifyChanges() {
    if (!m_bChanged) return;
    m_bChanged = false;
    m_OnPendingRewardsChangedEvent.Raise();
}
void PendingRewards::Clear() {
    m_Rewards.clear();
    m_bChanged = false;
    m_OnPendingRewardsChangedEvent = {};
}

static const ExtraResultPart s_GrantedRewards("GrantedRewards", [](const Json& i_Part) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    for (const Json& reward : i_Part.elements())
        if (reward.IsObject()) pending.AddPendingReward(FromJson<Reward>(reward), false);
    pending.NotifyChanges();
});

} // namespace game
