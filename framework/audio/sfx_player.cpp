/*
 * Plays short sounds through one audio source, which Initialize adds to the player's own object;
 * until then Play and Stop do nothing.
 */
#include "framework/audio/sfx_player.h"

namespace framework {

void ZoSFXPlayer::Initialize(AudioMixerGroup* i_Group) {
    // Only the first call gets past this, so a later one neither adds a second source nor changes
    // the group.
    if (std::exchange(m_Initialized, true)) return;
    m_AudioSource = object().AddComponent<AudioSource>();
    m_AudioSource->bPlayOnAwake = false;
    m_AudioSource->output = i_Group;
}
void ZoSFXPlayer::Play(AudioClip* i_Clip, float i_VolumeScale) {
    if (m_AudioSource && i_Clip) m_AudioSource->PlayOneShot(i_Clip, i_VolumeScale);
}
void ZoSFXPlayer::Stop() {
    if (m_AudioSource) m_AudioSource->Stop();
}

} // namespace framework

template struct engine::Class<framework::ZoSFXPlayer>;
