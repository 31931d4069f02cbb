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
    if (!limit) return state;
    state.limitId = limit->id;
    state.limit = limit->rewardsLimit;
    state.limitResetDurationInSeconds = limit->limitResetDurationInSeconds;
    const auto counted = p.Get<PUD_AdPlacements>().GetById(limit->id);
    if (!counted) return state;
    state.limitLastResetDateTime = counted->lastReset;
    if (i_Now < state.NextResetDateTime()) state.current = counted->count;
    return state;
}

void AdsUtility::CountWatch(AdsPlacementType i_Place, PlayerState& p, DateTime i_Now) {
    const AdPlacementState state = GetPlacementState(i_Place, p, i_Now);
    if (state.IsCapped()) throw RuleBroken("No more films for now", BrokenRules::LimitExceeded);
    if (!state.IsLimited()) return;
    p.Get<PUD_AdPlacements>().Change(state.limitId, [&](PUD_AdPlacement& o_Counted) {
        if (state.current == 0) o_Counted.lastReset = i_Now; // a period begins with its first film
        o_Counted.count = state.current + 1;
    });
}

} // namespace game
