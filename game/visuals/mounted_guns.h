// What one sees of the guns that an aircraft carries. The one that it left the factory with belongs to its shape; another one
// gets barrels of its own caliber and number.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

class AircraftModel;

void ShowMountedGun(AircraftModel& io_Model, const std::string& i_AircraftId, const std::string& i_SocketId,
                    const std::string& i_GunId);

} // namespace game
