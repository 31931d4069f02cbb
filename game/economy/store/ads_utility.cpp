/*
 * Finds how many films a player may still watch at a place, and counts each one that is limited.
 * GetPlacementState goes from place to ad unit to limit in the title data, then picks the player's
 * counted period that applies now. CountWatch starts from that same state, so the count is written
 * to the very period that was read.
 */
#include "game/economy/store/ads_utility.h"

#include "game/userdata/store/ad_placements.h"

namespace game {

DateTime AdPlacementState::NextResetDateTime() const {
    return limitLastResetDateTime + TimeSpan::FromSeconds(limitResetDurationInSeconds);
}

AdPlacementState AdsUtility::GetPlacementState(AdsPlacementType i_Place, PlayerState& p, DateTime i_Now) {
    AdPlacementState state;
    const auto unit = p.Title<PTD_AdUnits>().GetEntryById(p.Title<PTD_Ads>().UnitOf(i_Place));
    state.bOffered = unit && !unit->GetAdUnit().empty();
    const auto limit = unit ? p.Title<PTD_AdPlacements>().GetEntryById(unit->adPlacementId) : nullptr;
    // Without an entry for the limit the state keeps limit 0, which Left() reads as unlimited as
    // long as the place is offered.
    if (!limit) return state;
    state.limitId = limit->id;
    state.limit = limit->rewardsLimit;
    state.limitResetDurationInSeconds = limit->limitResetDurationInSeconds;
    const auto counted = p.Get<PUD_AdPlacements>().GetById(limit->id);
    if (!counted) return state;
    // A period that lies ahead was begun by a wrong clock: only one that is near counts.
    auto look = [&](int64_t i_Began, int32_t i_Count) {
        // Of the near periods the one with the highest count wins, and on a tie the first one
        // looked at. With a duration of 3600, a period begun 3000 seconds ago or 2000 seconds
        // ahead counts, and one 4000 seconds away on either side does not.
        if (std::abs(i_Now.unixSeconds() - i_Began) >= limit->limitResetDurationInSeconds || i_Count <= state.current)
            return;
        state.limitLastResetDateTime = DateTime::Epoch() + TimeSpan::FromSeconds(i_Began);
        state.current = i_Count;
    };
    look(counted->lastReset.unixSeconds(), counted->count);
    for (const PUD_AdPlacement::Period& period : counted->earlier) look(period.began, period.count);
    return state;
}

void AdsUtility::CountWatch(AdsPlacementType i_Place, PlayerState& p, DateTime i_Now) {
    const AdPlacementState state = GetPlacementState(i_Place, p, i_Now);
    // A place without films also ends here, since Left() is 0 when nothing is offered.
    if (state.IsCapped()) throw RuleBroken("No more films for now", BrokenRules::LimitExceeded);
    if (!state.IsLimited()) return;
    p.Get<PUD_AdPlacements>().Change(state.limitId, [&](PUD_AdPlacement& o_Counted) {
        constexpr size_t c_Remembered = 30;
        const int64_t began = state.limitLastResetDateTime.unixSeconds(), last = o_Counted.lastReset.unixSeconds();
        if (state.current == 0) { // a period begins with its first film
            // The old period is kept, because it may be the near one again once the clock is put
            // right; beyond 30 the one stored first is dropped.
            if (o_Counted.count > 0) o_Counted.earlier.push_back({last, o_Counted.count});
            if (o_Counted.earlier.size() > c_Remembered) o_Counted.earlier.erase(o_Counted.earlier.begin());
            o_Counted.lastReset = i_Now;
            o_Counted.count = 1;
        } else if (began == last) {
            ++o_Counted.count;
        } else {
            // The chosen period is an earlier one, so its own count rises and lastReset stays; the
            // comparison adds 1 or 0.
            for (PUD_AdPlacement::Period& period : o_Counted.earlier) period.count += period.began == began;
        }
    });
}

} // namespace game
