// The shops in which goods are limited: for fame, and for salvage coins. What is left comes back on Monday at 6:00 UTC.
//
//   for (const LimitedGood& good : LimitedShops::Goods(LimitedShop::Fame)) Show(good.entry, good.left);
//   const std::vector<Reward> bought = LimitedShops::Buy(LimitedShop::Fame, id, call.state, call.now);   // the caller grants
#pragma once

#include "game/economy/player_state.h"
#include "game/records/prices.h"
#include "game/titledata/store/limited_shops.h"

namespace game {

enum class LimitedShop { Fame, SalvageCoins };
struct LimitedGood {
    std::shared_ptr<const LimitedShopEntry> entry;
    Price price;
    int32_t bought = 0;                // this week
    std::optional<DateTime> nextReset; // while none is left
    std::optional<DateTime> ends;      // it leaves the shop then
    bool IsSoldOut() const { return entry->limit > 0 && bought >= entry->limit; }
};

namespace LimitedShops {

DateTime Now();                    // of the game
DateTime NextWeek(DateTime i_Now); // when what is limited can be had again

// Those that this player sees now. One that is sold out stays when it comes back before it leaves the shop.
bool IsOpen(LimitedShop i_Shop, PlayerState& p = LivePlayer());
std::vector<LimitedGood> Goods(LimitedShop i_Shop, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
std::vector<Reward> Buy(LimitedShop i_Shop, const std::string& i_EntryId, PlayerState& p, DateTime i_Now);

} // namespace LimitedShops

} // namespace game
