/*
 * Ties sound and particles to the two events of the projectile on the same object. OnCreated
 * prepares the flight sound and subscribes, OnLaunched starts sound and trail, and OnExploded
 * stops them and plays the burst for land or water.
 */
#include "game/match/combat/armaments/projectile_effect.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

template struct engine::Class<game::ProjectileEffect>;

namespace game {

void ProjectileEffect::Visit(Fields& v) {
    v("shot", m_ShotEffect);
    v("explosion", m_ExplosionEffect);
    v("waterExplosion", m_WaterExplosionEffect);
    v("flight", m_FlightAudio);
    v("trail", m_Trail);
}
void ProjectileEffect::OnCreated() {
    auto* projectile = GetComponent<Projectile>();
    // With effects switched off nothing is subscribed, so the handlers below do not run.
    if (!projectile || !ZoEffectFunctionLibrary::s_bEnabled) return;
    if (m_FlightAudio.m_AudioClip) {
        m_AudioSource = object().AddComponent<AudioSource>();
        // Otherwise the sound could begin before the launch.
        m_AudioSource->bPlayOnAwake = false;
        m_FlightAudio.ApplyTo(m_AudioSource.get());
    }
    projectile->onLaunched().Subscribe(this, &ProjectileEffect::OnLaunched);
    projectile->onExploded().Subscribe(this, &ProjectileEffect::OnExploded);
}
void ProjectileEffect::OnLaunched() {
    ZoEffectFunctionLibrary::PlayEffect(m_ShotEffect.get(), transform().position(), transform().rotation());
    if (m_AudioSource) m_AudioSource->Play();
    if (m_Trail) m_Trail->Play();
}
void ProjectileEffect::OnExploded(Vector3 i_Position, float i_Radius, bool i_bWater) {
    if (m_AudioSource) m_AudioSource->Stop();
    if (m_Trail) {
        // The projectile destroys its object right after this event; a trail still attached would
        // vanish with it.
        m_Trail->transform().SetParent(nullptr);
        m_Trail->Stop();
        m_Trail = nullptr;
    }
    EffectExplosion* effect = i_bWater ? m_WaterExplosionEffect.get() : m_ExplosionEffect.get();
    ZoEffectFunctionLibrary::PlayExplosion(effect, i_Position, i_Radius);
}

} // namespace game
