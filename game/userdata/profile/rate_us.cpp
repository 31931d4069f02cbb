/*
 * Stores whether the rewards were granted, and which they were.
 */
#include "game/userdata/profile/rate_us.h"

namespace game {

void RateUs::Visit(Fields& v) {
    v("rewardsGranted", bRewardsGranted);
    v("grantedRewards", grantedRewards);
}

} // namespace game

template struct framework::Document<game::PUD_RateUs>;
