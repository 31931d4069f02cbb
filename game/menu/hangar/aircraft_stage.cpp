#include "game/menu/hangar/aircraft_stage.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/time/clock.h"
#include "engine/ui/pointer.h"
#include "game/menu/hangar/aircraft_skins.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/hangar/hangar_slots.h"

#include <cmath>

namespace game {

void AircraftStage::Visit(Fields& v) {
    v("place", m_Place);
    v("hangarCameraArm", m_HangarCameraArm);
    v("camera", m_Camera);
    v("yaw", m_StartYaw);
}

void AircraftStage::Show(const std::string& i_AircraftId) {
    AircraftStage* stage = instance();
    if (!stage || !stage->m_Camera) return;
    if (stage->m_AircraftId != i_AircraftId || !stage->m_Aircraft) stage->Load(i_AircraftId);
    if (stage->m_HangarCameraArm) stage->m_HangarCameraArm->SetActive(false);
    stage->m_Camera->object().SetActive(true);
    if (stage->m_Aircraft) stage->m_Aircraft->SetActive(true);
    stage->OnLateUpdate();
}
void AircraftStage::Hide() {
    AircraftStage* stage = instance();
    if (!stage || !stage->m_Camera) return;
    stage->m_Camera->object().SetActive(false);
    if (stage->m_HangarCameraArm) stage->m_HangarCameraArm->SetActive(true);
    if (stage->m_Aircraft) stage->m_Aircraft->SetActive(false);
}
void AircraftStage::Dress() {
    AircraftStage* stage = instance();
    auto* shown = stage && stage->m_Aircraft ? stage->m_Aircraft->GetComponent<AircraftModelVisualization>() : nullptr;
    if (!shown) return;
    shown->ConfigureLayoutFrom(stage->m_AircraftId);
    if (auto* parked = HangarEnvironment::GetHangarSlotsManager()) parked->Dress(stage->m_AircraftId);
}

void AircraftStage::Load(const std::string& i_AircraftId) {
    Destroy(m_Aircraft);
    m_Aircraft = nullptr;
    m_AircraftId = i_AircraftId;
    m_Yaw = m_StartYaw;
    m_Pitch = 7;
    m_Zoom = m_ShownZoom = 1;
    auto show = [this](SceneObject* i_Aircraft) {
        m_Aircraft = i_Aircraft;
        i_Aircraft->SetActive(true);
        const auto* visualization = i_Aircraft->GetComponent<AircraftModelVisualization>();
        const Bounds bounds = visualization ? visualization->ComputeLocalBounds() : Bounds({}, {7, 2, 5});
        m_Radius = std::max(bounds.extents.x, bounds.extents.z);
        m_Middle = {bounds.center.x, 1.5f, bounds.center.z};
        if (m_Place) i_Aircraft->transform().SetPose(m_Place->position(), m_Place->rotation());
        Dress();
    };
    m_Loader.LoadAircraft(i_AircraftId, AircraftSkins::Equipped(i_AircraftId), show, nullptr);
}

void AircraftStage::Turn(Vector2 i_Delta) {
    m_Drift = -i_Delta.x * 0.18f;
    m_Yaw = Repeat(m_Yaw - m_Drift, 360);
    m_Pitch = Clamp(m_Pitch - i_Delta.y * 0.1f, 2, 50);
}
void AircraftStage::Approach(float i_Notches) {
    m_Zoom = Clamp(m_Zoom * std::pow(0.9f, i_Notches), 0.55f, 1.5f);
}

void AircraftStage::OnLateUpdate() {
    if (!m_Camera || !m_Place || !m_Camera->IsActiveAndEnabled()) return;
    m_Drift *= std::exp(-4 * Clock::unscaledDeltaTime); // a push lets it turn on a little
    m_Yaw = Repeat(m_Yaw - m_Drift * Clock::unscaledDeltaTime * 10, 360);
    const float narrower = std::max(1.f, 16 / 9.f / std::max(m_Camera->aspect(), 0.5f));
    m_ShownZoom += (m_Zoom - m_ShownZoom) * (1 - std::exp(-10 * Clock::unscaledDeltaTime));
    const float distance = m_Radius * 3 * m_ShownZoom * narrower;
    const Quaternion view = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    const Vector3 middle = m_Place->position() + m_Place->rotation() * m_Middle;
    m_Camera->transform().SetPose(middle - view * Vector3(0, 0, distance), view);
}

class AircraftStageTurner : public Component, public PointerHandler { // on what lies behind a screen's widgets
public:
    void OnDrag(Vector2 i_Delta) override {
        if (AircraftStage* stage = AircraftStage::instance()) stage->Turn(i_Delta);
    }
    void OnScroll(float i_Notches) override {
        if (AircraftStage* stage = AircraftStage::instance()) stage->Approach(i_Notches);
    }
};

} // namespace game

template struct engine::Class<game::AircraftStageTurner>;
template struct engine::Class<game::AircraftStage>;
