// Shows the player what he was given meanwhile: one screen for each source, the end of a league first. With the button they
// are his; what he has not seen when he goes elsewhere waits for the next time.
#pragma once

#include "game/menu/base/queued_work.h"
#include "game/player/pending_rewards.h"

namespace game {

class FsmStateDecorator_PendingRewards : public QueuedWork {
public:
    using Rewards = std::vector<PendingRewards::Entry>;
    static std::vector<Rewards> GroupBySource(const PendingRewards& i_Pending); // in the order in which they came
    static int32_t GetPriority(Reward::SourceType i_Source);

protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void Schedule();
    Routine Show(Rewards i_Rewards);
    Listening m_WhileHere;
};

} // namespace game
