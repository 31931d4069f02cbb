// The six consumables as a match shows them: who has which in effect, and what that means.
#pragma once

#include "game/common/namespace.h"
#include "game/records/teams.h"

#include <span>
#include <string>

namespace game {

struct MatchConsumable {
    std::string_view icon, textKey; // of what it does; {0} is how much, in percent
    bool CompetitorData::*active;
    static std::span<const MatchConsumable> All();
    std::string Describe() const;
};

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
