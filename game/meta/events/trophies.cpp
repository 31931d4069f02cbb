/*
 * Works out which trophies count for a rank, finds ranks by trophies, and lays ranks and a
 * season's rewards on one sorted road. CountClaimable walks the road that BuildTrophiesRewardsList
 * makes and asks LeaguesUtility for the state of its rewards.
 */
#include "game/meta/events/trophies.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"

namespace game {

int32_t TrophiesUtility::GetRankTrophies(const Trophies& i_Trophies, PlayerState& p) {
    return LeaguesUtility::CanLoseRank(p) ? i_Trophies.trophies : i_Trophies.highestTrophies();
}
int32_t TrophiesUtility::GetRankTrophies(PlayerState& p) {
    return GetRankTrophies(p.Get<PUD_Trophies>(), p);
}
TrophiesUtility::Rank TrophiesUtility::GetLeaguesRankAt(int32_t i_Trophies, PlayerState& p) {
    return p.Title<PTD_LeaguesRanks>().GetLeaguesRankAt(i_Trophies);
}
TrophiesUtility::Rank TrophiesUtility::GetNextLeaguesRankAt(int32_t i_Trophies, PlayerState& p) {
    // Takes the first rank that asks for more, which is the nearest one as long as the table lists
    // ranks by rising trophies. At exactly 120 the rank that begins at 120 is passed over.
    for (const Rank rank : p.Title<PTD_LeaguesRanks>())
        if (rank->minTrophies > i_Trophies) return rank;
    return nullptr;
}
std::string TrophiesUtility::GetLeaguesRankName(const std::string& i_RankId) {
    return i_RankId.empty() ? "" : QLocalization::Get("account_rank_name_" + i_RankId);
}
std::string TrophiesUtility::GetTrophiesRange(const PTD_LeaguesRank& i_Rank, PlayerState& p) {
    const std::string from = AppUtils::PrintAmount(i_Rank.minTrophies);
    const Rank next = GetNextLeaguesRankAt(i_Rank.minTrophies, p);
    // A range ends one below the next threshold, so that neighbouring ranges do not overlap.
    return next ? Format("{0} - {1}", from, AppUtils::PrintAmount(next->minTrophies - 1)) : from + "+";
}

std::vector<TrophiesReward> TrophiesUtility::BuildTrophiesRewardsList(const std::string& i_SeasonId, PlayerState& p) {
    std::vector<TrophiesReward> stations;
    // Ranks go in before the rewards, and the stable sort below keeps them in front where the
    // trophies are equal.
    for (const Rank rank : p.Title<PTD_LeaguesRanks>()) stations.push_back({rank, nullptr});
    if (const auto season = LeaguesUtility::GetSeasonById(i_SeasonId, p))
        if (const auto line = p.Title<PTD_LeaguesRewardLines>().GetLineById(season->rewardsLineId))
            for (const PTD_LeaguesReward& reward : line->rewards) // each keeps its line, whatever is loaded meanwhile
                if (reward.reward) stations.push_back({nullptr, {line, &reward}});
    std::stable_sort(stations.begin(), stations.end(), [](const TrophiesReward& a, const TrophiesReward& b) {
        return a.minTrophies() < b.minTrophies();
    });
    return stations;
}
int TrophiesUtility::CountClaimable(const std::string& i_SeasonId, PlayerState& p) {
    // Held here so that the bare pointer passed on below stays valid during the count; it is null
    // when the player has no record of the season.
    const auto record = p.Get<PUD_LeaguesSeasons>().GetById(i_SeasonId);
    const auto stations = BuildTrophiesRewardsList(i_SeasonId, p);
    return int(std::count_if(stations.begin(), stations.end(), [&](const TrophiesReward& station) {
        // A station that is a rank has no reward, so it drops out before the pointer is
        // dereferenced.
        return station.reward &&
               LeaguesUtility::GetRewardState(*station.reward, record.get(), p) == LeaguesUtility::RewardState::Reached;
    }));
}

} // namespace game
