// The market as other pages see it: whether it has something for this player, and the way there. Its pages are in
// game/menu/store/market.h.
#pragma once

#include <functional>
#include <string>

#include "game/economy/features.h"
#include "game/records/reward.h"

namespace game {

enum class UiClickWindow : int32_t;

namespace MarketUtility {
bool IsOpen(const std::string& i_Page = ""); // without a page: is any page open?
// The publisher counts for what he has come; without a reason: from home.
void Show(const std::string& i_Page = "", UiClickWindow i_Why = {});
std::string PageOf(Feature i_Feature); // the first that this feature opens; none: empty
std::string ShownPage();               // empty: the market is closed
std::string PageThatSells(const std::function<bool(const Reward&)>& i_Wanted); // empty: none
void Close();
} // namespace MarketUtility

} // namespace game
