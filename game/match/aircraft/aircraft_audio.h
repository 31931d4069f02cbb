// The sound of an engine: louder with the throttle, higher with the speed, and a rough one in its place as it loses its health.
#pragma once

#include "game/visuals/effects/audio_source_config.h"

namespace game {

class AircraftPhysics;

class AircraftAudio : public Component {
public:
    static constexpr const char *s_MixedChannel_AircraftsDefault = "Aircrafts-Default",
                                *s_MixedChannel_AircraftsHighlighted = "Aircrafts-Highlighted";
    void SetHighlighted(bool i_bHighlighted); // the one that the camera follows has a channel of its own
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    AudioSource* AddSource(const char* i_Name, const AudioSourceConfig& i_Config);
    AudioSourceConfig m_AudioSourceConfig, m_DamagedAudioSourceConfig;
    float m_VolumeBase = 0.4f, m_VolumeThrottleFactor = 0.6f;
    float m_PitchBase = 0.4f, m_PitchThrottleFactor = 0.1f, m_PitchSpeedFactor = 0.005f; // of the speed in m/s
    Ref<AudioSource> m_Engine, m_Damaged;
    Ref<AircraftPhysics> m_Physics;
};

} // namespace game
