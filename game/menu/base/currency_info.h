// CurrencyInfo has what the menu says of a currency: its sign, its name, what it is for, and where the market sells
// more of it. All widgets and popups ask here, so a new currency needs no second place.
#pragma once

#include "game/common/namespace.h"
#include "game/records/currency.h"

namespace game::CurrencyInfo {

std::string SignOf(const Currency& i_Currency); // "icon coin"
std::string NameOf(const Currency& i_Currency); // in the player's language, as the others
std::string Explain(const Currency& i_Currency);
// The page of the market that is about it. Empty: there is none, or none that has anything for this player, or he stands there.
std::string PageOf(const Currency& i_Currency);
std::string PageWithCards();  // for aircraft; empty as above
std::string PageWithTokens(); // that stand in for them

} // namespace game::CurrencyInfo
