/*
 * Keeps a health from 0 to 1 for each wing, elevator and engine and condenses them into the few
 * numbers that the flight model reads from the aircraft's state. Part effects report through
 * ApplyStatus, which stores the value and recomputes those numbers. Separately, the events of
 * EntityHealth switch the destroyed flag, and a respawn restores all parts. The lists get their
 * size in OnCreated; before that, reports find no place and are dropped.
 */
#include "game/match/aircraft/physics_damages.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/combat/damage/entity_health.h"

#include <numeric>

template struct engine::Class<game::AircraftPhysicsDamages>;
template struct engine::Class<game::DamageablePartEffectPhysicsDamage>;

namespace game {

void AircraftPhysicsDamages::Visit(Fields& v) {
    v("wings", m_NumWings);
    v("elevators", m_NumElevators);
    v("engines", m_NumEngines);
}
void DamageablePartEffectPhysicsDamage::Visit(Fields& v) {
    v("handler", m_DamageHandler);
    v("part", m_PhysicsPart);
    v("index", m_PartIndex);
}

void AircraftPhysicsDamages::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
    m_EntityHealth = GetComponent<EntityHealth>();
    // In the order of AircraftPhysicsPart, whose value is the index into m_Health. A negative
    // count gives an empty list.
    const int32_t counts[] = {m_NumWings, m_NumElevators, m_NumEngines};
    for (size_t i = 0; i < m_Health.size(); ++i) m_Health[i].assign(size_t(std::max(counts[i], 0)), 1.f);
}
void AircraftPhysicsDamages::OnEnabled() {
    if (!m_EntityHealth) return;
    m_EntityHealth->onEntityPreDestroyedEvent().Subscribe(this, &AircraftPhysicsDamages::OnPreDestroyed);
    m_EntityHealth->onEntityRespawnedEvent().Subscribe(this, &AircraftPhysicsDamages::OnRespawned);
    m_EntityHealth->onEntityStateUpdatedEvent().Subscribe(this, &AircraftPhysicsDamages::OnStateUpdated);
}
void AircraftPhysicsDamages::OnDisabled() {
    if (!m_EntityHealth) return;
    m_EntityHealth->onEntityPreDestroyedEvent().Unsubscribe(this, &AircraftPhysicsDamages::OnPreDestroyed);
    m_EntityHealth->onEntityRespawnedEvent().Unsubscribe(this, &AircraftPhysicsDamages::OnRespawned);
    m_EntityHealth->onEntityStateUpdatedEvent().Unsubscribe(this, &AircraftPhysicsDamages::OnStateUpdated);
}

float AircraftPhysicsDamages::HealthOf(AircraftPhysicsPart i_Part) const {
    const std::vector<float>& list = ListOf(i_Part);
    // The mean: two engines at 1 and 0.5 give 0.75. A kind without parts counts as 0, not as
    // whole.
    return list.empty() ? 0 : Clamp01(std::accumulate(list.begin(), list.end(), 0.f) / float(list.size()));
}
float AircraftPhysicsDamages::wingsBalance() const {
    const std::vector<float>& wings = ListOf(AircraftPhysicsPart::Wings);
    // Wings at 0.2 and 1 give -0.8. With fewer than two there is no side to pull to, and further
    // wings do not count.
    return wings.size() < 2 ? 0 : Clamp(wings[0] - wings[1], -1, 1);
}
void AircraftPhysicsDamages::ApplyStatus(float i_Health, AircraftPhysicsPart i_Part, int i_Index) {
    // The kind is checked first because ListOf does not check it; a negative one becomes huge as
    // size_t and fails here too.
    if (size_t(i_Part) >= m_Health.size() || i_Index < 0 || i_Index >= int(ListOf(i_Part).size())) return;
    m_Health[size_t(i_Part)][size_t(i_Index)] = Clamp01(i_Health);
    UpdateAircraftSimulation();
}
void AircraftPhysicsDamages::UpdateAircraftSimulation() {
    if (!m_Physics) return;
    auto& damages = m_Physics->aircraftState().inputExtra.damages;
    damages.thrustEfficiency = HealthOf(AircraftPhysicsPart::Engines);
    damages.horizontalEfficiency = HealthOf(AircraftPhysicsPart::Wings);
    damages.verticalEfficiency = HealthOf(AircraftPhysicsPart::Elevators);
    damages.horizontalBalance = wingsBalance();
}
void AircraftPhysicsDamages::SetDestroyed(bool i_bDestroyed) {
    // Kept apart from the part healths: a destroyed aircraft loses stick and throttle in the
    // flight model whatever its parts are worth.
    if (m_Physics) m_Physics->aircraftState().inputExtra.damages.bDestroyed = i_bDestroyed;
}
void AircraftPhysicsDamages::OnRespawned(EntityHealth&) { // whole again, and so it flies
    SetDestroyed(false);
    // Keeps the number of parts and only refills them; the state is then updated once for all
    // lists.
    for (auto& list : m_Health) list.assign(list.size(), 1.f);
    UpdateAircraftSimulation();
}

} // namespace game
