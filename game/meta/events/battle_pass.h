// The rules of the pass. Screens ask the first half; the second half changes things, and belongs to the backend.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/events/battle_pass.h"
#include "game/userdata/events/battle_pass.h"

namespace game::BattlePassUtility {

struct Level {
    int32_t level = 0; // index of the last step that was reached, and on with the repeated one
    bool bReachedRepeatable = false;
    int32_t pointsBetweenLevels = 0, excessPoints = 0;
};

bool IsAccessible(PlayerState& p = LivePlayer());
bool RunsAt(DateTime i_Moment, PlayerState& p = LivePlayer());            // the player's own pass
const PTD_BattlePass::Segment* GetSegment(PlayerState& p = LivePlayer()); // of the player's own pass; or none
Level GetLevel(const PTD_BattlePass::Segment& i_Segment, int32_t i_Points);
int32_t GetLoopStepsToClaim(PlayerState& p = LivePlayer());
int32_t GetNumRewardsToClaim(PlayerState& p = LivePlayer());
const PTD_BattlePassTasksPool::Task* GetTask(std::string_view i_GroupId, std::string_view i_TaskId,
                                             PlayerState& p = LivePlayer());
int32_t ConvertPointsToVcp(int32_t i_Points, PlayerState& p = LivePlayer());
int32_t GetPointsToNextReward(PlayerState& p = LivePlayer());               // 0: the last one is reached
int32_t GetPremiumPrice(bool i_bExtended, PlayerState& p = LivePlayer());   // what is still to pay; 0: he has it
int32_t GetStepsAhead(PlayerState& p = LivePlayer());                       // which the extended one brings
int32_t GetPremiumSticker(bool i_bExtended, PlayerState& p = LivePlayer()); // 0: the offer has none
// What buying one would let him collect at once, like with like.
std::vector<Reward> GetRewardsOfPremium(bool i_bExtended, PlayerState& p = LivePlayer());

using Random = int (*)(int i_Least, int i_Most);
void Begin(const std::string& i_PassId, PlayerState& p, DateTime i_Now, Random i_Random);
// To the groups whose time has come, by a match that ended then.
void DealTasks(PlayerState& p, DateTime i_When, DateTime i_Now, Random i_Random);
std::vector<Reward> TakeUnclaimed(PlayerState& p); // all that was reached, when it ends
void AddPoints(int32_t i_Points, PlayerState& p);
// One that was dealt and is open; else false.
bool AdvanceTask(const std::string& i_GroupId, const std::string& i_TaskId, int32_t i_Amount, PlayerState& p);
bool FinishTask(const std::string& i_GroupId, const std::string& i_TaskId, PlayerState& p);

// Each throws RuleBroken when it cannot be.
Reward ClaimReward(const std::string& i_PassId, const std::string& i_RewardId, bool i_bPremium, PlayerState& p);
Reward ClaimLoopReward(const std::string& i_PassId, int32_t i_ExpectedSteps, PlayerState& p);
void BuyNextReward(const std::string& i_PassId, int32_t i_ExpectedVcp, PlayerState& p);
void CompleteTask(const std::string& i_PassId, const std::string& i_GroupId, const std::string& i_TaskId,
                  PlayerState& p); // for a film
// As a reward; whoever has the smaller one gets the rest. Of use: GetPremiumPrice is above 0, and a pass runs for the player.
void GrantPremium(bool i_bExtended, PlayerState& p, DateTime i_Now, Random i_Random);
void BuyPremium(const std::string& i_PassId, bool i_bExtended, int32_t i_ExpectedVcp, PlayerState& p, DateTime i_Now,
                Random i_Random);

} // namespace game::BattlePassUtility
