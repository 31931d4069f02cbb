/*
 * Works out what a player's page shows: averages over his remembered fights, the share of matches
 * won with an aircraft, and a public profile gathered from his documents and statistics. Describe
 * builds on DescribeWithoutFights and adds only the fights, so a new field that both need belongs
 * in the latter.
 */
#include "game/meta/profile/profile.h"
#include "game/userdata/hangar/aircraft.h"

#include <cmath>

namespace game {

static int ToNearest(float i_Value) { // a half goes to the even number
    // 2.5 becomes 2 and 3.5 becomes 4; nearbyint follows the current rounding mode, which is to
    // even by default.
    return int(std::nearbyint(i_Value));
}

ProfileUtility::RecentFights ProfileUtility::Summarize(const FightStats& i_Fights) {
    const auto fights = float(i_Fights.items.size());
    // Without fights the averages would divide by zero, so all stay 0.
    if (fights == 0) return {};
    float damage = 0, kills = 0, won = 0;
    for (const PUD_FightStatsItem& fight : i_Fights.items) {
        damage += fight.damageCaused;
        kills += float(fight.kills);
        won += float(fight.bIsVictory);
    }
    // Two wins in three fights: 2 / 3 * 100 is 66.67, which gives 67.
    return {int(fights), ToNearest(damage / fights), ToNearest(kills / fights), ToNearest(won / fights * 100)};
}
int ProfileUtility::WonPercent(const PUD_AircraftStatistics& i_Aircraft) {
    return i_Aircraft.matches < 1 ? 0 : ToNearest(float(i_Aircraft.wonMatches) / float(i_Aircraft.matches) * 100);
}

GetPublicProfileResult ProfileUtility::Describe(PlayerState& p) {
    GetPublicProfileResult profile = DescribeWithoutFights(p);
    profile.fightStats = p.Get<PUD_FightStats>();
    return profile;
}
GetPublicProfileResult ProfileUtility::DescribeWithoutFights(PlayerState& p) {
    GetPublicProfileResult profile;
    profile.powerScore = p.Get<PUD_PowerScores>().record();
    profile.aces = p.Get<PUD_Aces>().record();
    // Skins and statistics go in only for aircraft in the record of aces, and only where they
    // exist. The lists may therefore differ in length, and their entries have to be matched by id,
    // not by position.
    for (const PUD_Ace& ace : profile.aces.aces) {
        if (const auto skins = p.Get<PUD_AircraftsSkins>().GetById(ace.id)) profile.skins.push_back(*skins);
        if (const auto flown = p.Get<PUD_AircraftsStatistics>().GetById(ace.id)) profile.statistics.push_back(*flown);
    }
    profile.trophies = p.Get<PUD_Trophies>().record();
    profile.exp = p.Statistic("Exp");
    profile.maxDamage = p.Statistic("MaxDamage");
    profile.maxKills = p.Statistic("MaxKill");
    profile.winStreak = p.Statistic("CurrentVictory");
    profile.bestWinStreak = p.Statistic("MaxVictory");
    profile.totalPlayedBattles = p.Statistic("TotPlayedBattles");
    profile.totalWonBattles = p.Statistic("TotalWonMatches");
    return profile;
}
double ProfileUtility::TotalPowerScore(const GetPublicProfileResult& i_Profile) {
    double total = 0;
    for (const PUD_PowerScore& aircraft : i_Profile.powerScore.aircraftScores) total += aircraft.currentScore;
    return total;
}

} // namespace game
