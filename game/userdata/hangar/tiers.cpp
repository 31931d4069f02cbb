/*
 * Maps the tier and power documents to their stored fields, and merges newer power scores into
 * those held.
 */
#include "game/userdata/hangar/tiers.h"

namespace game {

void UnlockedTiers::Visit(Fields& v) {
    v("highestUnlockedTier", highestUnlockedTier);
}
void RewardedTiers::Visit(Fields& v) {
    v("rewardAfterTier", rewardAfterTier);
    v("rewardedTiers", rewardedTiers);
}

void PUD_PowerScore::Visit(Fields& v) {
    v("id", aircraftId);
    v("currentScore", currentScore);
    v("maxScore", maxScore);
}
void PowerScores::Visit(Fields& v) {
    v("aircraftScores", aircraftScores);
}
void PowerScores::Merge(const PowerScores& i_Newer) {
    for (const PUD_PowerScore& newer : i_Newer.aircraftScores) {
        if (newer.aircraftId.empty()) continue; // nobody could find it
        // Looked up anew for each score, so an id that comes twice in the newer list ends as one
        // entry with the later values.
        auto held = std::find_if(aircraftScores.begin(), aircraftScores.end(),
                                 [&](const PUD_PowerScore& i_One) { return i_One.aircraftId == newer.aircraftId; });
        if (held == aircraftScores.end())
            aircraftScores.push_back(newer);
        else
            *held = newer;
    }
}

} // namespace game
