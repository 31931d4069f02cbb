// Plays films inside the interface: in a picture widget, which is only seen while there is something to show. What lies below it,
// such as a still picture, is seen before the first frame, behind the last one, and when the file is damaged.
//
//   player->PlayVideoClip(Assets::Load<Film>("films/lead").get(), true);   // over and over; stops when it is disabled
//
// A page that always shows the same film names it in its template, clip="films/lead", and it plays whenever the page is there.
//
// Frames are unpacked ahead on other threads. While a scene loads, a film goes slower rather than jumping.
#pragma once

#include "engine/audio/audio_source.h"
#include "engine/media/film.h"
#include "engine/objects/event.h"
#include "engine/render/texture.h"
#include "engine/time/ahead.h"
#include "engine/ui/image.h"
#include "framework/core/namespace.h"

#include <optional>

namespace framework {

class ZoVideoPlayerControllerComponent : public Component {
public:
    enum class VideoAudioOutputMode : int32_t { None, AudioSource, Direct };
    ENUM_NAMES_FRIEND(VideoAudioOutputMode)

    void PlayVideoClip(const Film* i_Clip, bool i_bLoop = false); // from its beginning, in place of what it plays
    void StopVideoClip();
    bool isPlaying() const { return m_Reader != nullptr; }
    double time() const { return m_Time; } // s since the beginning
    auto& onEndReachedEvent() {
        return m_OnEndReached.port();
    } // empty, or why it ended early; one that loops has no end
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override { StopVideoClip(); }
    void OnDestroyed() override { StopVideoClip(); }

private:
    void UnpackNext();
    void Show(FilmReader::Frame i_Frame);
    void StartSound(const FilmBytes& i_Bytes);
    void End(const std::string& i_Error);

    Ref<TextureImage> m_RawImage;
    std::string m_Clip; // a path; empty: whoever has a film says so
    VideoAudioOutputMode m_VideoAudioOutputMode = VideoAudioOutputMode::None;
    float m_VideoVolume = 1;
    Ref<AudioSource> m_VideoAudioSource;

    std::string m_Name; // of the clip
    bool m_bLoop = false;
    double m_Time = 0, m_NextFrame = 0; // s
    std::unique_ptr<Texture> m_Texture;
    std::unique_ptr<AudioClip> m_Sound;
    Event<const std::string&> m_OnEndReached;
    std::shared_ptr<FilmReader> m_Reader; // only its work below touches it
    struct Unpacked {
        std::optional<FilmReader::Frame> frame;
        std::string error;
    };
    std::optional<Ahead<Unpacked>> m_Next; // while it plays; the last member: it ends before what it reads
};

} // namespace framework
