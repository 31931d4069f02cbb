/*
 * Swaps a drawn reward of cards, blueprints or skill tokens for salvage coins or silver once the
 * player can put it to no use. InsteadOf decides by the reward's type and passes the drawn amount
 * on to the matching conversion. Silver payouts go through InSilver, where Shops adds the growth
 * by tier, and each replacement gets its mark in Converted.
 */
#include "game/economy/store/surplus.h"

#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/store/shops.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

Reward Surplus::Converted(const Currency& i_Currency, int32_t i_Amount) {
    Reward reward(i_Currency, i_Amount);
    reward.customData = R"({"converted":true})";
    return reward;
}
Reward Surplus::InSilver(int i_Amount, int i_Each, PlayerState& p) {
    // The product is taken in 64 bits, so it cannot overflow before Grown scales it.
    return Converted(Currency::Silver, Shops::Grown(int64_t(i_Amount) * i_Each, p));
}
Reward Surplus::ForCards(int i_Amount, PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Salvage, p)
               ? Converted(Currency::SalvageCoins, i_Amount)
               : InSilver(i_Amount, p.Title<PTD_UpgradesConfig>().cardsToVcs, p);
}
Reward Surplus::ForBlueprints(int i_Amount, PlayerState& p) {
    return InSilver(i_Amount, 2 * p.Title<PTD_UpgradesConfig>().cardsToVcs, p);
}
Reward Surplus::ForSkillTokens(int i_Amount, PlayerState& p) {
    constexpr int c_SilverForToken = 150;
    return InSilver(i_Amount, c_SilverForToken, p);
}

static bool CanUseCards(PlayerState& p) {
    // One aircraft with more cards remaining than it holds is enough; 40 remaining and 40 held
    // does not count, and without any aircraft the answer is no.
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>())
        if (AircraftCurrencyUtility::GetAircraftRemainingCards(owned->id, p) >
            AircraftCurrencyUtility::GetAircraftCards(owned->id, p))
            return true;
    return false;
}
Reward Surplus::InsteadOf(const Reward& i_Drawn, PlayerState& p) {
    switch (i_Drawn.type) {
        case Reward::Type::RandomAircraftCards:
            return CanUseCards(p) ? i_Drawn : ForCards(i_Drawn.amount, p);
        case Reward::Type::RandomAircraftBlueprints:
            return AircraftCurrencyUtility::CanEarnBlueprints(p) ? i_Drawn : ForBlueprints(i_Drawn.amount, p);
        case Reward::Type::RandomSkillTokens: // nobody could know yet what they are
            // Tokens are converted only when the skill tree is accessible and none can be earned.
            return !SkillTreeUtility::IsAccessible(p) || SkillTokensUtility::CanEarnSkillTokens(p)
                       ? i_Drawn
                       : ForSkillTokens(i_Drawn.amount, p);
        default:
            return i_Drawn;
    }
}

} // namespace game
