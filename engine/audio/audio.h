// The sound output. Until a program opens one, everything plays without being heard: sounds still take their time.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/objects/event.h"

namespace engine {

class Audio {
public:
    static bool Open(); // the system's output; false when there is none, and the game runs on in silence
    // In place of an output: mixes what each frame would have sounded like. Tests and the picture-taking run use it.
    static bool StartRecording();
    static std::unique_ptr<AudioClip> TakeRecording(); // stereo; what came since the last call
    static void Close();

    static EventPort<bool>& onConfigurationChanged(); // true: another device, such as after headphones were pulled out
    static int soundCount();                          // playing, audible or not
    static AudioListener* ears();                     // none: nobody listens

    // The room's own.
    static void Play(AudioSource& i_Source, const Ref<AudioClip>& i_Clip, float i_Scale, float i_Delay, bool i_bMain);
    static void Stop(const AudioSource& i_Source, bool i_bMainOnly);
    static bool IsPlaying(const AudioSource& i_Source);
    static void Update();
    static void Forget(AudioClip& i_Clip);
    static void Watch(AudioMixer& i_Mixer);
};

} // namespace engine
