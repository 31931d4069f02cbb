#include "game/match/aircraft/aircraft_effects.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/altimetry.h"

namespace game {

void AircraftSimulationEffects::Visit(Fields& v) {
    v("crash", m_CrashEffect);
    v("sunk", m_SunkEffect);
}
void AircraftSimulationEffects::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
}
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
    place.y = std::max(place.y, m_Physics->aircraftState().environment.seaLevel + surface);
    ZoEffectFunctionLibrary::PlayEffect(i_Template.get(), place);
}

void AircraftWEPEffects::Visit(Fields& v) {
    v("effect", m_WepEffect);
}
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
    m_WepEffectInstance = nullptr;
}

} // namespace game

template struct engine::Class<game::AircraftSimulationEffects>;
template struct engine::Class<game::AircraftWEPEffects>;
