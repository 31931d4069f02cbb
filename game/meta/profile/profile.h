// ProfileUtility fills a player's page out of his documents. Game and backend fill it here, so that he sees himself as
// others do.
#pragma once

#include "game/economy/player_state.h"
#include "game/results/profile/public_profile.h"
#include "game/userdata/hangar/aircraft.h"

namespace game::ProfileUtility {

// Averages over the matches that are remembered, rounded.
struct RecentFights {
    int fights = 0, damage = 0, kills = 0, wonPercent = 0;
    bool operator==(const RecentFights&) const = default;
};
RecentFights Summarize(const FightStats& i_Fights);
int WonPercent(const PUD_AircraftStatistics& i_Aircraft);

// Everything but who he is and in which squadron: that stands in no document.
GetPublicProfileResult Describe(PlayerState& p = LivePlayer());
GetPublicProfileResult DescribeWithoutFights(PlayerState& p); // a host keeps the fights apart
double TotalPowerScore(const GetPublicProfileResult& i_Profile);

} // namespace game::ProfileUtility
