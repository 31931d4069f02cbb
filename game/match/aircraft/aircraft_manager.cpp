/*
 * Keeps the list of aircraft and takes them through each phase of a frame and of a physics step
 * together: one phase is done for the whole list before the next one starts. ForAll is the one
 * loop behind these phases and behind SetSeaLevel. Registering and unregistering first change the
 * list, then the aircraft's sea level, and raise the event last. The lookups by player and by
 * competitor search the same list in its order.
 */
#include "game/match/aircraft/aircraft_manager.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/physics.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/teams.h"

#include <algorithm>

namespace game {

bool AircraftManager::RegisterAircraft(Aircraft* i_Aircraft) {
    // GetAircraftIndex gives -1 for null as well as for a stranger, so null needs its own test or
    // it would be added.
    if (!i_Aircraft || GetAircraftIndex(i_Aircraft) >= 0) return false;
    m_AircraftList.push_back(i_Aircraft);
    i_Aircraft->SetEnvSeaLevel(m_EnvSeaLevel);
    // Raised last, so that a listener already finds the aircraft in the list and with its sea
    // level set.
    m_OnAircraftRegisteredEvent.Raise(*i_Aircraft);
    return true;
}
bool AircraftManager::UnregisterAircraft(Aircraft* i_Aircraft) {
    int index = GetAircraftIndex(i_Aircraft);
    if (index < 0) return false;
    // Those behind it move down by one, so an index is good only until the next removal.
    m_AircraftList.erase(m_AircraftList.begin() + index);
    i_Aircraft->SetEnvSeaLevel(0);
    m_OnAircraftUnregisteredEvent.Raise(*i_Aircraft);
    return true;
}
int AircraftManager::GetAircraftIndex(Aircraft* i_Aircraft) const {
    auto it = std::find(m_AircraftList.begin(), m_AircraftList.end(), i_Aircraft);
    // Entries of the list can be empty, and a null would match one of them; therefore it is
    // refused whatever the search has found.
    return i_Aircraft && it != m_AircraftList.end() ? int(it - m_AircraftList.begin()) : -1;
}
Aircraft* AircraftManager::GetAircraftByPlayerId(const std::string& i_PlayerId, bool i_bAllowDestroyed) const {
    for (const auto& aircraft : m_AircraftList) {
        if (!aircraft || aircraft->ownerPlayerId() != i_PlayerId) continue;
        const EntityHealth* health = aircraft->entityHealthComponent();
        // Without i_bAllowDestroyed a dead aircraft is passed over and the search goes on: with a
        // wreck at 0 and a new aircraft of the same player at 2 the answer is 2. With it the wreck
        // at 0 is returned. An aircraft without a health component counts as alive.
        if (i_bAllowDestroyed || !health || health->bIsAlive()) return aircraft.get();
    }
    return nullptr;
}
Aircraft* AircraftManager::GetAircraftByCompetitor(const Competitor* i_Competitor, bool i_bAllowDestroyed) const {
    return i_Competitor ? GetAircraftByPlayerId(i_Competitor->playerId, i_bAllowDestroyed) : nullptr;
}
void AircraftManager::SetSeaLevel(float i_EnvSeaLevel) {
    // Kept as well as passed on, because RegisterAircraft gives it to those that come later.
    m_EnvSeaLevel = i_EnvSeaLevel;
    ForAll([=](Aircraft& a) { a.SetEnvSeaLevel(i_EnvSeaLevel); });
}

void AircraftManager::OnEnabled() {
    ZoPhysicsManager::RegisterObjectMain(this);
    Physics::IgnoreLayers(LayerAircraftColliders,
                          LayerAircraftColliders); // two that meet would hang together until they are down
}
template <class F>
void AircraftManager::ForAll(F i_Call) { // those that come meanwhile wait for the next phase
    // The count from the start keeps newcomers out, and the present size keeps the index inside a
    // list that shrinks during a call: from 3 aircraft with one removed, the bound falls to 2.
    for (size_t i = 0, count = m_AircraftList.size(); i < std::min(count, m_AircraftList.size()); ++i)
        if (Aircraft* aircraft = m_AircraftList[i].get()) i_Call(*aircraft);
}
void AircraftManager::OnUpdate() {
    ForAll([](Aircraft& a) { a.container().Step(Clock::deltaTime); });
}
void AircraftManager::OnLateUpdate() {
    ForAll([](Aircraft& a) { a.container().LateStep(Clock::deltaTime); });
}
void AircraftManager::PreparePhysics() {
    ForAll([](Aircraft& a) { a.container().OnPreparePhysics(); });
}
void AircraftManager::BeginPhysics(int, float) {
    ForAll([](Aircraft& a) { a.container().OnBeginPhysics(); });
}
void AircraftManager::PrePhysicsStep(float dt) {
    // Whoever looks ahead in this step sees all of them where they are now.
    ForAll([](Aircraft& a) {
        if (a.aircraftPredictorComponent()) a.aircraftPredictorComponent()->ClearPredictions();
    });
    // This has to be a second pass: in a joint loop the first aircraft would take its step while
    // later ones still held predictions from the step before.
    ForAll([dt](Aircraft& a) { a.container().OnPrePhysicsStep(dt); });
}
void AircraftManager::PhysicsStep(float dt) {
    ForAll([dt](Aircraft& a) { a.container().OnPhysicsStep(dt); });
}
void AircraftManager::PostPhysicsStep(float dt) {
    ForAll([dt](Aircraft& a) { a.container().OnPostPhysicsStep(dt); });
}
void AircraftManager::EndPhysics(int, float) {
    ForAll([](Aircraft& a) { a.container().OnEndPhysics(); });
}

} // namespace game

template struct engine::Class<game::AircraftManager>;
