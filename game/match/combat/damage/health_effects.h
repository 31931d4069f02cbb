// These components show an entity's end, and take its wreck away.
#pragma once

#include "game/match/combat/damage/damage.h"
#include "game/visuals/effects/effect.h"

namespace game {

// A bang and then smoke over whatever a weapon has destroyed.
class EntityHealthEffects : public Component {
public:
    void PlayDestructionEffect(); // an explosion is as large as what is destroyed
    void PlaySmokeEffect() { Play(m_SmokeEffect, m_SmokeEffectInstance, m_SmokeEffectAnchor); }
    void StopDestructionEffect() { Stop(m_DestructionEffectInstance); }
    void StopSmokeEffect() { Stop(m_SmokeEffectInstance); }
    void ForceEffects() {
        PlayDestructionEffect();
        PlaySmokeEffect();
    }
    static bool IsValidDamage(const EntityDamagedEventParams& i_Params);
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void OnEntityPreDestroyed(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams& i_Params);
    static void Play(const Ref<ZoEffect>& i_Template, Ref<ZoEffect>& io_Instance, const Ref<Transform>& i_Anchor);
    static void Stop(Ref<ZoEffect>& io_Instance);
    Ref<ZoEffect> m_DestructionEffect, m_SmokeEffect, m_DestructionEffectInstance, m_SmokeEffectInstance;
    Ref<Transform> m_DestructionEffectAnchor, m_SmokeEffectAnchor;
    Ref<EntityHealth> m_EntityHealth;
    static constexpr float c_SmokeAfterRising = 3; // s
    float m_TimeSinceRisen = 0;
};

// Takes a wreck out of the match some time after its end. The deciding side does, whoever the owner is, since it made the
// object. A respawn does not call it off: units, which rise again, have none.
class EntitySelfDestruction : public Component {
public:
    void SelfDestroy();
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    float m_Delay = 0, m_ElapsedTime = 0; // s
    bool m_bWaitingForDestruction = false;
    Ref<EntityHealth> m_Health;
};

} // namespace game
