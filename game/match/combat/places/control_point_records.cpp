/*
 * Instantiates the network record types of a control point's state and spawn data.
 */
#include "game/match/combat/places/control_point_records.h"

template struct engine::NetworkRecordType<game::ControlPointState>;
template struct engine::NetworkRecordType<game::ControlPointSpawnData>;
