#include "game/match/aircraft/aircraft_audio.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft_physics.h"

namespace game {

void AircraftAudio::Visit(Fields& v) {
    v("engine", m_AudioSourceConfig);
    v("damaged", m_DamagedAudioSourceConfig);
    v("volume", m_VolumeBase);
    v("volumeThrottle", m_VolumeThrottleFactor);
    v("pitch", m_PitchBase);
    v("pitchThrottle", m_PitchThrottleFactor);
    v("pitchSpeed", m_PitchSpeedFactor);
}
AudioSource* AircraftAudio::AddSource(const char* i_Name, const AudioSourceConfig& i_Config) {
    auto* source = SceneObject::Make(i_Name, &object())->AddComponent<AudioSource>();
    i_Config.ApplyTo(source);
    source->volume = m_VolumeBase;
    source->pitch = m_PitchBase;
    return source;
}
void AircraftAudio::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
    m_Engine = AddSource("Audio_Engine_0", m_AudioSourceConfig);
    m_Damaged = AddSource("Audio_Engine_0_Damaged", m_DamagedAudioSourceConfig);
}
void AircraftAudio::SetHighlighted(bool i_bHighlighted) {
    const std::string group = std::string("audio/main/") +
                              (i_bHighlighted ? s_MixedChannel_AircraftsHighlighted : s_MixedChannel_AircraftsDefault);
    for (auto& source : {m_Engine, m_Damaged})
        if (source) {
            source->output = Assets::Load<AudioMixerGroup>(group);
            source->dopplerLevel = i_bHighlighted ? 0 : 1;
        }
}
void AircraftAudio::OnUpdate() {
    const AircraftState* state = m_Physics ? &m_Physics->aircraftState() : nullptr;
    bool bPlays = state && state->settings.simulationMode != AircraftSimulationMode::Kinematic;
    float volume = 0, pitch = 0, health = 1;
    if (bPlays) {
        float throttle = state->simulation.actualThrottle;
        health = Clamp01(state->inputExtra.damages.thrustEfficiency);
        volume = state->inputExtra.damages.bDestroyed ? 0 : Clamp01(m_VolumeBase + throttle * m_VolumeThrottleFactor);
        pitch = m_PitchBase + throttle * m_PitchThrottleFactor + state->kinematics.speedTAS * m_PitchSpeedFactor;
    }
    auto play = [&](AudioSource* i_Source, float i_Part) {
        if (!i_Source) return;
        if (bPlays != i_Source->IsPlaying()) bPlays ? i_Source->Play() : i_Source->Stop();
        i_Source->volume = volume * i_Part;
        i_Source->pitch = pitch;
    };
    play(m_Engine.get(), health);
    play(m_Damaged.get(), 1 - health);
}

} // namespace game

template struct engine::Class<game::AircraftAudio>;
