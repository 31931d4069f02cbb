// The address of the host where one plays, as somebody at another machine types it behind --join.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

std::string HostAddressForOthers();

} // namespace game
