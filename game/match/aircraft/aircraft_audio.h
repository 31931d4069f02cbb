// The sound of an engine: louder and sharper with the throttle, higher with the speed, and a rough one in its place as it
// loses its health. Whoever flies along hears the wind, too: it tells a dive and a hard turn before the instruments do.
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
    AudioSourceConfig m_AudioSourceConfig, m_DamagedAudioSourceConfig, m_WindAudioSourceConfig;
    float m_VolumeBase = 0.4f, m_VolumeThrottleFactor = 0.6f;
    float m_PitchBase = 0.4f, m_PitchThrottleFactor = 0.1f, m_PitchSpeedFactor = 0.005f; // of the speed in m/s
    float m_WindSpeed = 170;                          // m/s, at which it is as loud as its volume says
    float m_WindLoadFactor = 0.15f;                   // more for each g
    float m_BoostPitch = 0.12f, m_BoostVolume = 0.3f; // more, in emergency power
    bool m_bHighlighted = false;
    float m_Boost = 0; // 0 to 1: it comes and goes with the revolutions
    Ref<AudioSource> m_Engine, m_Damaged, m_Wind;
    Ref<AircraftPhysics> m_Physics;
};

} // namespace game
