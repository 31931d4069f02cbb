/*
 * Darkens a camera's picture and splits its colours by how far the pilot of the followed aircraft
 * has fainted. While enabled it listens for a change of target, which swaps the physics it reads,
 * and each late update turns the pilot's state into the two camera values. Disabling lets go of
 * the aircraft, which also sets both values back to 0.
 */
#include "game/match/cameras/gloc_effect.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/cameras/vehicle_camera.h"

namespace game {

void GLocEffect::Visit(Fields& v) {
    v("vignette", m_VignetteMapping);
    v("fringes", m_ChromaticAberrationMapping);
}
void GLocEffect::OnCreated() {
    m_Camera = GetComponentInChildren<Camera>(true);
}
void GLocEffect::OnEnabled() {
    auto* camera = GetComponent<VehicleCameraComponent>();
    if (!camera) return;
    camera->onTargetChangedEvent().Subscribe(this, &GLocEffect::OnTargetChanged);
    // A target set before this subscription would otherwise go unnoticed until the next change.
    SetReferenceAircraft(camera->targetVehicleGo());
}
void GLocEffect::OnDisabled() {
    if (auto* camera = GetComponent<VehicleCameraComponent>())
        camera->onTargetChangedEvent().Unsubscribe(this, &GLocEffect::OnTargetChanged);
    SetReferenceAircraft(nullptr);
}
void GLocEffect::SetReferenceAircraft(const SceneObject* i_Aircraft) {
    m_TargetPhysics = i_Aircraft ? i_Aircraft->GetComponent<AircraftPhysics>() : nullptr;
    UpdateIntensities();
}
void GLocEffect::UpdateIntensities() {
    if (!m_Camera) return;
    const AircraftState* state = m_TargetPhysics ? &m_TargetPhysics->aircraftState() : nullptr;
    const bool bFlies = state && !state->inputExtra.damages.IsLost(); // the end is seen clearly
    const float faint = bFlies ? Clamp01(state->pilot.gLocEffect) : 0;
    // With the default mapping a faint of 0.6 gives 0.5 * 0.6 = 0.3. A lost aircraft gets the
    // awake value x, no aircraft at all gets 0.
    m_Camera->blackout = m_TargetPhysics ? Lerp(m_VignetteMapping.x, m_VignetteMapping.y, faint) : 0;
    m_Camera->fringes =
        m_TargetPhysics ? Lerp(m_ChromaticAberrationMapping.x, m_ChromaticAberrationMapping.y, faint) : 0;
}

} // namespace game

template struct engine::Class<game::GLocEffect>;
