// Prices of every kind, paid from whatever balances one has at hand.
#pragma once

#include "game/economy/player_state.h"
#include "game/records/prices.h"

namespace game::Payment {

bool CanPay(const Price& i_Price, PlayerState& p = LivePlayer()); // false for no price at all
void Take(const Price& i_Price, PlayerState& p);                  // RuleBroken when there is not enough
std::string SignOf(const Price& i_Price);                         // the shape that stands beside the amount

} // namespace game::Payment
