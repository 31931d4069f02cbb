// Short sounds without a place: clicks of buttons and the like.
#pragma once

#include "engine/audio/audio_source.h"
#include "framework/runtime/singleton.h"

namespace framework {

class ZoSFXPlayer : public ZoSingleton<ZoSFXPlayer> {
public:
    void Initialize(AudioMixerGroup* i_Group); // once
    bool initialized() const { return m_Initialized; }
    void Play(AudioClip* i_Clip, float i_VolumeScale);
    void Stop();

    static constexpr Main<&ZoSFXPlayer::Initialize> InitializeMain{};
    static constexpr Main<&ZoSFXPlayer::Play> PlayMain{};

private:
    bool m_Initialized = false;
    Ref<AudioSource> m_AudioSource;
};

} // namespace framework
