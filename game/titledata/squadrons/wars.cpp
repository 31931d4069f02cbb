/*
 * Ties the wars' settings and seasons to their stored names. A season keeps its divisions and its
 * end rewards in separate lists, joined only by the division's id. To find what a place brings,
 * get the rewards by that id, then ask GetRangeOf. These lookups return pointers into the season's
 * own vectors, or null.
 */
#include "game/titledata/squadrons/wars.h"

namespace game {

void SquadronWarsConfig::Visit(Fields& v) {
    v("featureEnabled", bFeatureEnabled);
    v("autoRefreshTime", autoRefreshTime);
    v("displayedLadderRefreshTime", displayedLadderRefreshTime);
}
void PTD_SquadronWarsConfig::SetFeatureEnabled(bool i_bEnabled) {
    // Nothing is raised when the value stays the same. The flag is set before the event, so
    // listeners already read the new one.
    if (bFeatureEnabled == i_bEnabled) return;
    bFeatureEnabled = i_bEnabled;
    m_OnFeatureEnabledChangeEvent.Raise(i_bEnabled);
}

void PTD_Division::Visit(Fields& v) {
    v("id", id);
    v("promotions", promotions);
    v("demotions", demotions);
    v("buckets", buckets);
    v("bucketSize", bucketSize);
    v("minPlayerPointsForAllRewards", minRewardPoints);
}
void PTD_RewardsRange::Visit(Fields& v) {
    v("placeRange", places);
    v("rewards", rewards);
}
void PTD_SeasonEndRewards::Visit(Fields& v) {
    v("divisionId", divisionId);
    v("rewards", ranges);
}
const PTD_RewardsRange* PTD_SeasonEndRewards::GetRangeOf(int32_t i_Place) const {
    // The first range that fits wins, so the order decides if ranges overlap.
    for (const PTD_RewardsRange& range : ranges)
        if (range.places.IsCompatibleWith(i_Place)) return &range;
    return nullptr;
}
void PTD_SquadronWarSeason::Visit(Fields& v) {
    v("id", id);
    v("activeRange", activeRange);
    v("divisions", divisions);
    v("seasonEndRewards", seasonEndRewards);
}
const PTD_Division* PTD_SquadronWarSeason::GetDivisionById(std::string_view i_Id) const {
    // An empty id finds nothing, even if a division's own id is empty.
    for (const PTD_Division& division : divisions)
        if (!i_Id.empty() && division.id == i_Id) return &division;
    return nullptr;
}
const PTD_SeasonEndRewards* PTD_SquadronWarSeason::GetSeasonEndRewardsById(std::string_view i_DivisionId) const {
    for (const PTD_SeasonEndRewards& rewards : seasonEndRewards)
        if (!i_DivisionId.empty() && rewards.divisionId == i_DivisionId) return &rewards;
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_SquadronWarsConfig>;
template struct framework::Document<game::PTD_SquadronWarSeasons>;
