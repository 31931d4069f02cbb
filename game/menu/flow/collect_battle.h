// Collects what finished matches paid while the player is in the hangar: matches that he left early, or whose end nobody told
// him. The summary after a match collects its own.
#pragma once

#include "game/menu/base/queued_work.h"
#include "game/meta/match/collect_battle_result.h"
#include "game/userdata/match/results.h"

namespace game {

class FsmStateDecorator_CollectBattle : public QueuedWork {
public:
    // From a match that was left (its end, less than now: over), and from what ResultsUtility::NeedToCollect says. None: there
    // is nothing to wait for.
    static std::optional<int64_t> SecondsUntilCollect(const std::vector<int64_t>& i_Forced, int64_t i_Now,
                                                      int64_t i_NeedToCollect);
    // Everything that these matches paid, in one list.
    static std::vector<Reward> MergedRewards(const std::vector<PUD_Redeem>& i_Redeems);
    // And what is no reward in the player's hands, but was earned all the same: "Battles: 2 · ...".
    static std::string WhatElseCame(const std::vector<PUD_Redeem>& i_Redeems);

protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void Schedule(int64_t i_NotBefore); // seconds from now
    Routine Apply(CollectBattleResult i_Result);
    bool m_bShowing = false;
};

} // namespace game
