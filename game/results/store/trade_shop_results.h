// What opening a chest of the trade shop answers.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"

namespace game {

struct TradeShopChestResult : CloudScriptResult { // also of the super chest
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
