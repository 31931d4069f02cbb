/*
 * Converts between soft and premium currency, and checks and takes prices in any currency the game
 * has. A currency's kind decides where its amount lives: fame, skill tokens and custom currencies
 * each have their own store, the rest are balances of the player. Held and Pay choose by the same
 * kinds, so a new kind with its own store needs a case in both.
 */
#include "game/economy/store/price_utility.h"

#include "framework/backend/balances.h"
#include "game/common/documents.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/titledata/configs.h"
#include "game/titledata/store/goods.h"
#include "game/userdata/store/currencies.h"
#include "game/userdata/store/fame.h"

namespace game {

int32_t CurrencyUtility::ConvertSoftToPremium(int32_t i_Soft, int32_t i_Rate) {
    int64_t rate = std::max(i_Rate, 1);
    // Adding rate - 1 rounds up: 250 soft at a rate of 100 is 349 / 100, so 3 premium. Soft
    // amounts below 0 give 0. The sum is made in 64 bits and cannot overflow.
    return int32_t((std::max(i_Soft, 0) + rate - 1) / rate);
}
int32_t CurrencyUtility::ConvertPremiumToSoft(int32_t i_Premium, int32_t i_Rate) {
    int64_t soft = int64_t(i_Premium) * std::max(i_Rate, 1);
    // 30,000,000 premium at a rate of 100 would be 3 billion, so it stops at INT32_MAX. Negative
    // amounts stay negative.
    return int32_t(std::clamp<int64_t>(soft, INT32_MIN, INT32_MAX));
}
static int32_t Rate() {
    int32_t rate = GamePlayFab::Get<PTD_Configs>()->vcpToVcs;
    if (rate <= 0)
        Log::Warning(
            "[Currency] Vcp To Vcs value in PTD_Config is less or equal to zero. 1 will be used but you should "
            "adjust the value.");
    // Returned as it is, even when not above 0; both conversions raise it to 1 themselves.
    return rate;
}
int32_t CurrencyUtility::ConvertSoftToPremium(int32_t i_Soft) {
    return ConvertSoftToPremium(i_Soft, Rate());
}
int32_t CurrencyUtility::ConvertPremiumToSoft(int32_t i_Premium) {
    return ConvertPremiumToSoft(i_Premium, Rate());
}

Price PriceUtility::OnePrice(int32_t i_Soft, int32_t i_Premium) {
    // When neither amount is above 0 the result is a gold price of i_Premium, so two zeros make a
    // price of 0 gold.
    return i_Soft > 0 ? Price{Currency::Silver, i_Soft} : Price{Currency::Gold, i_Premium};
}

bool PriceUtility::IsKnown(const Currency& i_Currency, PlayerState& p) {
    if (i_Currency.kind() != Currency::Custom) return i_Currency != Currency::None;
    return p.Title<PTD_CustomCurrencies>().GetEntryById(i_Currency.ownId()) != nullptr;
}
int32_t PriceUtility::Held(const Currency& i_Currency, PlayerState& p) {
    switch (i_Currency.kind()) {
        case Currency::None:
            return 0;
        case Currency::Fame:
            return p.Get<PUD_Fame>().value;
        case Currency::SkillTokens:
            return SkillTokensUtility::GetAmount(i_Currency.tier(), p);
        case Currency::Custom:
            return p.Get<PUD_CustomCurrencies>().GetAmount(i_Currency.ownId());
        default:
            return p.Balance(i_Currency.kind());
    }
}
bool PriceUtility::CanPay(const Price& i_Price, int32_t* o_Missing, PlayerState& p) {
    const bool bKnown = IsKnown(i_Price.currency, p);
    // A price of 500 with 320 held leaves 180 missing; with 600 held it is -100, reported as 0.
    // For an unknown currency o_Missing is 0 too, so only the returned value tells that it cannot
    // be paid.
    const int64_t missing = bKnown ? int64_t(i_Price.amount) - Held(i_Price.currency, p) : 0;
    if (o_Missing) *o_Missing = int32_t(std::clamp<int64_t>(missing, 0, INT32_MAX));
    return bKnown && missing <= 0;
}
void PriceUtility::Pay(const Price& i_Price, PlayerState& p) {
    const Currency& currency = i_Price.currency;
    Expect(IsKnown(currency, p), "There is no currency '" + currency.priceId() + "'");
    // A negative price would pass CanPay and then add money, hence the test of its sign. It also
    // keeps the negation below from overflowing.
    Expect(i_Price.amount >= 0 && CanPay(i_Price, nullptr, p), "The player cannot pay this");
    const int32_t difference = -i_Price.amount;
    switch (currency.kind()) {
        case Currency::Fame:
            return p.Get<PUD_Fame>().Change([&](Fame& o_Fame) { o_Fame.value += difference; });
        case Currency::SkillTokens:
            return SkillTokensUtility::ChangeAmount(currency.tier(), difference, p);
        case Currency::Custom:
            return p.Get<PUD_CustomCurrencies>().ChangeAmount(currency.ownId(), difference);
        default:
            return p.ChangeBalance(currency.kind(), difference);
    }
}

} // namespace game
