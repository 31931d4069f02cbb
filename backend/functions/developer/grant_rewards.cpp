// Gives a developer whatever rewards he names.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/store/rewards.h"

namespace backend {

using namespace game;

// Reads a list of rewards, checks them all, and then grants them together, so one that cannot be
// given stops the others too.
static const Function s_GrantRewards(
    "Rewards.Debug.debugGrantRewards",
    [](Call& call) {
        std::vector<Reward> rewards;
        // Elements that are not objects are skipped without an error, so the list may end up
        // empty.
        for (const Json& reward : call.parameters["rewards"].elements())
            if (reward.IsObject()) rewards.push_back(FromJson<Reward>(reward));
        for (const Reward& reward : rewards)
            Expect(RewardUtility::CanBeGiven(reward, call.state),
                   "There is no reward " + std::string(NameOf(reward.type)) + " " + reward.id);
        call.result.Set("grantedRewards", GrantAll(rewards, call));
    },
    Function::Caller::Developer);

} // namespace backend
