// Darker ground below an aircraft that stands: what keeps it from floating where the sun throws no shadow.
#pragma once

#include "engine/objects/scene_object.h"
#include "game/common/namespace.h"

namespace game {

class AircraftShape;

// i_Place: where its wheels touch the ground, looking along with the aircraft.
void AddStandingShade(SceneObject& i_Place, const AircraftShape& i_Shape);

} // namespace game
