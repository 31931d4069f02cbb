// These functions say what an aircraft makes of the consumables that its pilot has in effect.
#pragma once

#include "game/records/teams.h"

namespace game {

// Whether an aircraft as it was brought has use for the two that not every one can do.
struct AircraftAbilities {
    bool bWep = false, bEvasiveManeuver = false;
    static AircraftAbilities Of(const InGameAircraft& i_Aircraft);
};
// How many consumables are in effect, of how many that this aircraft can use.
struct ConsumableCount {
    int active = 0, possible = 0;
    static ConsumableCount Of(const CompetitorData& i_Pilot, const InGameAircraft& i_Aircraft);
};

} // namespace game
