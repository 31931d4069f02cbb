// Pays the rewards of a tier that has opened.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/hangar/tiers.h"
#include "game/userdata/hangar/tiers.h"

namespace backend {

using namespace game;

static const Function s_ClaimTierRewards("Tiers.claimTierRewards", [](Call& call) {
    // Without a tier the rules get -1 rather than 0. A tier may hold several rewards, and they are
    // granted together.
    const std::vector<Reward> rewards =
        AircraftTierUtility::ClaimTierRewards(call.parameters["tier"].AsInt(-1), call.state);
    call.result.Set("grantedRewards", GrantAll(rewards, call));
    // Read after the claim, so this tier is already among them.
    call.result.Set("rewardedTiers", call.state.Get<PUD_RewardedTiers>().ToJson());
});

} // namespace backend
