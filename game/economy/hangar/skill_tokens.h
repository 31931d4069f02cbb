// Skill tokens, with which skills are unlocked: each tier has its own. In prices and rewards a token's id is the tier as text;
// random ones name a drop, which says for which tiers they are.
//
//   if (SkillTokensUtility::CanEarnSkillTokens()) ...         // a chest of them is of use
#pragma once

#include "game/economy/player_state.h"
#include "game/records/prices.h"
#include "game/records/reward.h"
#include "game/titledata/hangar/skill_tokens.h"
#include "game/userdata/hangar/skills.h"

namespace game::SkillTokensUtility {

int32_t GetAmount(int i_Tier, PlayerState& p = LivePlayer());
void ChangeAmount(int i_Tier, int64_t i_Difference, PlayerState& p); // never below 0

int TierFromString(std::string_view i_Text); // -1 for what is no tier
int TierFromReward(const Reward& i_Reward);  // -1 for any but the tokens of one tier

std::vector<int> GetDropTiers(const std::string& i_DropId, PlayerState& p = LivePlayer());
// Those among them whose trees need tokens: of the aircraft in the hangar, or of any when those have enough.
std::vector<int> GetTiersInNeed(const std::string& i_DropId, PlayerState& p = LivePlayer());
bool CanEarnSkillTokens(PlayerState& p = LivePlayer());              // the trees are open, and one still needs some
bool IsOfUse(const Reward& i_Reward, PlayerState& p = LivePlayer()); // false for tokens that no tree needs

} // namespace game::SkillTokensUtility
