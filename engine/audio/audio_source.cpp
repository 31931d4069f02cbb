/*
 * Carries a source's settings to Audio, which does the playing, and works out two things itself:
 * the loudness at a distance, and a velocity from successive positions. Follow has to be given the
 * time since its last call.
 */
#include "engine/audio/audio_source.h"

#include "engine/audio/audio.h"
#include "engine/objects/fields.h"

#include <cmath>

namespace engine {

void MotionSense::Follow(const Vector3& i_Position, float i_Seconds) {
    constexpr float c_Fastest = 500; // m/s; more is a jump to another place, not a flight
    Vector3 now = i_Seconds > 0 ? (i_Position - m_Position) / i_Seconds : m_Velocity;
    m_Position = i_Position;
    // The first position, or a jump, only marks a new starting point; the velocity from before is
    // kept.
    if (m_Known == 0 || now.sqrMagnitude() > c_Fastest * c_Fastest) {
        m_Known = 1;
    } else if (m_Known == 1) {
        m_Known = 2;
        if (m_Velocity == Vector3()) m_Rough = m_Velocity = now;
    } else {
        // Depends on the elapsed time, so the smoothing is alike at different frame rates: 0.02 s
        // gives a share of about 0.125. It is applied twice, first to m_Rough and then from that
        // to m_Velocity.
        float share = 1 - std::exp(-i_Seconds / 0.15f);
        m_Rough += (now - m_Rough) * share;
        m_Velocity += (m_Rough - m_Velocity) * share;
    }
}

void AudioSource::Play(float i_Delay) {
    Audio::Stop(*this, true);
    if (clip && IsActiveAndEnabled()) Audio::Play(*this, clip, 1, i_Delay, true);
}
void AudioSource::PlayOneShot(const Ref<AudioClip>& i_Clip, float i_VolumeScale) {
    if (i_Clip && IsActiveAndEnabled()) Audio::Play(*this, i_Clip, i_VolumeScale, 0, false);
}
void AudioSource::Stop() {
    Audio::Stop(*this, false);
}
bool AudioSource::IsPlaying() const {
    return Audio::IsPlaying(*this);
}

float AudioSource::GainAt(float i_Distance) const {
    float near = std::max(minDistance, 0.01f), far = std::max(maxDistance, near + 0.01f);
    // Is 1 up to the maximum distance and reaches 0 at twice that; at 1.5 times it halves the
    // gain. The linear case needs none, being 0 at the maximum already.
    const float end = Clamp01(2 - i_Distance / far); // beyond the maximum nothing sounds for ever
    switch (rollOff) {
        case AudioRollOff::Logarithmic:
            return near / Clamp(i_Distance, near, far) * end;
        case AudioRollOff::Linear:
            return 1 - Clamp01((i_Distance - near) / (far - near));
        default:
            return Clamp01(customRollOff.Evaluate(Clamp01(i_Distance / far))) * end;
    }
}

void AudioSource::Visit(Fields& v) {
    v("clip", clip);
    v("output", output);
    v("mute", bMute);
    v("playOnAwake", bPlayOnAwake);
    v("loop", bLoop);
    v("priority", priority);
    v("volume", volume);
    v("pitch", pitch);
    v("brightness", brightness);
    v("stereoPan", stereoPan);
    v("spatialBlend", spatialBlend);
    v("dopplerLevel", dopplerLevel);
    v("spread", spread);
    v("rollOff", rollOff);
    v("minDistance", minDistance);
    v("maxDistance", maxDistance);
    v("customRollOff", customRollOff);
}

} // namespace engine

template struct engine::Class<engine::AudioSource>;
template struct engine::Class<engine::AudioListener>;
