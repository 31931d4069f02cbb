// Hears of every hit and every loss in the match, whoever is there now or comes later, so that those who count subscribe
// once instead of to each aircraft.
//
//   mode->combat().onAircraftDestroyedEvent().Subscribe(this, &KillFeed::OnKill);    // health, source, what happened
#pragma once

#include "game/match/combat/entity_health.h"

namespace game {

class Aircraft;

class CombatWatch : public Tracked {
public:
    using HitEvent = Event<EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&>;
    using HitPort = EventPort<EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&>;
    void Start(); // again is harmless
    void Stop();
    HitPort& onAircraftDamagedEvent() { return m_OnAircraftDamagedEvent.port(); }
    HitPort& onAircraftDestroyedEvent() { return m_OnAircraftDestroyedEvent.port(); } // while it can still be asked

private:
    void OnAircraftRegistered(Aircraft& i_Aircraft);
    void OnAircraftUnregistered(Aircraft& i_Aircraft);
    void OnAircraftDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                           const EntityDamagedEventParams& i_Params) {
        m_OnAircraftDamagedEvent.Raise(i_Health, i_Source, i_Params);
    }
    void OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                             const EntityDamagedEventParams& i_Params) {
        m_OnAircraftDestroyedEvent.Raise(i_Health, i_Source, i_Params);
    }
    bool m_bStarted = false;
    HitEvent m_OnAircraftDamagedEvent, m_OnAircraftDestroyedEvent;
};

} // namespace game
