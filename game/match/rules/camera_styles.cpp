#include "game/match/rules/camera_styles.h"

#include "game/common/game_definitions.h"
#include "game/common/game_options.h"

namespace game {

namespace Styles = GameData::AssetId::CameraSetEntryId;

ZoName CameraStyles::External() {
    return GameOptions::option_UseExperimentalCameraMain() ? Styles::EXTERNAL_EXP : Styles::EXTERNAL;
}
ZoName CameraStyles::Initial(const SceneObject*) {
    return External();
}
ZoName CameraStyles::Zoom(const VehicleCameraComponent& i_Camera, const SceneObject*) {
    return i_Camera.HasCameraStyle(Styles::COCKPIT) ? Styles::COCKPIT : Styles::EXTERNAL_ZOOM;
}

} // namespace game
