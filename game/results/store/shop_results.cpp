/*
 * Ties the market's answers to their JSON keys, one Visit for each answer that has fields of its
 * own.
 */
#include "game/results/store/shop_results.h"

namespace game {

void BuyShopSilverResult::Visit(Fields& v) {
    v("SilverRewards", rewards);
}
void BuyShopChestResult::Visit(Fields& v) {
    // The keys are case sensitive and not uniform: "ChestRewards" and "Rewards" here, "rewards"
    // for gift codes. Each must stay as it is spelt.
    v("ChestRewards", chestsRewards);
}
void BuyConsumablesPackResult::Visit(Fields& v) {
    v("Consumables", consumables);
}
void BuyFameShopEntryResult::Visit(Fields& v) {
    v("FameShopHistory", fameShopHistory);
    v("Rewards", rewards);
}
void BuySalvageCoinsShopEntryResult::Visit(Fields& v) {
    v("SalvageCoinsShopHistory", salvageCoinsShopHistory);
    v("Rewards", rewards);
}
void ApplyAdsBattleRewardsBonusResult::Visit(Fields& v) {
    v("updatedRedeem", updatedRedeem);
}
void GiftCodesRedeemResult::Visit(Fields& v) {
    v("refused", refused);
}
void GiftCodesClaimResult::Visit(Fields& v) {
    v("rewards", rewards);
}

} // namespace game
