/*
 * Finds the wheels that a player may turn, charges for an order and draws the slices. WheelOf
 * joins an event, the content for his tier and his own counters into a Wheel, or gives none;
 * GetAll and Turn build on it. Turn works on a copy of the counters: PayForSpins checks the order
 * and charges for it, then GetChances and StopAt pick a slice for each spin. The counters are
 * stored only at the end.
 */
#include "game/meta/store/wheel.h"

#include "framework/runtime/static_configuration.h"
#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/price_utility.h"

#include <algorithm>
#include <map>

namespace game {

// A limit below 1 means no limit. The result never falls under 0, which the clamp in FreeSpinsLeft
// needs for its upper bound.
int Wheel::SpinsLeft() const {
    return content->spinLimit > 0 ? std::max(content->spinLimit - mine.numSpins, 0) : INT32_MAX;
}
// Free spins also use up the limit of all spins: with 3 free, 1 of them used and 1 spin left in
// all, the answer is 1, not 2.
int Wheel::FreeSpinsLeft() const {
    return std::clamp(content->freeSpins - mine.numFreeSpins, 0, SpinsLeft());
}
std::string Wheel::GetPictureUrl() const {
    if (event->assetKey.empty()) return "";
    return framework::RemoteStaticConf::BuildPath("assets/wheelOfFortune/backgrounds/" + event->assetKey + ".jpg");
}
bool Wheel::HasFilmsLeft() const {
    const auto& [spins, limit] = content->adsSpin;
    // All spins of a film must still fit: one that brings 2 is not offered when 1 is left. A film
    // limit below 1 means none.
    return spins > 0 && spins <= SpinsLeft() && (limit < 1 || mine.numAdsWatched < limit);
}

static std::optional<Wheel> WheelOf(const PTD_WheelEvents::Record& i_Event, PlayerState& p, DateTime i_Now) {
    if (!i_Event->dateRange.IsCompatibleWith(i_Now)) return {};
    const auto mine = p.Get<PUD_WheelEvents>().GetById(i_Event->id);
    Wheel wheel{i_Event, nullptr, mine ? *mine : PUD_WheelEvent()};
    wheel.mine.id = i_Event->id;
    // Without a record the tier is the highest one that he has now. The first Turn stores it, and
    // from then on a newly unlocked tier does not move him to another segment.
    if (!mine) wheel.mine.tierWhenActivated = AircraftTierUtility::GetHighestUnlockedTier(p);
    const auto* segment = i_Event->GetSegmentByTier(wheel.mine.tierWhenActivated);
    if (segment) wheel.content = p.Title<PTD_WheelRewards>().GetEntryById(segment->rewardsId);
    return wheel.content ? std::optional(wheel) : std::nullopt;
}
std::vector<Wheel> WheelOfFortune::GetAll(PlayerState& p, DateTime i_Now) {
    std::vector<Wheel> wheels;
    if (!FeaturesFlagsUtility::IsEnabled(Feature::WheelOfFortune, p)) return wheels;
    for (const auto& event : p.Title<PTD_WheelEvents>())
        if (auto wheel = WheelOf(event, p, i_Now)) wheels.push_back(std::move(*wheel));
    // The lowest number comes first, and equal ones keep the order of the title data.
    std::stable_sort(wheels.begin(), wheels.end(),
                     [](const Wheel& a, const Wheel& b) { return a.event->priority < b.event->priority; });
    return wheels;
}
std::optional<Wheel> WheelOfFortune::GetCurrent(PlayerState& p, DateTime i_Now) {
    const std::vector<Wheel> wheels = GetAll(p, i_Now);
    return wheels.empty() ? std::nullopt : std::optional(wheels.front());
}

// An amount of 0 means that there is no second price, so it is ruled out before asking whether he
// can pay.
bool WheelOfFortune::TakesAlternative(const PTD_WheelRewardsEntry::SpinCost& i_Cost, PlayerState& p) {
    return i_Cost.alternativePrice.amount > 0 && PriceUtility::CanPay(i_Cost.alternativePrice, nullptr, p);
}

// Weights count only for rarities found on this wheel, and each is shared evenly by its slices.
// With weight 70 on two slices and 30 on one, the chances are 0.35, 0.35 and 0.3. If all weights
// are 0, every slice is equally likely.
std::vector<double> WheelOfFortune::GetChances(const PTD_WheelRewardsEntry& i_Content, PlayerState& p) {
    std::map<WheelRewardRarity, int> count;
    for (const auto& slice : i_Content.slices) ++count[slice.rarity];
    double all = 0; // of those that are on this wheel
    for (const auto& [rarity, slices] : count) all += p.Title<PTD_WheelRarities>().GetWeight(rarity);
    std::vector<double> chances;
    for (const auto& slice : i_Content.slices)
        chances.push_back(all > 0 ? p.Title<PTD_WheelRarities>().GetWeight(slice.rarity) / all / count[slice.rarity]
                                  : 1.0 / double(i_Content.slices.size()));
    return chances;
}
// Takes each chance off the drawn number until it falls below 0. For chances 0.5, 0, 0.5 a draw of
// 0.5 leaves 0, passes over the empty slice and stops at index 2. If rounding leaves something at
// the end, the last slice with a chance is taken.
int WheelOfFortune::StopAt(const std::vector<double>& i_Chances, double i_Drawn) {
    int last = 0;
    for (size_t i = 0; i < i_Chances.size(); ++i) {
        if (i_Chances[i] <= 0) continue;
        last = int(i);
        i_Drawn -= i_Chances[i];
        if (i_Drawn < 0) break;
    }
    return last;
}

// Limits are read from i_Wheel, as they were before the order, while free spins and films are
// counted in o_Mine. Returns how many spins Turn has to draw.
static int PayForSpins(const Wheel& i_Wheel, const WheelOfFortune::Order& i_Order, PUD_WheelEvent& o_Mine,
                       PlayerState& p) {
    using Kind = WheelOfFortune::Order::Kind;
    if (i_Order.kind == Kind::Free) {
        if (i_Wheel.FreeSpinsLeft() < 1)
            throw RuleBroken("No free spin is left", BrokenRules::WheelFreeSpinLimitExceeded);
        ++o_Mine.numFreeSpins;
        return 1;
    }
    if (i_Order.kind == Kind::Film) {
        if (!i_Wheel.HasFilmsLeft())
            throw RuleBroken("No film brings a spin any more", BrokenRules::WheelAdsLimitExceeded);
        ++o_Mine.numAdsWatched;
        return i_Wheel.content->adsSpin.spinsAmount;
    }
    const auto* cost = i_Wheel.content->GetSpinCost(i_Order.step);
    if (!cost || cost->spinsAmount < 1) throw RuleBroken("No such spin is sold", BrokenRules::WheelStepMissing);
    // A step is refused whole, not cut down: 5 spins do not go through when 4 are left. These
    // checks stand before Pay, so that a refused order costs nothing.
    if (cost->spinsAmount > i_Wheel.SpinsLeft())
        throw RuleBroken("So many spins are not left", BrokenRules::WheelSpinLimitExceeded);
    // The order is not switched to the first price, which the player did not choose.
    if (i_Order.bAlternativePrice && !WheelOfFortune::TakesAlternative(*cost, p))
        throw RuleBroken("The second price cannot be paid", BrokenRules::WheelAlternativePriceMismatch);
    Expect(cost->price.amount > 0, "A paid spin has a price");
    PriceUtility::Pay(i_Order.bAlternativePrice ? cost->alternativePrice : cost->price, p);
    return cost->spinsAmount;
}
std::vector<WheelOfFortune::Spin> WheelOfFortune::Turn(const Order& i_Order, PlayerState& p, DateTime i_Now,
                                                       double (*i_Draw)()) {
    std::optional<Wheel> wheel;
    if (FeaturesFlagsUtility::IsEnabled(Feature::WheelOfFortune, p))
        if (const auto event = p.Title<PTD_WheelEvents>().GetEntryById(i_Order.eventId))
            wheel = WheelOf(event, p, i_Now);
    if (!wheel || wheel->content->slices.empty())
        throw RuleBroken("This wheel does not turn", BrokenRules::WheelEventInactive);

    PUD_WheelEvent mine = wheel->mine;
    const int count = PayForSpins(*wheel, i_Order, mine, p);
    const std::vector<double> chances = GetChances(*wheel->content, p);
    const int required = wheel->content->specialReward.requiredSpins;
    std::vector<Spin> spins;
    for (int i = 0; i < count; ++i) {
        ++mine.numSpins;
        // Spins of every kind count. If 10 are required and 8 are done since the last special
        // reward, an order of 5 has it on its second spin, and counting begins again from there.
        const bool bSpecial = required > 0 && mine.numSpins - mine.lastSpecialRewardClaimedSpinNumber >= required;
        if (bSpecial) mine.lastSpecialRewardClaimedSpinNumber = mine.numSpins;
        spins.push_back({StopAt(chances, i_Draw()), bSpecial});
    }
    PUD_WheelEvents& all = p.Get<PUD_WheelEvents>();
    PUD_WheelEvents kept; // by number, since those that are over by a wrong clock may turn again
    constexpr int c_Kept = 10;
    // With 12 records the first 2 go, since 12 and 11 are left there. This event is passed over
    // and added at the end, so the list runs from the one turned longest ago to the latest.
    for (int i = 0, left = all.count(); i < all.count(); ++i, --left)
        if (const auto other = all.GetByIndex(i); other->id != mine.id && left <= c_Kept) kept.Add(*other);
    kept.Add(mine);
    all.CopyFrom(kept);
    return spins;
}

} // namespace game
