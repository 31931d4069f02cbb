// Leagues: the ranks that trophies lead to, seasons of some weeks, and the road with rewards at certain trophies.
#pragma once

#include "engine/text/date_time.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct LeaderboardsConfig {
    static constexpr bool c_bFirstOfArray = true;
    // Off until a document says otherwise.
    bool bLeaderboardsEnabled = false;
    void Visit(Fields& v);
};
struct PTD_LeaderboardsConfig final : TitleSettings<LeaderboardsConfig> {
    static constexpr const char* c_Key = "LeaderboardsConfig";
};
struct LeaguesConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t minLevel = 0;
    bool bCanLoseRank = false;
    void Visit(Fields& v);
};
struct PTD_LeaguesConfig final : TitleSettings<LeaguesConfig> {
    // The key is written in the singular, unlike the type's name; the two are independent, and
    // renaming the type must not change the key.
    static constexpr const char* c_Key = "LeagueConfig";
};

struct PTD_LeaguesRank {
    std::string id, assetKey;
    // The lowest number that holds the rank. There is no upper limit: a rank reaches up to the
    // minimum of the next one, and the last has no end.
    int32_t minTrophies = 0;
    void Visit(Fields& v);
};
// The ranks, in rising order.
struct PTD_LeaguesRanks final : TitleList<PTD_LeaguesRank> {
    static constexpr const char* c_Key = "AccountTrophiesRanks";
    int FindLeaguesRankByCompatibleTrophies(int32_t i_Trophies) const; // -1: not even the first
    // The -1 for no rank is passed on as it is and yields an empty record, so callers have to test
    // the result before they use it.
    Record GetLeaguesRankAt(int32_t i_Trophies) const {
        return GetEntryByIndex(FindLeaguesRankByCompatibleTrophies(i_Trophies));
    }
};

struct PTD_LeaguesReward {
    // Has to be unique within its line, since GetRewardById returns the first match.
    std::string id;
    int32_t minTrophies = 0;
    bool bSeasonal = false; // once in each season; else once for ever
    // May be missing, and then has to be told apart from a reward with default values: test it
    // before use.
    std::optional<Reward> reward;
    void Visit(Fields& v);
};
struct PTD_LeaguesRewardLine {
    std::string id;
    std::vector<PTD_LeaguesReward> rewards;
    // The pointer leads into the vector above and is good only while the line lives and its
    // rewards are not changed.
    const PTD_LeaguesReward* GetRewardById(std::string_view i_Id) const;
    void Visit(Fields& v);
};
struct PTD_LeaguesRewardLines final : TitleList<PTD_LeaguesRewardLine> {
    static constexpr const char* c_Key = "LeaguesRewardLines";
    Record GetLineById(std::string_view i_Id) const { return GetEntryByIndex(FindEntryIndexById(i_Id)); }
};

struct PTD_LeaguesSeason {
    std::string id;
    // The start is included and the end is not, as GetSeasonAt compares them.
    DateTime startDateTimeUtc, endDateTimeUtc;
    std::string placeRewardsId, rewardsLineId;
    // A season without an id could not be found by GetSeasonBySeasonId, so it does not count as an
    // entry worth keeping.
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_LeaguesSeasons final : TitleList<PTD_LeaguesSeason> {
    static constexpr const char* c_Key = "LeagueSeasons";
    Record GetSeasonBySeasonId(const std::string& i_Id) const { return GetEntryById(i_Id); }
    // Empty between two seasons, so a caller cannot count on there being one.
    Record GetSeasonAt(DateTime i_Moment) const; // the one that runs then
};

} // namespace game
