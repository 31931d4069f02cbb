/*
 * Reads the rules for token drops and daily battle rewards, and works out when the count of
 * battles starts anew.
 */
#include "game/titledata/hangar/skill_tokens.h"

#include "game/records/date_forms.h"

namespace game {

void SkillTokensDrop::TierBounds::Visit(Fields& v) {
    v("from", from);
    v("to", to);
}
void SkillTokensDrop::Visit(Fields& v) {
    v("id", id);
    v("translationKey", translationKey);
    v("mode", mode, ExactName<SkillTokensDropMode>{});
    v("specificTierRange", tiers, TierBounds{});
}

void SkillBattleRewards::StepReward::Visit(Fields& v) {
    v("battlesWon", battlesToWin);
    v("reward", reward);
    v("alternativeReward", alternativeReward);
}
void SkillBattleRewards::Visit(Fields& v) {
    v("startDate", startDate, UtcDate{});
    v("resetAfter", secondsToReset, TimeSpanText{});
    v("stepRewards", stepRewards);
}
// The result lies after i_Now, even when that is exactly a reset. With a period of 10, 25 passed
// gives over 2 and a reset at 30, and 20 gives 30 too.
DateTime SkillBattleRewards::NextResetAfter(DateTime i_Now) const {
    // Also keeps the division below from a period of 0.
    if (secondsToReset <= 0) return i_Now;
    const int64_t period = secondsToReset * TimeSpan::c_PerSecond, passed = (i_Now - startDate).ticks;
    // Division cuts towards zero, so times before the start are rounded down by hand: -11 with a
    // period of 10 gives -2, and the next reset is at -10.
    const int64_t over = passed >= 0 ? passed / period : -((period - 1 - passed) / period); // whole periods
    return startDate.AddSaturated({(over + 1) * period});
}
const SkillBattleRewards::StepReward* SkillBattleRewards::GetStep(int32_t i_BattlesToWin) const {
    for (const StepReward& step : stepRewards)
        if (step.battlesToWin == i_BattlesToWin) return &step;
    return nullptr;
}

} // namespace game
