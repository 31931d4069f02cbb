/*
 * Looks up the power scores that the backend has computed, adds them up, and takes in newer ones
 * that arrive with a result.
 */
#include "game/economy/power_score.h"

#include "game/economy/tiers.h"
#include "game/results/extra_result.h"
#include "game/userdata/hangar/tiers.h"

namespace game {

bool PowerScoreUtility::IsEnabled(PlayerState& p) {
    return p.Title<PTD_PowerScoreConfig>().bEnabled;
}
double PowerScoreUtility::GetPowerScore(const std::string& i_AircraftId, PlayerState& p) {
    // An empty id never matches, even if a stored score has one.
    for (const PUD_PowerScore& score : p.Get<PUD_PowerScores>().aircraftScores)
        if (!i_AircraftId.empty() && score.aircraftId == i_AircraftId) return score.currentScore;
    return 0;
}
double PowerScoreUtility::GetTotalPowerScore(PlayerState& p) {
    double total = 0;
    // Goes by the owned aircraft, so a score kept for any other is left out.
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) total += GetPowerScore(owned->id, p);
    return total;
}

// This object ties the "PowerScore" part to its handler, which changes the running game's own
// document, not a PlayerState passed in.
static const ExtraResultPart s_PowerScore("PowerScore", [](const Json& i_Part) {
    const auto newer = FromJson<PowerScores>(i_Part);
    GamePlayFab::Get<PUD_PowerScores>()->Change([&](PowerScores& o_Scores) { o_Scores.Merge(newer); });
});

} // namespace game
