// RewardWorth says what a reward is worth in gold, whoever gives it: offers take their price from it, and no page sells
// for less than it buys for. Silver grows with the player, so both ask for whom.
//
//   for (const Reward& reward : RewardWorth::ForPlayer(entry.reward, p)) ...      // what he really gets: chests opened, silver grown
//   const double gold = RewardWorth::InGold(reward, p);
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"

namespace game::RewardWorth {

std::vector<Reward> ForPlayer(const Reward& i_Reward, PlayerState& p = LivePlayer());
double InGold(const Reward& i_Reward, PlayerState& p = LivePlayer()); // as it is; 0 for what cannot be bought

} // namespace game::RewardWorth
