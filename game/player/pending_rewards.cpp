#include "game/player/pending_rewards.h"

#include "game/player/account_preferences.h"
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

static constexpr const char* c_Unseen = "unseen_rewards";
void PendingRewards::FindOlder() {
    Json older;
    if (std::exchange(m_bFoundOlder, true) || !Json::TryParse(AccountPreferences::Get(c_Unseen), older)) return;
    std::vector<Entry> found;
    for (const Json& json : older.elements())
        if (const auto reward = FromJson<Reward>(json); IsValidReward(reward))
            found.push_back(std::make_shared<const Reward>(reward));
    m_bChanged |= !found.empty();
    m_Rewards.insert(m_Rewards.begin(), found.begin(), found.end());
}
void PendingRewards::Remember() const {
    if (m_Rewards.empty()) return AccountPreferences::Has(c_Unseen) ? AccountPreferences::Delete(c_Unseen) : void();
    Json unseen = Json::Array();
    for (const Entry& reward : m_Rewards) unseen.Append(reward->ToJson());
    AccountPreferences::Set(c_Unseen, unseen.Write());
}
void PendingRewards::NotifyChanges() {
    const bool bKnown = !ApplicationContext::userMain()->playerPlayFabId().empty(); // some come with his login
    if (bKnown) FindOlder();
    if (!m_bChanged) return;
    m_bChanged = !bKnown;
    if (bKnown) Remember();
    m_OnPendingRewardsChangedEvent.Raise();
}
void PendingRewards::Clear() {
    m_Rewards.clear();
    m_bChanged = m_bFoundOlder = false;
    m_OnPendingRewardsChangedEvent = {};
}

static const ExtraResultPart s_GrantedRewards("GrantedRewards", [](const Json& i_Part) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    for (const Json& reward : i_Part.elements())
        if (reward.IsObject()) pending.AddPendingReward(FromJson<Reward>(reward), false);
    pending.NotifyChanges();
});

} // namespace game
