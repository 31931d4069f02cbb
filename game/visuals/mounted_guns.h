// These functions show the guns that an aircraft carries. The one that it left the factory with belongs to its shape;
// another one gets barrels of its own caliber and number.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

class AircraftModel;

// Answers where the barrels end; nothing for the gun that the shape has itself, and for one in a turret.
std::vector<Vector3> ShowMountedGun(AircraftModel& io_Model, const std::string& i_AircraftId,
                                    const std::string& i_SocketId, const std::string& i_GunId);

} // namespace game
