// Features that are switched on or off for this player alone.
#pragma once

#include "game/userdata/entry.h"

namespace game {

// The player's own switch of a feature.
struct PUD_FeatureFlags {
    std::string id; // the feature's name
    bool bEnabled = false;
    void Visit(Fields& v);
    bool operator==(const PUD_FeatureFlags&) const = default;
};
struct PUD_FeaturesFlags final : UserList<PUD_FeatureFlags> {
    static constexpr const char* c_Key = "FeatureFlags";
};

} // namespace game
