/*
 * Passes on what happens to single aircraft and units as events of two collections, aircrafts and
 * units. Start follows the entities that are already there and then the managers' registrations,
 * so that Follow and Leave keep up with whoever comes and goes. From then on an entity's own event
 * runs through the handlers of its collection to the subscribers there. Stop takes the same
 * connections apart again.
 */
#include "game/match/rules/combat_watch.h"

#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"

namespace game {

void CombatWatch::Entities::Follow(const Component& i_Entity) {
    if (auto* health = i_Entity.GetComponent<EntityHealth>()) {
        health->onEntityDamagedEvent().Subscribe(this, &Entities::OnDamaged);
        health->onEntityPreDestroyedEvent().Subscribe(this, &Entities::OnDestroyed);
    }
    if (auto* armaments = i_Entity.GetComponent<Armaments>())
        armaments->onArmamentLaunchedEvent().Subscribe(this, &Entities::OnArmamentLaunched);
}
// Must let go of exactly what Follow took hold of: a new event added there needs its counterpart
// here.
void CombatWatch::Entities::Leave(const Component& i_Entity) {
    if (auto* health = i_Entity.GetComponent<EntityHealth>()) {
        health->onEntityDamagedEvent().Unsubscribe(this, &Entities::OnDamaged);
        health->onEntityPreDestroyedEvent().Unsubscribe(this, &Entities::OnDestroyed);
    }
    if (auto* armaments = i_Entity.GetComponent<Armaments>())
        armaments->onArmamentLaunchedEvent().Unsubscribe(this, &Entities::OnArmamentLaunched);
}

// An index can yield null, and such a slot is skipped.
static void ForAllAircrafts(const std::function<void(Component&)>& i_Call) {
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        if (Aircraft* aircraft = AircraftManager::GetAircraftMain(i)) i_Call(*aircraft);
    }
}
static void ForAllUnits(const std::function<void(Component&)>& i_Call) {
    for (int i = 0; i < UnitManager::unitGroupCountMain(); ++i) {
        if (UnitGroup* group = UnitManager::GetUnitGroupByIndexMain(i)) group->ForAll(i_Call);
    }
}
void CombatWatch::Start() {
    // The exchange yields the old value, so a second call ends here. The managers have to exist by
    // the first one, as a later call won't look for them again until Stop has cleared the flag.
    if (std::exchange(m_bStarted, true)) return;
    if (auto* manager = AircraftManager::instance()) {
        // Those registered earlier raise no event any more, hence the loop beside the
        // subscription.
        ForAllAircrafts([this](Component& i_Aircraft) { aircrafts.Follow(i_Aircraft); });
        manager->onAircraftRegisteredEvent().Subscribe(&aircrafts, &Entities::Follow);
        manager->onAircraftUnregisteredEvent().Subscribe(&aircrafts, &Entities::Leave);
    }
    if (auto* manager = UnitManager::instance()) {
        ForAllUnits([this](Component& i_Unit) { units.Follow(i_Unit); });
        manager->onUnitRegisteredEvent().Subscribe(&units, &Entities::Follow);
        manager->onUnitUnregisteredEvent().Subscribe(&units, &Entities::Leave);
    }
}
void CombatWatch::Stop() {
    if (!std::exchange(m_bStarted, false)) return;
    if (auto* manager = AircraftManager::instance()) {
        // Once the manager's events are given up, Leave would no longer be called for those still
        // present, so they are released by hand.
        ForAllAircrafts([this](Component& i_Aircraft) { aircrafts.Leave(i_Aircraft); });
        manager->onAircraftRegisteredEvent().Unsubscribe(&aircrafts, &Entities::Follow);
        manager->onAircraftUnregisteredEvent().Unsubscribe(&aircrafts, &Entities::Leave);
    }
    if (auto* manager = UnitManager::instance()) {
        ForAllUnits([this](Component& i_Unit) { units.Leave(i_Unit); });
        manager->onUnitRegisteredEvent().Unsubscribe(&units, &Entities::Follow);
        manager->onUnitUnregisteredEvent().Unsubscribe(&units, &Entities::Leave);
    }
}

} // namespace game
