// CameraStyles says in which of its styles the aircraft camera of a match shows what: from behind, closer, from the
// cockpit.
#pragma once

#include "game/match/cameras/vehicle_camera.h"

namespace game::CameraStyles {

ZoName External();                             // as the player likes it
ZoName Initial(const SceneObject* i_Aircraft); // of his own, when it takes off
// What the camera's button leads to: closer, or for a bomber with a bomb in hand the bomb sight. Empty: nothing.
ZoName Zoom(const VehicleCameraComponent& i_Camera, const SceneObject* i_Aircraft);
bool IsBomber(const SceneObject* i_Aircraft);

} // namespace game::CameraStyles
