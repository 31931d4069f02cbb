/*
 * Draws a turning model with a camera of its own into a texture, and shows that in an image. Load
 * hides the model before, takes the new one from a cache or has it made, and OnLateUpdate then
 * fits the texture, turns the model and places the camera. Load may come before the component is
 * enabled: there is no camera yet, and OnEnabled switches it on if a model is there. Disabling
 * takes the model off, so after enabling again Load has to be called again.
 */
#include "game/menu/hangar/aircraft_3d.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/time/clock.h"
#include "game/menu/base/aircraft_skins.h"

namespace game {

static const Vector3 c_Place(0, 4000, 0);

void UIAircraft3d::Visit(Fields& v) {
    v("image", m_Image);
    v("yaw", m_StartYaw);
    v("pitch", m_Pitch);
    v("aside", m_Aside);
    v("speed", m_Speed);
    v("fieldOfView", m_FieldOfView);
}
void UIAircraft3d::OnTemplateSetup() {
    if (!m_Image) m_Image = GetComponent<TextureImage>();
}

void UIAircraft3d::OnEnabled() {
    if (!m_AircraftCamera) {
        m_AircraftCamera = SceneObject::Make("Aircraft3dCamera")->AddComponent<Camera>();
        m_AircraftCamera->nearPlane = 0.3f;
        m_AircraftCamera->farPlane = 200;
        m_AircraftCamera->clear = ClearMode::Color;
        m_AircraftCamera->background = {0, 0, 0, 0};
        m_AircraftCamera->fieldOfView = m_FieldOfView;
    }
    if (m_Image) {
        // One pixel is only a start; FitTexture gives the real size before the camera and the
        // image receive the texture.
        m_Texture = std::make_unique<RenderTexture>(1, 1);
        FitTexture();
        m_AircraftCamera->target = m_Texture.get();
        m_Image->SetTexture(m_Texture.get());
    }
    m_AircraftCamera->object().SetActive(bool(m_CurrentAircraftGo));
}
void UIAircraft3d::FitTexture() { // as sharp as the screen, and no larger
    if (!m_Texture || !m_Image) return;
    const Vector2 size = m_Image->size() * m_Image->pixelScale();
    const int width = RoundToInt(size.x), height = RoundToInt(size.y);
    // This is asked every frame, so an unchanged size must end here. An image of 200 by 100 with a
    // pixel scale of 1.5 gets 300 by 150.
    if (m_Texture->width() == width && m_Texture->height() == height) return;
    m_Texture->Resize(width, height);
    m_Image->MarkAllChanged();
}
void UIAircraft3d::OnDisabled() {
    // Clears the id as well; otherwise a later Load of the same aircraft would return at once and
    // show nothing. The models stay in the cache.
    Load("");
    if (m_AircraftCamera) m_AircraftCamera->object().SetActive(false);
    if (m_Image) m_Image->SetTexture(nullptr);
    m_Texture = nullptr;
}
void UIAircraft3d::OnDestroyed() {
    for (const auto& [key, aircraft] : m_Cache) Destroy(aircraft);
    if (m_AircraftCamera) Destroy(&m_AircraftCamera->object());
}

void UIAircraft3d::Load(const std::string& i_AircraftId) {
    if (m_CurrentAircraftId == i_AircraftId) return;
    if (m_CurrentAircraftGo) m_CurrentAircraftGo->SetActive(false);
    m_CurrentAircraftGo = nullptr;
    m_CurrentAircraftId = i_AircraftId;
    if (i_AircraftId.empty()) return;
    const std::string skin = AircraftSkins::Equipped(i_AircraftId);
    // Another skin makes another key, so a repainted aircraft is not taken from its old entry. The
    // loader's callback writes through this reference, which stays valid because a std::map does
    // not move its entries when others are added.
    Ref<SceneObject>& aircraft = m_Cache[i_AircraftId + "." + skin];
    if (!aircraft)
        m_AircraftLoader.LoadAircraft(i_AircraftId, skin, [&](SceneObject* i_Made) { aircraft = i_Made; }, {});
    m_CurrentAircraftGo = aircraft;
    if (m_AircraftCamera) m_AircraftCamera->object().SetActive(IsActiveAndEnabled() && aircraft);
    if (!aircraft) return;
    aircraft->SetActive(true);
    aircraft->transform().SetPose(c_Place, {});
    if (auto* visualization = aircraft->GetComponent<AircraftModelVisualization>())
        visualization->ConfigureLayoutFrom(i_AircraftId);
    m_Yaw = m_StartYaw;
    AdjustCameras();
}

// As near as the whole of it allows, however it is turned.
void UIAircraft3d::AdjustCameras() {
    auto* shown = m_CurrentAircraftGo ? m_CurrentAircraftGo->GetComponent<AircraftModelVisualization>() : nullptr;
    if (!shown || !m_AircraftCamera) return;
    const Bounds bounds = shown->ComputeLocalBounds();
    const float length = std::max(bounds.size().x, bounds.size().z);
    const float aspect = std::max(m_AircraftCamera->aspect(), 0.1f);
    // The first part fits 0.56 of the length, a little over half, into half the width of the
    // picture; the second adds room for the depth. A length of 10 with an aspect of 2 and 22
    // degrees gives 5.6 / 2 / 0.194 + 2, about 16.4.
    const float distance = length * 0.56f / aspect / std::tan(m_FieldOfView / 2 * c_DegToRad) + length * 0.2f;
    const Environment* light = Environment::Current(); // from behind the camera, a little aside
    const Quaternion view = Quaternion::Euler(m_Pitch, (light ? light->sunHeading : 0) + 180 + m_Aside, 0);
    const Vector3 middle = c_Place + Vector3(0, bounds.center.y, 0);
    m_AircraftCamera->transform().SetPose(middle - view * Vector3(0, 0, distance), view);
    const Quaternion turn = Quaternion::Euler(0, m_Yaw, 0);
    // The centre of the bounds is turned along and subtracted, so the model spins about its middle
    // even when its origin lies elsewhere.
    shown->transform().SetPose(c_Place - turn * Vector3(bounds.center.x, 0, bounds.center.z), turn);
}
void UIAircraft3d::OnLateUpdate() {
    FitTexture();
    // At 9 degrees a second a full turn takes 40 s. Repeat keeps the angle from growing without
    // end.
    m_Yaw = Repeat(m_Yaw + m_Speed * Clock::unscaledDeltaTime, 360);
    AdjustCameras();
}

} // namespace game

template struct engine::Class<game::UIAircraft3d>;
