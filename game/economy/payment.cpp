/*
 * Pays a price either from a backend balance, when its currency has a backend code, or from the
 * player's custom currencies. Take repeats the check of CanPay before it deducts anything.
 */
#include "game/economy/payment.h"

#include "game/economy/price_utility.h"
#include "game/titledata/store/goods.h"
#include "game/userdata/store/currencies.h"

namespace game {

bool Payment::CanPay(const Price& i_Price, PlayerState& p) {
    // An amount below 1 is no price, so Take throws for it as well instead of handing something
    // out for nothing.
    if (i_Price.amount < 1) return false;
    if (const char* code = PriceUtility::BackendCode(i_Price)) return p.Balance(code) >= i_Price.amount;
    return PriceUtility::IsCurrencyCustom(i_Price) &&
           p.Get<PUD_CustomCurrencies>().GetAmount(i_Price.id) >= i_Price.amount;
}
void Payment::Take(const Price& i_Price, PlayerState& p) {
    Expect(CanPay(i_Price, p), "There is not enough of " + i_Price.id);
    if (const char* code = PriceUtility::BackendCode(i_Price)) return p.ChangeBalance(code, -int64_t(i_Price.amount));
    p.Get<PUD_CustomCurrencies>().ChangeAmount(i_Price.id, -i_Price.amount);
}
std::string Payment::SignOf(const Price& i_Price) {
    if (PriceUtility::IsCurrencySoft(i_Price)) return "icon coin";
    if (!PriceUtility::IsCurrencyCustom(i_Price)) return "icon gem";
    const auto currency = GamePlayFab::Get<PTD_CustomCurrencies>()->GetEntryById(i_Price.id);
    // A custom currency without an entry in the title data falls back to the coin.
    return "icon " + (currency ? currency->assetKey : "coin");
}

} // namespace game
