// The battles of a day: those that one wins bring skill tokens, at steps that begin anew each morning. A step is known by the
// number of victories that it asks for.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/skill_tokens.h"
#include "game/userdata/hangar/skills.h"

namespace game {

namespace BrokenRules {
inline constexpr const char *SkillStepCannotBeClaimed = "SkillStepCannotBeClaimedException",
                            *SkillStepBonusCannotBeApplied = "SkillStepBonusCannotBeAppliedException";
}

namespace SkillBattlesUtility {

using Step = SkillBattleRewards::StepReward;

const Step* GetFirstClaimableStep(PlayerState& p = LivePlayer()); // null if no step can be claimed
const Step* GetNextStep(PlayerState& p = LivePlayer()); // the first that is not claimed, the last when all are, or none
const Step* GetBonusStep(PlayerState& p = LivePlayer()); // the last one claimed that may pay once more, or none
int CountClaimableSteps(PlayerState& p = LivePlayer());
// The step's own, or the other one when no tree needs its tokens any more.
Reward GetReward(const Step& i_Step, PlayerState& p = LivePlayer());

// What the backend does, and nobody else.
std::vector<Reward> Renew(PlayerState& p, DateTime i_When,
                          DateTime i_Now); // a new day: what was reached and not claimed is to be granted
Reward Claim(int32_t i_BattlesToWin, PlayerState& p);
Reward ClaimBonus(int32_t i_BattlesToWin, PlayerState& p); // once more the same

} // namespace SkillBattlesUtility

} // namespace game
