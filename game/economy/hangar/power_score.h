// One number for all that an aircraft can do: its tier, what is mounted, what it has learned. It is a rule of both sides and is
// computed when somebody asks, so it moves at once with another gun, too. Others read it in the document "PowerScore".
#pragma once

#include "game/economy/player_state.h"
#include "game/userdata/hangar/aircraft.h"

namespace game::PowerScoreUtility {

bool IsEnabled(PlayerState& p = LivePlayer());
bool IsShown(PlayerState& p = LivePlayer()); // from the day on which skill trees open: before, upgrades say as much

double GetPowerScore(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // 0 for one that is not owned
double GetTotalPowerScore(PlayerState& p = LivePlayer());                             // of all that the player owns
double GetHangarPowerScore(PlayerState& p = LivePlayer());                            // of those that stand in slots
double GetTierPowerScore(int i_Tier, PlayerState& p = LivePlayer());

// How much an aircraft has learned: one for each skill and each trait at its best, and parts of one for less.
struct Learned {
    float skills = 0, traits = 0;
};
double Compute(const AircraftEquip& i_Equip, const Learned& i_Learned, PlayerState& p = LivePlayer());

void Publish(PlayerState& p); // for others; what the backend does, and nobody else

} // namespace game::PowerScoreUtility
