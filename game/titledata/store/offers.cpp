/*
 * Reads what a price tag costs, and the settings for asking after new offers.
 */
#include "game/titledata/store/offers.h"

namespace game {

void PTD_OfferPrice::Parse(const Json& i_Json) {
    *this = {};
    priceTag = i_Json["pT"].AsInt();
    purchaseProductId = i_Json["pPID"].AsText();
    // A product id rules out the game's own currencies: vcp and vcs then stay 0, even if the
    // document gives them.
    if (!purchaseProductId.empty()) return;
    vcp = i_Json["cp"].AsInt();
    vcs = i_Json["cs"].AsInt();
}
void OffersConfig::Visit(Fields& v) {
    v("clientPollsForOffers", bClientPollsForOffers);
    v("minCheckIntervalInSeconds", minCheckIntervalInSeconds);
}

} // namespace game

template struct framework::Document<game::PTD_OfferPrices>;
template struct framework::Document<game::PTD_OffersConfig>;
