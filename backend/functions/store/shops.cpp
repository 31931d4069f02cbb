#include "game/economy/shops.h"
#include "backend/functions/function.h"
#include "backend/rewards/draw.h"
#include "game/userdata/store/currencies.h"

namespace backend {

using namespace game;

static const Function s_BuyShopSilver("BuyShopSilver", [](Call& call) {
    const auto bought = Shops::BuySilver(call.parameters["entryId"].AsText(), call.state);
    call.result.Set("SilverRewards", GrantAll(bought, call));
});

static const Function s_BuyShopChest("BuyShopChest", [](Call& call) {
    const auto bought = Shops::BuyChest(call.parameters["chestId"].AsText(), call.state);
    call.result.Set("ChestRewards", GrantAll(bought, call));
});

static const Function s_BuyConsumablesPack("BuyConsumablesPack", [](Call& call) {
    const Json& p = call.parameters;
    GrantAll(Shops::BuyConsumables(p["packId"].AsText(), p["quantity"].AsInt(), call.state), call);
    call.result.Set("Consumables", call.state.Get<PUD_Consumables>().ToJson());
});

} // namespace backend
