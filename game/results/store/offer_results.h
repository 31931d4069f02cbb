// What the functions of offers answer. The player's list of offers comes with each answer by itself.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"

namespace game {

struct GetOffersResult : CloudScriptResult {
    std::vector<Reward> rewards; // of offers that were paid before, and never claimed
    void Visit(Fields& v);
};
struct OffersPurchaseResult : CloudScriptResult { // paid, and to be claimed
    int32_t deltaVcp = 0, deltaVcs = 0;
    void Visit(Fields& v);
};
struct OffersClaimResult : CloudScriptResult {
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};

} // namespace game
