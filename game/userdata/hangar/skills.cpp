/*
 * Ties the skill documents to their stored fields and changes tokens and trees by tier. Both lists
 * look an entry up by the tier in decimal text, which is also what its GetIdentifier returns.
 * ChangeAmount and Put edit the entry inside the callback they hand to Change.
 */
#include "game/userdata/hangar/skills.h"

#include "game/records/date_forms.h"

namespace game {

void PUD_SkillToken::Visit(Fields& v) {
    v("tier", tier);
    v("amount", amount, NotNegative{});
}
int32_t PUD_SkillTokens::GetAmount(int32_t i_Tier) const {
    const auto token = GetById(std::to_string(i_Tier));
    return token ? token->amount : 0;
}
void PUD_SkillTokens::ChangeAmount(int32_t i_Tier, int64_t i_Difference) {
    if (i_Tier < 0) return;
    Change(std::to_string(i_Tier), [&](PUD_SkillToken& o_Token) {
        // A default token has tier -1, which IsKept rejects, so the tier is set along with the
        // amount.
        o_Token.tier = i_Tier;
        // The sum is 64 bits wide: INT32_MAX plus 1 stays INT32_MAX, and 5 tokens less 8 give 0.
        o_Token.amount = int32_t(std::clamp<int64_t>(o_Token.amount + i_Difference, 0, INT32_MAX));
    });
}

void PUD_SkillTree::UnlockedSkill::Visit(Fields& v) {
    v("id", id);
    v("relativeValue", relativeValue, Percent{});
    v("absValue", absoluteValue);
}
void PUD_SkillTree::Visit(Fields& v) {
    v("tier", tier);
    if (v.IsReading() || !unlockedSkills.empty()) v("unlockedSkills", unlockedSkills);
}
// An empty id finds nothing. The pointer leads into the vector, so it must not outlive a change to
// the list.
const PUD_SkillTree::UnlockedSkill* PUD_SkillTree::GetUnlockedSkillById(std::string_view i_SkillId) const {
    for (const UnlockedSkill& skill : unlockedSkills)
        if (!i_SkillId.empty() && skill.id == i_SkillId) return &skill;
    return nullptr;
}
void PUD_SkillTrees::Put(int32_t i_Tier, const PUD_SkillTree::UnlockedSkill& i_Skill) {
    if (i_Tier < 0) return;
    Change(std::to_string(i_Tier), [&](PUD_SkillTree& o_Tree) {
        o_Tree.tier = i_Tier;
        for (PUD_SkillTree::UnlockedSkill& held : o_Tree.unlockedSkills)
            if (held.id == i_Skill.id) {
                // Replaces the whole skill, values included, so putting the same id twice leaves
                // one entry.
                held = i_Skill;
                return;
            }
        o_Tree.unlockedSkills.push_back(i_Skill);
    });
}

static bool Has(const std::vector<int32_t>& i_Steps, int32_t i_Step) {
    return std::find(i_Steps.begin(), i_Steps.end(), i_Step) != i_Steps.end();
}
bool SkillBattles::IsStepClaimed(int32_t i_BattlesToWin) const {
    return Has(claimedSteps, i_BattlesToWin);
}
bool SkillBattles::IsBonusApplied(int32_t i_BattlesToWin) const {
    return Has(bonusAppliedSteps, i_BattlesToWin);
}
void SkillBattles::Visit(Fields& v) {
    v("progress", progress);
    v("resetsAt", resetDateTime, UtcDate{});
    v("claimedSteps", claimedSteps);
    v("bonusAppliedSteps", bonusAppliedSteps);
}

} // namespace game

template struct framework::Document<game::PUD_SkillTokens>;
template struct framework::Document<game::PUD_SkillTrees>;
template struct framework::Document<game::PUD_SkillBattleRewards>;
