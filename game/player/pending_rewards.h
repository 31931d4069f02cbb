// Rewards that the backend has granted and the player has not been shown yet. Whoever shows them takes them off the list. A
// game that ends before has them again the next time.
#pragma once

#include "engine/objects/event.h"
#include "game/records/reward.h"

#include <memory>
#include <vector>

namespace game {

class PendingRewards {
public:
    using Entry = std::shared_ptr<const Reward>; // two equal rewards are two entries
    static bool IsValidReward(const Reward& i_Reward) {
        return i_Reward.type != Reward::Type::None && !i_Reward.id.empty() && i_Reward.amount >= 1;
    }
    bool AddPendingReward(const Reward& i_Reward, bool i_bNotifyChange);
    void Arrived(const Json& i_Reward) { m_Arrived.push_back(i_Reward); } // beside an answer; the next notice takes it
    void RemovePendingReward(const Entry& i_Reward, bool i_bNotifyChange);
    int pendingRewardCount() const { return int(m_Rewards.size()); }
    Entry GetPendingReward(int i_Index) const {
        return i_Index < 0 || i_Index >= pendingRewardCount() ? nullptr : m_Rewards[size_t(i_Index)];
    }
    void NotifyChanges(); // once for all changes since the last time; also finds what an earlier run has left
    void Clear();         // the next player begins without them, and without who listened
    auto& onPendingRewardsChangedEvent() { return m_OnPendingRewardsChangedEvent.port(); }

private:
    void Changed(bool i_bNotifyChange);
    void FindOlder();
    void TakeArrived();
    void Remember() const;
    std::vector<Entry> m_Rewards;
    std::vector<Json> m_Arrived;
    bool m_bChanged = false, m_bFoundOlder = false;
    Event<> m_OnPendingRewardsChangedEvent;
};

} // namespace game
