/*
 * Decides which tiers a player has completed, unlocked and been rewarded for. A tier is completed
 * by a share of its aircraft, a share of their upgrades and, when power scores are enabled, a
 * total score. CheckUnlockedTiers turns that into the highest unlocked tier on record;
 * GetTierToReward and ClaimTierRewards then work within the tiers up to it. The score asks back
 * for an aircraft's tier, which is read from title data alone, so the two do not run in a circle.
 */
#include "game/economy/hangar/tiers.h"

#include "engine/files/preferences.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/upgrades.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

namespace game {

// The newest tier whose celebration is still to come, as this machine remembers it. GetTierToReward alone decides what is celebrated.
static constexpr const char* c_NewTier = "new_unlocked_tier";

static bool IsOwned(const std::string& i_AircraftId, PlayerState& p) {
    return p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId) != nullptr;
}
bool AircraftTierUtility::IsThere(const PTD_AircraftPurchase& i_Aircraft) {
    const DateTime now = GameTime::utcNowMain();
    // A game time no later than the default one is taken as not set, and the machine's own clock
    // stands in for it.
    return i_Aircraft.availableFrom <= (now > DateTime() ? now : DateTime::UtcNow());
}

std::vector<std::shared_ptr<const PTD_AircraftPurchase>> AircraftTierUtility::GetTdAircraftsByTier(int i_Tier,
                                                                                                   PlayerState& p) {
    std::vector<std::shared_ptr<const PTD_AircraftPurchase>> found;
    // Aircraft that are still to come are included; callers that must not count them ask IsThere.
    for (const auto& aircraft : p.Title<PTD_AircraftsPurchase>())
        if (aircraft->tier == i_Tier && aircraft->CheckAppVersion(RunningAppVersion())) found.push_back(aircraft);
    return found;
}
int AircraftTierUtility::GetNumAircraftsByTier(int i_Tier, PlayerState& p) {
    const auto all = GetTdAircraftsByTier(i_Tier, p);
    return int(std::count_if(all.begin(), all.end(), [](const auto& aircraft) { return IsThere(*aircraft); }));
}
int AircraftTierUtility::GetNumOwnedAircraftsByTier(int i_Tier, PlayerState& p) {
    const auto all = GetTdAircraftsByTier(i_Tier, p);
    return int(std::count_if(all.begin(), all.end(), [&](const auto& aircraft) { return IsOwned(aircraft->id, p); }));
}
void AircraftTierUtility::GetUpgradesByTier(int i_Tier, int& o_Total, int& o_Current, PlayerState& p) {
    o_Total = o_Current = 0;
    for (const auto& aircraft : GetTdAircraftsByTier(i_Tier, p)) {
        if (!IsThere(*aircraft)) continue;
        o_Total += UpgradesUtility::GetTotalUpgrades(aircraft->id, p);
        o_Current += UpgradesUtility::GetCurrentUpgrades(aircraft->id, p);
    }
}
int AircraftTierUtility::GetTierCompletionAircrafts(int i_Tier, PlayerState& p) {
    auto tier = p.Title<PTD_AircraftTiers>().GetAircraftTierById(i_Tier);
    // The share is cut down to a whole number: half of 5 aircraft asks for 2. The small addition
    // keeps a product such as 0.29 * 100, which is 28.999999999999996 in doubles, from losing one.
    return tier ? int(tier->aircraftCompletionPercentage * GetNumAircraftsByTier(i_Tier, p) + 1e-9) : 0;
}
int AircraftTierUtility::GetTierCompletionUpgrades(int i_Tier, PlayerState& p) {
    auto tier = p.Title<PTD_AircraftTiers>().GetAircraftTierById(i_Tier);
    int total = 0, current = 0;
    if (tier) GetUpgradesByTier(i_Tier, total, current, p);
    return tier ? int(tier->upgradeCompletionPercentage * total + 1e-9) : 0;
}

int AircraftTierUtility::GetAircraftTier(const std::string& i_AircraftId, PlayerState& p) {
    auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    return aircraft ? aircraft->tier : c_InvalidTier;
}
int AircraftTierUtility::GetHighestUnlockedTier(PlayerState& p) {
    return p.Get<PUD_UnlockedTiers>().highestUnlockedTier;
}
int AircraftTierUtility::GetHighestOwnedTier(PlayerState& p) {
    int highest = c_InvalidTier;
    for (const auto& aircraft : p.Get<PUD_OwnedAircraftsInfo>())
        highest = std::max(highest, GetAircraftTier(aircraft->id, p));
    return highest;
}
int AircraftTierUtility::GetHangarTier(PlayerState& p) {
    // Starts at 0, so an empty hangar gives the first tier, where GetHighestOwnedTier gives
    // c_InvalidTier for a player without aircraft.
    int highest = 0;
    for (const auto& slot : p.Get<PUD_Hangar>()) highest = std::max(highest, GetAircraftTier(slot->aircraft, p));
    return highest;
}

bool AircraftTierUtility::IsTierCompleted(int i_Tier, PlayerState& p) {
    const auto tier = p.Title<PTD_AircraftTiers>().GetAircraftTierById(i_Tier);
    // A tier that is not in the table, or has no aircraft, must not stand in the way of the next.
    if (!tier || GetTdAircraftsByTier(i_Tier, p).empty()) return true;
    int total = 0, current = 0;
    GetUpgradesByTier(i_Tier, total, current, p);
    // The score is that of all owned aircraft, not just of those in this tier.
    return current >= GetTierCompletionUpgrades(i_Tier, p) &&
           GetNumOwnedAircraftsByTier(i_Tier, p) >= GetTierCompletionAircrafts(i_Tier, p) &&
           (!PowerScoreUtility::IsEnabled(p) || PowerScoreUtility::GetTotalPowerScore(p) >= tier->powerScoreCompletion);
}
bool AircraftTierUtility::IsTierUnlocked(int i_Tier, PlayerState& p) {
    // From the highest one that is open for good each completed one leads on to the next.
    const int open = std::max({0, GetHighestUnlockedTier(p), GetHighestOwnedTier(p)});
    for (const auto& tier : p.Title<PTD_AircraftTiers>())
        if (tier->id >= open && tier->id < i_Tier && !IsTierCompleted(tier->id, p)) return false;
    return true;
}
bool AircraftTierUtility::CheckUnlockedTiers(PlayerState& p) {
    const int before = GetHighestUnlockedTier(p);
    int highest = before;
    // Goes on to the first id that the table lacks, so several tiers can open at once. The
    // document is written only when the highest one has changed.
    for (int tier = before + 1; p.Title<PTD_AircraftTiers>().GetAircraftTierById(tier); ++tier)
        if (IsTierUnlocked(tier, p)) highest = tier;
    if (highest == before) return false;
    p.Get<PUD_UnlockedTiers>().SetHighestUnlockedTier(highest);
    return true;
}

bool AircraftTierUtility::IsNextTierOpenedByScore(PlayerState& p) {
    const PTD_AircraftTiers& tiers = p.Title<PTD_AircraftTiers>();
    const int highest = GetHighestUnlockedTier(p);
    const auto tier = tiers.GetAircraftTierById(highest);
    return tier && tier->powerScoreCompletion > 0 && tiers.GetAircraftTierById(highest + 1) &&
           PowerScoreUtility::IsEnabled(p);
}

void AircraftTierUtility::PlayerPref_SetNewUnlockedTier(int i_Tier) {
    // A newer tier that is still waiting is not overwritten by an older one.
    if (PlayerPref_HasNewUnlockedTier() && i_Tier < PlayerPref_GetNewUnlockedTier()) return;
    Preferences::SetInt(c_NewTier, i_Tier);
    Preferences::Save();
}
bool AircraftTierUtility::PlayerPref_HasNewUnlockedTier() {
    return Preferences::Has(c_NewTier);
}
int AircraftTierUtility::PlayerPref_GetNewUnlockedTier() {
    return Preferences::GetInt(c_NewTier, 0);
}
void AircraftTierUtility::PlayerPref_ConsumeNewUnlockedTier() {
    Preferences::Delete(c_NewTier);
    Preferences::Save();
}

int AircraftTierUtility::GetTierToReward() {
    const RewardedTiers& rewarded = *GamePlayFab::Get<PUD_RewardedTiers>();
    // Lowest first, so that tiers opened together are celebrated in order. Tier 0 is left out.
    for (int tier = 1; tier <= GetHighestUnlockedTier(); ++tier)
        if (!rewarded.IsRewarded(tier)) return tier;
    return c_InvalidTier;
}
std::vector<Reward> AircraftTierUtility::ComputeRewardsForTier(int i_Tier, PlayerState& p) {
    auto tier = p.Title<PTD_AircraftTiers>().GetAircraftTierById(i_Tier);
    return tier ? tier->rewards : std::vector<Reward>();
}
std::vector<Reward> AircraftTierUtility::ClaimTierRewards(int i_Tier, PlayerState& p) {
    PUD_RewardedTiers& rewarded = p.Get<PUD_RewardedTiers>();
    Expect(i_Tier >= 0 && i_Tier <= GetHighestUnlockedTier(p), "This tier is locked");
    Expect(!rewarded.IsRewarded(i_Tier), "This tier has been rewarded");
    // Marks the tier before its rewards are handed back, so that a second claim fails at the check
    // above. Granting them is left to the caller.
    rewarded.Change([&](RewardedTiers& o_Tiers) { o_Tiers.rewardedTiers.push_back(i_Tier); });
    return ComputeRewardsForTier(i_Tier, p);
}
std::string AircraftTierUtility::GetTierRomanNumber(int i_Tier) {
    // Tiers count from 0 and numerals from I: tier 3 reads IV, and a negative one reads I.
    return NumberUtility::GetRomanNumberString(std::max(i_Tier, 0) + 1);
}

} // namespace game
