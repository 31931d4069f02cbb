// These are the answers of the functions of battle chests.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/store/chests.h"

namespace game {

// The answer of starting to unlock a chest, and of shortening the wait.
struct ChestsResult : CloudScriptResult {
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
