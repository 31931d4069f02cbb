// Hears of every hit, every loss and every bomb in the match, of whoever is there now or comes later, so that those who count
// subscribe once instead of to each aircraft and unit.
//
//   mode->combat().aircrafts.onDestroyedEvent().Subscribe(this, &KillFeed::OnKill);    // health, source, what happened
#pragma once

#include "game/match/combat/damage/entity_health.h"

namespace game {

class Armament;

class CombatWatch {
public:
    using Hit = EventPort<EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&>;
    class Entities : public Tracked {
    public:
        Hit& onDamagedEvent() { return m_OnDamagedEvent.port(); }
        Hit& onDestroyedEvent() { return m_OnDestroyedEvent.port(); } // while it can still be asked who it was
        EventPort<Armament&>& onArmamentLaunchedEvent() { return m_OnArmamentLaunchedEvent.port(); }

    private:
        friend class CombatWatch;
        void Follow(const Component& i_Entity);
        void Leave(const Component& i_Entity);
        void OnDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                       const EntityDamagedEventParams& i_Params) {
            m_OnDamagedEvent.Raise(i_Health, i_Source, i_Params);
        }
        void OnDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                         const EntityDamagedEventParams& i_Params) {
            m_OnDestroyedEvent.Raise(i_Health, i_Source, i_Params);
        }
        void OnArmamentLaunched(Armament& i_Armament) { m_OnArmamentLaunchedEvent.Raise(i_Armament); }
        Event<EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&> m_OnDamagedEvent,
            m_OnDestroyedEvent;
        Event<Armament&> m_OnArmamentLaunchedEvent;
    } aircrafts, units;

    void Start(); // again is harmless
    void Stop();

private:
    bool m_bStarted = false;
};

} // namespace game
