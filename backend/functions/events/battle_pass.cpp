// With these functions a player uses his pass: he takes its rewards, buys steps or the premium side, and has a task
// done by a film.
#include "game/meta/events/battle_pass.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/store/ads_utility.h"

namespace backend {

using namespace game;

// The rewards are granted and listed only when there are some, so a purchase or a finished task
// answers with the pass alone. The pass is read here, after the caller has changed it, so the game
// gets its new state.
static void Answer(const std::vector<Reward>& i_Rewards, Call& call) {
    if (!i_Rewards.empty()) call.result.Set("grantedRewards", GrantAll(i_Rewards, call));
    call.result.Set("battlePass", call.state.Get<PUD_BattlePass>().ToJson());
}

// The game may not have heard yet that the pass is over.
static void ExpectItRuns(Call& call) {
    // Only the two purchases ask this; claims and tasks go straight to the rules with the id of
    // the pass.
    Expect(BattlePassUtility::RunsAt(call.now, call.state), "This pass is over, and nobody can use what he buys");
}

static const Function s_ClaimRewards("BattlePass.claimRewards", [](Call& call) {
    const Json& p = call.parameters;
    // The reward is found by pass, id and side together, so the free and the premium side are told
    // apart by isPremium.
    const Reward reward = BattlePassUtility::ClaimReward(p["battlePassId"].AsText(), p["rewardId"].AsText(),
                                                         p["isPremium"].AsBool(), call.state);
    Answer({reward}, call);
});
static const Function s_ClaimLoopReward("BattlePass.claimLoopReward", [](Call& call) {
    const Json& p = call.parameters;
    Answer(
        {BattlePassUtility::ClaimLoopReward(p["battlePassId"].AsText(), p["expectedStepsToClaim"].AsInt(), call.state)},
        call);
});
static const Function s_ProgressWithVcp("BattlePass.progressWithVcp", [](Call& call) {
    const Json& p = call.parameters;
    // It has to stand before the purchase, which would otherwise be made for a pass that is over.
    ExpectItRuns(call);
    BattlePassUtility::BuyNextReward(p["battlePassId"].AsText(), p["expectedVcpToNextReward"].AsInt(), call.state);
    Answer({}, call);
});
static const Function s_BuyPremium("BattlePass.buyPremium", [](Call& call) {
    const Json& p = call.parameters;
    ExpectItRuns(call);
    BattlePassUtility::BuyPremium(p["battlePassId"].AsText(), p["extended"].AsBool(), p["expectedVcp"].AsInt(),
                                  call.state, call.now, &Between);
    Answer({}, call);
});

static const Function s_CompleteTaskWithAd("BattlePass.completeTaskWithAd", [](Call& call) {
    const Json& p = call.parameters;
    // The film is counted first, and if the task is then refused, the transaction takes the count
    // back too.
    AdsUtility::CountWatch(AdsPlacementType::BattlePassTasks, call.state, call.now);
    BattlePassUtility::CompleteTask(p["battlePassId"].AsText(), p["tasksGroupId"].AsText(), p["taskId"].AsText(),
                                    call.state);
    Answer({}, call);
});

} // namespace backend
