// Pays the player's first visit to a page about the game.
#include "game/meta/profile/socials.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/userdata/profile/socials.h"

namespace backend {

static const Function s_ClaimSocialRewards("Socials.claimSocialRewards", [](Call& call) {
    const auto rewards = game::SocialsUtility::Claim(call.parameters["id"].AsText(), call.state);
    call.result.Set("grantedRewards", GrantAll(rewards, call));
    call.result.Set("socials", call.state.Get<game::PUD_Socials>().ToJson());
});

} // namespace backend
