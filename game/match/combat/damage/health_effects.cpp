/*
 * Shows the end of an entity and removes its wreck. When health announces that the entity is about
 * to be destroyed, the first component checks the kind of damage and starts an explosion and
 * smoke, keeping both instances as members. Its update then gives back whatever has finished
 * playing and ends the smoke of an entity that lives again. The second component doesn't listen to
 * events: it polls health on the master and destroys the object over the network after a delay.
 */
#include "game/match/combat/damage/health_effects.h"

#include "engine/objects/fields.h"
#include "engine/render/particles.h"
#include "engine/time/clock.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/unit.h"
#include "game/match/network/network_object.h"
#include "game/visuals/effects/effect_kinds.h"

#include <algorithm>

namespace game {

void EntityHealthEffects::Visit(Fields& v) {
    v("destruction", m_DestructionEffect);
    v("destructionAnchor", m_DestructionEffectAnchor);
    v("smoke", m_SmokeEffect);
    v("smokeAnchor", m_SmokeEffectAnchor);
}
// Damage of another kind destroys the entity without explosion or smoke.
bool EntityHealthEffects::IsValidDamage(const EntityDamagedEventParams& i_Params) {
    using enum DamageType;
    const DamageType type = i_Params.damageType;
    return type == Bullet || type == Bomb || type == Rocket || type == Torpedo;
}
void EntityHealthEffects::OnCreated() {
    m_EntityHealth = GetComponent<EntityHealth>();
}
void EntityHealthEffects::OnEnabled() {
    if (m_EntityHealth)
        m_EntityHealth->onEntityPreDestroyedEvent().Subscribe(this, &EntityHealthEffects::OnEntityPreDestroyed);
}
void EntityHealthEffects::OnDisabled() {
    if (m_EntityHealth)
        m_EntityHealth->onEntityPreDestroyedEvent().Unsubscribe(this, &EntityHealthEffects::OnEntityPreDestroyed);
}
void EntityHealthEffects::OnDestroyed() {
    StopDestructionEffect();
    StopSmokeEffect();
}
void EntityHealthEffects::OnEntityPreDestroyed(EntityHealth&, const EntityHealthDamageSource&,
                                               const EntityDamagedEventParams& i_Params) {
    if (IsValidDamage(i_Params)) ForceEffects();
}
void EntityHealthEffects::OnUpdate() {
    // Walks pointers to the members, so that Stop also empties the slot and a finished effect is
    // given back once only.
    for (Ref<ZoEffect>* instance : {&m_DestructionEffectInstance, &m_SmokeEffectInstance})
        if (*instance && !(*instance)->isPlaying()) Stop(*instance);
    // What has risen again burns no longer: only wrecks may look like wrecks.
    const bool bRisen = m_SmokeEffectInstance && m_EntityHealth && m_EntityHealth->bIsAlive();
    // Falls back to 0 without smoke or while dead, so passing the limit below also proves that the
    // smoke instance exists.
    m_TimeSinceRisen = bRisen ? m_TimeSinceRisen + Clock::deltaTime : 0;
    if (m_TimeSinceRisen <= c_SmokeAfterRising) return;
    if (auto* smoke = m_SmokeEffectInstance->GetComponent<ParticleSystem>()) smoke->Stop();
}
void EntityHealthEffects::PlayDestructionEffect() {
    auto* explosion = dynamic_cast<EffectExplosion*>(m_DestructionEffect.get());
    const auto* body = GetComponent<UnitCollisionHandler>();
    // Without an explosion template, a body to measure or an anchor, the plain way serves; with no
    // anchor it merely ends the old effect.
    if (!explosion || !body || !m_DestructionEffectAnchor)
        return Play(m_DestructionEffect, m_DestructionEffectInstance, m_DestructionEffectAnchor);
    StopDestructionEffect();
    constexpr float c_Least = 9, c_Most = 26; // m
    Vector3 center;
    float radius = 0;
    body->ComputeBoundingSphere(center, radius);
    // Only the sphere's radius counts, since the explosion stands at the anchor: a radius of 4 is
    // raised to 9, and 40 is cut to 26.
    m_DestructionEffectInstance = ZoEffectFunctionLibrary::PlayExplosion(
        explosion, m_DestructionEffectAnchor->position(), std::clamp(radius, c_Least, c_Most));
}
void EntityHealthEffects::Play(const Ref<ZoEffect>& i_Template, Ref<ZoEffect>& io_Instance,
                               const Ref<Transform>& i_Anchor) {
    Stop(io_Instance);
    if (i_Anchor) io_Instance = ZoEffectFunctionLibrary::PlayEffect(i_Template.get(), i_Anchor.get());
}
void EntityHealthEffects::Stop(Ref<ZoEffect>& io_Instance) {
    if (io_Instance) ZoEffectFunctionLibrary::RecycleEffect(io_Instance.get());
    io_Instance = nullptr;
}

void EntitySelfDestruction::Visit(Fields& v) {
    v("delay", m_Delay);
}
void EntitySelfDestruction::OnCreated() {
    m_Health = GetComponent<EntityHealth>();
}
void EntitySelfDestruction::OnUpdate() {
    // Once set, the flag stays, even if health returns. A peer that becomes master later starts
    // its own count from zero.
    m_bWaitingForDestruction |= Network::bIsMaster() && m_Health && !m_Health->bIsAlive();
    if (!m_bWaitingForDestruction) return;
    m_ElapsedTime += Clock::deltaTime;
    if (m_ElapsedTime > m_Delay) SelfDestroy();
}
void EntitySelfDestruction::SelfDestroy() {
    if (Network::bIsMaster()) Network::DestroyObject(&object());
}

} // namespace game

template struct engine::Class<game::EntityHealthEffects>;
template struct engine::Class<game::EntitySelfDestruction>;
