/*
 * Binds the player's counts at one wheel to stored keys, some named differently from their
 * members, as "numOfSpins" for numSpins.
 */
#include "game/userdata/events/wheel.h"

namespace game {

void PUD_WheelEvent::Visit(Fields& v) {
    v("id", id);
    v("tierWhenActivated", tierWhenActivated);
    v("numOfSpins", numSpins);
    v("numOfFreeSpins", numFreeSpins);
    v("numOfAdsWatched", numAdsWatched);
    v("lastSpecialRewardClaimedForSpin", lastSpecialRewardClaimedSpinNumber);
}

} // namespace game

template struct framework::Document<game::PUD_WheelEvents>;
