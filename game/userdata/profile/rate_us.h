// This document says whether the player was thanked for saying how he likes the game.
#pragma once

#include "game/records/reward.h"
#include "game/userdata/entry.h"

namespace game {

struct RateUs {
    bool bRewardsGranted = false;
    std::vector<Reward> grantedRewards;
    void Visit(Fields& v);
    bool operator==(const RateUs&) const = default;
};
struct PUD_RateUs final : UserRecord<RateUs> {
    static constexpr const char* c_Key = "RateUs";
};

} // namespace game
