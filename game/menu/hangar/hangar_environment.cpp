/*
 * Gives the rest of the menu access to the hangar scene: its cameras, spawn points, summary
 * decoration and the world positions of the slots. The references are read through Visit and
 * handed out by static getters that cope with an absent hangar. The camera arm works by itself,
 * adapting the field of view and swaying in each late update.
 */
#include "game/menu/hangar/hangar_environment.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/render/camera.h"
#include "engine/time/clock.h"
#include "game/menu/hangar/hangar_slots.h"

#include <cmath>

namespace game {

void HangarCameraArm::Visit(Fields& v) {
    v("arm", m_Arm);
    v("amplitude", m_Amplitude);
    v("speed", m_Speed);
}
void HangarCameraArm::OnEnabled() {
    m_ElaspedTime = 0;
    Refresh();
}
void HangarCameraArm::OnLateUpdate() {
    // Both coordinates of the sway repeat after a full turn, so wrapping the phase causes no jump.
    // At 0.1 radians a second one round takes about 63 seconds.
    m_ElaspedTime = Repeat(m_ElaspedTime + Clock::deltaTime * m_Speed, 2 * c_Pi);
    Refresh();
}
void HangarCameraArm::Refresh() {
    if (Camera* camera = GetComponentInChildren<Camera>()) {
        // Kept once, before the first change; read again each frame, the already widened angle
        // would be widened further.
        if (m_FieldOfView == 0) m_FieldOfView = camera->fieldOfView;
        // Screens of 16:9 or wider give 1 and keep the angle. At 4:3 it is 1.333 to the power of
        // 1.25, about 1.43, which turns 60 degrees into about 79. Aspects below 0.5 count as 0.5.
        const float narrower = std::pow(std::max(1.f, 16 / 9.f / std::max(camera->aspect(), 0.5f)), 1.25f);
        camera->fieldOfView = 2 * std::atan(std::tan(m_FieldOfView * c_DegToRad / 2) * narrower) * c_RadToDeg;
    }
    const float t = m_ElaspedTime; // a lying eight
    // With an amplitude of 0.1 it moves 0.1 m to either side, but only 0.05 m up and down.
    if (m_Arm) m_Arm->SetLocalPosition({m_Amplitude * std::cos(t), m_Amplitude * std::sin(t) * std::cos(t), 0});
}

void HangarSummarySet::Visit(Fields& v) {
    v("root", m_Root);
    v("won", m_GameWonLayout);
    v("lost", m_GameLostLayout);
}
void HangarSummarySet::SetVisible(bool i_bVisible) {
    if (m_Root) m_Root->SetActive(i_bVisible);
}
void HangarSummarySet::SetGameLayout(bool i_bWon) {
    // Each list is switched on every call, so the layout of an earlier result does not stay on.
    for (const auto& object : m_GameWonLayout)
        if (object) object->SetActive(i_bWon);
    for (const auto& object : m_GameLostLayout)
        if (object) object->SetActive(!i_bWon);
}

void HangarEnvironment::Visit(Fields& v) {
    v("slotsManager", m_SlotsManager);
    v("cameraArm", m_HangarCameraArm);
    v("hangarCamera", m_HangarCamera);
    v("modelCamera", m_ModelCamera);
    v("aircraftsAnchor", m_AircraftsAnchor);
    v("buyAircraftSpawn", m_BuyAircraftSpawnTransf);
    v("unusedAircraftSpawn", m_UnusedAircraftSpawnTransf);
    v("summaryAircraftSpawn", m_SummaryAircraftSpawnTransf);
    v("summarySet", m_SummarySet);
}
// An index out of range, or no hangar, drops the write; the getter answers the origin in the same
// cases.
void HangarEnvironment::SetHangarSlotWorldPosition(int i_Index, const Vector3& i_Point) {
    if (HangarEnvironment* hangar = instance(); hangar && i_Index >= 0 && i_Index < c_NumHangarSlots)
        hangar->m_HangarSlotWorldPositions[size_t(i_Index)] = i_Point;
}
Vector3 HangarEnvironment::GetHangarSlotWorldPosition(int i_Index) {
    const HangarEnvironment* hangar = instance();
    return hangar && i_Index >= 0 && i_Index < c_NumHangarSlots ? hangar->m_HangarSlotWorldPositions[size_t(i_Index)]
                                                                : Vector3();
}

} // namespace game

template struct engine::Class<game::HangarCameraArm>;
template struct engine::Class<game::HangarSummarySet>;
template struct engine::Class<game::HangarEnvironment>;
