// Features that are switched on or off for this player alone.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_FeatureFlags { // the player's own switch
    std::string id;       // the feature's name
    bool bEnabled = false;
    void Visit(Fields& v);
    bool operator==(const PUD_FeatureFlags&) const = default;
};
struct PUD_FeaturesFlags final : UserList<PUD_FeatureFlags> {
    static constexpr const char* c_Key = "FeatureFlags";
};

} // namespace game
