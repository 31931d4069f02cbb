// The present of a link that brought a player here: one for each player, whatever links he finds.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/titledata/store/reward_sets.h"
#include "game/userdata/profile/account.h"

namespace backend {

using namespace game;

static const Function s_GrantReward("DeepLinks.grantReward", [](Call& call) {
    const auto present = call.content.Get<PTD_Rewards>().GetEntryById(call.parameters["id"].AsText());
    auto& links = call.state.Get<PUD_DeepLinks>();
    const bool bGrants = present && present->bForLinks && !links.bRewarded;
    if (bGrants) links.Update({true});
    call.result.Set("grantedRewards", bGrants ? GrantAll(present->rewards, call) : Json::Array());
});

} // namespace backend
