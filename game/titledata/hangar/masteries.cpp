/*
 * Ties the stored keys of masteries and their lines to the fields, with nested steps visited in
 * turn.
 */
#include "game/titledata/hangar/masteries.h"

namespace game {

void PTD_AircraftMastery::Visit(Fields& v) {
    v("aircraftId", aircraftId);
    v("masteryLineId", masteryLineId);
    v("lastTrophies", lastTrophies);
}
void PTD_AircraftMasteryLine::StepReward::Visit(Fields& v) {
    v("id", id);
    v("minTrophies", minTrophies);
    v("reward", reward);
}
void PTD_AircraftMasteryLine::Visit(Fields& v) {
    v("id", id);
    v("steps", steps);
}

} // namespace game

// Puts the template's code for this list into this unit.
template struct framework::Document<game::PTD_AircraftMasteries>;
template struct framework::Document<game::PTD_AircraftMasteryLines>;
