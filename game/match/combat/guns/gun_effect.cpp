/*
 * Turns the events and state of one gun into particles and sound. On creation it puts particle
 * systems under the anchors and adds three audio sources. Start and stop events and the check in
 * each update meet in SetPlaying, which switches the particles at once but queues the matching
 * sound change until it would have reached the listener. A new gun id reshapes tracers and flashes
 * and picks clip, pitch and volume. Strikes and passing bullets play single effects, each kind
 * held to a minimum pause.
 */
#include "game/match/combat/guns/gun_effect.h"

#include "engine/audio/audio.h"
#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "framework/core/scene_helpers.h"
#include "game/titledata/hangar/equipment.h"

template struct engine::Class<game::GunEffectData>;
template struct engine::Class<game::GunEffect>;

namespace game {

void GunEffectData::Clips::Visit(Fields& v) {
    v("loop", loop);
    v("end", end);
    v("referenceFireRate", referenceFireRate);
    v("minPitch", minAllowedPitch);
    v("maxPitch", maxAllowedPitch);
}
void GunEffectData::Entry::Visit(Fields& v) {
    Clips::Visit(v);
    v("maxFireRate", maxFireRate);
}
void GunEffectData::ClipConfig::Visit(Fields& v) {
    v("caliber", caliber);
    v("entries", entries);
}
void GunEffectData::Visit(Fields& v) {
    v("tracer", m_BulletsPrefab);
    v("muzzle", m_MuzzlePrefab);
    v("groundHit", m_GroundHit);
    v("waterHit", m_WaterHit);
    v("propsHit", m_PropsHit);
    v("unitHit", m_UnitHit);
    v("nearMiss", m_NearMiss);
    v("nearMissDistance", m_NearMissDistance);
    v("ground", m_GroundLayerMask, LayerNames{});
    v("water", m_WaterLayerMask, LayerNames{});
    v("props", m_PropsLayerMask, LayerNames{});
    v("units", m_UnitLayerMask, LayerNames{});
    v("loopAudio", m_LoopAudioConfig);
    v("endAudio", m_EndAudioConfig);
    v("defaultClips", m_DefaultClips);
    v("clipsByCaliber", m_ClipsByCaliber);
}
// The ratio of the two rates is the pitch: 12 shots a second on a clip recorded at 10 give 1.2. A
// reference near zero would divide by nothing, so it leaves the pitch at 1.
float GunEffectData::Clips::PitchOf(float i_FireRate) const {
    return referenceFireRate < c_Tiny ? 1 : Clamp(i_FireRate / referenceFireRate, minAllowedPitch, maxAllowedPitch);
}
// The first entry whose limit lies above the rate wins, so the entries must stand in rising order.
// With limits 10 and 20, a rate of 10 already takes the second, and 25 falls through to the last.
// Null comes back for an empty list alone.
const GunEffectData::Entry* GunEffectData::ClipConfig::GetEntryByFireRate(float i_Rate) const {
    for (const Entry& entry : entries)
        if (entry.maxFireRate > i_Rate) return &entry;
    return entries.empty() ? nullptr : &entries.back();
}
// A caliber that is empty, unknown or listed without entries ends at the default clips. The result
// refers into this asset and must not outlive it.
const GunEffectData::Clips& GunEffectData::GetClips(std::string_view i_Caliber, float i_FireRate) const {
    for (const ClipConfig& config : m_ClipsByCaliber)
        if (const Entry* entry =
                !i_Caliber.empty() && config.caliber == i_Caliber ? config.GetEntryByFireRate(i_FireRate) : nullptr)
            return *entry;
    return m_DefaultClips;
}
// The masks are tried in this order, so an object that lies in two of them gets the effect of the
// earlier one.
ZoEffect* GunEffectData::HitOf(const SceneObject& i_Object) const {
    return ZoGameObjectFunctionLibrary::CheckLayerMask(&i_Object, m_GroundLayerMask)  ? m_GroundHit.get()
           : ZoGameObjectFunctionLibrary::CheckLayerMask(&i_Object, m_WaterLayerMask) ? m_WaterHit.get()
           : ZoGameObjectFunctionLibrary::CheckLayerMask(&i_Object, m_PropsLayerMask) ? m_PropsHit.get()
           : ZoGameObjectFunctionLibrary::CheckLayerMask(&i_Object, m_UnitLayerMask)  ? m_UnitHit.get()
                                                                                      : nullptr;
}

void GunEffect::Visit(Fields& v) {
    v("data", m_Data);
    v("tracerAnchors", m_AnchorsBullets);
    v("muzzleAnchors", m_AnchorsMuzzle);
    v("hitInterval", m_MaxInterval);
}

void GunEffect::OnCreated() {
    m_GunComponent = GetComponent<Gun>();
    // Without data no particle system or audio source is made; the checks for null sources further
    // down rely on this.
    if (!m_Data) return;
    auto under = [](const Ref<ParticleSystem>& i_Template, const std::vector<Ref<Transform>>& i_Anchors,
                    std::vector<Ref<ParticleSystem>>& o_Made) {
        for (const auto& anchor : i_Anchors)
            if (anchor && i_Template)
                o_Made.push_back(Instantiate(i_Template->object(), &anchor->object())->GetComponent<ParticleSystem>());
    };
    under(m_Data->m_BulletsPrefab, m_AnchorsBullets, m_Bullets);
    under(m_Data->m_MuzzlePrefab, m_AnchorsMuzzle, m_Muzzles);
    m_LoopAudioSource = object().AddComponent<AudioSource>();
    m_EndAudioSource = object().AddComponent<AudioSource>();
    m_LoopAudioSource->bPlayOnAwake = m_EndAudioSource->bPlayOnAwake = false;
    m_Data->m_LoopAudioConfig.ApplyTo(m_LoopAudioSource.get());
    m_ManyAudioSource = object().AddComponent<AudioSource>();
    m_ManyAudioSource->bPlayOnAwake = false;
    m_Data->m_LoopAudioConfig.ApplyTo(m_ManyAudioSource.get());
    m_Data->m_EndAudioConfig.ApplyTo(m_EndAudioSource.get());
    // The gun may have got its id before OnEnabled subscribes, and that change would go unheard,
    // so the handler is called by hand once everything it tunes exists.
    if (m_GunComponent && m_GunComponent->tdGunMatch()) OnGunIdChanged(m_GunComponent->gunId());
}
void GunEffect::OnEnabled() {
    if (!m_GunComponent) return;
    m_GunComponent->onStartFireEvent().Subscribe(this, &GunEffect::OnStartFire);
    m_GunComponent->onStopFireEvent().Subscribe(this, &GunEffect::OnStopFire);
    m_GunComponent->onGunIdChangedEvent().Subscribe(this, &GunEffect::OnGunIdChanged);
    m_GunComponent->onObjectHitEvent().Subscribe(this, &GunEffect::OnObjectHit);
    m_GunComponent->onBulletGroupPostSimulationEvent().Subscribe(this, &GunEffect::OnBulletsFlown);
}
void GunEffect::OnDisabled() {
    StopAll();
    if (!m_GunComponent) return;
    m_GunComponent->onStartFireEvent().Unsubscribe(this, &GunEffect::OnStartFire);
    m_GunComponent->onStopFireEvent().Unsubscribe(this, &GunEffect::OnStopFire);
    m_GunComponent->onGunIdChangedEvent().Unsubscribe(this, &GunEffect::OnGunIdChanged);
    m_GunComponent->onObjectHitEvent().Unsubscribe(this, &GunEffect::OnObjectHit);
    m_GunComponent->onBulletGroupPostSimulationEvent().Unsubscribe(this, &GunEffect::OnBulletsFlown);
}

void GunEffect::OnStartFire() {
    // The trigger is remembered even if the gun is too hot or empty to shoot; OnUpdate then starts
    // the effects as soon as it recovers.
    m_bFiring = true;
    SetPlaying(m_GunComponent->bReallyFiring());
}
void GunEffect::OnStopFire(bool i_bImmediate) {
    m_bFiring = false;
    if (i_bImmediate)
        StopAll();
    else
        SetPlaying(false);
}
void GunEffect::OnUpdate() {
    // While the trigger is held, the effects pause and resume with cooldown and reloading. Asking
    // on each update is cheap, because SetPlaying returns at once when nothing has changed.
    if (m_bFiring) SetPlaying(!m_GunComponent->bIsInCooldown() && !m_GunComponent->bIsMagazineRecharging());
    HearWhatHasArrived();
}
// A flash is seen at once, and its bang comes after it.
static float ComputeSoundDelay(const Vector3& i_Place) {
    constexpr float c_Sound = 343, c_Noticed = 0.15f, c_Longest = 4; // m/s; s
    const AudioListener* ears = Audio::ears();
    // At 343 m the delay is 1 s; at 40 m it would be 0.12 s, which counts as none; at 2000 m the
    // 5.8 s are cut to 4. With no listener the sound comes at once.
    const float delay = ears ? Distance(ears->transform().position(), i_Place) / c_Sound : 0;
    return delay < c_Noticed ? 0 : std::min(delay, c_Longest);
}
void GunEffect::HearWhatHasArrived() {
    // Several changes can fall due in one update, so they are worked off in order and the last one
    // decides what is heard. Looking only at the front is enough because SetPlaying keeps the
    // arrivals sorted.
    while (!m_OnTheWay.empty() && m_OnTheWay.front().arrival <= Clock::time) {
        const bool bPlaying = m_OnTheWay.front().bPlaying;
        m_OnTheWay.pop_front();
        if (!m_LoopAudioSource) continue;
        bPlaying ? m_LoopAudioSource->Play() : m_LoopAudioSource->Stop();
        bPlaying ? m_EndAudioSource->Stop() : m_EndAudioSource->Play();
        constexpr float c_Behind = 0.023f; // s: not a louder gun, but more of them
        // TuneSounds sets this volume to 0 for guns with too few barrels, which keeps the extra
        // source off altogether.
        if (bPlaying && m_ManyAudioSource->volume > 0)
            m_ManyAudioSource->Play(c_Behind);
        else
            m_ManyAudioSource->Stop();
    }
}
void GunEffect::SetPlaying(bool i_bPlaying) {
    // Only a real change goes on; otherwise the calls from OnUpdate would restart the particles
    // and fill the queue.
    if (std::exchange(m_bEffectsPlaying, i_bPlaying) == i_bPlaying) return;
    for (auto* systems : {&m_Bullets, &m_Muzzles})
        for (auto& particles : *systems) i_bPlaying ? particles->Play() : particles->Stop();
    double arrival = Clock::time + double(ComputeSoundDelay(transform().position()));
    // The delay can shrink between two changes. A start at 10 s with 2 s of delay arrives at 12; a
    // stop at 10.5 with 1 s would arrive at 11.5 and overtake it, so it is moved to 12 as well.
    if (!m_OnTheWay.empty()) arrival = std::max(arrival, m_OnTheWay.back().arrival); // in their order
    m_OnTheWay.push_back({arrival, i_bPlaying});
    // A sound without delay is already due and need not wait for the next update.
    HearWhatHasArrived();
}
// Unlike SetPlaying(false) this lets no tail ring out: changes still on their way are dropped and
// all three sources fall silent at once.
void GunEffect::StopAll() {
    m_bEffectsPlaying = m_bFiring = false;
    for (auto* systems : {&m_Bullets, &m_Muzzles})
        for (auto& particles : *systems)
            if (particles) particles->Stop(true);
    m_OnTheWay.clear();
    for (const auto& source : {m_LoopAudioSource, m_EndAudioSource, m_ManyAudioSource})
        if (source) source->Stop();
}

// Without an ammo config the particles keep the look they have. The alpha of the two colours is
// ignored and set to 1.
static void SetColors(ParticleSystem& o_Particles, const AmmoConfig* i_Ammo, float i_Size, const Color& i_From,
                      const Color& i_To) {
    if (!i_Ammo) return;
    o_Particles.size = {i_Size, i_Size};
    o_Particles.colorOverLife = Gradient({{0, {i_From.r, i_From.g, i_From.b, 1}}, {1, {i_To.r, i_To.g, i_To.b, 1}}});
}
// Without match data the particles keep their shape, while the sounds are still tuned, with a fire
// rate of 0.
void GunEffect::OnGunIdChanged(const std::string&) {
    const PTD_GunMatch* gun = m_GunComponent->tdGunMatch();
    if (gun) ShapeParticles(*gun);
    if (m_Data && m_LoopAudioSource) TuneSounds(gun);
}
void GunEffect::ShapeParticles(const PTD_GunMatch& i_Gun) {
    const PTD_AmmoConfig* ammo = m_GunComponent->bAmmoEnabled() ? GamePlayFab::Get<PTD_AmmoConfig>() : nullptr;
    const float range = m_GunComponent->ComputeRange();
    const float flight = i_Gun.bulletSpeed > c_Tiny ? range / i_Gun.bulletSpeed : 1; // s
    // A tracer lives as long as a bullet needs for its range, up to the 2 s of maxBulletGroupTime:
    // 900 m at 750 m/s give 1.2 s.
    const float life = std::min(flight, Gun::maxBulletGroupTime);
    for (auto& tracer : m_Bullets) {
        tracer->speed = {i_Gun.bulletSpeed, i_Gun.bulletSpeed};
        tracer->lifetime = {life, life};
        tracer->rate = i_Gun.fireRate * i_Gun.bulletTracerRate;
        // Rate times lifetime is the number in the air at once. At 12 shots a second, half of them
        // tracers, and 1.2 s of life, that is 7.2, cut to 7; 64 is the ceiling.
        tracer->maximum = std::min(int32_t(tracer->rate * life), 64);
        tracer->radius = 0.05f;
        // The cone opens so far that it is precisionRadius wide, from its axis, at full range: 5 m
        // at 1000 m make about 0.29 degrees. The lower bound keeps a range of 0 from dividing by
        // zero.
        tracer->angle = std::atan(i_Gun.precisionRadius / std::max(range, 0.01f)) * c_RadToDeg;
        tracer->noise = i_Gun.noiseStrength > c_Tiny ? i_Gun.noiseStrength : 0;
        if (ammo)
            SetColors(*tracer, ammo, ammo->bulletsParticle_StartSize, ammo->bulletsParticle_ColorOverLifetimeStart,
                      ammo->bulletsParticle_ColorOverLifetimeEnd);
    }
    for (auto& muzzle : m_Muzzles) {
        muzzle->rate = i_Gun.fireRate;
        if (ammo)
            SetColors(*muzzle, ammo, ammo->muzzleParticle_StartSize, ammo->muzzleParticle_ColorOverLifetimeStart,
                      ammo->muzzleParticle_ColorOverLifetimeEnd);
    }
}
void GunEffect::TuneSounds(const PTD_GunMatch* i_Gun) {
    const float fireRate = i_Gun ? i_Gun->fireRate : 0;
    const EXT_Gun* info = m_GunComponent->tdExtGun();
    const auto& clips = m_Data->GetClips(info ? info->caliberStr() : "", fireRate);
    m_LoopAudioSource->clip = clips.loop;
    m_EndAudioSource->clip = clips.end;
    m_LoopAudioSource->pitch = m_EndAudioSource->pitch = clips.PitchOf(fireRate);
    // Each barrel more is heard, the first ones most. From four on the low part, which they have in common, roars below them.
    const auto barrels = float(std::max(m_GunComponent->numBarrels(), 1));
    constexpr float c_Recorded = 6, c_LeastRoar = 4;
    // Six barrels play at the configured volume, one at about 0.53 of it and twelve at about 1.27.
    const float loudness = std::pow(barrels / c_Recorded, 0.35f);
    m_LoopAudioSource->volume = m_Data->m_LoopAudioConfig.m_Volume * loudness;
    m_EndAudioSource->volume = m_Data->m_EndAudioConfig.m_Volume * loudness;
    m_ManyAudioSource->clip = clips.loop;
    m_ManyAudioSource->pitch = m_LoopAudioSource->pitch * 0.7f;
    m_ManyAudioSource->brightness = 0.1f;
    // The roar grows faster than the rattle: it has two thirds of the rattle's volume at four
    // barrels and four thirds at eight.
    m_ManyAudioSource->volume = barrels < c_LeastRoar ? 0 : m_LoopAudioSource->volume * barrels / 6;
    // The rattle itself gets duller with more barrels, from 0.95 for one down to 0.6 for eight and
    // beyond.
    m_LoopAudioSource->brightness = 1 - 0.05f * std::min(barrels, 8.f);
}
void GunEffect::OnObjectHit(Collider& i_Collider, const Vector3& i_Point, const Vector3&) {
    // Strikes that come before the interval is over are dropped, not saved up.
    if (!m_Data || Clock::time - m_LastHitTimestamp < double(m_MaxInterval)) return;
    m_LastHitTimestamp = Clock::time;
    ZoEffectFunctionLibrary::PlayEffect(m_Data->HitOf(i_Collider.object()), i_Point);
}
void GunEffect::OnBulletsFlown(const Gun::BulletGroup& i_Bullets, int) {
    constexpr double c_Pause = 0.09;  // s between two cracks
    constexpr float c_OwnMuzzle = 40; // m: what is fired from so near is heard as a gun
    const AudioListener* ears = Audio::ears();
    if (!ears || !m_Data || !m_Data->m_NearMiss || Clock::time - m_LastMissTimestamp < c_Pause) return;
    const Vector3 here = ears->transform().position(), way = i_Bullets.currentPosition - i_Bullets.prevPosition;
    // Where along this step the bullets were closest to the ears, as a fraction: on a step of 15 m
    // with the listener 6 m along it, 0.4. The lower bound guards against a step without length.
    const float part = Dot(here - i_Bullets.prevPosition, way) / std::max(way.sqrMagnitude(), c_Tiny);
    // Outside 0 to 1 the closest point belongs to another step. The end itself is excluded, so
    // that a pass exactly there is left to a step that begins there.
    if (part < 0 || part >= 1 || Distance(here, i_Bullets.originPosition) < c_OwnMuzzle) return;
    const Vector3 nearest = i_Bullets.prevPosition + way * part;
    if (Distance(here, nearest) > m_Data->m_NearMissDistance) return;
    // Set only when a crack is played, so that bullets passing too far away do not use up the
    // pause.
    m_LastMissTimestamp = Clock::time;
    ZoEffectFunctionLibrary::PlayEffect(m_Data->m_NearMiss.get(), nearest);
}

} // namespace game
