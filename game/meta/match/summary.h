// These functions find what the screens after a match tell: why it ended, how long it took, and what a pilot did in it.
// Some of it exists only in some modes; the others answer 0 or an empty text, and nothing is shown.
#pragma once

#include "game/records/match_results.h"

namespace game::SummaryUtility {

bool ShouldShowConsumables(); // beside the pilots of the scoreboard

std::string BuildTitle(bool i_bWon);
std::string BuildEndGameReasonString(const GameModeResults& i_Results, bool i_bWon);
// When the time of a dogfight is over, kills decide, but the score counts every lost aircraft. Where the two disagree, a word in
// front of the text says why.
struct TeamTally {
    int kills = 0, lostAircrafts = 0;
};
bool DoCrashesMislead(const std::vector<TeamTally>& i_Teams);
std::string WithoutCrashes(const std::string& i_Text);
std::string BuildDurationString(const GameModeResults& i_Results); // "03:12/05:00": as it came, as it was agreed

// Of a pilot, or of one of his aircraft.
int GetDamageDealt(const CombatCounts& i_Counts); // halves go to the even neighbour
// That did the most damage; while none did any, the one flown longest. None: there are no aircraft.
const AircraftResults* FindBestAircraft(const std::vector<AircraftResults>& i_Aircrafts);
int GetDestroyedTargets(const std::string& i_GameModeId, const CombatCounts& i_Counts); // or points that were taken
bool HasTargets(const std::string& i_GameModeId);
int GetSavedTargets(const std::string& i_GameModeId, const TeamResults& i_Team);

std::string WithSign(int i_Amount); // "+3", "-2", "0"

} // namespace game::SummaryUtility
