#include "game/meta/match/summary.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/titledata/match/match_extras.h"

#include <algorithm>
#include <cmath>

namespace game {

using namespace GameModesUtility;

static const char* StemOf(const std::string& i_GameModeId) {
    return IsDogfight(i_GameModeId)                          ? "dogfight"
           : IsAnnihilation(i_GameModeId)                    ? "annihilation"
           : IsKoth(i_GameModeId) || IsKothAce(i_GameModeId) ? "koth"
           : IsTotalDefense(i_GameModeId)                    ? "totaldefense"
                                                             : "";
}

bool SummaryUtility::ShouldShowConsumables() {
    return GamePlayFab::Get<PTD_ScoreboardConfig>()->bShowConsumables;
}
std::string SummaryUtility::BuildTitle(bool i_bWon) {
    return QLocalization::Get(i_bWon ? "debriefing_title_win" : "debriefing_title_lost");
}
static bool HaveEqualKills(const std::vector<TeamResults>& i_Teams) {
    auto count = [](const TeamResults& i_Team) {
        int kills = 0;
        for (const PlayerResults& player : i_Team.players) kills += player.counts.destroyedAircrafts;
        return kills;
    };
    return std::ranges::all_of(i_Teams, [&](const TeamResults& t) { return count(t) == count(i_Teams.front()); });
}
std::string SummaryUtility::BuildEndGameReasonString(const GameModeResults& i_Results, bool i_bWon) {
    std::string stem = StemOf(i_Results.gameModeId);
    if (stem.empty() || i_Results.endGameReason.empty()) return "";
    if (stem == "dogfight" && i_Results.endGameReason == "TimeExpired" && HaveEqualKills(i_Results.teams))
        stem += "_tie"; // the damage has decided
    std::string text;
    QLocalization::TryGet("debriefing_title_" + std::string(i_bWon ? "win" : "lost") + "_gm_" + stem + "_" +
                              ToLower(i_Results.endGameReason),
                          text);
    return text;
}
std::string SummaryUtility::BuildDurationString(const GameModeResults& i_Results) {
    const std::string stem = StemOf(i_Results.gameModeId);
    if (stem.empty() || stem == "totaldefense") return ""; // it lasts as long as there are waves
    auto text = [](float i_Seconds) {
        const int seconds = int(i_Seconds);
        return Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60);
    };
    const bool bWhole = i_Results.endGameReason == "TimeExpired";
    return text(bWhole ? i_Results.gameDuration : i_Results.playedTime) + "/" + text(i_Results.gameDuration);
}

int SummaryUtility::GetDamageDealt(const CombatCounts& i_Counts) {
    return int(std::nearbyint(i_Counts.damageDealt));
}
bool SummaryUtility::HasTargets(const std::string& i_GameModeId) {
    return IsAnnihilation(i_GameModeId) || IsKoth(i_GameModeId) || IsKothAce(i_GameModeId);
}
const AircraftResults* SummaryUtility::FindBestAircraft(const std::vector<AircraftResults>& i_Aircrafts) {
    auto worth = [](const AircraftResults& a) { return std::pair(a.counts.damageDealt, a.flightTime); };
    const auto best = std::ranges::max_element(i_Aircrafts, {}, worth);
    return best == i_Aircrafts.end() ? nullptr : &*best;
}
int SummaryUtility::GetDestroyedTargets(const std::string& i_GameModeId, const CombatCounts& i_Counts) {
    return IsAnnihilation(i_GameModeId) ? i_Counts.groundTargetsDestroyed
           : HasTargets(i_GameModeId)   ? i_Counts.controlPointsConquered
                                        : 0;
}
int SummaryUtility::GetSavedTargets(const std::string& i_GameModeId, const TeamResults& i_Team) {
    return IsTotalDefense(i_GameModeId) ? i_Team.waves.savedGroundTargets : 0;
}
std::string SummaryUtility::WithSign(int i_Amount) {
    return (i_Amount > 0 ? "+" : "") + AppUtils::PrintAmount(i_Amount);
}

} // namespace game
