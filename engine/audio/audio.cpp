/*
 * Plays sounds through OpenAL by keeping a list of voices and lending a fixed set of device
 * sources to those that matter most. Play merely adds a voice; Update, subscribed to the loop's
 * Draw slot, does the rest: it looks after the output, moves the voices on in time, works out how
 * they reach the listener, and hands out or takes back sources. While a voice holds a source the
 * device keeps its time; otherwise it counts its own frames, so it can fall silent and come back
 * at the right place. Everything shares the one AudioState.
 */
#define AL_ALEXT_PROTOTYPES
#include "engine/audio/audio.h"

#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr size_t c_Heard = 48; // at a time; the others play on unheard until there is room
constexpr float c_Loudest = 8; // gain; the device's limiter takes back what is too much together
constexpr int c_RecordFrequency = 44100;
constexpr double c_FirstPause = 2, c_LongestPause = 30; // seconds between attempts to get an output back

// One sounding of a clip. A source of 0 means that the voice is unheard and that Advance moves its
// place on; otherwise the place is read from the device when the source is taken back.
struct Voice {
    Ref<AudioSource> owner;
    Ref<AudioClip> clip;
    float scale = 1, delay = 0;
    float age = 0; // s that it has been heard
    bool bMain = true, bNew = true;
    double at = 0;     // in frames of the clip; the device knows it better while it has the voice
    ALuint source = 0; // of the device, while it is heard
    float gain = 0, pitch = 1, high = 1, radius = 0;
    Vector3 direction;
    bool bPlaced = false;

    bool Loops() const { return bMain && owner->bLoop; }
};

struct AudioState {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    int deviceNumber = 0; // counts the devices: buffers live on one
    std::vector<ALuint> free;
    ALuint filter = 0;
    std::vector<Voice> voices;
    // Points into voices, so it is good only until that vector changes; Update fills it anew
    // before using it.
    std::vector<Voice*> wanted;            // those of this frame that are heard
    std::vector<AudioSource*> sources;     // enabled
    std::vector<AudioListener*> listeners; // enabled
    std::vector<Ref<AudioMixer>> mixers;
    float listenerVolume = 1;
    Event<bool> onConfigurationChanged;
    bool bRecording = false;
    std::vector<int16_t> recorded;
    double unrendered = 0;
    bool bWanted = false; // there should be an output, whether there is one or not
    double nextAttempt = 0, pause = c_FirstPause;
};
AudioState& TheAudio() {
    // Made at the first call, which also subscribes Update. The state is not deleted, so a clip
    // destroyed while the program ends can still call Forget.
    static AudioState* state = [] {
        Loop::On(FrameSlot::Draw).Subscribe(&Audio::Update);
        Loop::AtReset([] {
            AudioState& a = TheAudio();
            a.listenerVolume = 1;
            for (const auto& mixer : a.mixers)
                if (mixer) mixer->Reset();
        });
        return new AudioState;
    }();
    return *state;
}

// Expects that no device is open. On failure both device and context are null again, which the
// other functions take as having no output.
bool OpenDevice(bool i_bRecording) {
    AudioState& a = TheAudio();
    a.device = i_bRecording ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
    const ALCint forRecording[] = {ALC_FORMAT_CHANNELS_SOFT,
                                   ALC_STEREO_SOFT,
                                   ALC_FORMAT_TYPE_SOFT,
                                   ALC_SHORT_SOFT,
                                   ALC_FREQUENCY,
                                   c_RecordFrequency,
                                   0};
    const ALCint forEars[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
    if (a.device) a.context = alcCreateContext(a.device, i_bRecording ? forRecording : forEars);
    if (!a.context) {
        if (a.device) alcCloseDevice(std::exchange(a.device, nullptr));
        return false;
    }
    alcMakeContextCurrent(a.context);
    a.bRecording = i_bRecording;
    // With a new number no clip's m_Device matches any more, so Update uploads each clip again
    // when it is next heard.
    ++a.deviceNumber;
    alDistanceModel(AL_NONE); // roll-off and Doppler shift follow rules of our own
    a.free.resize(c_Heard);
    alGenSources(ALsizei(c_Heard), a.free.data());
    // A source's gain is otherwise capped at 1, and louder voices would be cut there.
    for (ALuint source : a.free) alSourcef(source, AL_MAX_GAIN, c_Loudest);
    if (alcIsExtensionPresent(a.device, ALC_EXT_EFX_NAME)) {
        alGenFilters(1, &a.filter);
        alFilteri(a.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }
    return true;
}

void TakeFromDevice(Voice& v) {
    if (!v.source) return;
    ALint offset = 0;
    // The place must be read before the stop, since a stopped source reports 0. Taking the buffer
    // off afterwards lets Forget delete it.
    alGetSourcei(v.source, AL_SAMPLE_OFFSET, &offset);
    v.at = offset; // 0 when the device was lost: it begins anew
    alSourceStop(v.source);
    alSourcei(v.source, AL_BUFFER, 0);
    TheAudio().free.push_back(std::exchange(v.source, 0));
}

void CloseDevice() {
    AudioState& a = TheAudio();
    if (!a.device) return;
    // The voices give their sources back first, so that the free list holds all of them when it is
    // deleted. The voices themselves stay and go on with the next device.
    for (Voice& voice : a.voices) TakeFromDevice(voice);
    alDeleteSources(ALsizei(a.free.size()), a.free.data());
    a.free.clear();
    if (a.filter) alDeleteFilters(1, &a.filter);
    a.filter = 0;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(std::exchange(a.context, nullptr));
    alcCloseDevice(std::exchange(a.device, nullptr));
}

// An output can be pulled out, and plugged in while the game runs. What sounds without one goes on unheard.
void KeepOutput() {
    AudioState& a = TheAudio();
    if (!a.bWanted) return;
    if (a.device) {
        // Without the extension a loss cannot be noticed, and the device counts as connected.
        ALCint bConnected = ALC_TRUE;
        if (alcIsExtensionPresent(a.device, "ALC_EXT_disconnect"))
            alcGetIntegerv(a.device, ALC_CONNECTED, 1, &bConnected);
        if (bConnected) return;
        CloseDevice();
        // The first attempt follows at once, in this same call. If attempts keep failing, they
        // come 2, 6, 14, 30 and 60 seconds after the loss, the pause doubling up to its limit of
        // 30.
        a.nextAttempt = 0;
        a.pause = c_FirstPause;
    }
    if (Clock::realtime() < a.nextAttempt) return;
    a.nextAttempt = Clock::realtime() + a.pause;
    a.pause = std::min(a.pause * 2, c_LongestPause);
    if (OpenDevice(false)) a.onConfigurationChanged.Raise(true);
}

// How it reaches the ears. The listener stays at the device's origin, and everything is told relative to it.
void Place(Voice& v, const AudioListener* i_Listener) {
    AudioSource& s = *v.owner;
    v.pitch = std::max(s.pitch, 0.f);
    // A muted voice gets a gain of 0: Update takes its source away, but its time goes on.
    v.gain = s.bMute ? 0 : s.volume * v.scale * (s.output ? s.output->gain() : 1) * TheAudio().listenerVolume;
    v.high = s.brightness;
    // A direction of length 1 in front of the listener: a pan of 0.6 gives x 0.6 and z 0.8.
    v.direction = {s.stereoPan, 0, std::sqrt(std::max(0.f, 1 - s.stereoPan * s.stereoPan))};
    v.radius = 0;
    v.bPlaced = s.spatialBlend > 0 && i_Listener;
    if (!v.bPlaced) return;
    const Transform& ears = i_Listener->transform();
    Vector3 way = s.transform().position() - ears.position();
    float distance = way.magnitude(), blend = Clamp01(s.spatialBlend);
    // Closer than a centimetre the direction is undefined or jumps about, so the sound comes from
    // straight ahead.
    Vector3 towards = distance > 0.01f ? way / distance : ears.forward();
    // The blend decides how much distance counts: with a GainAt of 0.2 and a blend of 0.5 the
    // factor is 0.6.
    v.gain *= LerpUnclamped(1, s.GainAt(distance), blend);
    v.high *= std::exp(-distance * blend / 2500); // air takes the high part
    v.direction = ears.InverseTransformDirection(towards);
    // What is near, wide or only half in space comes from around its direction.
    float nearness = 1 - Clamp01(distance / std::max(s.minDistance, 0.01f));
    // The source lies at length 1, so a radius of 1 reaches the listener and the sound is all
    // around. A blend of 0.8 alone gives 0.25, one of 0.5 gives 1; a fully spatial, distant sound
    // without spread stays a point.
    v.radius = (1 - blend) / std::max(blend, 0.01f) + std::max(nearness, s.spread / 360);
    constexpr float c_Sound = 343;
    // Both speeds are taken along the line from ear to source. A source coming closer at 34.3 m/s
    // has away = -34.3, and 343 / 308.7 raises the pitch by a ninth at full level and blend. The
    // clamp keeps the divisor at 68.6 or more.
    float away = Clamp(Dot(s.velocity(), towards), -0.8f * c_Sound, 0.8f * c_Sound);
    float following = Clamp(Dot(i_Listener->velocity(), towards), -0.8f * c_Sound, 0.8f * c_Sound);
    v.pitch *= 1 + ((c_Sound + following) / (c_Sound + away) - 1) * s.dopplerLevel * blend;
}

void GiveToDevice(Voice& v, ALuint i_Buffer) {
    AudioState& a = TheAudio();
    // Buffer and offset are set just once, when the voice gets its source; the values below are
    // refreshed each frame. A free source must be there, which Update sees to by cutting its list
    // to c_Heard.
    bool bStart = !v.source;
    if (bStart) {
        v.source = a.free.back();
        a.free.pop_back();
        alSourcei(v.source, AL_BUFFER, ALint(i_Buffer));
        alSourcei(v.source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcei(v.source, AL_SAMPLE_OFFSET, ALint(v.at));
    }
    alSourcei(v.source, AL_LOOPING, v.Loops());
    alSourcef(v.source, AL_GAIN, std::min(v.gain, c_Loudest));
    alSourcef(v.source, AL_PITCH, std::max(v.pitch, 0.01f));
    // OpenAL looks along -z while forward is +z here, hence the sign.
    alSource3f(v.source, AL_POSITION, v.direction.x, v.direction.y, -v.direction.z);
    alSourcef(v.source, AL_SOURCE_RADIUS, v.radius);
    // AUTO spatialises mono clips only, so a stereo clip that is not placed keeps its own two
    // channels.
    alSourcei(v.source, AL_SOURCE_SPATIALIZE_SOFT, v.bPlaced ? AL_TRUE : AL_AUTO_SOFT);
    if (a.filter) {
        // One filter serves all sources, because a source copies the filter's values when it is
        // attached. It must therefore be attached again after each change.
        alFilterf(a.filter, AL_LOWPASS_GAINHF, Clamp01(v.high));
        alSourcei(v.source, AL_DIRECT_FILTER, v.high < 1 ? ALint(a.filter) : AL_FILTER_NULL);
    }
    if (bStart) alSourcePlay(v.source);
}

// False once it is over.
bool Advance(Voice& v, float i_Seconds) {
    if (!v.owner || !v.clip) return false;
    // The frame in which a voice was added had mostly passed before, so its first Update counts no
    // time.
    if (std::exchange(v.bNew, false)) return true;
    if (v.delay > 0) {
        // With a delay of 0.03 and frames of 0.016 s, the first Update counts nothing, the second
        // leaves 0.014 and the third goes below 0, where the sound starts.
        v.delay -= i_Seconds;
        return true;
    }
    if (v.source) {
        ALint state = 0;
        alGetSourcei(v.source, AL_SOURCE_STATE, &state);
        return state != AL_STOPPED;
    }
    // At 44100 Hz and a pitch of 0.5, a sixtieth of a second moves the place by 367.5 frames; the
    // fraction is kept.
    v.at += double(i_Seconds) * v.clip->frequency() * double(v.pitch);
    if (v.at < v.clip->frames()) return true;
    v.at = std::fmod(v.at, v.clip->frames());
    return v.Loops();
}

} // namespace

bool Audio::Open() {
    Close();
    // Set after Close, which clears it, and before the attempt: should that fail, KeepOutput tries
    // again later.
    TheAudio().bWanted = true;
    TheAudio().nextAttempt = Clock::realtime() + c_FirstPause;
    if (OpenDevice(false)) return true;
    Log::Warning("There is no sound output");
    return false;
}
bool Audio::StartRecording() {
    // Leaves bWanted false, so KeepOutput does not touch the recording device.
    Close();
    TheAudio().recorded.clear();
    return OpenDevice(true);
}
std::unique_ptr<AudioClip> Audio::TakeRecording() {
    return std::make_unique<AudioClip>(std::exchange(TheAudio().recorded, {}), 2, c_RecordFrequency);
}
void Audio::Close() {
    TheAudio().bWanted = false;
    CloseDevice();
}

EventPort<bool>& Audio::onConfigurationChanged() {
    return TheAudio().onConfigurationChanged.port();
}
int Audio::soundCount() {
    return int(TheAudio().voices.size());
}
AudioListener* Audio::ears() {
    return TheAudio().listeners.empty() ? nullptr : TheAudio().listeners.back();
}

void Audio::Play(AudioSource& i_Source, const Ref<AudioClip>& i_Clip, float i_Scale, float i_Delay, bool i_bMain) {
    TheAudio().voices.push_back(
        {.owner = &i_Source, .clip = i_Clip, .scale = i_Scale, .delay = i_Delay, .bMain = i_bMain});
}
void Audio::Stop(const AudioSource& i_Source, bool i_bMainOnly) {
    std::erase_if(TheAudio().voices, [&](Voice& v) {
        if (v.owner != &i_Source || (i_bMainOnly && !v.bMain)) return false;
        // The source has to go back before the voice is erased, or it would be lost to the free
        // list.
        TakeFromDevice(v);
        return true;
    });
}
bool Audio::IsPlaying(const AudioSource& i_Source) {
    // Voices that are delayed or unheard count as well, and so do those that are not the main one.
    const auto& voices = TheAudio().voices;
    return std::any_of(voices.begin(), voices.end(), [&](const Voice& v) { return v.owner == &i_Source; });
}

void Audio::Update() {
    AudioState& a = TheAudio();
    float seconds = Clock::unscaledDeltaTime;
    KeepOutput(); // first: a lost one stops its sounds, which must not count as their end
    // Before Place, which reads the mixers' gains.
    for (const auto& mixer : a.mixers)
        if (mixer) mixer->Move(seconds);
    AudioListener* listener = ears();
    if (listener) listener->m_Motion.Follow(listener->transform().position(), seconds);
    for (AudioSource* source : a.sources)
        if (source->spatialBlend > 0 && source->dopplerLevel > 0)
            source->m_Motion.Follow(source->transform().position(), seconds);

    std::erase_if(a.voices, [&](Voice& v) {
        if (Advance(v, seconds)) return false;
        TakeFromDevice(v);
        return true;
    });
    if (!a.device) return; // a server, say: sounds come to their end all the same
    std::vector<Voice*>& wanted = a.wanted;
    wanted.clear();
    for (Voice& v : a.voices) {
        Place(v, listener);
        // The gain comes from Place just above. A voice below about -66 dB gives its source back
        // and counts on from there.
        if (v.delay <= 0 && v.gain > 0.0005f)
            wanted.push_back(&v);
        else
            TakeFromDevice(v);
    }
    constexpr float c_Attack = 0.2f; // s in which a bang is loudest
    for (Voice* v : wanted) {
        if (v->owner->output && v->age < c_Attack) v->owner->output->Push(v->gain);
        v->age += seconds;
    }

    // The lower priority number wins, then the louder voice. Equal ones keep their order, so they
    // do not trade sources from frame to frame.
    std::stable_sort(wanted.begin(), wanted.end(), [](const Voice* x, const Voice* y) {
        return x->owner->priority != y->owner->priority ? x->owner->priority < y->owner->priority : x->gain > y->gain;
    });
    // Those left over give back their sources before any are handed out, so that there is one for
    // each voice that stays.
    for (size_t i = c_Heard; i < wanted.size(); ++i) TakeFromDevice(*wanted[i]);
    if (wanted.size() > c_Heard) wanted.resize(c_Heard);
    for (Voice* v : wanted) {
        AudioClip& clip = *v->clip;
        // The clip is uploaded when first heard on this device; samples() may have to fetch the
        // decoded sound for it.
        if (clip.m_Device != a.deviceNumber) {
            alGenBuffers(1, &clip.m_Buffer);
            alBufferData(clip.m_Buffer, clip.m_Channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                         clip.samples().data(), ALsizei(clip.samples().size() * 2), clip.m_Frequency);
            clip.m_Device = a.deviceNumber;
        }
    }
    alcSuspendContext(a.context); // all changes of a frame are heard at once
    for (Voice* v : wanted) GiveToDevice(*v, v->clip->m_Buffer);
    alcProcessContext(a.context);

    if (a.bRecording) {
        // The fraction of a frame is carried on: steps of 0.016 s are 705.6 frames, rendered as
        // 705 and then 706, so the recording does not drift from the clock.
        a.unrendered += double(seconds) * c_RecordFrequency;
        auto frames = size_t(a.unrendered);
        a.unrendered -= double(frames);
        size_t had = a.recorded.size();
        a.recorded.resize(had + frames * 2);
        alcRenderSamplesSOFT(a.device, a.recorded.data() + had, ALCsizei(frames));
    }
}

void Audio::Forget(AudioClip& i_Clip) {
    AudioState& a = TheAudio();
    // A buffer's number means something only on the device it was made on; on another it could
    // belong to a different clip.
    if (!i_Clip.m_Buffer || i_Clip.m_Device != a.deviceNumber || !a.device) return;
    for (Voice& v : a.voices)
        if (v.source) {
            ALint buffer = 0;
            alGetSourcei(v.source, AL_BUFFER, &buffer);
            // A buffer still attached to a source cannot be deleted.
            if (ALuint(buffer) == i_Clip.m_Buffer) TakeFromDevice(v);
        }
    alDeleteBuffers(1, &i_Clip.m_Buffer);
}
void Audio::Watch(AudioMixer& i_Mixer) {
    auto& mixers = TheAudio().mixers;
    if (std::find(mixers.begin(), mixers.end(), &i_Mixer) == mixers.end()) mixers.push_back(&i_Mixer);
}

void AudioSource::OnEnabled() {
    TheAudio().sources.push_back(this);
    // Forgets the earlier motion, so that a move made while disabled does not pass for speed.
    m_Motion = {};
    if (bPlayOnAwake) Play();
}
void AudioSource::OnDisabled() {
    // The list holds plain pointers, so a source must leave it before it is gone.
    std::erase(TheAudio().sources, this);
    Stop();
}
void AudioListener::OnEnabled() {
    // The one enabled last is the ears; when it is disabled, the one before it takes over again.
    TheAudio().listeners.push_back(this);
}
void AudioListener::OnDisabled() {
    std::erase(TheAudio().listeners, this);
}
void AudioListener::SetVolume(float i_Volume) {
    // Holds for all voices, placed or not, from the next Place on, and goes back to 1 at a reset
    // of the loop.
    TheAudio().listenerVolume = Clamp01(i_Volume);
}
float AudioListener::volume() {
    return TheAudio().listenerVolume;
}

} // namespace engine
