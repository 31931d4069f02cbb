// With what an aircraft of a player's hangar enters the match, and where.
#pragma once

#include "engine/math/quaternion.h"
#include "game/match/rules/player_instance.h"
#include "game/records/spawn_data.h"

namespace game {

struct AircraftLaunchPlace {
    Vector3 position;
    Quaternion rotation;
};

std::string BuildAircraftPrefabName(const std::string& i_AircraftId); // of the networked one
std::shared_ptr<AircraftSpawnData> BuildAircraftSpawnData(const Competitor& i_Competitor, int i_AircraftIndex);
// The player's place in the team's formation; higher for who is good at climbing before the fight.
AircraftLaunchPlace ComputeLaunchPlace(const Competitor& i_Competitor, const AircraftSpawnData& i_Data);

} // namespace game
