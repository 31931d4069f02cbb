// This is the answer of opening a chest of the trade shop.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"

namespace game {

// The answer of opening any chest of the shop, the super chest too.
struct TradeShopChestResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
