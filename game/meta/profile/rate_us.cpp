/*
 * Decides whether the player may be asked to rate the game, and hands out the thanks once.
 */
#include "game/meta/profile/rate_us.h"

#include "game/economy/features.h"
#include "game/titledata/profile/rate_us.h"
#include "game/userdata/profile/rate_us.h"

namespace game {

bool RateUsUtility::MayBeAsked(PlayerState& p) {
    const RateUsConfig& config = p.Title<PTD_RateUsConfig>();
    // A minimum level of 0 turns the question off.
    return config.minLevel > 0 && !p.Get<PUD_RateUs>().bRewardsGranted &&
           FeaturesFlagsUtility::ComputeUserState(p).level >= config.minLevel;
}
std::vector<Reward> RateUsUtility::TakeThanks(PlayerState& p) {
    Expect(MayBeAsked(p), "The player has answered, or is not asked yet");
    const std::vector<Reward> thanks = p.Title<PTD_RateUsConfig>().GetRewards();
    // The grant is noted before the list goes back, so that a second call breaks at Expect.
    p.Get<PUD_RateUs>().Update({true, thanks});
    return thanks;
}

} // namespace game
