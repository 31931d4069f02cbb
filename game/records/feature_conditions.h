// FeatureConditions say how far a player must have come for something: a feature, a slot of the hangar, the icon of the
// tech tree.
#pragma once

#include "game/common/namespace.h"

#include <algorithm>
#include <cstdint>

namespace engine {
class Fields;
}

namespace game {

// What is asked for. All 0 is open to everybody.
struct FeatureConditions {
    int32_t minTier = 0, minLevel = 0, minPlayedBattles = 0, minWonBattles = 0;
    void Combine(const FeatureConditions& i_Other) { // both must hold
        minTier = std::max(minTier, i_Other.minTier);
        minLevel = std::max(minLevel, i_Other.minLevel);
        minPlayedBattles = std::max(minPlayedBattles, i_Other.minPlayedBattles);
        minWonBattles = std::max(minWonBattles, i_Other.minWonBattles);
    }
    void Visit(Fields& v);
    bool operator==(const FeatureConditions&) const = default;
};

// How far the player has come.
struct FeatureUserState {
    int32_t highestUnlockedTier = 0, level = 0, numPlayedBattles = 0, numWonBattles = 0;
    bool operator==(const FeatureUserState&) const = default;
};

struct FeatureConditionsCheck {
    FeatureConditions conditions;
    FeatureUserState userState;
    bool TierCheck() const { return userState.highestUnlockedTier >= conditions.minTier; }
    bool LevelCheck() const { return userState.level >= conditions.minLevel; }
    bool PlayedBattlesCheck() const { return userState.numPlayedBattles >= conditions.minPlayedBattles; }
    bool WonBattlesCheck() const { return userState.numWonBattles >= conditions.minWonBattles; }
    bool Check() const { return TierCheck() && LevelCheck() && PlayedBattlesCheck() && WonBattlesCheck(); }
    bool operator==(const FeatureConditionsCheck&) const = default;
};

} // namespace game
