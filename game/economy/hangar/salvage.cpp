/*
 * Works out how many cards an aircraft holds beyond what its upgrades still need, and trades them
 * for coins at a rate from title data. GetExtraCards is the base of it: the preview and
 * ConvertCards both count with it, so that the coins shown are the coins returned.
 */
#include "game/economy/hangar/salvage.h"

#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/store/limited_shops.h"
#include "game/userdata/hangar/aircraft.h"

#include <algorithm>
#include <cmath>

namespace game {

bool SalvageCoinsUtility::IsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Salvage, p) &&
           p.Title<PTD_SalvageCoinsConfig>().cardsMultiplier > 0;
}
// What an upgrade needs follows from the depot and the tables as they are now, so levels that come later keep their cards.
int32_t SalvageCoinsUtility::GetExtraCards(const std::string& i_AircraftId, PlayerState& p) {
    const int32_t held = AircraftCurrencyUtility::GetAircraftCards(i_AircraftId, p);
    // Cards of an aircraft that is not owned count as none, and a depot with fewer than are needed
    // gives 0, not a debt.
    if (held <= 0 || !p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId)) return 0;
    return std::max(held - AircraftCurrencyUtility::GetAircraftRemainingCards(i_AircraftId, p), 0);
}
int32_t SalvageCoinsUtility::GetAllExtraCards(PlayerState& p) {
    int32_t cards = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) cards += GetExtraCards(owned->id, p);
    return cards;
}
static int32_t CoinsFor(const std::string& i_AircraftId, int32_t i_Cards, PlayerState& p) {
    const SalvageCoinsConfig& config = p.Title<PTD_SalvageCoinsConfig>();
    const auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    double worth = config.cardsMultiplier;
    if (aircraft && p.Title<PTD_AircraftRaritiesConfig>().bRaritySystemActive)
        for (const SalvageCoinsConfig::Rarity& rarity : config.rarities)
            if (rarity.id == aircraft->rarity) worth *= rarity.multiplier;
    constexpr double c_Rounding = 1e-4; // 0.1 is a little more than a tenth, and is not to bring another coin
    // Part of a coin is rounded up: at 0.1 a card, 11 cards bring 2 coins. Ten cards may come to
    // 1.00000001, which less the rounding gives 1 and not 2; no cards give 0.
    return int32_t(std::ceil(std::max(worth, 0.) * std::max(i_Cards, 0) - c_Rounding));
}
int32_t SalvageCoinsUtility::ComputeExpectedSalvageCoins(const std::string& i_AircraftId, PlayerState& p) {
    // Each aircraft is rounded by itself, so the sum for all equals that of converting them one
    // after the other.
    int32_t coins = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>())
        if (i_AircraftId.empty() || owned->id == i_AircraftId)
            coins += CoinsFor(owned->id, GetExtraCards(owned->id, p), p);
    return coins;
}
Reward SalvageCoinsUtility::ConvertCards(const std::string& i_AircraftId, PlayerState& p) {
    Expect(IsAccessible(p), "Nobody takes cards yet");
    // The coins must be counted before the loop below takes the cards, for both go by what
    // GetExtraCards finds in the depot.
    const int32_t coins = ComputeExpectedSalvageCoins(i_AircraftId, p);
    Expect(coins > 0, "All cards are needed, or worth nothing");
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) {
        const int32_t extra = i_AircraftId.empty() || owned->id == i_AircraftId ? GetExtraCards(owned->id, p) : 0;
        if (extra <= 0) continue;
        AircraftCurrencyUtility::AddCards(owned->id, -extra, p);
    }
    return Reward(Currency::SalvageCoins, coins);
}

} // namespace game
