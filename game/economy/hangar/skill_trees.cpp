/*
 * Reads skill trees from title data and sets them against the skills the player has unlocked, tier
 * by tier. Questions about status, cost and progress start from GetTree and GetUnlockedSkill and
 * change nothing; only Unlock and Draw write. A skill must first be unlocked, which puts it at its
 * least value, before Draw can better it. Costs are counted at the prices now in the table, not by
 * what was once paid.
 */
#include "game/economy/hangar/skill_trees.h"

#include "game/economy/features.h"
#include "game/economy/hangar/ladder.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/price_utility.h"
#include "game/titledata/hangar/hangar.h"

namespace game {

using Node = PTD_SkillTree::Node;

bool SkillTreeUtility::IsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::SkillTrees, p);
}
PTD_SkillTrees::Record SkillTreeUtility::GetTree(int i_Tier, PlayerState& p) {
    const auto tier = p.Title<PTD_AircraftTiers>().GetAircraftTierById(i_Tier);
    const auto tree = tier ? p.Title<PTD_SkillTrees>().GetEntryById(tier->skillTreeId) : nullptr;
    // A tree without nodes counts as none, so callers may divide by the number of nodes.
    return tree && !tree->nodes.empty() ? tree : nullptr;
}
const PUD_SkillTree::UnlockedSkill* SkillTreeUtility::GetUnlockedSkill(int i_Tier, std::string_view i_SkillId,
                                                                       PlayerState& p) {
    const auto tree = p.Get<PUD_SkillTrees>().GetByTier(i_Tier);
    return tree ? tree->GetUnlockedSkillById(i_SkillId) : nullptr;
}

SkillStatus SkillTreeUtility::GetSkillStatus(int i_Tier, const PTD_SkillTree& i_Tree, const Node& i_Skill,
                                             PlayerState& p) {
    // By its value and not by its share: the table may have more to give than when it was drawn.
    if (const auto* unlocked = GetUnlockedSkill(i_Tier, i_Skill.id, p))
        return unlocked->absoluteValue >= i_Skill.maxValue - ValueLadder::c_Tolerance ? SkillStatus::Maxed
                                                                                      : SkillStatus::Unlocked;
    // All parents must be unlocked, not just one; they are indexes into the nodes of the same
    // tree. A skill without parents is open from the start, as all_of is true for an empty list.
    const bool bOpen = std::all_of(i_Skill.parents.begin(), i_Skill.parents.end(), [&](int i_Parent) {
        return GetUnlockedSkill(i_Tier, i_Tree.nodes[size_t(i_Parent)].id, p) != nullptr;
    });
    return bOpen ? SkillStatus::ToBeUnlocked : SkillStatus::Locked;
}
SkillStatus SkillTreeUtility::GetSkillStatus(int i_Tier, std::string_view i_SkillId, PlayerState& p) {
    const auto tree = GetTree(i_Tier, p);
    const Node* skill = tree ? tree->GetNodeById(i_SkillId) : nullptr;
    return skill ? GetSkillStatus(i_Tier, *tree, *skill, p) : SkillStatus::None;
}

SkillTreeUtility::Cost SkillTreeUtility::GetCost(int i_Tier, PlayerState& p) {
    // Of three skills at 5, 10 and 15 with the first unlocked, total is 30 and spent is 5, so
    // NeedsTokens holds for a player with fewer than 25. Without a tree both stay 0.
    Cost cost;
    if (const auto tree = GetTree(i_Tier, p))
        for (const Node& skill : tree->nodes) {
            cost.total += skill.priceAmount;
            if (GetUnlockedSkill(i_Tier, skill.id, p)) cost.spent += skill.priceAmount;
        }
    return cost;
}
bool SkillTreeUtility::IsSkillTreeFullyUnlocked(int i_Tier, PlayerState& p) {
    const auto tree = GetTree(i_Tier, p);
    // Unlocked is enough here; the values need not be at their best.
    return tree && std::all_of(tree->nodes.begin(), tree->nodes.end(),
                               [&](const Node& i_Skill) { return GetUnlockedSkill(i_Tier, i_Skill.id, p) != nullptr; });
}
bool SkillTreeUtility::NeedsTokens(int i_Tier, PlayerState& p) {
    const Cost cost = GetCost(i_Tier, p);
    return p.Get<PUD_SkillTokens>().GetAmount(i_Tier) < cost.total - cost.spent;
}
std::string SkillTreeUtility::GetFirstUnlockableSkill(int i_Tier, PlayerState& p) {
    // The order of the nodes in the table decides which one comes first.
    if (const auto tree = GetTree(i_Tier, p))
        for (const Node& skill : tree->nodes)
            if (GetSkillStatus(i_Tier, *tree, skill, p) == SkillStatus::ToBeUnlocked) return skill.id;
    return "";
}

std::vector<const Node*> SkillTreeUtility::Choose(const PTD_SkillTree& i_Tree, const PTD_AircraftMatch& i_Aircraft) {
    std::vector<const Node*> skills;
    for (const Node& skill : i_Tree.nodes) {
        const auto& tags = skill.aircraftTags;
        const bool bForClass = tags.empty() || std::find(tags.begin(), tags.end(), i_Aircraft.tag) != tags.end();
        // An aircraft id on a skill outweighs its tags; only a skill without one goes by tag, and
        // then no tags means every aircraft. The pointers lead into i_Tree and last no longer than
        // it does.
        if (skill.aircraftId.empty() ? bForClass : skill.aircraftId == i_Aircraft.id) skills.push_back(&skill);
    }
    return skills;
}
std::vector<const Node*> SkillTreeUtility::GetSkillsFor(const std::string& i_AircraftId, PlayerState& p) {
    const auto aircraft = p.Title<PTD_AircraftsMatch>().GetEntryById(i_AircraftId);
    const auto tree = GetTree(AircraftTierUtility::GetAircraftTier(i_AircraftId, p), p);
    return aircraft && tree ? Choose(*tree, *aircraft) : std::vector<const Node*>();
}

static float ShareOf(int i_Tier, const Node& i_Skill, PlayerState& p) {
    const auto* unlocked = SkillTreeUtility::GetUnlockedSkill(i_Tier, i_Skill.id, p);
    return unlocked ? Ladder::ShareOf(i_Skill.ladder, unlocked->absoluteValue) : 0;
}
float SkillTreeUtility::GetLearned(const std::string& i_AircraftId, PlayerState& p) {
    const int tier = AircraftTierUtility::GetAircraftTier(i_AircraftId, p);
    float sum = 0;
    for (const Node* skill : GetSkillsFor(i_AircraftId, p)) sum += ShareOf(tier, *skill, p);
    return sum;
}
float SkillTreeUtility::GetProgress(int i_Tier, PlayerState& p) {
    const auto tree = GetTree(i_Tier, p);
    float sum = 0;
    // Locked skills add 0 but still count in the division: shares of 1, 0.5, 0 and 0 give 0.375.
    // GetLearned returns a plain sum instead, and only of the skills for its aircraft.
    for (size_t i = 0; tree && i < tree->nodes.size(); ++i) sum += ShareOf(i_Tier, tree->nodes[i], p);
    return tree ? sum / float(tree->nodes.size()) : 0;
}

void SkillTreeUtility::Unlock(int i_Tier, const std::string& i_SkillId, PlayerState& p) {
    const auto tree = GetTree(i_Tier, p);
    const Node* skill = tree ? tree->GetNodeById(i_SkillId) : nullptr;
    if (!IsAccessible(p) || !skill || AircraftTierUtility::IsTierLocked(i_Tier, p) ||
        GetSkillStatus(i_Tier, *tree, *skill, p) != SkillStatus::ToBeUnlocked)
        throw RuleBroken("This skill can't be unlocked now", BrokenRules::SkillNotAvailable);
    // The checks come before the payment, and the payment before the record: when the tokens are
    // short Pay throws, and the skill stays locked.
    PriceUtility::Pay({Currency::SkillTokensOf(i_Tier), skill->priceAmount}, p);
    // Begins at the lowest value, with a share of 0.
    p.Get<PUD_SkillTrees>().Put(i_Tier, {skill->id, 0, skill->minValue});
}
SkillTreeUtility::Drawn SkillTreeUtility::Draw(int i_Tier, const std::string& i_SkillId, int i_PriceIndex,
                                               bool i_bAlternative, PlayerState& p) {
    const auto tree = GetTree(i_Tier, p);
    const Node* skill = tree ? tree->GetNodeById(i_SkillId) : nullptr;
    const auto* unlocked = GetUnlockedSkill(i_Tier, i_SkillId, p);
    if (!skill || !unlocked) throw RuleBroken("This skill is not unlocked", BrokenRules::SkillNotUnlocked);
    if (i_PriceIndex < 0 || i_PriceIndex >= int(tree->rerollPrices.size()))
        throw RuleBroken("There is no such offer", BrokenRules::IllegalRerollIndex);
    const auto& offer = tree->rerollPrices[size_t(i_PriceIndex)];
    // A copy, since the pointer holds only until the document changes, and Put changes it.
    PUD_SkillTree::UnlockedSkill changed = *unlocked;
    Drawn drawn;
    drawn.values = Ladder::Buy(skill->ladder, changed.absoluteValue, offer.quantity,
                               i_bAlternative ? offer.alternativePrice : offer.price, drawn.spent, p);
    // The share follows from the value that the draws have left, so it must be worked out after
    // Buy and before Put.
    changed.relativeValue = Ladder::PartOf(skill->ladder, changed.absoluteValue);
    p.Get<PUD_SkillTrees>().Put(i_Tier, changed);
    return drawn;
}

} // namespace game
