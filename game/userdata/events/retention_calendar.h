// The gifts that the player has taken in this round, and when the last one was.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct CalendarProgress {
    std::vector<int32_t> claimedSteps;
    DateTime lastClaim; // UTC
    // Seconds since 1970: those before it, of some weeks. A clock that is put back finds them again.
    std::vector<int64_t> earlierClaims;
    int32_t completions = 0;
    void Visit(Fields& v);
    bool operator==(const CalendarProgress&) const = default;
};
struct PUD_RetentionCalendar final : UserRecord<CalendarProgress> {
    static constexpr const char* c_Key = "RetentionCalendar";
};

} // namespace game
