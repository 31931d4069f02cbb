// Somebody as his page shows him. It is the same record for the player himself, for others, and for pilots of the game.
#pragma once

#include "game/records/player_info.h"
#include "game/records/squadron.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/aces.h"

namespace game {

namespace BrokenRules {
inline constexpr const char* ProfileNotPublic = "ProfileNotPublicException";
}

struct GetPublicProfileResult : CloudScriptResult {
    PlayerInfo playerInfo;
    PowerScores powerScore;
    Aces aces;
    std::vector<PUD_AircraftsSkin> skins;           // that the aces wear
    std::vector<PUD_AircraftStatistics> statistics; // of the aces
    Trophies trophies;
    FightStats fightStats;                       // of the last matches
    std::optional<SquadronMinimalInfo> squadron; // none: he is in none
    int32_t exp = 0, maxDamage = 0, maxKills = 0, winStreak = 0, bestWinStreak = 0;
    int32_t totalPlayedBattles = 0, totalWonBattles = 0;

    const PUD_AircraftStatistics* StatisticsOf(std::string_view i_AircraftId) const;
    std::string SkinOf(std::string_view i_AircraftId) const; // "default" when he has put on none
    void Visit(Fields& v);
};

} // namespace game
