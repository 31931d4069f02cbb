// The trade shop: which one is open, what its chests hold, and what battles still bring. The backend decides by these rules, and the
// page shows by them.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/game_time.h"
#include "game/economy/player_state.h"
#include "game/titledata/events/trade_shop.h"
#include "game/userdata/events/trade_shop.h"

#include <optional>

namespace game {

// A shop that is open, as this player has it.
struct TradeShop {
    PTD_TradeShopEvents::Record event;
    DateTime start, end;
    PUD_TradeShop mine;
    int SuperChestsToOpen() const;
    bool HasSuperChest() const { return !event->superChest.id.empty() && event->superChest.priceAmount > 0; }
    // Coins of battles in the period of this moment, and when the next one begins. No limit: an empty answer.
    struct Limit {
        int32_t got = 0, limit = 0;
        DateTime reset;
    };
    std::optional<Limit> GetLimit(DateTime i_Now) const;
};

namespace TradeShopUtility {

std::optional<TradeShop> GetCurrent(PlayerState& p = LivePlayer(), DateTime i_Now = GameTime::utcNowMain());

PTD_TradeShopRewards::Record GetContents(const PTD_TradeShopEvent::Chest& i_Chest, PlayerState& p = LivePlayer());
int OpeningsToSpecial(const PTD_TradeShopRewardsEntry& i_Contents, int i_Opened); // 0: the next one has it
Reward SpecialOf(const PTD_TradeShopRewardsEntry& i_Contents,
                 PlayerState& p = LivePlayer()); // or what he gets in its place when he has it
// As this player gets them; the special one among them.
std::vector<Reward> RewardsOf(const PTD_TradeShopRewardsEntry& i_Contents, bool i_bSpecial,
                              PlayerState& p = LivePlayer());

// The backend's side. RuleBroken when it is over, or there are too few coins.
std::vector<Reward> BuyChest(const std::string& i_EventId, const std::string& i_ChestId, PlayerState& p,
                             DateTime i_Now);
std::vector<Reward> OpenSuperChest(const std::string& i_EventId, PlayerState& p, DateTime i_Now);
// What was earned in a shop that is over, and not taken. Nothing else is left of it.
std::vector<Reward> Close(const std::string& i_EventId, PlayerState& p);
// Of a match that ended at this moment. None: no shop was open, or the limit is reached.
std::optional<Reward> PayBattle(const std::string& i_Mode, bool i_bWon, int i_Placement, PlayerState& p,
                                DateTime i_Ended);

} // namespace TradeShopUtility

} // namespace game
