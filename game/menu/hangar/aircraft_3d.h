// The model of an aircraft within a screen, drawn into a texture: it does not matter what lies behind. It turns slowly.
//
//   <object name="Model"><TextureImage left="0" right="1" bottom="0" top="1"/><UIAircraft3d/></object>
//   m_Model->Load("spmk5b");
//
// The model itself stands high above the scene, where no other camera looks.
#pragma once

#include "engine/render/render_texture.h"
#include "engine/ui/image.h"
#include "game/common/namespace.h"
#include "game/menu/hangar/aircraft_visualization.h"

#include <map>

namespace engine {
class Camera;
}

namespace game {

class UIAircraft3d : public Component {
public:
    void Load(const std::string& i_AircraftId); // in the paint that the player chose; an empty id: none
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;

private:
    void FitTexture();
    void AdjustCameras();
    Ref<TextureImage> m_Image;
    float m_StartYaw = 250, m_Pitch = 10, m_Aside = 35, m_Speed = 9; // degrees, and degrees a second
    float m_FieldOfView = 22;
    float m_Yaw = 0;
    std::unique_ptr<RenderTexture> m_Texture;
    Ref<Camera> m_AircraftCamera;
    std::map<std::string, Ref<SceneObject>> m_Cache; // by aircraft and skin
    Ref<SceneObject> m_CurrentAircraftGo;
    std::string m_CurrentAircraftId;
    AircraftModelVisualizationLoader m_AircraftLoader;
};

} // namespace game
