// Aircraft that are newer than this game come from the host. Whoever is about to place one in the hangar waits here for its
// model and for the paint that it wears. What is here already costs no frame; what cannot be had is asked for again as
// long as the player wants it. When the routine ends before that, so does the download.
//
//   co_await FetchAircraft("fumk2");
#pragma once

#include "engine/objects/routine.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

Routine FetchAircraft(std::string i_AircraftId);

} // namespace game
