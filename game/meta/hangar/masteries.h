// Masteries: rewards for the trophies that one has won with a single aircraft, each taken once.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/masteries.h"

namespace game::MasteriesUtility {

inline constexpr const char* c_LastStepId = "lastStep"; // the skin at the end of the line

enum class StepState { NotReached, Claimable, Claimed };

bool IsAccessible(PlayerState& p = LivePlayer());
// By rising trophies; none for an aircraft without a line, and before masteries are open.
std::vector<PTD_AircraftMasteryLine::StepReward> GetSteps(const std::string& i_AircraftId,
                                                          PlayerState& p = LivePlayer());
// What was reached stays reached: a defeat takes no reward away.
StepState GetState(const std::string& i_AircraftId, const PTD_AircraftMasteryLine::StepReward& i_Step,
                   PlayerState& p = LivePlayer());
// How far an aircraft is on the way to its next reward, or to one that waits.
struct Progress {
    int32_t trophies = 0, needed = 0;
    float part = 0;
    int32_t claimable = 0;
    std::optional<PTD_AircraftMasteryLine::StepReward> next; // empty once all rewards were taken
};
Progress GetProgress(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
Reward Claim(const std::string& i_AircraftId, const std::string& i_StepId, PlayerState& p);
int CountClaimable(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
int CountAllClaimable(PlayerState& p = LivePlayer()); // with all of his aircraft

} // namespace game::MasteriesUtility
