// This document says how many films the player has watched, for each limit. The backend counts them.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_AdPlacement {
    std::string id;
    DateTime lastReset; // the first film of the period
    int32_t count = 0;
    struct Period {
        int64_t began = 0; // seconds since 1970
        int32_t count = 0;
        void Visit(Fields& v);
        bool operator==(const Period&) const = default;
    };
    std::vector<Period> earlier; // of some weeks: a clock that is put back finds them again
    void Visit(Fields& v);
    bool operator==(const PUD_AdPlacement&) const = default;
};
struct PUD_AdPlacements final : UserList<PUD_AdPlacement> {
    static constexpr const char* c_Key = "RewardedAdPlacements";
};

} // namespace game
