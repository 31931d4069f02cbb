/*
 * Maps a player's public profile to JSON keys and looks up statistics and skins by aircraft,
 * walking the lists it holds.
 */
#include "game/results/profile/public_profile.h"

namespace game {

// The pointer leads into statistics and holds until that list changes; null means that the
// aircraft is not listed.
const PUD_AircraftStatistics* GetPublicProfileResult::StatisticsOf(std::string_view i_AircraftId) const {
    for (const PUD_AircraftStatistics& aircraft : statistics)
        if (aircraft.id == i_AircraftId) return &aircraft;
    return nullptr;
}
// An entry with no equipped skin counts as none, so the default skin is the answer for it and for
// unlisted aircraft.
std::string GetPublicProfileResult::SkinOf(std::string_view i_AircraftId) const {
    for (const PUD_AircraftsSkin& aircraft : skins)
        if (aircraft.id == i_AircraftId && !aircraft.equipped.empty()) return aircraft.equipped;
    return PUD_AircraftsSkins::c_DefaultSkin;
}
void GetPublicProfileResult::Visit(Fields& v) {
    v("playerInfo", playerInfo);
    v("powerScore", powerScore);
    v("aircraftsAces", aces);
    v("aircraftsSkins", skins);
    v("aircraftsStatistics", statistics);
    v("trophies", trophies);
    v("fightStats", fightStats);
    v("minimalSquadronInfo", squadron);
    v("exp", exp);
    v("maxDamage", maxDamage);
    v("maxKills", maxKills);
    v("winStreak", winStreak);
    v("bestWinStreak", bestWinStreak);
    v("totalPlayedBattles", totalPlayedBattles);
    v("totalWonBattles", totalWonBattles);
}

} // namespace game
