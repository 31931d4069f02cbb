// Redeems gift codes, and pays what they bring.
#include "backend/rewards/gift_codes.h"
#include "backend/rewards/draw.h"
#include "game/meta/match/active_modifiers.h"

namespace backend {

// Redeeming answers only with what Redeem returned, while claiming is a second call that grants
// the rewards and then reads the active modifiers, so that the answer includes the grant.
static const Function s_RedeemGiftCode("RedeemGiftCode", [](Call& call) {
    call.result.Set("refused", GiftCodes::Redeem(call.parameters["code"].AsText(), call));
});
static const Function s_ClaimGiftCode("ClaimGiftCode", [](Call& call) {
    call.result.Set("rewards", GrantAll(GiftCodes::Claim(call), call));
    call.result.Set("activeModifiers", call.state.Get<game::PUD_ActiveModifiers>().ToJson());
});

} // namespace backend
