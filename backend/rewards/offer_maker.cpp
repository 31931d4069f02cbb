/*
 * Makes offers from what a player lacks, and the table of prices for them. MakeOfferWhenDue adds
 * the VIP present, then checks access, the number of open offers and the pause since the last one.
 * FindNeed chooses between blueprints, cards and silver and fits the amount to a worth in gold;
 * Make, MakeChain and SetPrice turn that into a single offer or a chain of three steps. The offer
 * is stored in PUD_Offers along with a count of those made, which decides whose turn it is, when a
 * chain is tried and which ids are used.
 */
#include "backend/rewards/offer_maker.h"

#include "backend/content/table_document.h"
#include "backend/rewards/draw.h"
#include "game/common/wrong_clock.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/item_lines.h"
#include "game/economy/store/reward_worth.h"
#include "game/meta/store/offer_rules.h"
#include "game/meta/store/vip.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

#include <algorithm>
#include <cmath>

namespace backend {

using namespace game;

// SetPrice and the price table at the end both go by these two, so every gold price that is set
// has its row.
static constexpr int c_Step = 5, c_Dearest = 1500; // gold

// --- what is missing ---

struct Need {
    const char* kind = ""; // how it is called and coloured
    Reward reward;         // enough for the next thing that he could do
};
// Raises the amount to the wanted worth but doesn't lower it. If a card is worth 0.5 gold, 20
// missing cards become 60 for 30 gold. Something worth nothing keeps its amount, apart from the
// rounding.
static Reward Worth(double i_Gold, Reward i_Reward, int i_Round, PlayerState& p) { // so much of it, rounded up
    const double one = RewardWorth::InGold(Reward(i_Reward.id, i_Reward.type, 1), p);
    const double least = one > 0 ? i_Gold / one : 0;
    i_Reward.amount = int32_t(std::ceil(std::max(double(i_Reward.amount), least) / i_Round)) * i_Round;
    return i_Reward;
}
static constexpr double c_Least = 30, c_Most = 300;             // gold that an offer is worth: more is out of reach
// The first step of a chain holds about two fifths: of 21 gold that is 8.4, and 60 % of it is
// 5.04, just enough for the lowest price.
static constexpr double c_LeastOfAll = 10, c_LeastOfChain = 21; // of what cannot be made more: no price is below 5

// The next level of whatever stands in the hangar, and what it lacks.
static void FindUpgrades(Call& call, std::optional<Need>& o_Cards, std::optional<Need>& o_Silver) {
    PlayerState& p = call.state;
    int64_t fewest = INT64_MAX, cheapest = INT64_MAX;
    for (const auto& slot : p.Get<PUD_Hangar>()) {
        if (slot->aircraft.empty()) continue;
        const AircraftDepot& depot = p.Depot(slot->aircraft);
        const int64_t cards = AircraftCurrencyUtility::GetAircraftCards(slot->aircraft, p);
        for (const ItemLine& line : ItemLines::Of(slot->aircraft, p))
            for (const std::string& id : line.ids) {
                const int owned = ItemLines::OwnedLevel(depot, line.type, id, line.socketId);
                // Only items that are owned and have a next level can lack something.
                if (owned < 1 || !ItemLines::Find(line.type, id, owned + 1, p)) continue;
                const ItemCost cost = ItemLines::Cost(line.type, id, owned, owned + 1, p);
                // A level that lacks cards competes for the smallest gap, one with cards enough
                // for the lowest silver cost. With 30 cards in hand, levels that cost 50 and 42
                // leave gaps of 20 and 12, and 12 is kept.
                if (cost.cards > cards && cost.cards - cards < fewest) {
                    fewest = cost.cards - cards;
                    o_Cards =
                        Need{"cards", Reward(slot->aircraft, Reward::Type::SpecificAircraftCard, int32_t(fewest))};
                } else if (cost.cards <= cards && cost.soft < cheapest) {
                    cheapest = cost.soft;
                }
            }
    }
    const int64_t missing = cheapest - p.Balance(Currency::Silver);
    // INT64_MAX means that no level has its cards together, so silver wouldn't help yet. The cap
    // leaves room for the rounding up in Worth.
    if (cheapest != INT64_MAX && missing > 0)
        o_Silver = Need{"silver", Reward(Currency::Silver, int32_t(std::min<int64_t>(missing, INT32_MAX / 4)))};
}
static std::optional<Need> FindBlueprints(Call& call) {
    PlayerState& p = call.state;
    std::optional<Need> nearest;
    double best = -1;
    for (const auto& aircraft : p.Title<PTD_AircraftsPurchase>()) {
        if (!AircraftCurrencyUtility::CanUseBlueprints(aircraft->id, p)) continue;
        const int held = AircraftCurrencyUtility::GetAircraftBlueprints(aircraft->id, p);
        const double part = double(held) / std::max(aircraft->blueprintCost, 1);
        // The share counts, not the number missing: 30 of 40 beats 5 of 10. As best starts below
        // zero, an aircraft without any blueprints can be chosen too, and of equals the first
        // stays.
        if (part <= best || held >= aircraft->blueprintCost) continue;
        best = part;
        nearest = Need{"blueprints",
                       Reward(aircraft->id, Reward::Type::SpecificAircraftBlueprint, aircraft->blueprintCost - held)};
    }
    return nearest;
}
// What he needs, each time something else when there is a choice; worth so much gold at least.
static std::optional<Need> FindNeed(int i_Made, double i_Least, Call& call) {
    std::optional<Need> needs[3];
    needs[0] = FindBlueprints(call);
    FindUpgrades(call, needs[1], needs[2]);
    // The count of offers made shifts the start: after 4, 4 % 3 = 1, so cards are tried first,
    // then silver, then blueprints.
    for (int i = 0; i < 3; ++i)
        if (auto& need = needs[(i_Made + i) % 3]) {
            const bool bBlueprints = need->reward.type == Reward::Type::SpecificAircraftBlueprint;
            const int missing = need->reward.amount;
            const int round = need->reward.type == Reward::Type::Currency ? 100 : 1;
            need->reward = Worth(c_Least, need->reward, round, call.state);
            constexpr int c_MostBlueprints = 60; // a late aircraft takes several offers, and battles between them
            // Worth may have raised the amount beyond what completes the aircraft, so it is cut
            // back here. Cards and silver may exceed the present need.
            if (bBlueprints) need->reward.amount = std::min({need->reward.amount, missing, c_MostBlueprints});
            // What is still too dear shrinks in proportion: 6000 silver worth 600 gold become
            // 3000. The result is rounded down to whole units, but to no less than one.
            const double gold = RewardWorth::InGold(need->reward, call.state);
            if (gold > c_Most)
                need->reward.amount = std::max(int32_t(need->reward.amount * c_Most / gold) / round, 1) * round;
            // Asked again because the limits above may have lowered the worth. A need that is now
            // too small gives way to the next one.
            if (RewardWorth::InGold(need->reward, call.state) >= i_Least) return need;
        }
    return {};
}

// --- the offer ---

// For 40 to 60 % of what it is worth, or a little less where no step of the prices lies between. The sticker says what is
// really saved.
static void SetPrice(Offer& o_Offer, Call& call) {
    double worth = 0;
    for (const Reward& reward : o_Offer.rewards) worth += RewardWorth::InGold(reward, call.state);
    // Counted in steps of 5 gold: a worth of 100 allows 8 to 12 steps, so 40 to 60 gold. A worth
    // of 15 would allow 6 to 9, where no step lies, so least drops to 1 and the price is 5.
    const int most = std::max(int(worth * 0.6 / c_Step), 1),
              least = std::min(int(std::ceil(worth * 0.4 / c_Step)), most);
    const int price = std::clamp(Between(least, most), 1, c_Dearest / c_Step) * c_Step;
    o_Offer.priceTag = PTD_OfferPrices::c_Gold + price;
    // From the price as rounded: 5 for a worth of 15 shows 67 %. A price above the worth shows 0
    // instead of a negative saving.
    o_Offer.offerDiscount = std::max(int(std::lround(100 * (1 - price / worth))), 0);
}
static Color ColorOf(std::string_view i_Kind) { // of the light behind it
    return i_Kind == "blueprints" ? Color(0.5f, 0.77f, 1)
           : i_Kind == "cards"    ? Color(0.94f, 0.63f, 0.19f)
           : i_Kind == "silver"   ? Color(0.73f, 0.78f, 0.82f)
                                  : Color(0.38f, 0.82f, 0.56f);
}
// Fills in what all offers share. Rewards and price tag are left to the caller, and a single offer
// is its own chain.
static Offer Make(const char* i_Kind, int64_t i_Id, Call& call) {
    constexpr int c_Hours = 24;
    Offer offer;
    offer.offerId = offer.chainId = i_Id;
    offer.ostrelItemId = std::string(i_Kind) + "_" + std::to_string(i_Id);
    offer.translationKey = i_Kind;
    offer.priority = 1;
    offer.startTime = call.now;
    offer.endTime = call.now.AddSeconds(c_Hours * 3600);
    offer.stickerPosition = OfferStickerPosition::Right;
    offer.stickerScale = 1;
    offer.color = ColorOf(i_Kind);
    offer.buttonColorSetId = "button_green";
    offer.bIsFirstRewardHighlighted = true; // what he lacks
    return offer;
}
// Two steps that are paid, and a third one for nothing.
static Offer MakeChain(const Need& i_Need, int64_t i_Id, Call& call) {
    // Of 50 missing, the first step holds 20 and the second 30.
    const int32_t first = std::max(i_Need.reward.amount * 2 / 5, 1);
    std::vector<Offer> steps;
    for (int i = 0; i < 3; ++i) {
        Offer step = Make(i_Need.kind, i_Id + i, call);
        // The steps have ids of their own, i_Id to i_Id + 2, and belong together through this one.
        step.chainId = i_Id;
        if (i < 2) {
            step.rewards = {i_Need.reward};
            step.rewards[0].amount = i == 0 ? first : i_Need.reward.amount - first; // together all that he lacks
            SetPrice(step, call);
        } else {
            step.rewards = {Reward("battlechestvoucher", Reward::Type::Currency, 3),
                            Reward("pack_mixed", Reward::Type::Consumable, 1)};
            step.priceTag = PTD_OfferPrices::c_Free;
            step.bIsFirstRewardHighlighted = false;
        }
        steps.push_back(step);
    }
    // What is listed is a copy of the first step that carries all three, itself included.
    Offer offer = steps.front();
    offer.chain = steps;
    return offer;
}

static int CountOfNeeds(const Offers& i_Offers) { // presents take nobody's place
    return int(std::count_if(i_Offers.list.begin(), i_Offers.list.end(), [](const Offer& i_Offer) {
        return i_Offer.HasChain() || i_Offer.priceTag != PTD_OfferPrices::c_Free;
    }));
}
// The first day as a VIP is a present, once.
static void OfferVip(Call& call) {
    constexpr const char* c_Vip = "vip";
    const PUD_Offers& offers = call.state.Get<PUD_Offers>();
    // The mark in once outlasts the offer, so the present doesn't return after it has left the
    // list.
    if (!VipUtility::AreVipsAccessible(call.state) || !OffersUtility::AreOffersAccessible(call.state) ||
        std::find(offers.once.begin(), offers.once.end(), c_Vip) != offers.once.end())
        return;
    Offer offer = Make(c_Vip, 1, call); // below all other ids
    offer.rewards = {Reward("vip_1", Reward::Type::Vip, 1)};
    offer.priceTag = PTD_OfferPrices::c_Free;
    offer.priority = 2;
    offer.endTime = call.now.AddSeconds(14 * 86400);
    call.state.Get<PUD_Offers>().Change([&](Offers& o_Offers) {
        o_Offers.list.insert(o_Offers.list.begin(), offer);
        o_Offers.once.emplace_back(c_Vip);
    });
}

void MakeOfferWhenDue(Call& call) {
    // Stands before the checks, so neither the pause nor a full list holds back the present.
    OfferVip(call);
    constexpr int c_AtOnce = 2;
    constexpr int64_t c_Pause = 20 * 3600; // s
    const PUD_Offers& offers = call.state.Get<PUD_Offers>();
    // A lastMade in the future would keep the difference below the pause until the clock caught
    // up; WrongClock lifts the pause for such a time.
    if (!OffersUtility::AreOffersAccessible(call.state) || CountOfNeeds(offers) >= c_AtOnce ||
        (call.now.unixSeconds() - offers.lastMade < c_Pause &&
         !WrongClock::Wrote(DateTime::Epoch() + TimeSpan::FromSeconds(offers.lastMade), call.now)))
        return;
    const int made = offers.made;
    std::optional<Need> need;
    // Tried after 2, 5, 8 offers and so on, with silver first in turn. If no need is worth enough
    // to be split, a single offer with the lower limit follows.
    if (made % 3 == 2) need = FindNeed(made, c_LeastOfChain, call);
    const bool bChain = need.has_value();
    if (!bChain) need = FindNeed(made, c_LeastOfAll, call);
    // Nothing is counted or timed here, so the next call looks again without a pause.
    if (!need) return;
    constexpr int c_IdsEach = 10; // a chain takes several
    // Ids run 10, 20, 30; a chain made third takes 30 to 32, well short of the next offer's 40.
    const int64_t id = int64_t(made + 1) * c_IdsEach;
    Offer offer;
    if (bChain) {
        offer = MakeChain(*need, id, call);
    } else {
        offer = Make(need->kind, id, call);
        offer.rewards = {need->reward};
        SetPrice(offer, call);
    }
    call.state.Get<PUD_Offers>().Change([&](Offers& o_Offers) {
        o_Offers.list.push_back(offer);
        ++o_Offers.made;
        o_Offers.lastMade = call.now.unixSeconds();
    });
}

// Nobody writes prices down: a tag says its own.
static const TableDocument s_Prices("OfferPrices", "tiers", [](const Table&) {
    // One free row, then one for each step from 5 to 1500 gold, 300 in all.
    Json rows = Json::Array({Json::Object({{"pT", PTD_OfferPrices::c_Free}})});
    for (int gold = c_Step; gold <= c_Dearest; gold += c_Step)
        rows.Append(Json::Object({{"pT", PTD_OfferPrices::c_Gold + gold}, {"cp", gold}}));
    return rows;
});

} // namespace backend
