// Lets a developer begin again in a trade shop: with its chests, or with the coins that battles bring.
#include "game/userdata/events/trade_shop.h"
#include "backend/player/function.h"

namespace backend {

using namespace game;

static void ChangeShop(Call& call, void (*i_Change)(PUD_TradeShop& o_Shop)) {
    auto& shops = call.state.Get<PUD_TradeShops>();
    const std::string& id = call.parameters["eventId"].AsText();
    if (shops.GetById(id)) shops.Change(id, i_Change); // else nothing happened there yet
    call.result.Set("tradeShops", shops.ToJson());
}
static const Function s_ForgetShopChests(
    "TradeShop.Debug.clearRewardsHistory",
    [](Call& call) {
        ChangeShop(call, [](PUD_TradeShop& o_Shop) {
            o_Shop.chestStates.clear();
            o_Shop.superChestProgress = 0;
        });
    },
    Function::Caller::Developer);
static const Function s_ForgetShopBattles(
    "TradeShop.Debug.clearBattleHistory",
    [](Call& call) {
        ChangeShop(call, [](PUD_TradeShop& o_Shop) {
            o_Shop.battleRewards = 0;
            o_Shop.battleRewardsResetDate = {};
        });
    },
    Function::Caller::Developer);

} // namespace backend
