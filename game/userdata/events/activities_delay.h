// How much later than for others what has a date begins and ends for this player.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct ActivitiesDelay {
    int32_t seconds = 0;
    void Visit(Fields& v);
    bool operator==(const ActivitiesDelay&) const = default;
};
struct PUD_ActivitiesDelay final : UserRecord<ActivitiesDelay> {
    static constexpr const char* c_Key = "ActivitiesDelay";
};

} // namespace game
