// Turns the wheel of fortune.
#include "game/meta/store/wheel.h"

#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "backend/tasks/tasks.h"
#include "engine/random/random.h"
#include "game/economy/store/ads_utility.h"
#include "game/economy/store/reward_worth.h"

namespace backend {

using namespace game;

// Gives the calendar its wheel rows, and turns the wheel under three names that differ in the
// order they build. Turn adds the event id to the order, lets WheelOfFortune choose the slices,
// then grants them spin by spin and reports each with its own rewards. The film variant counts the
// watch before it turns.
static const CalendarRows s_Wheels("WheelEvents", "wheel", [](const Occasion& i_Wheel, Json o_Row) {
    o_Row.Set("id", i_Wheel.id);
    o_Row.Set("dateRange", i_Wheel.Range());
    return o_Row;
});

static void Turn(WheelOfFortune::Order i_Order, Call& call) {
    i_Order.eventId = call.parameters["id"].AsText();
    const auto spins =
        WheelOfFortune::Turn(i_Order, call.state, call.now, [] { return double(Random::Shared().Value()); });
    const auto mine = call.state.Get<PUD_WheelEvents>().GetById(i_Order.eventId);
    const auto event = call.state.Title<PTD_WheelEvents>().GetEntryById(i_Order.eventId);
    // The slices come from the tier stored at activation, not from the player's present one.
    const auto content =
        call.state.Title<PTD_WheelRewards>().GetEntryById(event->GetSegmentByTier(mine->tierWhenActivated)->rewardsId);
    // ForPlayer sees the state that the grants before it have left, so a later spin is valued with
    // the earlier prizes already in hand.
    auto grant = [&](const Reward& i_Reward) { return GrantAll(RewardWorth::ForPlayer(i_Reward, call.state), call); };

    Json results = Json::Array();
    // The index is the size before appending, so the first spin is 0. Braced lists are evaluated
    // in order, so a slice is granted before the special reward of the same spin.
    for (const auto& [slice, bSpecial] : spins)
        results.Append(
            Json::Object({{"spinIndex", int32_t(results.size())},
                          {"rewardIndex", slice},
                          {"grantedRewards", grant(content->slices[size_t(slice)].reward)},
                          {"specialGrantedRewards", bSpecial ? grant(content->specialReward.reward) : Json::Array()}}));
    call.result.Set("results", results);
    call.result.Set("data", ToJson(*mine));
    // One call counts all spins together: an order that brought five adds 5 to the task.
    Tasks::Count({.word = "SpinWheel", .amount = int64_t(spins.size()), .facts = {{"WheelEventId", i_Order.eventId}}},
                 call);
}

using Kind = WheelOfFortune::Order::Kind;
static const Function s_SpinWheel("spinWheel", [](Call& call) {
    const Json& p = call.parameters;
    Turn({.kind = Kind::Paid, .step = p["step"].AsInt(), .bAlternativePrice = p["isAlternativePrice"].AsBool()}, call);
});
static const Function s_SpinWheelAds("spinWheelAds", [](Call& call) {
    AdsUtility::CountWatch(AdsPlacementType::WheelOfFortuneSpin, call.state, call.now);
    Turn({.kind = Kind::Film}, call);
});
static const Function s_SpinWheelFree("spinWheelFree", [](Call& call) { Turn({.kind = Kind::Free}, call); });

} // namespace backend
