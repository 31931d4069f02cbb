// These rules say what the market sells for gold. Pages ask what there is and what is in it, the backend takes the
// price and gives the rewards. Nothing is offered that would be refused.
//
//   const std::vector<Reward> bought = Shops::BuySilver("silver_1", call.state);     // paid; the caller grants them
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/store/ads.h"
#include "game/titledata/store/goods.h"
#include "game/titledata/store/shops.h"

namespace game {

namespace Shops {

// Prices rise from tier to tier, and the silver that gold buys rises with them.
float SilverFactor(PlayerState& p = LivePlayer());
int32_t Grown(int64_t i_Silver, PlayerState& p = LivePlayer());    // times this factor
int32_t GrownPay(int64_t i_Silver, PlayerState& p = LivePlayer()); // of a battle: somewhat slower, as there are so many
// What goals promise grows, too: by the tier that the player has when it is paid. What comes out is paid as it is, and grows no
// second time.
Reward Grown(Reward i_Promised, PlayerState& p = LivePlayer());

std::vector<PTD_SilverShop::Record> SilverPacks(PlayerState& p = LivePlayer());
std::vector<PTD_ChestsShop::Record> Chests(PlayerState& p = LivePlayer(), bool i_bVip = false); // with those for VIPs
AdsPlacementType FilmsFor(const PTD_ChestsShopEntry& i_Chest); // which films count for one without a price
std::vector<PTD_ConsumablesStore::Record> ConsumablesPacks(PlayerState& p = LivePlayer());

bool IsOfUse(const Reward& i_Reward,
             PlayerState& p); // nobody is sold blueprints or skill tokens that he has no use for

// As this player gets them.
std::vector<Reward> ContentsOf(const PTD_SilverShopEntry& i_Pack, PlayerState& p = LivePlayer());
std::vector<Reward> ContentsOf(const PTD_ChestsShopEntry& i_Chest, PlayerState& p = LivePlayer());

// RuleBroken for what is not on sale, or is more than he has.
std::vector<Reward> BuySilver(const std::string& i_EntryId, PlayerState& p);
std::vector<Reward> BuyChest(const std::string& i_ChestId, PlayerState& p, DateTime i_Now, bool i_bVip);
constexpr int32_t c_MostPacks = 99; // at a time
std::vector<Reward> BuyConsumables(const std::string& i_PackId, int32_t i_Quantity, PlayerState& p);

} // namespace Shops

} // namespace game
