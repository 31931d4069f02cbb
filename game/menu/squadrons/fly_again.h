// This state comes after the summary of a match that two flew together: they thank each other, and fly again or part.
#pragma once

#include "engine/objects/routine.h"
#include "game/records/match_results.h"

namespace game {

Routine ShowFormation(GameModeResults i_Results); // to its end; the lobby stays when he wants to fly again

} // namespace game
