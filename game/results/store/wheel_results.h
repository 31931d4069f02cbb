// These are the answers of spins of the wheel: where each of them stopped, and what it brought. All of it is the
// player's already.
#pragma once

#include "game/records/reward.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/events/wheel.h"

namespace game {

struct SpinResultEntry {
    int32_t spinIndex = 0, wheelRewardIndex = 0; // which spin; which slice of the wheel
    std::vector<Reward> grantedRewards, specialGrantedRewards;
    void Visit(Fields& v);
};
struct SpinsResult : CloudScriptResult {
    std::vector<SpinResultEntry> entries;
    PUD_WheelEvent wheelEvent; // how far the player has come with them
    std::vector<Reward> AllRewards() const;
    void Visit(Fields& v);
};

} // namespace game
