/*
 * Answers questions about league seasons from two sources: title data with dates and rewards, and
 * the player's record with the seasons he opened and the rewards he claimed. Nothing here changes
 * either or reads a clock: callers pass the moment, and act themselves on the ids and states they
 * get back.
 */
#include "game/meta/events/leagues.h"

#include "framework/runtime/localization.h"
#include "game/common/theme.h"
#include "game/economy/features.h"
#include "game/titledata/old_rows.h"
#include "game/userdata/match/results.h"

namespace game {

bool LeaguesUtility::AreLeagueAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Leagues, p) &&
           FeaturesFlagsUtility::ComputeUserState(p).level >= p.Title<PTD_LeaguesConfig>().minLevel;
}
bool LeaguesUtility::CanLoseRank(PlayerState& p) {
    return p.Title<PTD_LeaguesConfig>().bCanLoseRank;
}
bool LeaguesUtility::AreLeaderboardsAccessible(PlayerState& p) {
    return p.Title<PTD_LeaderboardsConfig>().bLeaderboardsEnabled;
}

LeaguesUtility::Season LeaguesUtility::GetSeasonById(const std::string& i_SeasonId, PlayerState& p) {
    return p.Title<PTD_LeaguesSeasons>().GetSeasonBySeasonId(i_SeasonId);
}
bool LeaguesUtility::IsSeasonActive(const PTD_LeaguesSeason& i_Season, DateTime i_When) {
    return i_Season.startDateTimeUtc <= i_When && i_When <= i_Season.endDateTimeUtc;
}
// Gives 0 before the start as well as after the end, so 0 alone does not mean that the season is
// over.
float LeaguesUtility::GetSeasonSecondsToEnd(const PTD_LeaguesSeason& i_Season, DateTime i_When) {
    return IsSeasonActive(i_Season, i_When) ? float((i_Season.endDateTimeUtc - i_When).totalSeconds()) : 0;
}
std::shared_ptr<const PTD_PlaceRewardsEntry> LeaguesUtility::GetSeasonPlaceRewards(const std::string& i_SeasonId,
                                                                                   PlayerState& p) {
    const Season season = FindRowOrAlike(p.Title<PTD_LeaguesSeasons>(), i_SeasonId);
    return season ? p.Title<PTD_PlaceRewards>().GetPlaceRewardsEntryById(season->placeRewardsId) : nullptr;
}
// Walks the player's record in its stored order and skips seasons whose row is gone from the title
// data. No clock is asked: a season past its end is still returned until bEnded is set.
LeaguesUtility::PlayerSeason LeaguesUtility::GetFirstOpenedPlayerSeason(PlayerState& p) {
    for (const PlayerSeason season : p.Get<PUD_LeaguesSeasons>())
        if (!season->bEnded && GetSeasonById(season->id, p)) return season;
    return nullptr;
}

static void AddOnce(const std::string& i_Id, std::vector<std::string>& o_Ids) {
    if (!i_Id.empty() && std::find(o_Ids.begin(), o_Ids.end(), i_Id) == o_Ids.end()) o_Ids.push_back(i_Id);
}
// With i_Now 100 and i_Until 200, a season from 120 to 300 is listed even if the player has a
// record of it; one from 50 to 150 only if he has none or an ended one; one from 20 to 100, or
// from 210 on, is left out.
std::vector<std::string> LeaguesUtility::GetNextStartingSeasons(DateTime i_Now, DateTime i_Until, PlayerState& p) {
    std::vector<std::string> ids;
    for (const Season season : p.Title<PTD_LeaguesSeasons>()) {
        if (season->endDateTimeUtc <= i_Now || season->startDateTimeUtc > i_Until) continue;
        const PlayerSeason own = p.Get<PUD_LeaguesSeasons>().GetById(season->id);
        if (season->startDateTimeUtc >= i_Now || !own || own->bEnded) // a clock that was ahead may have ended it
            AddOnce(season->id, ids);
    }
    return ids;
}
// An open record is listed whatever its dates, so a season that ran out long ago still turns up.
// The second loop needs no record, and AddOnce keeps a season found by both loops from appearing
// twice.
std::vector<std::string> LeaguesUtility::GetNextClosingSeasons(DateTime i_Now, DateTime i_Until, PlayerState& p) {
    std::vector<std::string> ids;
    for (const PlayerSeason season : p.Get<PUD_LeaguesSeasons>())
        if (!season->bEnded) AddOnce(season->id, ids);
    for (const Season season : p.Title<PTD_LeaguesSeasons>())
        if (i_Now <= season->endDateTimeUtc && season->endDateTimeUtc <= i_Until) AddOnce(season->id, ids);
    return ids;
}

// Seasonal claims stand in the season's record, all others in PUD_TrophiesRewards. Claimed is
// decided first, so a reward already taken stays so even if minTrophies is raised later.
LeaguesUtility::RewardState LeaguesUtility::GetRewardState(const PTD_LeaguesReward& i_Reward,
                                                           const PUD_LeaguesSeason* i_Season, PlayerState& p) {
    const auto once = p.Get<PUD_TrophiesRewards>().GetById(i_Reward.id);
    const bool bClaimed = i_Reward.bSeasonal ? i_Season && i_Season->IsClaimed(i_Reward.id) : once && once->bClaimed;
    if (bClaimed) return RewardState::Claimed;
    // Must come before the next line, which reads i_Season without a check.
    if (i_Reward.bSeasonal && !i_Season) return RewardState::Locked;
    const int32_t highest = i_Reward.bSeasonal ? i_Season->highestScore : p.Get<PUD_Trophies>().highestTrophies();
    return highest >= i_Reward.minTrophies ? RewardState::Reached : RewardState::Locked;
}
const PTD_LeaguesRewardLine* LeaguesUtility::GetRewardsLine(const std::string& i_SeasonId, PlayerState& p) {
    const Season season = FindRowOrAlike(p.Title<PTD_LeaguesSeasons>(), i_SeasonId);
    return season ? p.Title<PTD_LeaguesRewardLines>().GetLineById(season->rewardsLineId).get() : nullptr;
}

std::string LeaguesUtility::GetSeasonName(const std::string& i_SeasonId) {
    return i_SeasonId.empty() ? ""
                              : QLocalization::Get("league_season_name_" + ToLower(std::string(ThemeOf(i_SeasonId))));
}
std::string LeaguesUtility::GetSeasonEndTitle(const std::string& i_SeasonId) {
    return i_SeasonId.empty() ? "" : QLocalization::Format("league_season_end_title", GetSeasonName(i_SeasonId));
}

} // namespace game
