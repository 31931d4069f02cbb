// Thanks the player for saying how he likes the game.
#include "game/meta/profile/rate_us.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/userdata/profile/rate_us.h"

namespace backend {

using namespace game;

static const Function s_RateUsGrantReward("RateUsGrantReward", [](Call& call) {
    call.result.Set("grantedRewards", GrantAll(RateUsUtility::TakeThanks(call.state), call));
    call.result.Set("RateUs", call.state.Get<PUD_RateUs>().ToJson());
});

} // namespace backend
