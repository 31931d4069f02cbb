/*
 * Plays a film into a texture for an image widget, with its sound beside it. PlayVideoClip clears
 * whatever ran before, makes the texture and reader and begins the first unpacking. OnUpdate then
 * moves the clock, takes each unpacked frame that is due, begins the next one and shows the last
 * it took. The end of the film and a read error both leave through End, which stops playback
 * before it tells anyone.
 */
#include "framework/ui/widgets/video_player.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

namespace framework {

void ZoVideoPlayerControllerComponent::Visit(Fields& v) {
    v("image", m_RawImage);
    v("clip", m_Clip);
    v("audioMode", m_VideoAudioOutputMode);
    v("volume", m_VideoVolume);
    v("audioSource", m_VideoAudioSource);
}

void ZoVideoPlayerControllerComponent::OnEnabled() {
    if (!m_Clip.empty()) PlayVideoClip(Assets::Load<Film>(m_Clip).get(), true);
}
void ZoVideoPlayerControllerComponent::PlayVideoClip(const Film* i_Clip, bool i_bLoop) {
    // Runs before the null check, so a null clip simply stops what is playing.
    StopVideoClip();
    if (!i_Clip) return;
    m_Name = i_Clip->path();
    m_bLoop = i_bLoop;
    m_Texture = std::make_unique<Texture>(i_Clip->width(), i_Clip->height());
    m_Reader = std::make_shared<FilmReader>(i_Clip->bytes());
    m_Time = m_NextFrame = 0;
    m_Next.emplace();
    UnpackNext();
    StartSound(i_Clip->bytes());
}
void ZoVideoPlayerControllerComponent::StopVideoClip() {
    // The widget and the audio source hold plain pointers to m_Texture and m_Sound, so both must
    // let go before those are freed below.
    if (m_RawImage) {
        m_RawImage->SetEnabled(false);
        m_RawImage->SetTexture(nullptr);
    }
    if (m_Sound && m_VideoAudioSource) {
        m_VideoAudioSource->Stop();
        m_VideoAudioSource->clip = nullptr;
    }
    m_Next.reset();
    m_Reader = nullptr;
    m_Texture = nullptr;
    m_Sound = nullptr;
}

// The last frame is followed by the first one, without a pause for it.
void ZoVideoPlayerControllerComponent::UnpackNext() {
    // The work captures the reader and the loop flag by value and never touches the component. A
    // read error prevents the rewind, so a damaged film ends even when it loops.
    m_Next->Begin([reader = m_Reader, bLoop = m_bLoop] {
        Unpacked next{reader->Next(), {}};
        if (!next.frame && reader->error().empty() && bLoop) {
            reader->Rewind();
            next.frame = reader->Next();
        }
        next.error = reader->error();
        return next;
    });
}
void ZoVideoPlayerControllerComponent::OnUpdate() {
    if (!m_Reader) return;
    constexpr float c_LongestStep = 0.1f; // s: who missed more of it sees the rest later
    m_Time += double(std::min(Clock::unscaledDeltaTime, c_LongestStep));
    std::optional<FilmReader::Frame> frame;
    while (m_Time >= m_NextFrame) {
        Unpacked next = m_Next->Take();
        if (!next.frame) return End(next.error);
        // A time of 0 after the start means the reader was rewound. Eight frames at 10 per second
        // leave m_NextFrame at 0.8, so a clock of 0.83 becomes 0.03 and the overshoot is kept.
        if (next.frame->time == 0 && m_NextFrame > 0) { // once more
            m_Time -= m_NextFrame;
            if (m_Sound && m_VideoAudioSource) m_VideoAudioSource->Play();
        }
        // The reader is asked between Take and UnpackNext, while no work is using it.
        m_NextFrame = next.frame->time + m_Reader->frameTime();
        frame = std::move(next.frame);
        UnpackNext();
    }
    if (frame) Show(std::move(*frame));
}
void ZoVideoPlayerControllerComponent::Show(FilmReader::Frame i_Frame) {
    m_Texture->SetPixels(std::move(i_Frame.pixels));
    // Past this check only on the first frame, which is what makes the widget visible.
    if (!m_RawImage || m_RawImage->texture() == m_Texture.get()) return;
    m_RawImage->SetTexture(m_Texture.get());
    m_RawImage->SetEnabled(true);
}
void ZoVideoPlayerControllerComponent::End(const std::string& i_Error) {
    if (!i_Error.empty()) Log::Error("{}: {}", m_Name, i_Error);
    const std::string error = i_Error;
    StopVideoClip();
    // Raised last, when all is stopped, so a listener may start another film from inside it.
    m_OnEndReached.Raise(error);
}

void ZoVideoPlayerControllerComponent::StartSound(const FilmBytes& i_Bytes) {
    if (m_VideoAudioOutputMode == VideoAudioOutputMode::None) return;
    m_Sound = AudioClip::DecodeLater(*i_Bytes);
    if (!m_Sound) return; // most films are silent
    if (m_VideoAudioOutputMode == VideoAudioOutputMode::Direct && !m_VideoAudioSource) {
        m_VideoAudioSource = object().AddComponent<AudioSource>();
        m_VideoAudioSource->bPlayOnAwake = false;
    }
    if (!m_VideoAudioSource) return;
    m_VideoAudioSource->clip = m_Sound.get();
    m_VideoAudioSource->volume = m_VideoVolume;
    m_VideoAudioSource->Play();
}

} // namespace framework

template struct engine::Class<framework::ZoVideoPlayerControllerComponent>;
