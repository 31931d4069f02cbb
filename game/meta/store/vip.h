// A VIP gets more silver, waits less for his chests and has a chest of his own each day. His days run on when he buys more.
//
//   if (VipUtility::IsVipActive()) ...
//   VipUtility::Grant("vip_7", call.state, call.now);          // the backend: whatever brings VIP days calls it
#pragma once

#include "game/meta/match/active_modifiers.h"
#include "game/titledata/store/vips.h"

namespace game::VipUtility {

DateTime Now(); // of the game

bool AreVipsAccessible(PlayerState& p = LivePlayer());
int64_t GetActiveVipDuration(PlayerState& p = LivePlayer(), DateTime i_Now = Now()); // seconds left; 0: none
bool IsVipActive(PlayerState& p = LivePlayer(), DateTime i_Now = Now());
int GetVipDurationInDays(const PTD_VIP& i_Vip);
std::vector<PTD_VIPs::Record> GetOnSale(PlayerState& p = LivePlayer());

// Who has bought days while the clock was wrong has them now, and those that he had before.
void SetRight(PlayerState& p, DateTime i_Now);
void Grant(const std::string& i_VipId, PlayerState& p, DateTime i_Now, int i_Times = 1);
void Buy(const std::string& i_VipId, PlayerState& p, DateTime i_Now);

} // namespace game::VipUtility
