// Cards that no upgrade of their aircraft needs any more become salvage coins, which buy things on a page of the market. Cards for an
// aircraft that is still to come are none of them.
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"

namespace game::SalvageCoinsUtility {

bool IsAccessible(PlayerState& p = LivePlayer());
int32_t GetExtraCards(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
int32_t GetAllExtraCards(PlayerState& p = LivePlayer());
int32_t ComputeExpectedSalvageCoins(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // no id: for all
// Takes the cards and returns the coins, which are not yet granted. No id: those of all aircraft.
Reward ConvertCards(const std::string& i_AircraftId, PlayerState& p);

} // namespace game::SalvageCoinsUtility
