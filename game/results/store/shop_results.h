// What the functions of the market answer. All of it is the player's already.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/store/currencies.h"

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

} // namespace game
