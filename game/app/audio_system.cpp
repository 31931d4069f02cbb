/*
 * Converts volumes between a linear scale and decibels, and passes the player's options to the
 * mixer. Initialize has to load the mixer first; until then snapshots and volumes are ignored.
 * Each snapshot that is found is followed by setting the option volumes again.
 */
#include "game/app/audio_system.h"

#include "engine/audio/audio_source.h"
#include "game/common/game_options.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float c_Silence = -80;

// 0.1 gives -20. At 0.0001 the formula itself reaches 20 * -4 = -80, so the cut-off joins it
// without a jump. Input above 1 counts as 1, so the result never exceeds 0 dB.
float ZoAudioUtils::LinearToDecibel(float i_Linear) {
    if (!(i_Linear > 0.0001f)) return c_Silence; // what is no number is silent too
    return std::max(20 * std::log10(std::min(i_Linear, 1.f)), c_Silence);
}
float ZoAudioUtils::DecibelToLinear(float i_Decibel) {
    return std::clamp(std::pow(10.f, std::max(i_Decibel, c_Silence) / 20), 0.f, 1.f);
}

void AudioSystem::Initialize(const std::string& i_Mixer) {
    if (!m_MainMixer) m_MainMixer = Assets::Load<AudioMixer>(i_Mixer);
}
void AudioSystem::ApplyMixerSnapshot(const std::string& i_Name) {
    auto snapshot = m_MainMixer ? m_MainMixer->FindSnapshot(i_Name) : nullptr;
    if (!snapshot) return;
    snapshot->TransitionTo(0);
    SetVolumesFromOptions();
}
void AudioSystem::SetVolumesFromOptions() {
    if (!GameOptions::bInitializedMain()) return;
    SetVolumeMaster(GameOptions::option_VolumeMasterMain());
    SetVolumeAircrafts(GameOptions::option_VolumeAircraftsMain());
    SetVolumeSFX(GameOptions::option_VolumeSFXMain());
    SetVolumeMusic(GameOptions::option_VolumeMusicMain());
}
void AudioSystem::SetVolume(const char* i_Name, float i_Volume) {
    if (m_MainMixer) m_MainMixer->SetFloat(i_Name, ZoAudioUtils::LinearToDecibel(i_Volume));
}
void AudioSystem::MuteAudio(bool i_bMute) {
    AudioListener::SetVolume(i_bMute ? 0.f : 1.f);
}

} // namespace game
