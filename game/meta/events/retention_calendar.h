// These rules say which gift comes next, and when. The same rules say what the calendar shows and what the backend
// gives. A missed day costs nothing: the next gift waits.
#pragma once

#include "game/common/game_time.h"
#include "game/economy/player_state.h"
#include "game/titledata/events/retention_calendar.h"
#include "game/userdata/events/retention_calendar.h"

namespace game {

namespace BrokenRules {
inline constexpr const char *PreviousStepNotClaimed = "PreviousStepNotClaimedException",
                            *MaxCompletionsReached = "MaxCompletionsReachedException";
}

namespace RetentionCalendarUtility {

enum class StepState : int32_t { None, WaitToClaim, NextToClaim, Claimable, Claimed };

bool IsAccessible(PlayerState& p = LivePlayer());
bool IsMaxedOut(PlayerState& p = LivePlayer()); // all taken, and it does not begin anew
// The last gift stays in sight until another one would have come.
bool IsVisible(DateTime i_Now, PlayerState& p = LivePlayer());
DateTime GetNextClaimTime(DateTime i_Now, PlayerState& p = LivePlayer()); // the minimum date: nobody waits for it
int32_t GetNextStep(DateTime i_Now, PlayerState& p = LivePlayer());       // -1: there is none any more
bool IsStepClaimable(DateTime i_Now, PlayerState& p = LivePlayer());
StepState GetStepState(int32_t i_Step, DateTime i_Now, PlayerState& p = LivePlayer());

Reward ClaimStep(int32_t i_Step, PlayerState& p, DateTime i_Now); // RuleBroken when it is not its turn

} // namespace RetentionCalendarUtility

} // namespace game
