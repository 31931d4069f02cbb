/*
 * Instantiates engine::Class for CollisionNotifier, whose methods are defined in the header.
 */
#include "game/match/combat/collision_notifier.h"

#include "engine/objects/fields.h"

template struct engine::Class<game::CollisionNotifier>;
