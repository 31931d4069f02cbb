// Skills: unlocked for tokens, drawn for silver; and the battles of a day, which bring the tokens.
#include "game/economy/hangar/skill_trees.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/store/ads_utility.h"
#include "game/meta/match/skill_battles.h"
#include "game/results/hangar/draw_results.h"

namespace backend {

using namespace game;

static const Function s_UnlockSkill("SkillTrees.unlockSkill", [](Call& call) {
    // Nothing is put into the result, so the answer to a successful call is an empty object.
    SkillTreeUtility::Unlock(call.parameters["tier"].AsInt(-1), call.parameters["skill"].AsText(), call.state);
});

static const Function s_DrawSkill("SkillTrees.drawSkill", [](Call& call) {
    const Json& p = call.parameters;
    DrawResult result;
    // A missing number becomes -1, so that it isn't mistaken for the first tier or the first
    // price.
    const auto drawn = SkillTreeUtility::Draw(p["tier"].AsInt(-1), p["skill"].AsText(), p["drawPriceIndex"].AsInt(-1),
                                              p["isAlternativePrice"].AsBool(), call.state);
    result.values = drawn.values;
    result.spentPrice = drawn.spent;
    // The whole result is replaced, so a key set before this line would be lost.
    call.result = engine::ToJson(result);
});

static const Function s_ClaimBattleReward("SkillTrees.claimBattleReward", [](Call& call) {
    const Reward reward = SkillBattlesUtility::Claim(call.parameters["step"].AsInt(-1), call.state);
    call.result.Set("grantedRewards", GrantAll({reward}, call));
});

static const Function s_ClaimBattleRewardBonus("SkillTrees.claimBattleRewardBonus", [](Call& call) {
    // The claim comes before the film is counted and the reward is granted last. Whichever of them
    // throws, the transaction undoes the rest, so no film is used up for a refused bonus.
    const Reward reward = SkillBattlesUtility::ClaimBonus(call.parameters["step"].AsInt(-1), call.state);
    AdsUtility::CountWatch(AdsPlacementType::SkillBattleRewards, call.state, call.now);
    call.result.Set("grantedRewards", GrantAll({reward}, call));
});

} // namespace backend
