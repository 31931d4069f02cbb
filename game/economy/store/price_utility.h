// What things cost, and whether the player can pay. One price stands for a thing, in one currency: the button shows it, the
// check tests it, and game and backend take the same.
//
//   Price price = PriceUtility::OnePrice(slot->vcs, slot->vcp);
//   int32_t missing = 0;
//   if (PriceUtility::CanPay(price, &missing)) ...
#pragma once

#include "game/economy/player_state.h"
#include "game/records/prices.h"
#include "game/records/reward.h"

#include <optional>

namespace game {

namespace CurrencyUtility {
// How many soft units one premium unit is worth. What is not above 0 counts as 1.
int32_t ConvertSoftToPremium(int32_t i_Soft, int32_t i_Rate); // rounded up
int32_t ConvertPremiumToSoft(int32_t i_Premium, int32_t i_Rate);
// By the rate of the title data.
int32_t ConvertSoftToPremium(int32_t i_Soft);
int32_t ConvertPremiumToSoft(int32_t i_Premium);
} // namespace CurrencyUtility

namespace PriceUtility {

Price OnePrice(int32_t i_Soft, int32_t i_Premium); // silver; gold when it costs no silver; never both

const char* BackendCode(const Price& i_Price); // "CS", "CP" or "CC" among the balances; none for anything else
int32_t Missing(const Price& i_Price, int32_t i_Held);

// In whatever it is: silver, gold, a currency of its own, fame, tokens of a tier. A price in nothing can't be paid.
int32_t Held(const Price& i_Price, PlayerState& p = LivePlayer());
bool CanPay(const Price& i_Price, int32_t* o_Missing = nullptr, PlayerState& p = LivePlayer());
void Pay(const Price& i_Price, PlayerState& p); // RuleBroken when there is not enough

bool IsCurrencySoft(const Price& i_Price);
bool IsCurrencyPremium(const Price& i_Price);
bool IsCurrencyConversion(const Price& i_Price);
bool IsCurrencyCustom(const Price& i_Price);
std::optional<Reward> ToReward(const Price& i_Price); // none when it is no currency, or nothing

} // namespace PriceUtility

} // namespace game
