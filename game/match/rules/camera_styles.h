// In which of its styles the aircraft camera of a match shows what: from behind, closer, from the cockpit.
#pragma once

#include "game/match/cameras/vehicle_camera.h"

namespace game::CameraStyles {

ZoName External();                                                                  // as the player likes it
ZoName Initial(const SceneObject* i_Aircraft);                                      // of his own, when it takes off
ZoName Zoom(const VehicleCameraComponent& i_Camera, const SceneObject* i_Aircraft); // what the zoom button leads to

} // namespace game::CameraStyles
