/*
 * Fills in what the base effect leaves open: how particles and sounds start, stop and tell that
 * they have ended. Smoke and flames are driven by an intensity, which starts and stops them as
 * well as shaping them, so their owner can simply pass on the current value. Explosions take a
 * radius instead, set before they play.
 */
#include "game/visuals/effects/effect_kinds.h"

#include "engine/audio/audio.h"
#include "engine/math/smoothing.h"
#include "engine/random/random.h"
#include "engine/render/land.h"

namespace game {

void EffectParticles::Visit(Fields& v) {
    v("clearOnStop", m_ClearOnStop);
    v("finishWhen", m_FinishWhen);
    v("createAudioSource", m_CreateAudioSource);
    v("aboveSea", m_AboveSea);
    v("soundSpeed", m_SoundSpeed);
    v("audio", m_AudioSourceConfig);
}
void EffectParticles::OnCreated() {
    m_Particles = GetComponent<ParticleSystem>();
    for (ParticleSystem* system : GetComponentsInChildren<ParticleSystem>(true))
        system->bPlayOnEnable = false; // only once it is placed
    if (!m_CreateAudioSource) return;
    m_AudioSourceComp = object().AddComponent<AudioSource>();
    m_AudioSourceConfig.ApplyTo(m_AudioSourceComp.get());
    // Has to come after ApplyTo, which copies the configured value. The sound waits for OnPlay,
    // when the effect has its place.
    m_AudioSourceComp->bPlayOnAwake = false;
}
// Below the limit an effect still burns where the land under it reaches sea level or more. Without
// any land, everything below the limit counts as sea. The default limit of minus infinity never
// drowns anything.
bool EffectParticles::IsDrowned() const {
    const Vector3 place = transform().position();
    if (place.y >= m_AboveSea) return false;
    const LandShape* land = Land::Current() ? Land::Current()->shape.get() : nullptr;
    return !land || land->Height(place.x, place.z) < 0;
}
void EffectParticles::OnPlay() {
    // The effect still counts as playing here; the next OnPlaying finds it drowned and stops it.
    if (IsDrowned()) return;
    if (m_Particles) m_Particles->Play();
    if (!m_AudioSourceComp) return;
    const AudioListener* ears = m_SoundSpeed > 0 ? Audio::ears() : nullptr;
    const float way = ears ? Distance(ears->transform().position(), transform().position()) : 0;
    m_AudioSourceComp->pitch = m_AudioSourceConfig.m_Pitch * Random::Shared().Range(0.93f, 1.07f); // no two are alike
    // The sound is delayed by its way to the listener: 600 m at a speed of 300 gives 2 s. With a
    // speed of 0 no listener is looked up, so nothing is divided by it.
    m_AudioSourceComp->Play(ears ? way / m_SoundSpeed : 0);
}
void EffectParticles::OnStop() {
    if (m_Particles) m_Particles->Stop(m_ClearOnStop);
    if (m_AudioSourceComp) m_AudioSourceComp->Stop();
}
void EffectParticles::OnPlaying() {
    if (IsDrowned()) return Stop();
    // A sound that plays once keeps the effect going until it is over. One that loops would keep
    // it forever, so there the particles alone decide.
    if (m_AudioSourceComp && !m_AudioSourceComp->bLoop && m_AudioSourceComp->IsPlaying()) return;
    if (!m_Particles || (m_FinishWhen == FinishType::AllParticlesDie ? !m_Particles->IsAlive()
                                                                     : m_Particles->time() == m_Particles->duration))
        Stop();
}

void EffectExplosion::Visit(Fields& v) {
    EffectParticles::Visit(v);
    v("referenceScale", m_ReferenceScale);
}
void EffectExplosion::SetRadius(float i_Radius) {
    // A radius of 30 with a reference of 12 gives a scale of 2.5. A reference of 0 or less leaves
    // the scale as it is.
    if (m_ReferenceScale > 0) transform().SetLocalScale(Vector3::One() * (i_Radius / m_ReferenceScale));
}

EffectExplosion* ZoEffectFunctionLibrary::PlayExplosion(EffectExplosion* i_Template, const Vector3& i_Position,
                                                        float i_Radius) {
    EffectExplosion* burst = i_Template && s_bEnabled ? ZoObjectPool::SpawnMain(i_Template) : nullptr;
    if (!burst) return nullptr;
    burst->SetRadius(i_Radius);
    burst->SetTargetTransform(i_Position, {});
    burst->Play();
    return burst;
}

// Can be called with every new value, because Play does nothing on an effect that already plays.
// The result is held to 0 to 1 for use in curves and ranges.
static float SetPlaying(ZoEffect& o_Effect, float i_Intensity) {
    i_Intensity > 0 ? o_Effect.Play() : o_Effect.Stop();
    return Clamp01(i_Intensity);
}
void EffectSmoke::Visit(Fields& v) {
    EffectParticles::Visit(v);
    v("rate", m_Rate);
    v("gradient", m_Gradient);
}
void EffectSmoke::SetIntensity(float i_Intensity) {
    float intensity = SetPlaying(*this, i_Intensity);
    if (!particles()) return;
    particles()->rateMultiplier = m_Rate.Evaluate(intensity);
    if (!m_Gradient.keys.empty()) particles()->color = m_Gradient.Evaluate(intensity);
    // Uses the raw intensity, not the clamped one, so values above 1 still sort: 1.7 gives 170.
    particles()->sortingOrder = RoundToInt(i_Intensity * 100); // the thickest smoke lies over the rest
}
void EffectFlames::Visit(Fields& v) {
    EffectParticles::Visit(v);
    v("lifetimeRange", m_LifetimeRange);
}
void EffectFlames::SetIntensity(float i_Intensity) {
    // With the range 1 to 2, an intensity of 0.5 gives 1.5, and so lifetimes from 0.6 to 1.5.
    float lifetime = Lerp(m_LifetimeRange.x, m_LifetimeRange.y, SetPlaying(*this, i_Intensity));
    if (particles()) particles()->lifetime = {lifetime * 0.4f, lifetime}; // tongues, some longer than others
}

void ZoEffectAudio::OnCreated() {
    m_AudioSource = GetComponent<AudioSource>();
    if (m_AudioSource) m_AudioSource->bPlayOnAwake = false;
}
void ZoEffectAudio::OnPlay() {
    if (m_Clips.empty() || !m_AudioSource) return Stop();
    m_AudioSource->clip = m_Clips[size_t(Random::Shared().Range(0, int32_t(m_Clips.size())))];
    m_AudioSource->Play();
}
void ZoEffectAudio::OnStop() {
    if (!m_AudioSource) return;
    m_AudioSource->Stop();
    // Lets go of the clip; OnPlay draws another one each time.
    m_AudioSource->clip = nullptr;
}
void ZoEffectAudio::OnPlaying() {
    if (!m_AudioSource || !m_AudioSource->IsPlaying()) Stop();
}

Routine AutoDestructShuriken::Watch() {
    auto* particles = GetComponent<ParticleSystem>();
    // Waits before the first look, so particles have half a second to appear. Without a particle
    // system the object goes after that one wait.
    do co_await Seconds{0.5f};
    while (particles && particles->IsAlive());
    if (OnlyDeactivate)
        object().SetActive(false);
    else
        ZoObjectPool::RecycleMain(&object());
}

} // namespace game

template struct engine::Class<game::EffectParticles>;
template struct engine::Class<game::EffectExplosion>;
template struct engine::Class<game::EffectSmoke>;
template struct engine::Class<game::EffectFlames>;
template struct engine::Class<game::ZoEffectAudio>;
template struct engine::Class<game::AutoDestructShuriken>;
