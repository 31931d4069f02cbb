// Sells what stands on the pages of the market: silver, chests, consumables, VIP days, and goods for fame or salvage
// coins.
#include "game/economy/store/shops.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "backend/tasks/tasks.h"
#include "game/economy/store/limited_shops.h"
#include "game/meta/store/vip.h"
#include "game/userdata/store/currencies.h"
#include "game/userdata/store/shop_histories.h"

namespace backend {

using namespace game;

// Each sale is settled by a shop class on the player's state, and what that class returns goes
// through GrantAll. VIP days are the exception: nothing is granted here, and the answer is the
// active modifiers after the purchase. Stocks and histories are read last, so that they already
// hold the purchase.
static const Function s_BuyShopSilver("BuyShopSilver", [](Call& call) {
    const auto bought = Shops::BuySilver(call.parameters["entryId"].AsText(), call.state);
    call.result.Set("SilverRewards", GrantAll(bought, call));
});

// Runs under both names registered below and does not tell them apart: Shops::BuyChest gets the
// same chest id, clock and VIP state either way.
static void BuyChest(Call& call) {
    const bool bVip = VipUtility::IsVipActive(call.state, call.now);
    const auto bought = Shops::BuyChest(call.parameters["chestId"].AsText(), call.state, call.now, bVip);
    call.result.Set("ChestRewards", GrantAll(bought, call));
    // A shop chest never lies in a slot, yet it counts under the same task word as one opened from
    // there.
    Tasks::Count({.word = "OpenChest"}, call);
}
static const Function s_BuyShopChest("BuyShopChest", &BuyChest), s_BuyShopChestFree("BuyShopChestFree", &BuyChest);

static const Function s_BuyConsumablesPack("BuyConsumablesPack", [](Call& call) {
    const Json& p = call.parameters;
    // The granted list is dropped; the client gets its whole stock instead, which must therefore
    // be read after this.
    GrantAll(Shops::BuyConsumables(p["packId"].AsText(), p["quantity"].AsInt(), call.state), call);
    call.result.Set("Consumables", call.state.Get<PUD_Consumables>().ToJson());
});

static void BuyLimited(LimitedShop i_Shop, Call& call) {
    const auto bought = LimitedShops::Buy(i_Shop, call.parameters["entryId"].AsText(), call.state, call.now);
    call.result.Set("Rewards", GrantAll(bought, call));
}
static const Function s_BuyFameShopEntry("buyFameShopEntry", [](Call& call) {
    BuyLimited(LimitedShop::Fame, call);
    call.result.Set("FameShopHistory", call.state.Get<PUD_FameShopHistory>().ToJson());
});
static const Function s_BuySalvageCoinsShopEntry("BuySalvageCoinsShopEntry", [](Call& call) {
    BuyLimited(LimitedShop::SalvageCoins, call);
    call.result.Set("SalvageCoinsShopHistory", call.state.Get<PUD_SalvageCoinsShopHistory>().ToJson());
});

static const Function s_BuyVip("BuyVip", [](Call& call) {
    VipUtility::Buy(call.parameters["vipId"].AsText(), call.state, call.now);
    call.result.Set("activeModifiers", call.state.Get<PUD_ActiveModifiers>().ToJson());
});

} // namespace backend
