// This record says with what an aircraft of a player's hangar enters the match, and where.
#pragma once

#include "engine/math/quaternion.h"
#include "game/match/rules/player_instance.h"
#include "game/records/spawn_data.h"

namespace game {

struct AircraftLaunchPlace {
    Vector3 position;
    Quaternion rotation;
};

std::string BuildAircraftPrefabName(const std::string& i_AircraftId);            // of the networked one
void EquipAircraft(AircraftSpawnData& o_Data, const InGameAircraft& i_Aircraft); // and as fast as it likes to be
std::shared_ptr<AircraftSpawnData> BuildAircraftSpawnData(const Competitor& i_Competitor, int i_AircraftIndex);
float ComputeLaunchHeight(float i_Height, const AircraftSpawnData& i_Data); // higher for who likes to dive into a fight
// The player's place in the team's formation.
AircraftLaunchPlace ComputeLaunchPlace(const Competitor& i_Competitor, const AircraftSpawnData& i_Data);

} // namespace game
