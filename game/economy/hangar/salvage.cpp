#include "game/economy/hangar/salvage.h"

#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/userdata/hangar/aircraft.h"

#include <algorithm>

namespace game {

bool SalvageCoinsUtility::IsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Salvage, p);
}
// What an upgrade needs follows from the depot and the tables as they are now, so levels that come later keep their cards.
int32_t SalvageCoinsUtility::GetExtraCards(const std::string& i_AircraftId, PlayerState& p) {
    const int32_t held = AircraftCurrencyUtility::GetAircraftCards(i_AircraftId, p);
    if (held <= 0 || !p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId)) return 0;
    return std::max(held - AircraftCurrencyUtility::GetAircraftRemainingCards(i_AircraftId, p), 0);
}
int32_t SalvageCoinsUtility::GetAllExtraCards(PlayerState& p) {
    int32_t cards = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) cards += GetExtraCards(owned->id, p);
    return cards;
}
int32_t SalvageCoinsUtility::ComputeExpectedSalvageCoins(int32_t i_Cards) {
    constexpr int32_t c_CoinsForCard = 1; // as for the cards of a chest that nobody can use
    return std::max(i_Cards, 0) * c_CoinsForCard;
}
Reward SalvageCoinsUtility::ConvertCards(const std::string& i_AircraftId, PlayerState& p) {
    Expect(IsAccessible(p), "Nobody takes cards yet");
    int32_t converted = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) {
        const int32_t extra = i_AircraftId.empty() || owned->id == i_AircraftId ? GetExtraCards(owned->id, p) : 0;
        if (extra <= 0) continue;
        AircraftCurrencyUtility::AddCards(owned->id, -extra, p);
        converted += extra;
    }
    Expect(converted > 0, "All cards are needed");
    return Reward(Currency::SalvageCoins, ComputeExpectedSalvageCoins(converted));
}

} // namespace game
