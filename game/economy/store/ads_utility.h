// This rule says how many films one may watch. The backend keeps the count, since it pays for them and cannot see who
// watched; pages ask the same rule what is left. A function that pays for a film begins with one line:
//
//   AdsUtility::CountWatch(AdsPlacementType::Tasks, call.state, call.now);      // RuleBroken when the limit is reached
//
// A page asks Ads::IsAvailable (game/publisher/ads.h), which also knows whether a film is there.
#pragma once

#include "engine/text/date_time.h"
#include "game/economy/player_state.h"
#include "game/titledata/store/ads.h"

namespace game {

struct AdPlacementState {
    bool bOffered = false;          // no unit stands for the place: it has no films
    int32_t current = 0, limit = 0; // films watched in this period, and how many there may be; below 1: no limit
    std::string limitId;
    DateTime limitLastResetDateTime;
    int32_t limitResetDurationInSeconds = 0;
    bool IsLimited() const { return limit > 0; }
    bool IsCapped() const { return Left() == 0; }
    int32_t Left() const { return !bOffered ? 0 : IsLimited() ? std::max(limit - current, 0) : INT32_MAX; }
    DateTime NextResetDateTime() const; // when all of them are there again
};

namespace AdsUtility {
AdPlacementState GetPlacementState(AdsPlacementType i_Place, PlayerState& p, DateTime i_Now);
void CountWatch(AdsPlacementType i_Place, PlayerState& p, DateTime i_Now);
} // namespace AdsUtility

} // namespace game
