// CombatCounts is what a player, or one of the player's aircraft, achieved in a match. The same record is counted live,
// sent to who joins late, shown on the scoreboard and written into the results.
#pragma once

#include "game/common/namespace.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

struct CombatCounts {
    // Health taken, whatever the hits were worth; kills.
    float damageDealt = 0, damageDealtToAircrafts = 0, damageDealtToUnits = 0;
    int32_t destroyedEntities = 0, destroyedAircrafts = 0, destroyedUnits = 0;
    std::vector<std::string> destroyedAircraftIds, destroyedUnitIds;
    int32_t numBombs = 0, numRockets = 0, numTorpedos = 0;
    float bombsKg = 0;
    float damageTaken = 0; // health lost
    float metresLow = 0;   // flown near the ground or the sea
    // Of single modes; the others leave them at 0 and keep them out of their results.
    int32_t groundTargetsDestroyed = 0, controlPointsConquered = 0;
    float damageDealtToBosses = 0;
    int32_t destroyedBosses = 0;
    float score = 0, destructionPoints = 0;

    void Visit(Fields& v);
    bool operator==(const CombatCounts&) const = default;
};

} // namespace game
