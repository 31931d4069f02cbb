#include "game/meta/store/trade_shop.h"

#include "backend/player/function.h"
#include "backend/rewards/draw.h"

namespace backend {

using namespace game;

static const CalendarRows s_Shops("TradeShopEvents", "shop", [](const Occasion& i_Shop, Json o_Row) {
    o_Row.Set("id", i_Shop.id);
    return o_Row;
});

static void Answer(const std::vector<Reward>& i_Rewards, Call& call) {
    call.result.Set("grantedRewards", GrantAll(i_Rewards, call));
    call.result.Set("tradeShops", call.state.Get<PUD_TradeShops>().ToJson());
}
static const Function s_BuyChest("TradeShop.buyChest", [](Call& call) {
    const Json& p = call.parameters;
    Answer(TradeShopUtility::BuyChest(p["eventId"].AsText(), p["chestId"].AsText(), call.state, call.now), call);
});
static const Function s_OpenSuperChest("TradeShop.openSuperChest", [](Call& call) {
    Answer(TradeShopUtility::OpenSuperChest(call.parameters["eventId"].AsText(), call.state, call.now), call);
});

} // namespace backend
