// These are the answers of the functions of the market. All of it is the player's already.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/currencies.h"
#include "game/userdata/store/shop_histories.h"

namespace game {

struct BuyShopSilverResult : CloudScriptResult {
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};
struct BuyShopChestResult : CloudScriptResult {
    std::vector<Reward> chestsRewards;
    void Visit(Fields& v);
};
struct BuyConsumablesPackResult : CloudScriptResult {
    Consumables consumables;
    void Visit(Fields& v);
};
struct BuyFameShopEntryResult : CloudScriptResult {
    ShopHistory fameShopHistory;
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};
struct BuySalvageCoinsShopEntryResult : CloudScriptResult {
    ShopHistory salvageCoinsShopHistory;
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};
// The answer of buying VIP days. The days come with the documents.
struct BuyVipResult : CloudScriptResult {};
struct ApplyAdsBattleRewardsBonusResult : CloudScriptResult {
    PUD_Redeem updatedRedeem;
    void Visit(Fields& v);
};
struct GiftCodesRedeemResult : CloudScriptResult {
    std::string refused; // "wrong", "used", "over", "wait"; empty: it is the player's
    void Visit(Fields& v);
};
struct GiftCodesClaimResult : CloudScriptResult {
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};

} // namespace game
