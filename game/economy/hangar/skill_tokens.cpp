/*
 * Counts the player's tokens by tier and decides for which tiers more of them are of use.
 * GetDropTiers reads from title data which tiers a drop may serve, GetTiersInNeed narrows these to
 * trees still short of tokens, and IsOfUse judges a reward of random tokens by whether that leaves
 * a tier.
 */
#include "game/economy/hangar/skill_tokens.h"

#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/userdata/hangar/slots.h"

namespace game {

int32_t SkillTokensUtility::GetAmount(int i_Tier, PlayerState& p) {
    return p.Get<PUD_SkillTokens>().GetAmount(i_Tier);
}
void SkillTokensUtility::ChangeAmount(int i_Tier, int64_t i_Difference, PlayerState& p) {
    p.Get<PUD_SkillTokens>().ChangeAmount(i_Tier, i_Difference);
}

int SkillTokensUtility::TierFromString(std::string_view i_Text) {
    int tier = -1;
    return ReadNumber(i_Text, tier) && tier >= 0 ? tier : -1;
}
int SkillTokensUtility::TierFromReward(const Reward& i_Reward) {
    return i_Reward.type == Reward::Type::SpecificSkillToken ? TierFromString(i_Reward.id) : -1;
}

std::vector<int> SkillTokensUtility::GetDropTiers(const std::string& i_DropId, PlayerState& p) {
    const auto drop = p.Title<PTD_SkillTokensDrops>().GetEntryById(i_DropId);
    const int highest = AircraftTierUtility::GetHighestUnlockedTier(p);
    // An unknown drop is treated as one without a mode and ends with no tiers at all.
    const SkillTokensDropMode mode = drop ? drop->mode : SkillTokensDropMode::None;
    std::vector<int> tiers;
    auto add = [&](int i_From, int i_To) {
        // Stops at the first tier that the title data lack, so a range that reaches too far is cut
        // short.
        for (int tier = std::max(i_From, 0); tier <= i_To && p.Title<PTD_AircraftTiers>().GetAircraftTierById(tier);
             ++tier)
            tiers.push_back(tier);
    };
    if (mode == SkillTokensDropMode::Specific) add(drop->tiers.from, drop->tiers.to);
    if (mode == SkillTokensDropMode::Random) add(0, highest);
    // Going down from the highest tier, the first in need is taken alone: with 3 unlocked, and 3
    // and 2 supplied, a needy tier 1 gives {1}. When none is in need, the unlocked tiers from 0 up
    // are returned.
    if (mode == SkillTokensDropMode::HighestUnlockedTier) {
        for (int tier = highest; tier >= 0; --tier)
            if (SkillTreeUtility::NeedsTokens(tier, p)) return {tier};
        add(0, highest);
    }
    return tiers;
}
std::vector<int> SkillTokensUtility::GetTiersInNeed(const std::string& i_DropId, PlayerState& p) {
    std::vector<int> inNeed, inHangar;
    if (!SkillTreeUtility::IsAccessible(p)) return {};
    for (int tier : GetDropTiers(i_DropId, p))
        if (SkillTreeUtility::NeedsTokens(tier, p)) inNeed.push_back(tier);
    for (int tier : inNeed)
        for (const auto& slot : p.Get<PUD_Hangar>())
            if (AircraftTierUtility::GetAircraftTier(slot->aircraft, p) == tier) {
                inHangar.push_back(tier);
                // One aircraft is enough; a second of the same tier would list it twice.
                break;
            }
    return inHangar.empty() ? inNeed : inHangar;
}
bool SkillTokensUtility::CanEarnSkillTokens(PlayerState& p) {
    if (!SkillTreeUtility::IsAccessible(p)) return false;
    for (int tier = 0; tier <= AircraftTierUtility::GetHighestUnlockedTier(p); ++tier)
        if (SkillTreeUtility::NeedsTokens(tier, p)) return true;
    return false;
}
bool SkillTokensUtility::IsOfUse(const Reward& i_Reward, PlayerState& p) {
    if (i_Reward.type == Reward::Type::RandomSkillTokens) return !GetTiersInNeed(i_Reward.id, p).empty();
    // Rewards that are no tokens count as of use.
    return i_Reward.type != Reward::Type::SpecificSkillToken ||
           SkillTreeUtility::NeedsTokens(TierFromReward(i_Reward), p);
}

} // namespace game
