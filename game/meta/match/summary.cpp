/*
 * Turns the results of a match into the texts and figures of the screens after it. The mode's id
 * is first reduced to a short stem, from which the localization key of the end reason is put
 * together and by which modes without a duration are left out. Kills and losses are added up per
 * team to recognise ties and misleading crashes. Nothing is stored here; each answer follows from
 * the arguments and the documents.
 */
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

// The result becomes a part of localization keys, so its spelling must agree with them. Both kinds
// of koth share their texts; an empty stem means that there is no text for the mode.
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
static std::vector<SummaryUtility::TeamTally> CountKills(const std::vector<TeamResults>& i_Teams) {
    std::vector<SummaryUtility::TeamTally> tallies;
    for (const TeamResults& team : i_Teams) {
        auto& tally = tallies.emplace_back();
        for (const PlayerResults& player : team.players) {
            tally.kills += player.counts.destroyedAircrafts;
            tally.lostAircrafts += player.lostAircrafts();
        }
    }
    return tallies;
}
// Comparing each with the first is enough. An empty list counts as equal, and front() is then not
// called.
template <class T, class F>
static bool AreEqual(const std::vector<T>& i_Teams, F i_Figure) {
    return std::ranges::all_of(i_Teams, [&](const T& t) { return t.*i_Figure == i_Teams.front().*i_Figure; });
}
bool SummaryUtility::DoCrashesMislead(const std::vector<TeamTally>& i_Teams) {
    return std::ranges::any_of(i_Teams, [&](const TeamTally& a) {
        return std::ranges::any_of(i_Teams, [&](const TeamTally& b) {
            // The losses are compared the other way round, as fewer are better. Kills 5 to 3 with
            // losses 2 to 4 agree; kills 5 to 4 with losses 6 to 4 do not, and neither do equal
            // kills with unequal losses.
            return (a.kills <=> b.kills) != (b.lostAircrafts <=> a.lostAircrafts);
        });
    });
}
std::string SummaryUtility::WithoutCrashes(const std::string& i_Text) {
    return QLocalization::Format("dogfight_without_crashes", i_Text);
}
std::string SummaryUtility::BuildEndGameReasonString(const GameModeResults& i_Results, bool i_bWon) {
    std::string stem = StemOf(i_Results.gameModeId);
    if (stem.empty() || i_Results.endGameReason.empty()) return "";
    // Both are taken before the stem grows, so the last line still knows a dogfight after "_tie"
    // was added.
    const bool bTimeExpired = i_Results.endGameReason == "TimeExpired", bDogfight = stem == "dogfight";
    const std::vector<TeamTally> tallies = CountKills(i_Results.teams);
    if (bTimeExpired && bDogfight && AreEqual(tallies, &TeamTally::kills)) stem += "_tie"; // the damage has decided
    if (i_Results.bEvenTargets) stem += "_tie";
    // A stem that has its "_tie" from the line above no longer equals "koth", so it does not get a
    // second one.
    if (bTimeExpired && stem == "koth" && AreEqual(i_Results.teams, &TeamResults::score))
        stem += "_tie"; // and here the lot
    std::string text;
    // A tied koth that was won on time asks for "debriefing_title_win_gm_koth_tie_timeexpired".
    QLocalization::TryGet("debriefing_title_" + std::string(i_bWon ? "win" : "lost") + "_gm_" + stem + "_" +
                              ToLower(i_Results.endGameReason),
                          text);
    // An empty text stays empty, so that the word about crashes does not stand there alone.
    return bTimeExpired && bDogfight && !text.empty() && DoCrashesMislead(tallies) ? WithoutCrashes(text) : text;
}
std::string SummaryUtility::BuildDurationString(const GameModeResults& i_Results) {
    const std::string stem = StemOf(i_Results.gameModeId);
    if (stem.empty() || stem == "totaldefense") return ""; // it lasts as long as there are waves
    auto text = [](float i_Seconds) {
        // Fractions are cut off, and whole hours drop out: 192.9 seconds give "03:12", 3725 give
        // "02:05".
        const int seconds = int(i_Seconds);
        return Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60);
    };
    // When time ran out, both sides show the agreed duration, whatever playedTime has measured.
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
    // Pairs compare by damage first, so flight time decides between equal damage, also where it is
    // not zero. The pointer returned leads into the caller's vector and lives no longer than that.
    auto worth = [](const AircraftResults& a) { return std::pair(a.counts.damageDealt, a.flightTime); };
    const auto best = std::ranges::max_element(i_Aircrafts, {}, worth);
    return best == i_Aircrafts.end() ? nullptr : &*best;
}
int SummaryUtility::GetDestroyedTargets(const std::string& i_GameModeId, const CombatCounts& i_Counts) {
    // Annihilation has to be asked first, because HasTargets is true for it as well.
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
