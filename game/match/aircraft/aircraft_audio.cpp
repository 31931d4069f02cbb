/*
 * Mixes three sources from the physics state: a healthy engine, a damaged one and the wind.
 * OnCreated makes the sources, and OnUpdate works out volume, pitch and brightness and starts or
 * stops all three together. SetHighlighted changes the output of the engine sources at once, and
 * leaves a flag by which the next OnUpdate lets the wind be heard.
 */
#include "game/match/aircraft/aircraft_audio.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/aircraft_physics.h"

namespace game {

void AircraftAudio::Visit(Fields& v) {
    v("engine", m_AudioSourceConfig);
    v("damaged", m_DamagedAudioSourceConfig);
    v("wind", m_WindAudioSourceConfig);
    v("volume", m_VolumeBase);
    v("volumeThrottle", m_VolumeThrottleFactor);
    v("pitch", m_PitchBase);
    v("pitchThrottle", m_PitchThrottleFactor);
    v("pitchSpeed", m_PitchSpeedFactor);
    v("windSpeed", m_WindSpeed);
    v("windLoad", m_WindLoadFactor);
    v("boostPitch", m_BoostPitch);
    v("boostVolume", m_BoostVolume);
}
AudioSource* AircraftAudio::AddSource(const char* i_Name, const AudioSourceConfig& i_Config) {
    auto* source = SceneObject::Make(i_Name, &object())->AddComponent<AudioSource>();
    i_Config.ApplyTo(source);
    // Base volume and pitch replace what the configuration has set, and hold until the first
    // OnUpdate.
    source->volume = m_VolumeBase;
    source->pitch = m_PitchBase;
    return source;
}
void AircraftAudio::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
    m_Engine = AddSource("Audio_Engine_0", m_AudioSourceConfig);
    m_Damaged = AddSource("Audio_Engine_0_Damaged", m_DamagedAudioSourceConfig);
    m_Wind = AddSource("Audio_Wind", m_WindAudioSourceConfig);
}
void AircraftAudio::SetHighlighted(bool i_bHighlighted) {
    m_bHighlighted = i_bHighlighted;
    const std::string group = std::string("audio/main/") +
                              (i_bHighlighted ? s_MixedChannel_AircraftsHighlighted : s_MixedChannel_AircraftsDefault);
    // The wind is left out, as OnUpdate keeps it at zero volume without the highlight. Before
    // OnCreated both references are empty and only the flag is kept.
    for (auto& source : {m_Engine, m_Damaged})
        if (source) {
            source->output = Assets::Load<AudioMixerGroup>(group);
            source->dopplerLevel = i_bHighlighted ? 0 : 1;
        }
}
void AircraftAudio::OnUpdate() {
    const AircraftState* state = m_Physics ? &m_Physics->aircraftState() : nullptr;
    bool bPlays = state && state->settings.simulationMode != AircraftSimulationMode::Kinematic;
    float volume = 0, pitch = 0, health = 1, brightness = 1, wind = 0, load = 0;
    if (bPlays) {
        float throttle = state->simulation.actualThrottle;
        health = Clamp01(state->inputExtra.damages.thrustEfficiency);
        volume = state->inputExtra.damages.bDestroyed ? 0 : Clamp01(m_VolumeBase + throttle * m_VolumeThrottleFactor);
        // With the defaults, full throttle at 150 m/s gives 0.4 + 0.1 + 0.75 = 1.25.
        pitch = m_PitchBase + throttle * m_PitchThrottleFactor + state->kinematics.speedTAS * m_PitchSpeedFactor;
        constexpr float c_BoostTime = 0.6f; // s
        m_Boost = MoveTowards(m_Boost, state->inputExtra.bWepActive ? 1.f : 0.f, Clock::deltaTime / c_BoostTime);
        // The boost comes after the clamp, so a full volume of 1 can rise to 1.3.
        volume *= 1 + m_BoostVolume * m_Boost;
        pitch *= 1 + m_BoostPitch * m_Boost;
        brightness = 0.1f + 0.9f * throttle * throttle;
        if (m_bHighlighted) wind = std::max(state->kinematics.speedTAS, 0.f) / m_WindSpeed;
        // Steady level flight has a load factor of 1 and adds nothing; 5 g counts as 4, and the
        // cap is 8.
        load = std::min(std::abs(state->simulation.loadFactor - 1), 8.f);
    }
    auto play = [&](AudioSource* i_Source, float i_Volume, float i_Pitch) {
        if (!i_Source) return;
        // Play and Stop are called only on a change, not in each frame.
        if (bPlays != i_Source->IsPlaying()) bPlays ? i_Source->Play() : i_Source->Stop();
        i_Source->volume = i_Volume;
        i_Source->pitch = i_Pitch;
    };
    // Health shares one volume between the two engines: 0.8 at health 0.7 becomes 0.56 healthy and
    // 0.24 damaged.
    play(m_Engine.get(), volume * health, pitch);
    play(m_Damaged.get(), volume * (1 - health), pitch);
    for (auto& source : {m_Engine, m_Damaged})
        if (source) source->brightness = brightness;
    // Squaring makes the wind fade quickly: at 85 of 170 m/s it has a quarter of its volume. A
    // load of 4 multiplies that by 1.6.
    play(m_Wind.get(), m_WindAudioSourceConfig.m_Volume * wind * wind * (1 + load * m_WindLoadFactor),
         0.7f + 0.4f * wind);
}

} // namespace game

template struct engine::Class<game::AircraftAudio>;
