/*
 * Raises a held value along a ValueLadder by random draws. Draw only works out places, Keep turns
 * them into values and lifts the held one, and Buy and DrawFree refuse a value at its best before
 * they draw.
 */
#include "game/economy/hangar/ladder.h"

#include "game/economy/store/price_utility.h"

#include <algorithm>

namespace game {

int Ladder::PlaceOf(const ValueLadder& i_Ladder, float i_Value) {
    return i_Ladder.NearestTo(i_Value);
}
float Ladder::ShareOf(const ValueLadder& i_Ladder, float i_Value) {
    const float best = i_Ladder.At(i_Ladder.last());
    return best > 0 ? std::clamp(i_Value / best, 0.f, 1.f) : 0;
}
float Ladder::PartOf(const ValueLadder& i_Ladder, float i_Value) {
    // A ladder of one place counts as finished, which also avoids dividing by zero.
    return i_Ladder.last() > 0 ? float(PlaceOf(i_Ladder, i_Value)) / float(i_Ladder.last()) : 1;
}

Ladder::Draws Ladder::Draw(const ValueLadder& i_Ladder, float i_Held, int i_Count, Random& io_Random) {
    Draws drawn{{}, std::max(PlaceOf(i_Ladder, i_Held), 0)};
    const int last = i_Ladder.last(), before = drawn.best;
    for (int i = 0; i < i_Count && drawn.best < last; ++i) {
        // Only the fifth draw can be due, so fewer than five promise nothing.
        const bool bDue = i == c_SureWith - 1 && drawn.best == before;
        if (!bDue && io_Random.Value() >= c_Better) {
            drawn.places.push_back(drawn.best > 0 ? io_Random.Range(0, drawn.best) : 0);
            continue;
        }
        const float how = io_Random.Value();
        // Below 0.05 leads to the end, below 0.30 two steps, the rest one; the min below cuts what
        // overshoots.
        const int steps = how < c_ToEnd ? last : how < c_ToEnd + c_TwoSteps ? 2 : 1;
        drawn.best = std::min(drawn.best + steps, last);
        drawn.places.push_back(drawn.best);
    }
    return drawn;
}

static std::vector<float> Keep(const ValueLadder& i_Ladder, const Ladder::Draws& i_Drawn, float& io_Held) {
    // A held value above the table's best is not lowered.
    io_Held = std::max(io_Held, i_Ladder.At(i_Drawn.best));
    std::vector<float> values;
    for (int place : i_Drawn.places) values.push_back(i_Ladder.At(place));
    return values;
}
std::vector<float> Ladder::DrawFree(const ValueLadder& i_Ladder, float& io_Held) {
    Expect(!IsBest(i_Ladder, io_Held), "It can't get any better");
    return Keep(i_Ladder, Draw(i_Ladder, io_Held, 1, Random::Shared()), io_Held);
}
std::vector<float> Ladder::Buy(const ValueLadder& i_Ladder, float& io_Held, int i_Count, const Price& i_PriceOfOne,
                               Price& o_Spent, PlayerState& p) {
    Expect(!IsBest(i_Ladder, io_Held), "It can't get any better");
    Expect(i_Count > 0, "There is nothing to draw");
    auto of = [&](size_t i_Times) {
        Price price = i_PriceOfOne;
        price.amount = int32_t(std::min<int64_t>(int64_t(price.amount) * int64_t(i_Times), INT32_MAX));
        return price;
    };
    // The player must afford the full count, but pays for draws made: if the third of five reaches
    // the best, three are charged.
    Expect(PriceUtility::CanPay(of(size_t(i_Count)), nullptr, p), "The player cannot pay this");
    const Draws drawn = Draw(i_Ladder, io_Held, i_Count, Random::Shared());
    o_Spent = of(drawn.places.size());
    PriceUtility::Pay(o_Spent, p);
    return Keep(i_Ladder, drawn, io_Held);
}

} // namespace game
