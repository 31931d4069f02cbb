// Seasons of wars between squadrons: in which divisions they compete, who rises and falls, and what the places bring.
#pragma once

#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct SquadronWarsConfig {
    static constexpr bool c_bFirstOfArray = true;
    bool bFeatureEnabled = false;
    int32_t autoRefreshTime = 0;            // s between looks at the table of a war that goes on; 0: never by itself
    int32_t displayedLadderRefreshTime = 0; // s after a war in which the ladder says that it still changes
    void Visit(Fields& v);
};
struct PTD_SquadronWarsConfig final : TitleSettings<SquadronWarsConfig> {
    static constexpr const char* c_Key = "SquadronWarsConfig";
    // The backend may say that it wages none just now; the next login asks again.
    void SetFeatureEnabled(bool i_bEnabled);
    auto& onFeatureEnabledChangeEvent() { return m_OnFeatureEnabledChangeEvent.port(); }

private:
    Event<bool> m_OnFeatureEnabledChangeEvent;
};

struct PTD_Division {
    std::string id;
    int32_t promotions = 0, demotions = 0; // places of a bucket that move at the season's end
    int32_t buckets = 0, bucketSize = 0;
    int32_t minRewardPoints = 0; // of one's own in the season, for all rewards
    void Visit(Fields& v);
};
struct PTD_RewardsRange {
    PlacementRange places;
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};
struct PTD_SeasonEndRewards {
    std::string divisionId;
    std::vector<PTD_RewardsRange> ranges;
    const PTD_RewardsRange* GetRangeOf(int32_t i_Place) const;
    void Visit(Fields& v);
};
struct PTD_SquadronWarSeason {
    std::string id;
    std::optional<DateRange> activeRange;
    std::vector<PTD_Division> divisions; // the lowest first
    std::vector<PTD_SeasonEndRewards> seasonEndRewards;
    const PTD_Division* GetDivisionById(std::string_view i_Id) const;
    const PTD_SeasonEndRewards* GetSeasonEndRewardsById(std::string_view i_DivisionId) const;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_SquadronWarSeasons final : TitleList<PTD_SquadronWarSeason> {
    static constexpr const char* c_Key = "WarSeasons";
};

} // namespace game
