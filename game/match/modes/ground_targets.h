// Ground targets are what teams have to protect on the ground. This puts a mode's targets onto the map, and says what
// is left of them.
//
//   co_await GroundTargets::Place(map->groundTargets);     // on the deciding side; a list for each team
//   if (GroundTargets::CountAlive(team) == 0) ...
#pragma once

#include "game/match/combat/places/ground_target.h"
#include "game/titledata/match/game_mode_maps.h"

namespace game::GroundTargets {

Routine Place(std::vector<std::vector<PlacedUnitGroup>> i_ByTeam); // numbered over all teams, named within each
int CountAlive(const Team& i_Team);
float SumCurrentHealth(const Team& i_Team);
float PartLeft(const Team& i_Team); // of their health; 1 for a team that has none

template <class F>
void ForAll(F i_Call) {
    for (int i = 0; i < GroundTargetManager::groundTargetCountMain(); ++i) {
        if (GroundTarget* target = GroundTargetManager::GetGroundTargetByIndexMain(i)) i_Call(*target);
    }
}

} // namespace game::GroundTargets
