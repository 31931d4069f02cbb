/*
 * Gathers the assists of one aircraft and passes the pilot's raw actions through them before
 * physics. In each physics step the raw actions of flight and guns become a snapshot, the assists
 * alter a copy of it in turn, and the copy is written back to where the actions came from. Inject
 * has to fill the references and PostInitialize the list before the steps have anything to work
 * on.
 */
#include "game/match/aircraft/assists.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_object.h"

namespace game {

void AircraftAssist::Visit(Fields& v) {
    v("intensity", m_AssistIntensity);
}
void AircraftAssist::SetAssistIntensity(float i_Intensity) {
    // The field is set before the hook runs, so an override that reads assistIntensity() there
    // finds the new, clamped value.
    if (i_Intensity == m_AssistIntensity) return;
    const float previous = std::exchange(m_AssistIntensity, Clamp01(i_Intensity));
    OnAssistIntensityChanged(previous, m_AssistIntensity);
}

void AircraftAssists::Inject(EntityContainer& i_Container) {
    m_EntityHealth = i_Container.GetComponent<EntityHealth>();
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
    m_MachinePilot = i_Container.GetComponent<MachinePilot>();
    m_AircraftPhysics = i_Container.GetComponent<AircraftPhysics>();
    m_Guns = i_Container.GetComponent<Guns>();
}
void AircraftAssists::PostInitialize() {
    // Without this a second call would list each assist twice, and it would run twice in a step.
    m_Assists.clear();
    for (AircraftAssist* assist : object().GetComponents<AircraftAssist>()) m_Assists.push_back(assist);
}
bool AircraftAssists::AreAssistsEnabled() const {
    // A missing component is no objection: without a network object the aircraft counts as local,
    // without health as alive.
    return (!m_NetworkObject || m_NetworkObject->bIsMine()) &&
           (!m_MachinePilot || m_MachinePilot->aiMode() == AiMode::Disabled) &&
           (!m_EntityHealth || m_EntityHealth->bIsAlive());
}

void AircraftAssists::Step(float i_DeltaTime) {
    if (!AreAssistsEnabled()) return;
    for (size_t i = 0; i < m_Assists.size(); ++i) m_Assists[i]->Step(i_DeltaTime);
}
void AircraftAssists::LateStep(float i_DeltaTime) {
    if (!AreAssistsEnabled()) return;
    for (size_t i = 0; i < m_Assists.size(); ++i) m_Assists[i]->LateStep(i_DeltaTime);
}
void AircraftAssists::OnPrePhysicsStep(float i_DeltaTime) {
    if (m_Assists.empty() || !AreAssistsEnabled()) return;
    if (m_AircraftPhysics) m_Pilot.physics = m_AircraftPhysics->rawActions();
    if (m_Guns) m_Pilot.guns = m_Guns->rawActions();
    // The wishes start anew from the pilot's in each step, otherwise the changes of earlier steps
    // would pile up.
    m_Wishes = m_Pilot;
    for (size_t i = 0; i < m_Assists.size(); ++i) m_Assists[i]->Run(i_DeltaTime, m_Pilot, m_Wishes);
    if (m_AircraftPhysics) m_AircraftPhysics->rawActions() = m_Wishes.physics;
    if (m_Guns) m_Guns->rawActions() = m_Wishes.guns;
}

} // namespace game

template struct engine::Class<game::AircraftAssists>;
