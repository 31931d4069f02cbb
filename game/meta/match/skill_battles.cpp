/*
 * Finds which steps a player has reached by his progress, what each of them pays, and marks them
 * as claimed or as paid twice. The steps and their rewards come from the title document, the
 * progress and both lists of marks from the player's own. Claim has to come before ClaimBonus for
 * the same step, and Renew wipes all marks to begin the next period. Rewards are only returned
 * here; granting them is left to the caller.
 */
#include "game/meta/match/skill_battles.h"

#include "game/common/wrong_clock.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/store/rewards.h"
#include "game/economy/store/shops.h"

namespace game {

using Step = SkillBattlesUtility::Step;

static bool IsClaimable(const Step& i_Step, const SkillBattles& i_Battles) {
    return i_Battles.progress >= i_Step.battlesToWin && !i_Battles.IsStepClaimed(i_Step.battlesToWin);
}
const Step* SkillBattlesUtility::GetFirstClaimableStep(PlayerState& p) {
    for (const Step& step : p.Title<PTD_SkillBattleRewards>().stepRewards)
        if (IsClaimable(step, p.Get<PUD_SkillBattleRewards>())) return &step;
    return nullptr;
}
const Step* SkillBattlesUtility::GetNextStep(PlayerState& p) {
    const auto& steps = p.Title<PTD_SkillBattleRewards>().stepRewards;
    for (const Step& step : steps)
        if (!p.Get<PUD_SkillBattleRewards>().IsStepClaimed(step.battlesToWin)) return &step;
    return steps.empty() ? nullptr : &steps.back();
}
const Step* SkillBattlesUtility::GetBonusStep(PlayerState& p) {
    const SkillBattles& battles = p.Get<PUD_SkillBattleRewards>();
    // Claim appends, so the back is the step claimed last, not necessarily the highest one.
    const int32_t last = battles.claimedSteps.empty() ? 0 : battles.claimedSteps.back();
    return battles.IsBonusApplied(last) ? nullptr : p.Title<PTD_SkillBattleRewards>().GetStep(last);
}
int SkillBattlesUtility::CountClaimableSteps(PlayerState& p) {
    const auto& steps = p.Title<PTD_SkillBattleRewards>().stepRewards;
    return int(std::count_if(steps.begin(), steps.end(),
                             [&](const Step& i_Step) { return IsClaimable(i_Step, p.Get<PUD_SkillBattleRewards>()); }));
}
Reward SkillBattlesUtility::GetReward(const Step& i_Step, PlayerState& p) {
    std::vector<Reward> parts;
    RewardUtility::Explode(i_Step.reward, parts, p);
    bool bTokens = false, bOfUse = false;
    for (const Reward& part : parts) {
        if (part.type != Reward::Type::RandomSkillTokens && part.type != Reward::Type::SpecificSkillToken) continue;
        bTokens = true;
        bOfUse = bOfUse || SkillTokensUtility::IsOfUse(part, p);
    }
    // One useful token part is enough to keep the whole reward. If there are tokens and none is of
    // use, everything is exchanged, the parts that are not tokens included.
    if (!bTokens || bOfUse) return i_Step.reward;
    Reward other = i_Step.alternativeReward;
    // Only the alternative is scaled; silver in the step's own reward stays as written.
    if (other.currency() == Currency::Silver) other.amount *= Shops::SilverFactor(p);
    return other;
}

std::vector<Reward> SkillBattlesUtility::Renew(PlayerState& p, DateTime i_When, DateTime i_Now) {
    const SkillBattleRewards& steps = p.Title<PTD_SkillBattleRewards>();
    PUD_SkillBattleRewards& battles = p.Get<PUD_SkillBattleRewards>();
    std::vector<Reward> waiting;
    // One period before the reset is when the present one began. If WrongClock rejects that
    // moment, the reset date is not waited for.
    const DateTime begun = battles.resetDateTime.AddSaturated(TimeSpan::FromSeconds(-steps.secondsToReset));
    if (steps.secondsToReset <= 0 || (i_When < battles.resetDateTime && !WrongClock::Wrote(begun, i_Now)))
        return waiting;
    // This has to be gathered before the update below clears progress and marks. With steps at 1,
    // 3 and 5, a progress of 3 and step 1 claimed, only step 3 is waiting.
    for (const Step& step : steps.stepRewards)
        if (IsClaimable(step, battles)) waiting.push_back(GetReward(step, p));
    battles.Update({0, steps.NextResetAfter(i_When), {}, {}});
    return waiting;
}
Reward SkillBattlesUtility::Claim(int32_t i_BattlesToWin, PlayerState& p) {
    PUD_SkillBattleRewards& battles = p.Get<PUD_SkillBattleRewards>();
    const Step* step = p.Title<PTD_SkillBattleRewards>().GetStep(i_BattlesToWin);
    if (!step || !IsClaimable(*step, battles))
        throw RuleBroken("Nothing waits at this step", BrokenRules::SkillStepCannotBeClaimed);
    battles.Change([&](SkillBattles& o_Battles) { o_Battles.claimedSteps.push_back(i_BattlesToWin); });
    return GetReward(*step, p);
}
Reward SkillBattlesUtility::ClaimBonus(int32_t i_BattlesToWin, PlayerState& p) {
    PUD_SkillBattleRewards& battles = p.Get<PUD_SkillBattleRewards>();
    const Step* step = p.Title<PTD_SkillBattleRewards>().GetStep(i_BattlesToWin);
    if (!step || !battles.IsStepClaimed(i_BattlesToWin) || battles.IsBonusApplied(i_BattlesToWin))
        throw RuleBroken("This step has no bonus to give", BrokenRules::SkillStepBonusCannotBeApplied);
    // The mark is what makes a second call for the same step throw.
    battles.Change([&](SkillBattles& o_Battles) { o_Battles.bonusAppliedSteps.push_back(i_BattlesToWin); });
    return GetReward(*step, p);
}

} // namespace game
