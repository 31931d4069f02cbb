// This document says how far the player is with the long goals, and how many of their steps he has claimed.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_Achievement {
    std::string id;
    int32_t progress = 0;
    int32_t numClaimedStep = 0; // from the first on
    void Visit(Fields& v);
    bool operator==(const PUD_Achievement&) const = default;
};
struct PUD_Achievements final : UserList<PUD_Achievement> {
    static constexpr const char* c_Key = "AchievementsV2";
};

} // namespace game
