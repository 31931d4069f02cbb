// Everything that is heard goes through one mixer. Parts of the game lower some of its groups by snapshots; what the player has
// chosen stays under them.
//
//   AudioSystem::ApplyMixerSnapshotMain("Menu");
//   AudioSystem::SetVolumeMusicMain(0.4f);                // 0 to 1
#pragma once

#include "engine/audio/audio_mixer.h"
#include "framework/runtime/singleton.h"
#include "game/common/game_definitions.h"

namespace game {

namespace ZoAudioUtils { // silence is -80 dB
float LinearToDecibel(float i_Linear);
float DecibelToLinear(float i_Decibel);
} // namespace ZoAudioUtils

class AudioSystem : public ZoSingleton<AudioSystem> {
public:
    void Initialize(const std::string& i_Mixer); // once
    void ApplyMixerSnapshot(const std::string& i_Name);
    void SetVolumesFromOptions();
    void SetVolumeMaster(float i_Volume) { SetVolume(AudioMixerVolumes::s_Volume_Master, i_Volume); }
    void SetVolumeAircrafts(float i_Volume) { SetVolume(AudioMixerVolumes::s_Volume_Aircrafts, i_Volume); }
    void SetVolumeSFX(float i_Volume) { SetVolume(AudioMixerVolumes::s_Volume_SFX, i_Volume); }
    void SetVolumeMusic(float i_Volume) { SetVolume(AudioMixerVolumes::s_Volume_Music, i_Volume); }
    void MuteAudio(bool i_bMute); // all of it, whatever the volumes are

    static constexpr Main<&AudioSystem::Initialize> InitializeMain{};
    static constexpr Main<&AudioSystem::ApplyMixerSnapshot> ApplyMixerSnapshotMain{};
    static constexpr Main<&AudioSystem::SetVolumesFromOptions> SetVolumesFromOptionsMain{};
    static constexpr Main<&AudioSystem::SetVolumeMaster> SetVolumeMasterMain{};
    static constexpr Main<&AudioSystem::SetVolumeAircrafts> SetVolumeAircraftsMain{};
    static constexpr Main<&AudioSystem::SetVolumeSFX> SetVolumeSFXMain{};
    static constexpr Main<&AudioSystem::SetVolumeMusic> SetVolumeMusicMain{};
    static constexpr Main<&AudioSystem::MuteAudio> MuteAudioMain{};

private:
    void SetVolume(const char* i_Name, float i_Volume);
    Ref<AudioMixer> m_MainMixer;
};

} // namespace game
