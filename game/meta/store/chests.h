// Battle chests in their slots: which one is being unlocked, which can be opened, how long it takes and what the rest of the
// wait costs. One at a time; the backend keeps the clock.
//
//   int slot = 0;
//   if (ChestsUtility::TryGetFirstClaimableSlot(slot)) ...
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/store/chests.h"
#include "game/userdata/store/chests.h"

namespace game::ChestsUtility {

inline constexpr const char* c_VoucherCurrency = "battlechestvoucher";

DateTime Now(); // of the game; a rule that the backend asks, too, takes its clock

// Are chests open to the player, and does any slot hold one?
bool AreChestsAccessible(PlayerState& p = LivePlayer());
int CountSlots(PlayerState& p = LivePlayer()); // in which one can keep chests: the first ones
bool HasChests();

bool TryGetUnlockingSlot(int& o_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
bool IsSlotClaimable(int i_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
bool TryGetFirstClaimableSlot(int& o_Slot);
bool TryGetFirstUnlockableSlot(int& o_Slot); // none while one is unlocking

inline const PUD_ChestsSlot* GetPlayerChestsSlotById(int i_Slot, PlayerState& p = LivePlayer()) {
    return std::as_const(p.Get<PUD_Chests>()).GetSlotById(i_Slot);
}
std::shared_ptr<const PTD_Chest> GetChestBySlot(int i_Slot, PlayerState& p = LivePlayer()); // none for an empty slot
std::string SignFor(const std::string& i_AssetKey); // "icon chest_big", or the common one
std::string GetChestSign(const std::string& i_ChestId);
std::string GetChestLocalizedName(const std::string& i_ChestId);

// Seconds. What the player's active modifiers take off is counted in.
int GetChestUnlockTime(const std::string& i_ChestId, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
float GetChestUnlockRemainingTimeBySlot(int i_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
// Gold. The full price before the wait has begun, then what the rest of it is worth, and 1 at least.
int GetChestCurrentOpenNowVcpCostBySlot(int i_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
// In percent: what shortens this wait, or would if it began now.
int GetSpeedUp(int i_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
int GetVoucherToTime(PlayerState& p = LivePlayer()); // seconds
// What a film takes off the wait; 0: none may be watched for this chest now.
int GetFilmTime(int i_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());
int GetMaxUsableVouchers(int i_Slot, PlayerState& p = LivePlayer(), DateTime i_Now = Now());

// What the backend does, and nobody else.
void StartUnlock(int i_Slot, PlayerState& p, DateTime i_Now);
void UseFilm(int i_Slot, PlayerState& p, DateTime i_Now); // one that was watched
void UseVouchers(int i_Slot, int i_Amount, PlayerState& p, DateTime i_Now);
// Takes the chest out and charges for what is left of the wait. The estimate is the price that the player was shown: it
// holds when it is off only by the time that the call took.
PUD_ChestsSlot TakeChest(int i_Slot, bool i_bOpenNow, int i_EstimatedPrice, PlayerState& p, DateTime i_Now);

} // namespace game::ChestsUtility
