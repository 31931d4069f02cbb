// TeamStrength measures what a team brings into a match, or all its enemies together: for results, and for scores that
// are measured by it.
#pragma once

#include "game/match/combat/teams.h"

namespace game {

struct TeamStrength {
    int32_t aircrafts = 0;   // lives
    int32_t hangarSlots = 0; // kinds of aircraft, however many of each
    float hp = 0;            // of one aircraft of each kind
    static TeamStrength Of(const TeamManager& i_Teams, int i_Team) { return Sum(i_Teams, i_Team, true); }
    static TeamStrength OfOthers(const TeamManager& i_Teams, int i_Team) { return Sum(i_Teams, i_Team, false); }

private:
    static TeamStrength Sum(const TeamManager& i_Teams, int i_Team, bool i_bOwn);
};

} // namespace game
