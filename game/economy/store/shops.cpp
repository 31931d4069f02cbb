/*
 * Lists what the silver, chest and consumables shops show a player, and sells from those lists.
 * Each purchase checks that its feature is enabled, finds the entry with OnSale among what is
 * shown now, takes gold or counts a film, and returns the contents for the caller to grant. Silver
 * amounts are multiplied by a factor for the player's highest unlocked tier, and the bGrows flag
 * of a reward keeps that from happening twice.
 */
#include "game/economy/store/shops.h"

#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/ads_utility.h"

#include <algorithm>

namespace game {

// Tiers beyond the list use its last factor: with 3 factors, tier 5 reads index 2. A tier below 0
// reads the first, and an empty list means a factor of 1.
static float OfTier(const std::vector<float>& i_Factors, PlayerState& p) {
    if (i_Factors.empty()) return 1;
    return i_Factors[size_t(std::clamp(AircraftTierUtility::GetHighestUnlockedTier(p), 0, int(i_Factors.size()) - 1))];
}
static int32_t Times(int64_t i_Silver, float i_Factor) {
    // Fractions are cut off: 25 silver at a factor of 1.5 is 37. The limit is applied while the
    // value is still a double, since converting one that is too large to int32_t is undefined.
    return int32_t(std::min(double(i_Silver) * i_Factor, double(INT32_MAX)));
}
float Shops::SilverFactor(PlayerState& p) {
    return OfTier(p.Title<PTD_SilverShopConfig>().factors, p);
}
int32_t Shops::Grown(int64_t i_Silver, PlayerState& p) {
    return Times(i_Silver, SilverFactor(p));
}
int32_t Shops::GrownPay(int64_t i_Silver, PlayerState& p) {
    const SilverShopConfig& config = p.Title<PTD_SilverShopConfig>();
    // Silver paid for battles may have factors of its own; without them it grows like the rest.
    return Times(i_Silver, OfTier(config.battleFactors.empty() ? config.factors : config.battleFactors, p));
}
Reward Shops::Grown(Reward i_Promised, PlayerState& p) {
    // The flag is taken off as it is read. 100 silver at a factor of 1.5 comes back as 150, and a
    // second call leaves it at 150.
    const bool bGrows = std::exchange(i_Promised.bGrows, false);
    if (bGrows && i_Promised.currency() == Currency::Silver) i_Promised.amount = Grown(i_Promised.amount, p);
    return i_Promised;
}

std::vector<PTD_SilverShop::Record> Shops::SilverPacks(PlayerState& p) {
    std::vector<PTD_SilverShop::Record> packs;
    for (const auto& pack : p.Title<PTD_SilverShop>())
        if (pack->bVisible && pack->vcpCost > 0 && pack->amount > 0) packs.push_back(pack);
    return packs;
}
// Only skill tokens and blueprints can be of no use; any other type passes. Blueprints of one
// named aircraft are also refused while IsThere says no for it.
bool Shops::IsOfUse(const Reward& i_Reward, PlayerState& p) {
    if (i_Reward.type == Reward::Type::RandomSkillTokens || i_Reward.type == Reward::Type::SpecificSkillToken)
        return SkillTokensUtility::CanEarnSkillTokens(p);
    const bool bOfOne = i_Reward.type == Reward::Type::SpecificAircraftBlueprint;
    if (!bOfOne && i_Reward.type != Reward::Type::RandomAircraftBlueprints) return true;
    const auto aircraft = bOfOne ? p.Title<PTD_AircraftsPurchase>().GetEntryById(i_Reward.id) : nullptr;
    const bool bAnnounced = aircraft && !AircraftTierUtility::IsThere(*aircraft);
    return !bAnnounced && AircraftCurrencyUtility::CanEarnBlueprints(p);
}
std::vector<PTD_ChestsShop::Record> Shops::Chests(PlayerState& p, bool i_bVip) {
    const int tier = AircraftTierUtility::GetHighestUnlockedTier(p);
    std::vector<PTD_ChestsShop::Record> chests;
    for (const auto& chest : p.Title<PTD_ChestsShop>())
        if (chest->IsVisibleFor(tier) && (i_bVip || !chest->bVipOnly) &&
            std::all_of(chest->rewards.begin(), chest->rewards.end(),
                        [&](const Reward& i_Reward) { return IsOfUse(i_Reward, p); }))
            chests.push_back(chest);
    return chests;
}
AdsPlacementType Shops::FilmsFor(const PTD_ChestsShopEntry& i_Chest) {
    // Chests for VIPs have their own place for films, and the limit is looked up by place.
    return i_Chest.bVipOnly ? AdsPlacementType::ShopChestsVip : AdsPlacementType::ShopChests;
}
std::vector<PTD_ConsumablesStore::Record> Shops::ConsumablesPacks(PlayerState& p) {
    std::vector<PTD_ConsumablesStore::Record> packs;
    for (const auto& pack : p.Title<PTD_ConsumablesStore>())
        if (pack->bVisible && pack->priceVcp > 0) packs.push_back(pack);
    return packs;
}

std::vector<Reward> Shops::ContentsOf(const PTD_SilverShopEntry& i_Pack, PlayerState& p) {
    return {Reward(Currency::Silver, Grown(i_Pack.amount, p))};
}
std::vector<Reward> Shops::ContentsOf(const PTD_ChestsShopEntry& i_Chest, PlayerState& p) {
    std::vector<Reward> rewards = i_Chest.rewards;
    for (Reward& reward : rewards) {
        // Set for each reward, so silver in chests grows whatever the title data says; Grown
        // clears it again.
        reward.bGrows = true;
        reward = Grown(reward, p);
    }
    return rewards;
}

// Searches only the list it is given, so an entry hidden from this player fails like an unknown
// one. The record is returned by value because callers pass a temporary list that is gone after
// the call.
template <class Records>
static typename Records::value_type OnSale(const Records& i_Records, const std::string& i_Id) {
    const auto found = std::find_if(i_Records.begin(), i_Records.end(), [&](const auto& r) { return r->id == i_Id; });
    if (found == i_Records.end()) throw RuleBroken(i_Id + " is not on sale", BrokenRules::NotInDateRange);
    return *found;
}
static void Pay(int64_t i_Gold, PlayerState& p) {
    p.ChangeBalance(Currency::Gold, -i_Gold);
}

std::vector<Reward> Shops::BuySilver(const std::string& i_EntryId, PlayerState& p) {
    Expect(FeaturesFlagsUtility::IsEnabled(Feature::SilverShop, p), "The silver shop is closed");
    const auto pack = OnSale(SilverPacks(p), i_EntryId);
    Pay(pack->vcpCost, p);
    return ContentsOf(*pack, p);
}
std::vector<Reward> Shops::BuyChest(const std::string& i_ChestId, PlayerState& p, DateTime i_Now, bool i_bVip) {
    Expect(FeaturesFlagsUtility::IsEnabled(Feature::ChestsShop, p), "The shop for chests is closed");
    const auto chest = OnSale(Chests(p, i_bVip), i_ChestId);
    // A chest without a gold price is paid for with a film. CountWatch throws when the limit is
    // reached, and then no contents are returned.
    if (chest->vcpCost > 0)
        Pay(chest->vcpCost, p);
    else
        AdsUtility::CountWatch(FilmsFor(*chest), p, i_Now); // also when no film is asked for
    return ContentsOf(*chest, p);
}
std::vector<Reward> Shops::BuyConsumables(const std::string& i_PackId, int32_t i_Quantity, PlayerState& p) {
    Expect(i_Quantity >= 1 && i_Quantity <= c_MostPacks, "One buys from 1 to 99 packs at a time");
    Expect(FeaturesFlagsUtility::IsEnabled(Feature::Consumables, p), "Consumables are not open yet");
    const auto pack = OnSale(ConsumablesPacks(p), i_PackId);
    // Widened before multiplying, so that a high price times the quantity cannot overflow 32 bits.
    Pay(int64_t(pack->priceVcp) * i_Quantity, p);
    // The amount counts packs, not pieces; the pieces are worked out when the reward is granted.
    return {Reward(pack->id, Reward::Type::Consumable, i_Quantity)};
}

} // namespace game
