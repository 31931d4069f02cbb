/*
 * Ties the answers about battle chests to their JSON keys.
 */
#include "game/results/store/chest_results.h"

namespace game {

void ChestsResult::Visit(Fields& v) {
    v("Chests", chests);
}
void ChestsOpenResult::Visit(Fields& v) {
    // Visit is called by name on the base; without this call an opening would lose the chests.
    ChestsResult::Visit(v);
    v("ChestRewards", chestRewards);
}
void ApplyChestAdsRewardsBonusResult::Visit(Fields& v) {
    v("grantedRewardsDelta", chestsRewards);
}
void ClaimTierRewardsResult::Visit(Fields& v) {
    v("rewardedTiers", rewardedTiers);
    v("grantedRewards", grantedRewards);
}

} // namespace game
