// These are the answers of the functions of offers. The player's list of offers comes with each answer by itself.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"

namespace game {

struct GetOffersResult : CloudScriptResult {
    std::vector<Reward> rewards; // of offers that were paid before, and never claimed
    void Visit(Fields& v);
};
// The answer of paying for an offer, which is then to be claimed.
struct OffersPurchaseResult : CloudScriptResult {
    int32_t deltaVcp = 0, deltaVcs = 0;
    void Visit(Fields& v);
};
struct OffersClaimResult : CloudScriptResult {
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};

} // namespace game
