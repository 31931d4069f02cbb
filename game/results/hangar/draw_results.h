// What the functions of skill trees and traits answer. All of it is the player's already: the documents come beside it.
#pragma once

#include "game/records/prices.h"
#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"

namespace game {

struct DrawResult : CloudScriptResult { // of a skill or a trait
    std::vector<float> values;          // in percent, one after the other; none follows the best
    Price spentPrice;                   // for those that were made
    void Visit(Fields& v);
};
struct BuyAircraftSkinResult : CloudScriptResult {
    Reward grantedReward;
    void Visit(Fields& v);
};
struct SkillBattleRewardResult : CloudScriptResult { // of a step, and of its bonus
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

} // namespace game
