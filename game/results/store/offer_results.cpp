/*
 * Ties the offer answers to their keys; a purchase brings changes of balance, a claim brings
 * rewards.
 */
#include "game/results/store/offer_results.h"

namespace game {

void GetOffersResult::Visit(Fields& v) {
    v("rewards", rewards);
}
void OffersPurchaseResult::Visit(Fields& v) {
    v("deltaVcp", deltaVcp);
    v("deltaVcs", deltaVcs);
}
void OffersClaimResult::Visit(Fields& v) {
    v("rewards", rewards);
}

} // namespace game
