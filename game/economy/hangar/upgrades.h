// These rules say how far an aircraft is upgraded, and whether there is something that the player could do next. Each
// item beyond the first of its place is one step, and so is each level above the first.
#pragma once

#include "game/economy/hangar/item_lines.h"

namespace game::UpgradesUtility {

enum class AircraftItemAction : int32_t { None, Upgrade, Promote, Buy };

int GetTotalUpgrades(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
int GetCurrentUpgrades(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // 0 when it is not owned
float GetUpgradePercentage(const std::string& i_AircraftId,
                           PlayerState& p = LivePlayer()); // 0 to 1; 1 without upgrades
bool HasMaxedAircraft(const std::string& i_AircraftId);

// Something in this place that can be paid, and what it is. ARMAMENT for bombs and rockets.
bool HasFeasibleAction(const std::string& i_AircraftId, ItemData::ItemType i_Type, const std::string& i_SocketId,
                       AircraftItemAction& o_Action);
bool HasFeasibleAction(const std::string& i_AircraftId); // anywhere on it

} // namespace game::UpgradesUtility
