/*
 * Ties the members of the season and leaderboard results to their JSON keys, whose spelling
 * differs between answers. Fame and trophies are read from extraResult at each call, so they are
 * gone after EmptyExtraResult.
 */
#include "game/results/events/league_results.h"

namespace game {

void StartLeaguesSeasonResult::Visit(Fields& v) {
    v("LeagueSeasons", leagueSeasons);
}
void EndLeaguesSeasonResult::Visit(Fields& v) {
    // Visit is not virtual and hides the inherited one; without this call LeagueSeasons would not
    // be read.
    StartLeaguesSeasonResult::Visit(v);
    v("GrantedRewards", grantedRewards);
}
// No value when the part is missing or not an object.
template <class T>
static std::optional<T> ReadPart(const Json& i_Part) {
    return i_Part.IsObject() ? std::optional(FromJson<T>(i_Part)) : std::nullopt;
}
std::optional<Fame> EndLeaguesSeasonResult::fame() const {
    return ReadPart<Fame>(extraResult["Fame"]);
}
std::optional<Trophies> EndLeaguesSeasonResult::trophies() const {
    return ReadPart<Trophies>(extraResult["Trophies"]);
}

void ClaimTrophiesRewardResult::Visit(Fields& v) {
    v("GrantedRewards", grantedRewards);
    v("AccountTrophiesRewards", trophiesRewards);
}
void ClaimSeasonalTrophiesRewardResult::Visit(Fields& v) {
    StartLeaguesSeasonResult::Visit(v);
    v("GrantedRewards", grantedRewards);
}

void GetLeaguesSeasonLeaderboardResult::Visit(Fields& v) {
    v("Leaderboard", leaderboard);
}
void GetMilestoneEventLeaderboardResult::Visit(Fields& v) {
    v("leaderboard", leaderboard);
}

} // namespace game
