// This component shows a bomb, a rocket or a flak shell, and makes it heard: a shot where it leaves, what one hears and
// what it trails while it flies, and a burst on land, in water or in the air, as large as it reaches. It stands beside
// the projectile.
#pragma once

#include "engine/render/particles.h"
#include "game/match/combat/armaments/projectile.h"
#include "game/visuals/effects/effect_kinds.h"

namespace game {

class ProjectileEffect : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    void OnLaunched();
    void OnExploded(Vector3 i_Position, float i_Radius, bool i_bWater);

    Ref<ZoEffect> m_ShotEffect;
    Ref<EffectExplosion> m_ExplosionEffect, m_WaterExplosionEffect;
    AudioSourceConfig m_FlightAudio;
    Ref<ParticleSystem> m_Trail; // on an object of its own, which stays behind
    Ref<AudioSource> m_AudioSource;
};

} // namespace game
