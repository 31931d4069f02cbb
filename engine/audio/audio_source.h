// An AudioSource is something that sounds, and the AudioListener is where it is heard.
//
//   auto* source = object.AddComponent<AudioSource>();
//   source->clip = Assets::Load<AudioClip>("sounds/engine_radial");
//   source->bLoop = true;
//   source->spatialBlend = 1;         // 0: the same in both ears wherever the object is
//   source->Play();
//   source->PlayOneShot(hit, 0.5f);   // beside it; cuts nothing
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/math/curve.h"
#include "engine/math/vector.h"
#include "engine/objects/component.h"

namespace engine {

enum class AudioRollOff : int32_t { Logarithmic, Linear, Custom };
ENUM_NAMES(AudioRollOff)

// Velocity of something whose place is all that is known. Physics moves things in steps that do not fit the frames, so
// it is smoothed, or a passing aircraft would warble.
class MotionSense {
public:
    void Follow(const Vector3& i_Position, float i_Seconds);
    const Vector3& velocity() const { return m_Velocity; }

private:
    Vector3 m_Position, m_Rough, m_Velocity;
    int m_Known = 0;
};

class AudioSource : public Component {
public:
    Ref<AudioClip> clip;
    Ref<AudioMixerGroup> output; // none: straight to the listener
    bool bMute = false, bPlayOnAwake = true, bLoop = false;
    int32_t priority = 128; // 0 to 256; when there are too many sounds, the highest go first
    float volume = 1, pitch = 1;
    float brightness = 1; // 0 lets only the low part through: an engine at idle, a sound behind a wall
    float stereoPan = 0;  // -1 left to 1 right, of a sound without a place
    float spatialBlend = 0;
    float dopplerLevel = 1;
    float spread = 0; // degrees; 360 is all around
    AudioRollOff rollOff = AudioRollOff::Logarithmic;
    float minDistance = 1, maxDistance = 500;
    Curve customRollOff = Curve::Linear(0, 1, 1, 0); // over the distance as a share of the maximum

    void Play(float i_Delay = 0); // from the beginning, in place of what it plays
    void PlayOneShot(const Ref<AudioClip>& i_Clip, float i_VolumeScale = 1);
    void Stop(); // the one-shots too
    bool IsPlaying() const;

    float GainAt(float i_Distance) const; // of the roll-off alone
    const Vector3& velocity() const { return m_Motion.velocity(); }

    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Audio;
    MotionSense m_Motion;
};

// Where sounds are heard from. Of several listeners the one that was enabled last counts.
class AudioListener : public Component {
public:
    static void SetVolume(float i_Volume); // of everything, 0 to 1
    static float volume();
    const Vector3& velocity() const { return m_Motion.velocity(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Audio;
    MotionSense m_Motion;
};

} // namespace engine
