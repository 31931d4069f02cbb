/*
 * Stores the settings of a sound source under fixed names and writes them onto a source made at
 * run time. ApplyTo overwrites every one of these settings, so a source that is configured twice
 * keeps nothing from the first time.
 */
#include "game/visuals/effects/audio_source_config.h"

#include "engine/objects/fields.h"

namespace game {

void AudioSourceConfig::Visit(Fields& v) {
    v("clip", m_AudioClip);
    v("clipRef", m_AudioClipRef);
    v("output", m_OutputName);
    v("mute", m_bMute);
    v("playOnAwake", m_bPlayOnAwake);
    v("loop", m_bLoop);
    v("priority", m_Priority);
    v("volume", m_Volume);
    v("pitch", m_Pitch);
    v("stereoPan", m_StereoPan);
    v("spatialBlend", m_SpatialBlend);
    v("dopplerLevel", m_DopplerLevel);
    v("spread", m_Spread);
    v("rollOff", m_VolumeRollOff);
    v("minDistance", m_MinDistance);
    v("maxDistance", m_MaxDistance);
    v("customRollOff", m_CustomRollOffCurve);
}

void AudioSourceConfig::ApplyTo(AudioSource* o_Source) const {
    if (!o_Source) return;
    AudioSource& s = *o_Source;
    // A clip set directly wins. The reference counts only when both its bundle and its asset are
    // named; with neither, the source ends up with no clip.
    bool bByName = !m_AudioClip && !m_AudioClipRef.bundle.empty() && !m_AudioClipRef.asset.empty();
    s.clip = bByName ? AssetUtility::GetAsset<AudioClip>(m_AudioClipRef) : m_AudioClip;
    // Cleared first, so that an empty name, a mixer that did not load or a name without a group
    // leaves no old output behind.
    s.output = nullptr;
    if (auto mixer = m_OutputName.empty() ? nullptr : Assets::Load<AudioMixer>("audio/main"))
        if (auto groups = mixer->FindGroups(m_OutputName); !groups.empty()) s.output = groups.front();
    s.bMute = m_bMute;
    s.bPlayOnAwake = m_bPlayOnAwake;
    s.bLoop = m_bLoop;
    s.priority = m_Priority;
    s.volume = m_Volume;
    s.pitch = m_Pitch;
    s.stereoPan = m_StereoPan;
    s.spatialBlend = m_SpatialBlend;
    s.dopplerLevel = m_DopplerLevel;
    s.spread = m_Spread;
    s.rollOff = m_VolumeRollOff;
    s.minDistance = m_MinDistance;
    s.maxDistance = m_MaxDistance;
    s.customRollOff = m_CustomRollOffCurve;
}

} // namespace game
