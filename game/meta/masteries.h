// Masteries: rewards for the trophies that one has won with a single aircraft, each taken once.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/masteries.h"

namespace game::MasteriesUtility {

inline constexpr const char* c_LastStepId = "lastStep"; // the skin at the end of the line

enum class StepState { NotReached, Claimable, Claimed };

// By rising trophies; none for an aircraft without a line.
std::vector<PTD_AircraftMasteryLine::StepReward> GetSteps(const std::string& i_AircraftId,
                                                          PlayerState& p = LivePlayer());
// Trophies that were lost again have to be won back before their step can be taken.
StepState GetState(const std::string& i_AircraftId, const PTD_AircraftMasteryLine::StepReward& i_Step,
                   PlayerState& p = LivePlayer());
int CountClaimable(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
int CountAllClaimable(PlayerState& p = LivePlayer()); // with all of his aircraft

} // namespace game::MasteriesUtility
