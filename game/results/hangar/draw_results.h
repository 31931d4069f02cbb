// These are the answers of the functions of skill trees and traits. All of it is the player's already: the documents
// come beside it.
#pragma once

#include "game/records/prices.h"
#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"

namespace game {

// The answer of drawing a skill or a trait.
struct DrawResult : CloudScriptResult {
    std::vector<float> values; // in percent, one after the other; none follows the best
    Price spentPrice;          // for those that were made
    void Visit(Fields& v);
};
struct BuyAircraftSkinResult : CloudScriptResult {
    Reward grantedReward;
    void Visit(Fields& v);
};
// The answer of taking the reward of a step, or its bonus.
struct SkillBattleRewardResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
