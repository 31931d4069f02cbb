// What the functions of battle chests answer.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/store/chests.h"

namespace game {

struct ChestsResult : CloudScriptResult { // of starting an unlock and of shortening it
    Chests chests;
    void Visit(Fields& v);
};
struct ChestsOpenResult : ChestsResult {
    std::vector<Reward> chestRewards; // to be shown: they are the player's already
    void Visit(Fields& v);
};
struct ApplyChestAdsRewardsBonusResult : CloudScriptResult {
    std::vector<Reward> chestsRewards; // what the film added
    void Visit(Fields& v);
};
struct ClaimTierRewardsResult : CloudScriptResult {
    RewardedTiers rewardedTiers;
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
