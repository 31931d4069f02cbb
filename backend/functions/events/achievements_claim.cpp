// Pays a step of an achievement that the player has reached.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/meta/events/achievement_rules.h"

namespace backend {

using namespace game;

static const Function s_ClaimStep("Achievements.claimStep", [](Call& call) {
    const std::vector<Reward> rewards =
        AchievementsUtility::ClaimStep(call.parameters["achievementId"].AsText(), call.state);
    call.result.Set("grantedRewards", GrantAll(rewards, call));
    call.result.Set("achievements", call.state.Get<PUD_Achievements>().ToJson());
});

} // namespace backend
