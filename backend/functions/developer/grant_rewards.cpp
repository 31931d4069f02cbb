#include "backend/player/function.h"
#include "backend/rewards/draw.h"

namespace backend {

using namespace game;

static const Function s_GrantRewards(
    "Rewards.Debug.debugGrantRewards",
    [](Call& call) {
        std::vector<Reward> rewards;
        for (const Json& reward : call.parameters["rewards"].elements())
            if (reward.IsObject()) rewards.push_back(FromJson<Reward>(reward));
        call.result.Set("grantedRewards", GrantAll(rewards, call));
    },
    Function::Caller::Developer);

} // namespace backend
