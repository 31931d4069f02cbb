// RewardUtility gives rewards to a player. The backend grants them, and the game hears of it by the documents that come
// with the answer; screens only show them.
//
//   for (const Reward& reward : rewards) RewardUtility::GrantRewardToUser(reward, call.state);
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"

namespace game::RewardUtility {

// Does what it names exist, and is there any of it? Whoever takes rewards that somebody has written asks this first: letters, gift
// codes, hosts and developers. Who has no use for it gets something in its place.
bool CanBeGiven(const Reward& i_Reward, PlayerState& p = LivePlayer());

// What is random, or a chest, must have been drawn before: it grants nothing here.
void GrantRewardToUser(const Reward& i_Reward, PlayerState& p);
bool IsGrantable(const Reward& i_Reward, PlayerState& p = LivePlayer()); // would it change anything?

// A chest becomes what is in it, and so do the chests inside; one inside itself is passed over. Several hold several times as much.
void Explode(const Reward& i_Reward, std::vector<Reward>& o_Rewards, PlayerState& p = LivePlayer());

bool AreRewardsCompatible(const Reward& a, const Reward& b); // of one kind: their amounts can be added
void MergeRewards(std::vector<Reward>& io_Rewards);          // a bonus stays apart
bool ComesBefore(const Reward& a, const Reward& b);          // in a list: by type, id, and the larger amount first

bool IsConverted(const Reward& i_Reward); // came instead of something that was of no use
enum class Bonus { None, Film, Vip, Skill };
ENUM_NAMES(Bonus, {Bonus::None, "none"}, {Bonus::Film, "film"}, {Bonus::Vip, "vip"}, {Bonus::Skill, "skill"})
Bonus BonusOf(const Reward& i_Reward); // why it came on top of what everybody gets
inline bool IsFrom(const Reward& i_Reward, Reward::SourceType i_Type) {
    return i_Reward.source.type == i_Type;
}

} // namespace game::RewardUtility
