/*
 * Turns a store product into its rewards: a VIP product gives one Vip reward, any other the
 * rewards of its set, and an unknown product or set gives none.
 */
#include "game/economy/store/products.h"

#include "game/titledata/store/products.h"

namespace game {

std::vector<Reward> Products::RewardsOf(const std::string& i_ProductId, PlayerState& p) {
    const auto product = p.Title<PTD_InAppPurchases>().GetEntryById(i_ProductId);
    if (!product) return {};
    if (product->rewardType == PTD_InAppPurchase::RewardType::VIP)
        return {Reward(product->rewardVipId, Reward::Type::Vip, 1)};
    const auto set = p.Title<PTD_RewardIAPs>().GetEntryById(product->rewardSetId);
    return set ? set->rewards : std::vector<Reward>();
}

} // namespace game
