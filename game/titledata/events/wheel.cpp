/*
 * Ties the wheel's events, rewards and rarities to their document keys and answers lookups in
 * them. An event leads by tier to a segment, whose rewardsId names an entry of rewards; the rarity
 * of a slice leads to its weight.
 */
#include "game/titledata/events/wheel.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_WheelEvent::Segment::Visit(Fields& v) {
    v("tierRange", tierRange);
    v("rewardsId", rewardsId);
}
void PTD_WheelEvent::Visit(Fields& v) {
    v("id", id);
    v("backgroundAsset", assetKey);
    v("translationKey", translationKey);
    v("dateRange", dateRange);
    v("segments", segments);
    v("priority", priority);
}
const PTD_WheelEvent::Segment* PTD_WheelEvent::GetSegmentByTier(int32_t i_Tier) const {
    // Where tier ranges overlap, the first segment in the document wins, so their order matters. A
    // tier outside all of them gets null.
    const auto found = std::find_if(segments.begin(), segments.end(), [i_Tier](const Segment& i_Segment) {
        return i_Segment.tierRange.IsCompatibleWith(i_Tier);
    });
    return found == segments.end() ? nullptr : &*found;
}

void PTD_WheelRewardsEntry::Slice::Visit(Fields& v) {
    v("reward", reward);
    v("rarity", rarity, BackendEnum<WheelRewardRarity>{});
}
void PTD_WheelRewardsEntry::SpinCost::Visit(Fields& v) {
    v("step", step);
    v("spinsAmount", spinsAmount);
    v("price", price);
    v("alternativePrice", alternativePrice);
    // The key speaks of a label, but the member is a whole number.
    v("discountLabel", discountPercentage);
}
void PTD_WheelRewardsEntry::SpecialReward::Visit(Fields& v) {
    v("requiredSpins", requiredSpins);
    v("reward", reward);
}
void PTD_WheelRewardsEntry::AdsSpin::Visit(Fields& v) {
    v("spinsAmount", spinsAmount);
    v("limit", limit);
}
void PTD_WheelRewardsEntry::Visit(Fields& v) {
    v("id", id);
    // The slices stand under "rewards" in the document.
    v("rewards", slices);
    v("spinCosts", spinCosts);
    v("specialReward", specialReward);
    v("spinLimit", spinLimit);
    v("freeSpins", freeSpins);
    v("adsSpin", adsSpin);
}
const PTD_WheelRewardsEntry::SpinCost* PTD_WheelRewardsEntry::GetSpinCost(int32_t i_Step) const {
    // Compares the step's own number, not its place in the list: with steps 1 and 3, asking for 2
    // gives null.
    const auto found = std::find_if(spinCosts.begin(), spinCosts.end(),
                                    [i_Step](const SpinCost& i_Cost) { return i_Cost.step == i_Step; });
    return found == spinCosts.end() ? nullptr : &*found;
}

void PTD_WheelRarity::Visit(Fields& v) {
    v("rarity", rarity, BackendEnum<WheelRewardRarity>{});
    v("priority", priority);
    v("weight", weight);
}
int32_t PTD_WheelRarities::GetWeight(WheelRewardRarity i_Rarity) const {
    // The first record of the rarity decides. A weight below 0 counts as 0, so that it cannot
    // reduce a sum of weights, and a rarity without a record weighs 0 as well.
    for (const Record rarity : *this)
        if (rarity->rarity == i_Rarity) return std::max(rarity->weight, 0);
    return 0;
}
void PTD_WheelEvents::DelayAll(int64_t i_Seconds) {
    // Moves each event by the same number of seconds, so the gaps between them stay as they were.
    ChangeAll([i_Seconds](PTD_WheelEvent& event) { event.dateRange.Delay(i_Seconds); });
}

} // namespace game

template struct framework::Document<game::PTD_WheelEvents>;
template struct framework::Document<game::PTD_WheelRewards>;
template struct framework::Document<game::PTD_WheelRarities>;
