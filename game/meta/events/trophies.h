// Trophies, ranks, and the road on which both they and their rewards stand.
//
//   const auto rank = TrophiesUtility::GetRank();                     // that the player holds
//   for (const TrophiesReward& station : TrophiesUtility::BuildTrophiesRewardsList(seasonId)) ...
#pragma once

#include "game/meta/events/leagues.h"
#include "game/userdata/match/results.h"

namespace game {

// A station of the road: a rank, or a reward.
struct TrophiesReward {
    std::shared_ptr<const PTD_LeaguesRank> rank;
    std::shared_ptr<const PTD_LeaguesReward> reward;
    int32_t minTrophies() const { return rank ? rank->minTrophies : reward ? reward->minTrophies : 0; }
};

namespace TrophiesUtility {

using Rank = std::shared_ptr<const PTD_LeaguesRank>;

// Those that a rank goes by: the ones held now where ranks can be lost, else the most ever.
int32_t GetRankTrophies(PlayerState& p = LivePlayer());
int32_t GetRankTrophies(const Trophies& i_Trophies, PlayerState& p = LivePlayer()); // of another moment
Rank GetLeaguesRankAt(int32_t i_Trophies, PlayerState& p = LivePlayer());
Rank GetNextLeaguesRankAt(int32_t i_Trophies, PlayerState& p = LivePlayer()); // none above the highest
inline Rank GetRank(PlayerState& p = LivePlayer()) {
    return GetLeaguesRankAt(GetRankTrophies(p), p);
}
std::string GetLeaguesRankName(const std::string& i_RankId);
std::string GetTrophiesRange(const PTD_LeaguesRank& i_Rank, PlayerState& p = LivePlayer()); // "120 - 219", "2,400+"

// By rising trophies; of equal ones the rank first. Without a season there are ranks only.
std::vector<TrophiesReward> BuildTrophiesRewardsList(const std::string& i_SeasonId, PlayerState& p = LivePlayer());
int CountClaimable(const std::string& i_SeasonId, PlayerState& p = LivePlayer());

} // namespace TrophiesUtility
} // namespace game
