/*
 * Gathers the rewards that come beside the backend's answers and keeps the unseen ones in the
 * account preferences. They wait in m_Arrived until NotifyChanges moves them to m_Rewards, writes
 * that list and raises one event for all. While the player's id is still empty it only raises the
 * event, since the preferences are read and written per player.
 */
#include "game/player/pending_rewards.h"

#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/results/extra_result.h"

namespace game {

void PendingRewards::Changed(bool i_bNotifyChange) {
    m_bChanged = true;
    // With false, the caller has to see to a later NotifyChanges, or nobody hears of the change.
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
    // The flag goes up before the parse, so the stored list is tried once until Clear, even if it
    // held nothing.
    if (std::exchange(m_bFoundOlder, true) || !Json::TryParse(AccountPreferences::Get(c_Unseen), older)) return;
    std::vector<Entry> found;
    for (const Json& json : older.elements())
        if (const auto reward = FromJson<Reward>(json); IsValidReward(reward))
            found.push_back(std::make_shared<const Reward>(reward));
    m_bChanged |= !found.empty();
    // In front, as they are older than what this run has brought.
    m_Rewards.insert(m_Rewards.begin(), found.begin(), found.end());
}
void PendingRewards::Remember() const {
    if (m_Rewards.empty()) return AccountPreferences::Has(c_Unseen) ? AccountPreferences::Delete(c_Unseen) : void();
    Json unseen = Json::Array();
    for (const Entry& reward : m_Rewards) unseen.Append(reward->ToJson());
    AccountPreferences::Set(c_Unseen, unseen.Write());
}
// The same ones come again when the backend cannot know that they were heard. Those of a login wait until it says who has come.
static constexpr const char* c_LastHeard = "last_heard_reward";
void PendingRewards::TakeArrived() {
    const std::vector<Json> arrived = std::exchange(m_Arrived, {});
    const int64_t before = AccountPreferences::GetInt(c_LastHeard);
    int64_t last = before;
    for (const Json& reward : arrived) {
        const int64_t number = reward["number"].AsInt64(); // none: of an older backend, which says it once
        // With 7 heard before, let 7, 8, 8 and one without a number arrive: the first 8 and the
        // unnumbered one are added, the others skipped, and 8 is stored.
        if (number > 0 && number <= last) continue;
        last = std::max(last, number);
        AddPendingReward(FromJson<Reward>(reward), false);
    }
    if (last == before) return;
    // The list is written before the number: a game that ends in between gets a reward twice
    // rather than never.
    Remember();
    AccountPreferences::SetInt(c_LastHeard, last);
}
void PendingRewards::NotifyChanges() {
    const bool bKnown = !ApplicationContext::userMain()->playerPlayFabId().empty(); // some come with his login
    if (bKnown) {
        FindOlder();
        TakeArrived();
    }
    if (!m_bChanged) return;
    // Lowered before the event, so a listener's own change counts anew. Without a known player it
    // stays up, and a later call writes the list and raises again.
    m_bChanged = !bKnown;
    if (bKnown) Remember();
    m_OnPendingRewardsChangedEvent.Raise();
}
void PendingRewards::Clear() {
    m_Rewards.clear();
    m_Arrived.clear();
    m_bChanged = m_bFoundOlder = false;
    m_OnPendingRewardsChangedEvent = {};
}

static const ExtraResultPart s_GrantedRewards("GrantedRewards", [](const Json& i_Part) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    for (const Json& reward : i_Part.elements())
        if (reward.IsObject()) pending.Arrived(reward);
    pending.NotifyChanges();
});

} // namespace game
