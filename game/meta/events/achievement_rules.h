// These rules are about what the player can reach in the long run. The same rules say what the list shows and what the
// backend lets him claim.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/events/achievements.h"
#include "game/userdata/events/achievements.h"

namespace game {

enum class AchievementState : int32_t { None, InProgress, Redeemable, Completed };

namespace AchievementsUtility {

bool AreAchievementsAccessible(PlayerState& p = LivePlayer());
bool IsOffered(const PTD_Achievement& i_Achievement,
               PlayerState& p = LivePlayer()); // he sees all features that it needs, if also locked
PUD_Achievement GetPlayerAchievement(const std::string& i_Id,
                                     PlayerState& p = LivePlayer()); // one without a record has begun
AchievementState GetAchievementState(const PTD_Achievement& i_Achievement, const PUD_Achievement& i_Own);
std::vector<PTD_Achievements::Record> SelectAchievements(AchievementState i_State, PlayerState& p = LivePlayer());

// One after the other, and each once. RuleBroken when the next step is not reached. Returns what it brings.
std::vector<Reward> ClaimStep(const std::string& i_Id, PlayerState& p);

} // namespace AchievementsUtility

} // namespace game
