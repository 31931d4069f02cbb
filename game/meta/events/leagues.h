// Seasons of the leagues: which one runs, which have to be started or closed for the player, and what he may claim on the road.
// The same rules hold for the game's pages and for the backend.
//
//   if (auto season = LeaguesUtility::GetFirstOpenedPlayerSeason()) Show(season->score);
//   GamePlayFab::Get<PUD_LeaguesSeasons>()->onChangedEvent() ...      // tells of a new rank
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/events/leagues.h"
#include "game/titledata/store/place_rewards.h"
#include "game/userdata/events/leagues.h"

namespace game::LeaguesUtility {

using Season = std::shared_ptr<const PTD_LeaguesSeason>;
using PlayerSeason = std::shared_ptr<const PUD_LeaguesSeason>;

bool AreLeagueAccessible(PlayerState& p = LivePlayer()); // from a certain level on
bool CanLoseRank(PlayerState& p = LivePlayer());
bool AreLeaderboardsAccessible(PlayerState& p = LivePlayer());

Season GetSeasonById(const std::string& i_SeasonId, PlayerState& p = LivePlayer());
bool IsSeasonActive(const PTD_LeaguesSeason& i_Season, DateTime i_When); // both ends included
float GetSeasonSecondsToEnd(const PTD_LeaguesSeason& i_Season, DateTime i_When);
std::shared_ptr<const PTD_PlaceRewardsEntry> GetSeasonPlaceRewards(const std::string& i_SeasonId,
                                                                   PlayerState& p = LivePlayer());
// The first that is not over for the player and still has dates.
PlayerSeason GetFirstOpenedPlayerSeason(PlayerState& p = LivePlayer());

// By id: what runs without the player or begins by then; and what is open for him or ends by then.
std::vector<std::string> GetNextStartingSeasons(DateTime i_Now, DateTime i_Until, PlayerState& p = LivePlayer());
std::vector<std::string> GetNextClosingSeasons(DateTime i_Now, DateTime i_Until, PlayerState& p = LivePlayer());

// How things stand with a reward on the road. Seasonal rewards ask for the most trophies held in the season, all others
// for the most ever: what was reached once stays reached.
enum class RewardState { Locked, Reached, Claimed };
RewardState GetRewardState(const PTD_LeaguesReward& i_Reward, const PUD_LeaguesSeason* i_Season,
                           PlayerState& p = LivePlayer());
const PTD_LeaguesRewardLine* GetRewardsLine(const std::string& i_SeasonId, PlayerState& p = LivePlayer());

std::string GetSeasonName(const std::string& i_SeasonId);
std::string GetSeasonEndTitle(const std::string& i_SeasonId);

} // namespace game::LeaguesUtility
