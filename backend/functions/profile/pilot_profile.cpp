/*
 * Makes up the public page of a pilot from his number, tier, matches and wins, and stores nothing.
 * DescribePilot takes the pilot as he is at the given time, derives from him how he usually
 * fights, invents his last fights one by one, and then spreads all his matches over his hangar.
 * All chance comes from draws that depend only on the pilot's number and a second number, so the
 * same pilot with the same record gets the same page. Changing such a number or the order of the
 * draws changes the pages of all pilots.
 */
#include "backend/functions/profile/pilot_profile.h"

#include "backend/squadrons/pilot_squadrons.h"

#include <algorithm>
#include <cmath>

namespace backend {

using namespace game;

namespace {

constexpr int c_Aces = 5, c_SecondsOfMatch = 170;

// The shift leaves the 53 bits that a double holds exactly, and the factor brings them below 1, so
// 1 itself is never reached.
double Share(int64_t i_Number, int64_t i_Of) { // 0 to 1, always the same for the same
    return double(PilotSquadrons::Drawn(i_Number, i_Of) >> 11) * 0x1p-53;
}

struct Habit { // how he fights
    double wonShare = 0, kills = 0, damage = 0;
};
// A pilot who wins half his matches makes between 2.5 and 3.5 kills in one, depending on his
// number. In tier 4 each of them stands for 1100 damage. Without matches his share of wins is 0.
Habit HabitOf(const Pilot& i_Pilot) {
    const double won = i_Pilot.matches ? double(i_Pilot.wins) / i_Pilot.matches : 0;
    return {won, 1 + 3 * won + Share(i_Pilot.number, 50), 500 + 150. * i_Pilot.tier};
}

PUD_FightStatsItem Fight(const Pilot& i_Pilot, const Habit& i_Habit, int i_Match) {
    // Each match has four numbers of its own for its draws, and all of them lie above the 50 that
    // HabitOf uses, so no draw is used twice.
    const int64_t match = 1000 + int64_t(i_Match) * 4;
    const auto kills = int32_t(Share(i_Pilot.number, match) * 2 * i_Habit.kills);
    // The fraction on top gives some damage even to a fight without kills.
    const double hits = kills + Share(i_Pilot.number, match + 1);
    return {.damageCaused = float(std::round(hits * i_Habit.damage)),
            .kills = kills,
            .groundTargets = int32_t(Share(i_Pilot.number, match + 2) * 4),
            .bIsVictory = Share(i_Pilot.number, match + 3) < i_Habit.wonShare};
}

// With 100 matches and half of them won, log(100) / log(2) is 6.6, so the run is 6. The logarithm
// is of no use for a share of 0 or 1: the first gives no run, the second a run of all matches.
int32_t LongestRun(int i_Matches, double i_WonShare) { // that so many matches bring on average
    if (i_Matches < 2 || i_WonShare <= 0 || i_WonShare >= 1) return i_Matches * (i_WonShare > 0);
    return int32_t(std::log(double(i_Matches)) / -std::log(i_WonShare));
}

void AddAircraft(const Pilot& i_Pilot, const Habit& i_Habit, std::vector<PilotAircraft> i_Hangar,
                 GetPublicProfileResult& io_Profile) {
    constexpr double c_First = 100, c_Tier = 120, c_Finished = 110; // power, as a player's aircraft have it
    // The sort is stable, so aircraft with equal trophies keep their order and the page does not
    // change between two visits.
    std::stable_sort(i_Hangar.begin(), i_Hangar.end(),
                     [](const PilotAircraft& a, const PilotAircraft& b) { return a.trophies > b.trophies; });
    // The matches are shared out by weights of 1/2, 1/3, 1/4 and so on, the best aircraft first.
    // With three aircraft the weights add up to 13/12, so 130 matches become about 60, 40 and 30.
    // Each share is rounded down.
    double shares = 0;
    for (size_t i = 0; i < i_Hangar.size(); ++i) shares += 1 / double(i + 2);
    for (size_t i = 0; i < i_Hangar.size(); ++i) {
        const PilotAircraft& aircraft = i_Hangar[i];
        const auto matches = int32_t(i_Pilot.matches / double(i + 2) / shares);
        // An aircraft of tier 3 with 75 matches has 100 + 360 + 55 = 515. From 150 matches on,
        // more of them add nothing.
        const double power = c_First + c_Tier * aircraft.tier + c_Finished * std::min(1., matches / 150.);
        io_Profile.powerScore.aircraftScores.push_back({aircraft.id, power, power});
        // Every aircraft has its power score, but only the first five become aces with statistics.
        if (i >= c_Aces) continue;
        io_Profile.aces.aces.push_back({aircraft.id});
        io_Profile.statistics.push_back({.id = aircraft.id,
                                         .kills = int32_t(matches * i_Habit.kills * 0.6),
                                         .matches = matches,
                                         .wonMatches = int32_t(std::round(matches * i_Habit.wonShare)),
                                         .bestWinStreak = LongestRun(matches, i_Habit.wonShare),
                                         .playedSeconds = int64_t(matches) * c_SecondsOfMatch});
    }
    // A hangar with fewer than five aircraft leaves empty places, so the list of aces has the same
    // length on every page.
    io_Profile.aces.aces.resize(c_Aces);
}

} // namespace

GetPublicProfileResult DescribePilot(const Population& i_Population, int64_t i_Number, DateTime i_Now) {
    const Pilot pilot = i_Population.At(i_Number, i_Now);
    const Habit habit = HabitOf(pilot);
    GetPublicProfileResult profile;
    profile.trophies.trophies = pilot.trophies;
    profile.trophies.highestStored = pilot.highestTrophies;
    profile.exp = pilot.exp;
    profile.totalPlayedBattles = pilot.matches;
    profile.totalWonBattles = pilot.wins;
    // Matches are counted from the pilot's first one, so a fight keeps its draws when later ones
    // push it back in the list.
    for (int match = std::max(0, pilot.matches - int(FightStats::c_Kept)); match < pilot.matches; ++match) {
        const PUD_FightStatsItem fight = Fight(pilot, habit, match);
        profile.winStreak = fight.bIsVictory ? profile.winStreak + 1 : 0;
        profile.maxKills = std::max(profile.maxKills, fight.kills);
        profile.maxDamage = std::max(profile.maxDamage, int32_t(fight.damageCaused));
        profile.fightStats.items.push_back(fight);
    }
    // Records grow with all matches, of which only the last are made up.
    if (pilot.matches > int(FightStats::c_Kept)) {
        // For 3 kills in a usual match and 300 matches this is 6 + log2(16) = 10. It replaces a
        // record only if it is higher, so no fight in the list beats the record.
        const auto best = int32_t(2 * habit.kills + std::log2(1 + pilot.matches / 20.));
        profile.maxKills = std::max(profile.maxKills, best);
        profile.maxDamage = std::max(profile.maxDamage, int32_t((best + 1) * habit.damage));
    }
    // The streak he is on counts as well, so the best one is never shorter than the present one.
    profile.bestWinStreak = std::max(LongestRun(pilot.matches, habit.wonShare), profile.winStreak);
    AddAircraft(pilot, habit, i_Population.HangarOf(pilot), profile);
    return profile;
}

} // namespace backend
