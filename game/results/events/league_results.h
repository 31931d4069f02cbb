// These are the answers of the functions of seasons, tables and the road. Their keys begin with capitals here and
// there.
#pragma once

#include "game/records/leaderboard.h"
#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/events/leagues.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/fame.h"

namespace game {

struct StartLeaguesSeasonResult : CloudScriptResult {
    std::optional<std::vector<PUD_LeaguesSeason>> leagueSeasons; // none: nothing has changed
    void Visit(Fields& v);
};
struct EndLeaguesSeasonResult : StartLeaguesSeasonResult {
    std::vector<Reward> grantedRewards;
    std::optional<Fame> fame() const; // after the season
    std::optional<Trophies> trophies() const;
    void Visit(Fields& v);
};

// The answer of claiming a reward that comes once for ever.
struct ClaimTrophiesRewardResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    std::vector<PUD_ClaimedReward> trophiesRewards;
    void Visit(Fields& v);
};
struct ClaimSeasonalTrophiesRewardResult : StartLeaguesSeasonResult {
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
};

// The table of a season, or of a rank.
struct GetLeaguesSeasonLeaderboardResult : CloudScriptResult {
    Leaderboard leaderboard;
    void Visit(Fields& v);
};
struct GetMilestoneEventLeaderboardResult : CloudScriptResult {
    Leaderboard leaderboard;
    void Visit(Fields& v);
};
struct GetAircraftMasteryLeaderboardResult : GetMilestoneEventLeaderboardResult {};

} // namespace game
