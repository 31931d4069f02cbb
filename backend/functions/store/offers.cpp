#include "game/meta/offers.h"

#include "backend/functions/function.h"
#include "backend/rewards/draw.h"
#include "backend/rewards/offer_maker.h"
#include "backend/tasks/tasks.h"
#include "game/meta/active_modifiers.h"

namespace backend {

using namespace game;

// What was paid for comes first: an ended offer would else be cleared away with it.
static Json Claim(int64_t i_OfferId, Call& call) {
    return GrantAll(OffersUtility::Claim(i_OfferId, call.state), call);
}
static const Function s_GetOffers("GetOffers", [](Call& call) {
    call.result.Set("rewards", Claim(0, call));
    OffersUtility::DropEnded(call.state, call.now);
    MakeOfferWhenDue(call);
    call.result.Set("offers", call.state.Get<PUD_Offers>().ToJson());
});

static const Function s_Purchase("OffersPurchase", [](Call& call) {
    const Price price = OffersUtility::Pay(call.parameters["offerId"].AsInt64(), call.state, call.now);
    const bool bGold = price.id == PriceIds::VCP;
    call.result.Set("deltaVcp", bGold ? price.amount : 0);
    call.result.Set("deltaVcs", bGold ? 0 : price.amount);
    call.result.Set("OffersToClaim", Json::Array({call.parameters["offerId"].AsInt64()}));
});

static const Function s_Claim("OffersClaim", [](Call& call) {
    call.result.Set("rewards", Claim(call.parameters["offerId"].AsInt64(), call));
    call.result.Set("offers", call.state.Get<PUD_Offers>().ToJson());
    call.result.Set("activeModifiers", call.state.Get<PUD_ActiveModifiers>().ToJson());
});

} // namespace backend
