// PriceUtility makes prices, and says whether the player can pay them. One price stands for a thing, in one currency:
// the button shows it, the check tests it, and game and backend take the same.
//
//   Price price = PriceUtility::OnePrice(slot->vcs, slot->vcp);
//   int32_t missing = 0;
//   if (PriceUtility::CanPay(price, &missing)) ...
#pragma once

#include "game/economy/player_state.h"
#include "game/records/prices.h"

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

// A currency of its own that no document names is a mistake there, and nothing can be bought with it.
bool IsKnown(const Currency& i_Currency, PlayerState& p = LivePlayer());
int32_t Held(const Currency& i_Currency, PlayerState& p = LivePlayer());
bool CanPay(const Price& i_Price, int32_t* o_Missing = nullptr, PlayerState& p = LivePlayer());
void Pay(const Price& i_Price, PlayerState& p); // RuleBroken when there is not enough, or no such currency

} // namespace PriceUtility

} // namespace game
