// One aircraft alone before the camera, somewhere on the apron: for the screens about an aircraft, and after a match. The player
// turns it by dragging, and comes closer with the wheel.
//
//   AircraftStage::Show("spmk5b");     // the hangar's own picture comes back with Hide
#pragma once

#include "framework/graphics/menu_camera_orbit.h"
#include "framework/runtime/asset_ref.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"
#include "game/menu/hangar/aircraft_visualization.h"
#include "game/visuals/aircraft_shape.h"

namespace game {

class AircraftStage : public framework::ZoSingletonSingleScene<AircraftStage> {
public:
    static void Show(const std::string& i_AircraftId); // stays as it was turned when it is there already
    static void Hide();
    static void Dress();                            // the player has mounted something else, or painted it
    static void TryOn(const std::string& i_SkinId); // only to look at, until it is dressed again or goes
    framework::MenuCameraOrbit* camera() const { return m_Camera.get(); }
    void Visit(Fields& v) override;

private:
    Routine Load(std::string i_AircraftId); // what is here stands there at once
    void Make();
    void Frame(const Bounds& i_Aircraft);
    Ref<Transform> m_Place, m_Middle; // of the aircraft: about which one turns
    Ref<SceneObject> m_HangarCameraArm;
    Ref<framework::MenuCameraOrbit> m_Camera;
    Ref<SceneObject> m_Aircraft;
    std::string m_AircraftId;
    AircraftModelVisualizationLoader m_Loader;
    RoutineHandle m_Loading;
    framework::SafeAssetRetriever<AircraftSkin> m_Paint; // may have to come first, and only the last one counts
    float m_StartYaw = 30;
};

} // namespace game
