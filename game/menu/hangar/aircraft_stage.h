// One aircraft alone before the camera, somewhere on the apron: for the screens about an aircraft, and after a match. The player
// turns it by dragging, and comes closer with the wheel.
//
//   AircraftStage::Show("spmk5b");     // the hangar's own picture comes back with Hide
#pragma once

#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"
#include "game/menu/hangar/aircraft_visualization.h"

namespace engine {
class Camera;
}

namespace game {

class AircraftStage : public framework::ZoSingletonSingleScene<AircraftStage> {
public:
    static void Show(const std::string& i_AircraftId); // stays as it was turned when it is there already
    static void Hide();
    static void Dress();        // the player has mounted something else
    void Turn(Vector2 i_Delta); // in units of the interface
    void Approach(float i_Notches);
    void Visit(Fields& v) override;

protected:
    void OnLateUpdate() override;

private:
    void Load(const std::string& i_AircraftId);
    Ref<Transform> m_Place;
    Ref<SceneObject> m_HangarCameraArm;
    Ref<Camera> m_Camera;
    Ref<SceneObject> m_Aircraft;
    std::string m_AircraftId;
    AircraftModelVisualizationLoader m_Loader;
    float m_StartYaw = 30, m_Yaw = 30, m_Pitch = 7, m_Zoom = 1, m_ShownZoom = 1, m_Drift = 0;
    float m_Radius = 7;
    Vector3 m_Middle{0, 1.5f, 0}; // about which one turns, seen from the aircraft
};

} // namespace game
