// Personal offers: the player asks for them, pays one, and takes what was in it.
#include "game/meta/store/offer_rules.h"

#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "backend/rewards/offer_maker.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/meta/match/active_modifiers.h"
#include "game/titledata/hangar/aircraft.h"

#include <algorithm>

namespace backend {

using namespace game;

// Since the offer was made some of it may have come another way: what this aircraft cannot use any more goes to the others.
static void ShareSurplus(Reward i_Reward, std::vector<Reward>& o_Rewards, PlayerState& p) {
    const bool bCards = i_Reward.type == Reward::Type::SpecificAircraftCard;
    if (!bCards && i_Reward.type != Reward::Type::SpecificAircraftBlueprint) return o_Rewards.push_back(i_Reward);
    const auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_Reward.id);
    const int missing = bCards ? AircraftCurrencyUtility::GetAircraftRemainingCards(i_Reward.id, p) -
                                     AircraftCurrencyUtility::GetAircraftCards(i_Reward.id, p)
                        : aircraft && AircraftCurrencyUtility::CanUseBlueprints(i_Reward.id, p)
                            ? aircraft->blueprintCost - AircraftCurrencyUtility::GetAircraftBlueprints(i_Reward.id, p)
                            : 0;
    const int useful = std::clamp(missing, 0, i_Reward.amount), surplus = i_Reward.amount - useful;
    i_Reward.amount = useful;
    if (useful > 0) o_Rewards.push_back(i_Reward);
    if (surplus > 0)
        o_Rewards.emplace_back(
            "any", bCards ? Reward::Type::RandomAircraftCards : Reward::Type::RandomAircraftBlueprints, surplus);
}
// What was paid for comes first: an ended offer would else be cleared away with it.
static Json Claim(int64_t i_OfferId, Call& call) {
    std::vector<Reward> rewards;
    for (const Reward& reward : OffersUtility::Claim(i_OfferId, call.state)) ShareSurplus(reward, rewards, call.state);
    return GrantAll(rewards, call);
}
static const Function s_GetOffers("GetOffers", [](Call& call) {
    call.result.Set("rewards", Claim(0, call));
    OffersUtility::DropEnded(call.state, call.now);
    MakeOfferWhenDue(call);
    call.result.Set("offers", call.state.Get<PUD_Offers>().ToJson());
});

static const Function s_Purchase("OffersPurchase", [](Call& call) {
    const Price price = OffersUtility::Pay(call.parameters["offerId"].AsInt64(), call.state, call.now);
    const bool bGold = price.currency == Currency::Gold;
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
