/*
 * Decides which of a player's stored offers can be taken and moves them through paying and
 * claiming. GetActive is the one gate: it joins the feature flag, the dates, the price and the use
 * of the rewards, and Pay accepts just what it lists. Pay takes the price and stamps buyTime,
 * while Claim later collects the rewards and puts the next step of a chain in the offer's place.
 * DropEnded first repairs dates and then clears out unpaid offers that are over or of no use.
 */
#include "game/meta/store/offer_rules.h"

#include "game/common/wrong_clock.h"
#include "game/economy/features.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/rewards.h"
#include "game/titledata/store/offers.h"

#include <algorithm>

namespace game {

bool OffersUtility::AreOffersAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Offers, p);
}
std::optional<Price> OffersUtility::GetPrice(const Offer& i_Offer, PlayerState& p) {
    const auto price = p.Title<PTD_OfferPrices>().GetOfferPriceByPriceTag(i_Offer.priceTag);
    // An offer with a product id gets no price here, which also keeps it out of GetActive and Pay.
    // Otherwise vcp goes before vcs: with vcp 50 and vcs 1000 the price is 50 vcp. With both at 0
    // the amount is 0.
    if (!price || !price->purchaseProductId.empty()) return {};
    return price->vcp > 0 ? PriceUtility::OnePrice(0, price->vcp) : PriceUtility::OnePrice(price->vcs, 0);
}

// One reward that cannot be granted spoils the whole offer. An empty list of rewards passes.
static bool IsOfUse(const Offer& i_Offer, PlayerState& p) {
    return std::all_of(i_Offer.rewards.begin(), i_Offer.rewards.end(),
                       [&](const Reward& i_Reward) { return RewardUtility::IsGrantable(i_Reward, p); });
}
bool OffersUtility::IsRedeemable(const Offer& i_Offer, PlayerState& p) {
    if (!IsOfUse(i_Offer, p)) return false;
    if (!i_Offer.HasChain()) return true;
    // Looks from the offer's own step to the end and leaves earlier steps out: at index 1 of
    // three, steps 1 and 2 count. Step 0 may well be of no use by now, since it was already taken.
    // A negative index counts as 0.
    return std::all_of(i_Offer.chain.begin() + std::max(i_Offer.IndexInChain(), 0), i_Offer.chain.end(),
                       [&](const Offer& i_Step) { return IsOfUse(i_Step, p); });
}
bool OffersUtility::IsActive(const Offer& i_Offer, DateTime i_Now) {
    return i_Offer.startTime <= i_Now && i_Now <= i_Offer.endTime;
}
std::vector<Offer> OffersUtility::GetActive(PlayerState& p, DateTime i_Now) {
    std::vector<Offer> active;
    if (!AreOffersAccessible(p)) return active;
    for (const Offer& offer : p.Get<PUD_Offers>().list)
        if (!offer.bBought() && IsActive(offer, i_Now) && GetPrice(offer, p) && IsRedeemable(offer, p))
            active.push_back(offer);
    return active;
}

std::optional<Offer> OffersUtility::GetPreviewed() {
    for (const Offer& offer : GetActive())
        if (!offer.hangarPreviewUrl.empty()) return offer;
    return {};
}

Price OffersUtility::Pay(int64_t i_OfferId, PlayerState& p, DateTime i_Now) {
    // The offer is judged afresh at this moment, so one that is bought, ended, without a price or
    // of no more use fails in the same way as an unknown id.
    const std::vector<Offer> active = GetActive(p, i_Now);
    const auto offer =
        std::find_if(active.begin(), active.end(), [&](const Offer& i_Offer) { return i_Offer.offerId == i_OfferId; });
    if (offer == active.end()) throw RuleBroken("This offer is over", BrokenRules::NotInDateRange);
    const Price price = *GetPrice(*offer, p);
    // Payment goes before the stamp: if it throws, buyTime stays untouched and nothing can be
    // claimed.
    if (price.amount > 0) PriceUtility::Pay(price, p);
    p.Get<PUD_Offers>().Change([&](Offers& o_Offers) {
        for (Offer& held : o_Offers.list)
            if (held.offerId == i_OfferId) held.buyTime = i_Now;
    });
    return price;
}
// Paid but not yet claimed, since Claim takes an offer off the list.
int OffersUtility::CountPaid(PlayerState& p) {
    const std::vector<Offer>& list = p.Get<PUD_Offers>().list;
    return int(std::count_if(list.begin(), list.end(), [](const Offer& i_Offer) { return i_Offer.bBought(); }));
}
std::vector<Reward> OffersUtility::Claim(int64_t i_OfferId, PlayerState& p) {
    std::vector<Reward> rewards;
    p.Get<PUD_Offers>().Change([&](Offers& o_Offers) {
        std::vector<Offer> left;
        for (const Offer& offer : o_Offers.list) {
            // Unpaid offers stay, and so do paid ones with another id, unless the id is 0.
            if (!offer.bBought() || (i_OfferId != 0 && offer.offerId != i_OfferId)) {
                left.push_back(offer);
                continue;
            }
            rewards.insert(rewards.end(), offer.rewards.begin(), offer.rewards.end());
            if (offer.IsLastStep()) continue;
            // The step is a copy out of the chain and is given the whole chain, so that the next
            // Claim can go on from it: after index 0 of three comes index 1, then index 2, and
            // then the offer is gone.
            Offer next = offer.chain[size_t(offer.IndexInChain() + 1)];
            next.chain = offer.chain;
            left.push_back(next);
        }
        o_Offers.list = std::move(left);
    });
    return rewards;
}
// What was made by a wrong clock. A present stays until its day: nobody loses it when the clock was only wrong now.
static void BeginNow(Offer& io_Offer, DateTime i_Now) {
    if (!WrongClock::Wrote(io_Offer.startTime, i_Now)) return;
    // The end has to move before the start, because the length is taken from the old start: an
    // offer of three days ends three days from now. A free one keeps its end.
    if (io_Offer.priceTag != PTD_OfferPrices::c_Free)
        io_Offer.endTime = i_Now + (io_Offer.endTime - io_Offer.startTime);
    io_Offer.startTime = i_Now;
}
void OffersUtility::DropEnded(PlayerState& p, DateTime i_Now) {
    p.Get<PUD_Offers>().Change([&](Offers& o_Offers) {
        for (Offer& offer : o_Offers.list) {
            BeginNow(offer, i_Now);
            // The steps need it too, since Claim later copies them out of the chain with their
            // dates.
            for (Offer& step : offer.chain) BeginNow(step, i_Now);
        }
        // Dates are repaired before this, or an offer with a wrong start could be thrown out by
        // its old end. Paid offers stay whatever their dates, as their rewards are still owed. An
        // end equal to now is kept, just as IsActive counts it.
        std::erase_if(o_Offers.list, [&](const Offer& i_Offer) {
            return !i_Offer.bBought() && (i_Offer.endTime < i_Now || !IsRedeemable(i_Offer, p));
        });
    });
}

} // namespace game
