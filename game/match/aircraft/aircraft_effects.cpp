/*
 * Shows effects for three things: the end of an aircraft, its emergency power and the air at its
 * wings. The first two components wait for events, subscribing when enabled and unsubscribing when
 * disabled. The trail component instead reads the physics state in each step and sets emission and
 * transparency from it.
 */
#include "game/match/aircraft/aircraft_effects.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/places/altimetry.h"

namespace game {

void AircraftSimulationEffects::Visit(Fields& v) {
    v("crash", m_CrashEffect);
    v("sunk", m_SunkEffect);
}
void AircraftSimulationEffects::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
}
// OnCreated must have found the physics by now; otherwise nothing is subscribed and neither effect
// plays.
void AircraftSimulationEffects::OnEnabled() {
    if (!m_Physics) return;
    m_Physics->aircraftState().onCrashedEvent().Subscribe(this, &AircraftSimulationEffects::OnCrashed);
    m_Physics->aircraftState().onSunkEvent().Subscribe(this, &AircraftSimulationEffects::OnSunk);
}
void AircraftSimulationEffects::OnDisabled() {
    if (!m_Physics) return;
    m_Physics->aircraftState().onCrashedEvent().Unsubscribe(this, &AircraftSimulationEffects::OnCrashed);
    m_Physics->aircraftState().onSunkEvent().Unsubscribe(this, &AircraftSimulationEffects::OnSunk);
}
void AircraftSimulationEffects::PlayAt(const Ref<ZoEffect>& i_Template, bool i_bOnGround) {
    Vector3 place = transform().position(); // a fast one is a little below the surface by now
    const float surface = i_bOnGround ? AltimetryManager::GetAltitudeMain(place.x, place.z) : 0;
    // The effect is only ever raised, not lowered. With the sea at 20 and ground of 105 above it,
    // a crash at y 118 shows at 125; for a sinking the surface is sea level itself. The physics
    // needs no check here, because the events reach this object only if it was found.
    place.y = std::max(place.y, m_Physics->aircraftState().environment.seaLevel + surface);
    ZoEffectFunctionLibrary::PlayEffect(i_Template.get(), place);
}

void AircraftWEPEffects::Visit(Fields& v) {
    v("effect", m_WepEffect);
}
// Looked up anew on each call, so callers must expect null when there is no aircraft above or it
// has no network.
AircraftWepNetwork* AircraftWEPEffects::wepNetwork() const {
    auto* aircraft = GetComponentInParent<Aircraft>(true);
    return aircraft ? aircraft->wepNetwork() : nullptr;
}
void AircraftWEPEffects::OnEnabled() {
    AircraftWepNetwork* network = wepNetwork();
    if (!network) return;
    network->onWepStartedEvent().Subscribe(this, &AircraftWEPEffects::PlayEffect);
    network->onWepEndedEvent().Subscribe(this, &AircraftWEPEffects::StopEffect);
}
void AircraftWEPEffects::OnDisabled() {
    // Comes before the early return, so the flame ends even when the network can no longer be
    // found.
    StopEffect();
    AircraftWepNetwork* network = wepNetwork();
    if (!network) return;
    network->onWepStartedEvent().Unsubscribe(this, &AircraftWEPEffects::PlayEffect);
    network->onWepEndedEvent().Unsubscribe(this, &AircraftWEPEffects::StopEffect);
}
void AircraftWEPEffects::PlayEffect() {
    StopEffect(); // a second boost goes on with one flame
    m_WepEffectInstance = ZoEffectFunctionLibrary::PlayEffect(m_WepEffect.get(), &transform());
}
void AircraftWEPEffects::StopEffect() {
    ZoEffectFunctionLibrary::RecycleEffect(m_WepEffectInstance.get());
    // Forgetting the instance keeps a later stop from handing the same effect back twice.
    m_WepEffectInstance = nullptr;
}

void DamageablePartLevelEffectTrail::Visit(Fields& v) {
    v("trail", m_TrailPrefab);
    v("anchor", m_TrailAnchor);
    v("startColor", m_StartColor);
    v("endColor", m_EndColor);
    v("forceFactor", m_ForceFactor);
    v("referenceSpeed", m_ReferenceSpeed);
    v("speedBias", m_SpeedBias);
    v("anchorMaxRotation", m_AnchorMaxRotation);
    v("anchorSpeed", m_AnchorSpeed);
}
void DamageablePartLevelEffectTrail::OnInit() {
    m_AircraftPhysics = GetComponentInParent<AircraftPhysics>(true);
}
void DamageablePartLevelEffectTrail::OnActivated(bool) {
    // A second activation keeps the trail that is already there and makes no other.
    if (m_Trail || !m_TrailPrefab || !m_TrailAnchor) return;
    m_Trail = Instantiate(m_TrailPrefab->object(), &m_TrailAnchor->object())->GetComponent<Trail>();
    // Stays silent until OnStep has looked at the state.
    m_Trail->bEmitting = false;
}
void DamageablePartLevelEffectTrail::OnDeactivated() {
    // The trail has an object of its own, made at activation, so the whole object goes and not
    // just the component.
    if (m_Trail) Destroy(&m_Trail->object());
    m_Trail = nullptr;
}
void DamageablePartLevelEffectTrail::OnStep(float) {
    if (!m_Trail) return;
    const auto* state = m_AircraftPhysics ? &m_AircraftPhysics->aircraftState() : nullptr;
    bool bBoost = state && (state->inputExtra.bWepActive || state->inputExtra.bRollActive);
    const bool bLost = state && state->inputExtra.damages.IsLost(); // a wreck on the ground draws no vapour
    // Boost or roll makes vapour for everyone to see, ordinary flight only when highlighted.
    // Without physics both flags are false, and a highlighted trail is emitted at strength 0.
    m_Trail->bEmitting = !bLost && (bBoost || isHighlighted());
    if (!m_Trail->bEmitting) return;
    // Swings the anchor to and fro over time; at the default rotation of 0 the angle remains 0.
    float angle = m_AnchorMaxRotation * std::sin(m_AnchorSpeed * float(Clock::time));
    m_TrailAnchor->SetRotation(Quaternion::AngleAxis(angle, Vector3::Right()) *
                               Quaternion::AngleAxis(angle, Vector3::Up()));
    float strength = bBoost ? 1 : 0;
    if (!bBoost && m_AircraftPhysics) {
        const auto& body = m_AircraftPhysics->aircraftRigidBody();
        Vector3 velocity = transform().InverseTransformDirection(body.velocity());
        // With the defaults, 1 m/s of vertical slip at 120 m/s forward and a turn of 0.3 give 0.7
        // + 0.6 - 0.6 = 0.7. Straight flight without slip falls below zero and is clamped, so it
        // leaves no visible trail.
        strength = Clamp01(m_ForceFactor * std::abs(velocity.y) +
                           velocity.z * body.angularVelocity().magnitude() / m_ReferenceSpeed - m_SpeedBias);
    }
    // The colours are copied afresh before scaling; scaling the trail's own alpha in each step
    // would soon fade it to nothing.
    m_Trail->startColor = m_StartColor;
    m_Trail->endColor = m_EndColor;
    m_Trail->startColor.a *= strength;
    m_Trail->endColor.a *= strength;
}

} // namespace game

template struct engine::Class<game::AircraftSimulationEffects>;
template struct engine::Class<game::AircraftWEPEffects>;
template struct engine::Class<game::DamageablePartLevelEffectTrail>;
