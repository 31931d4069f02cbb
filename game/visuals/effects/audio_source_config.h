// This record says how a source sounds, stored with what makes it: sources themselves are made at run time.
#pragma once

#include "engine/audio/audio_source.h"
#include "framework/runtime/asset_ref.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

struct AudioSourceConfig {
    Ref<AudioClip> m_AudioClip;
    AssetRef m_AudioClipRef;  // when there is no clip
    std::string m_OutputName; // a group of the main mixer
    bool m_bMute = false, m_bPlayOnAwake = true, m_bLoop = false;
    int32_t m_Priority = 128;
    float m_Volume = 1, m_Pitch = 1, m_StereoPan = 0, m_SpatialBlend = 0, m_DopplerLevel = 1, m_Spread = 0;
    AudioRollOff m_VolumeRollOff = AudioRollOff::Logarithmic;
    float m_MinDistance = 1, m_MaxDistance = 500;
    Curve m_CustomRollOffCurve = Curve::Linear(0, 1, 1, 0);

    void Visit(Fields& v);
    void ApplyTo(AudioSource* o_Source) const;
};

} // namespace game
