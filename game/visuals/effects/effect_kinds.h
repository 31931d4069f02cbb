// The kinds of effects: particles with a sound of their own, and a sound drawn from several.
#pragma once

#include "engine/math/gradient.h"
#include "engine/objects/fields.h"
#include "engine/render/particles.h"
#include "game/visuals/effects/audio_source_config.h"
#include "game/visuals/effects/effect.h"

#include <cmath>
#include <vector>

namespace game {

enum class FinishType : int32_t { AllParticlesDie, EmissionIsStopped };
ENUM_NAMES(FinishType)

// With the particle system on the same object, and those below it. It has ended when nothing is left to see or to hear.
class EffectParticles : public ZoEffect {
public:
    ParticleSystem* particles() const { return m_Particles.get(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnPlay() override;
    void OnStop() override;
    void OnPlaying() override;

private:
    bool IsDrowned() const;
    bool m_ClearOnStop = false, m_CreateAudioSource = true;
    float m_AboveSea = -INFINITY; // m that it needs: fire goes out in water, and does not even begin there
    FinishType m_FinishWhen = FinishType::AllParticlesDie;
    float m_SoundSpeed = 0; // m/s; faster than in nature, a bang still belongs to its flash; 0: heard as soon as seen
    AudioSourceConfig m_AudioSourceConfig;
    Ref<AudioSource> m_AudioSourceComp;
    Ref<ParticleSystem> m_Particles;
};

class EffectExplosion : public EffectParticles {
public:
    void SetRadius(float i_Radius); // scales the whole of it
    void Visit(Fields& v) override;

private:
    float m_ReferenceScale = 1; // the radius that it was drawn for
};

namespace ZoEffectFunctionLibrary { // its size has to be known first: most of a burst leaves at once
EffectExplosion* PlayExplosion(EffectExplosion* i_Template, const Vector3& i_Position, float i_Radius);
}

class EffectSmoke : public EffectParticles {
public:
    void SetIntensity(float i_Intensity); // 0 ends it
    void Visit(Fields& v) override;

private:
    Curve m_Rate = Curve::Linear(0, 0, 1, 1);
    Gradient m_Gradient; // none: the template's colour
};

class EffectFlames : public EffectParticles {
public:
    void SetIntensity(float i_Intensity);
    void Visit(Fields& v) override;

private:
    Vector2 m_LifetimeRange{1, 2};
};

class ZoEffectAudio : public ZoEffect {
public:
    void Visit(Fields& v) override { v("clips", m_Clips); }

protected:
    void OnCreated() override;
    void OnPlay() override;
    void OnStop() override;
    void OnPlaying() override;

private:
    std::vector<Ref<AudioClip>> m_Clips;
    Ref<AudioSource> m_AudioSource;
};

// Ends plain particles that are no effect.
class AutoDestructShuriken : public Component {
public:
    void Visit(Fields& v) override { v("onlyDeactivate", OnlyDeactivate); }

protected:
    void OnEnabled() override { StartRoutine(Watch()); }

private:
    Routine Watch();
    bool OnlyDeactivate = false;
};

} // namespace game
