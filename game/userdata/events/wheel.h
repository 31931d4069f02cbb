// This document says how far the player has come at each wheel of fortune.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_WheelEvent {
    std::string id;
    int32_t tierWhenActivated = 0; // his tier at the first spin: the wheel stays what it was
    int32_t numSpins = 0;          // of all kinds
    int32_t numFreeSpins = 0, numAdsWatched = 0;
    int32_t lastSpecialRewardClaimedSpinNumber = 0;
    void Visit(Fields& v);
    bool operator==(const PUD_WheelEvent&) const = default;
};
struct PUD_WheelEvents final : UserList<PUD_WheelEvent> {
    static constexpr const char* c_Key = "WheelEvents";
};

} // namespace game
