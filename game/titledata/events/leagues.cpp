/*
 * Reads and writes the settings, ranks, reward lines and seasons of the leagues, and finds the
 * rank for a number of trophies and the season for a moment. The search for a rank needs the list
 * in rising order, while that for a season takes the first that fits.
 */
#include "game/titledata/events/leagues.h"

#include "game/records/stored_forms.h"

namespace game {

void LeaderboardsConfig::Visit(Fields& v) {
    v("enabled", bLeaderboardsEnabled);
}
void LeaguesConfig::Visit(Fields& v) {
    v("minLevel", minLevel);
    v("canLoseRank", bCanLoseRank);
}

void PTD_LeaguesRank::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
    v("minTrophies", minTrophies);
}
// Counts the ranks that are reached, starting at -1. With ranks from 10, 100 and 300 on, 150
// trophies pass two of them and give index 1. The loop stops at the first rank out of reach, so a
// lower limit placed after a higher one would be missed.
int PTD_LeaguesRanks::FindLeaguesRankByCompatibleTrophies(int32_t i_Trophies) const {
    int held = -1;
    for (const Record rank : *this) {
        if (i_Trophies < rank->minTrophies) break;
        ++held;
    }
    return held;
}

void PTD_LeaguesReward::Visit(Fields& v) {
    v("id", id);
    v("minTrophies", minTrophies);
    v("seasonal", bSeasonal);
    v("reward", reward);
}
const PTD_LeaguesReward* PTD_LeaguesRewardLine::GetRewardById(std::string_view i_Id) const {
    // An empty id finds nothing, so a reward stored without an id cannot be reached this way.
    for (const PTD_LeaguesReward& reward : rewards)
        if (!i_Id.empty() && reward.id == i_Id) return &reward;
    return nullptr;
}
void PTD_LeaguesRewardLine::Visit(Fields& v) {
    v("id", id);
    v("rewards", rewards);
}

// Seasons are stored in whole seconds, whereas the windows of events are in milliseconds; with the
// wrong converter a date would be off by a factor of 1000. Fractions of a second are not written
// back.
struct SecondsSince1970 {
    DateTime In(int64_t i_Count) const { return DateTime::Epoch().AddSaturated(TimeSpan::FromSeconds(i_Count)); }
    int64_t Out(DateTime i_Date) const { return i_Date.unixSeconds(); }
};
void PTD_LeaguesSeason::Visit(Fields& v) {
    v("id", id);
    v("seasonStart", startDateTimeUtc, SecondsSince1970{});
    v("seasonEnd", endDateTimeUtc, SecondsSince1970{});
    v("placeRewardsId", placeRewardsId);
    v("rewardsLineId", rewardsLineId);
}
PTD_LeaguesSeasons::Record PTD_LeaguesSeasons::GetSeasonAt(DateTime i_Moment) const {
    for (const Record season : *this)
        if (season->startDateTimeUtc <= i_Moment && i_Moment < season->endDateTimeUtc) return season;
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_LeaderboardsConfig>;
template struct framework::Document<game::PTD_LeaguesConfig>;
template struct framework::Document<game::PTD_LeaguesRanks>;
template struct framework::Document<game::PTD_LeaguesRewardLines>;
template struct framework::Document<game::PTD_LeaguesSeasons>;
