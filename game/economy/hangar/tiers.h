// Aircraft come in tiers, from 0 up. A tier opens when enough of the one below is owned and upgraded; an aircraft of it opens
// it, too, and what is open stays so.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/hangar/tiers.h"

namespace game::AircraftTierUtility {

inline constexpr int c_InvalidTier = -1;

bool IsThere(const PTD_AircraftPurchase& i_Aircraft); // by now: some are announced before their day
// Of this version of the game, in the order of the catalogue.
std::vector<std::shared_ptr<const PTD_AircraftPurchase>> GetTdAircraftsByTier(int i_Tier,
                                                                              PlayerState& p = LivePlayer());
int GetNumAircraftsByTier(int i_Tier, PlayerState& p = LivePlayer()); // that are there by now
int GetNumOwnedAircraftsByTier(int i_Tier, PlayerState& p = LivePlayer());
void GetUpgradesByTier(int i_Tier, int& o_Total, int& o_Current, PlayerState& p = LivePlayer());

int GetTierCompletionAircrafts(int i_Tier, PlayerState& p = LivePlayer());
int GetTierCompletionUpgrades(int i_Tier, PlayerState& p = LivePlayer());

int GetAircraftTier(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // -1 for an unknown one
int GetHighestUnlockedTier(PlayerState& p = LivePlayer());
int GetHighestOwnedTier(PlayerState& p = LivePlayer()); // -1: no aircraft
int GetHangarTier(PlayerState& p = LivePlayer());       // of the aircraft that stand in slots
bool IsTierCompleted(int i_Tier, PlayerState& p = LivePlayer());
bool IsTierUnlocked(int i_Tier, PlayerState& p = LivePlayer());
inline bool IsTierLocked(int i_Tier, PlayerState& p = LivePlayer()) {
    return !IsTierUnlocked(i_Tier, p);
}
// After each upgrade and each new aircraft: notes what has opened. True when something has.
bool CheckUnlockedTiers(PlayerState& p);
// Where the next tier asks for a power score, every change of an aircraft may open it: its guns, skills and traits.
bool IsNextTierOpenedByScore(PlayerState& p);
inline auto& onHighestUnlockedTierChangedEvent() { // before, after
    return GamePlayFab::Get<PUD_UnlockedTiers>()->onChangedEvent();
}

// A new tier is shown once, also when the game ended before.
void PlayerPref_SetNewUnlockedTier(int i_Tier); // a lower one changes nothing
bool PlayerPref_HasNewUnlockedTier();
int PlayerPref_GetNewUnlockedTier();
void PlayerPref_ConsumeNewUnlockedTier();
int GetTierToReward(); // the lowest open one whose rewards wait; -1: none
std::vector<Reward> ComputeRewardsForTier(int i_Tier, PlayerState& p = LivePlayer());
// Rewards of an open tier, once. Returns them; the caller grants.
std::vector<Reward> ClaimTierRewards(int i_Tier, PlayerState& p);

std::string GetTierRomanNumber(int i_Tier); // tier 0 is shown as I

} // namespace game::AircraftTierUtility
