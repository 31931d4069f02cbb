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

} // namespace game
