/*
 * Reads and writes the looks of gold packs, what purchases bring, and named sets of rewards.
 */
#include "game/titledata/store/products.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_GoldShopEntry::Visit(Fields& v) {
    v("productId", productId);
    v("assetKey", assetKey);
    v("tagTranslationKey", tagTranslationKey);
}
void PTD_InAppPurchase::Visit(Fields& v) {
    v("productId", productId);
    v("analyticsContext", analyticsContext);
    // The type does not steer what is read: the VIP id and the set id are both visited whatever it
    // is.
    v("rewardType", rewardType, ExactName<RewardType>{});
    v("rewardVipId", rewardVipId);
    v("rewardSetId", rewardSetId);
}
void PTD_RewardSet::Visit(Fields& v) {
    v("id", id);
    v("rewards", rewards);
}

} // namespace game
