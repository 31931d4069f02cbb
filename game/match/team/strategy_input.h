// The match as one team sees it in this step: what its plan asks about, and where missions find their targets.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

#include <vector>

namespace game {

class Aircraft;
class ControlPoint;
class GameMode;
class GroundTarget;
class PlayerInstance;
class Team;

struct StrategyTreeRuntimeInput {
    struct Player {
        PlayerInstance* instance;
        Aircraft* aircraft; // none while he waits for the next one
    };
    const GameMode* gameMode = nullptr;
    const Team* referenceTeam = nullptr;
    Vector3 teamSpawnPosition;
    std::vector<Player> players, opponentPlayers;
    std::vector<ControlPoint*> controlPoints; // of any owner
    std::vector<GroundTarget*> allyGroundTargets, opponentGroundTargets;
};

} // namespace game
