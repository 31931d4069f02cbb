// Moving pictures: OGG Theora, small enough to be held packed in memory. A Film is the file and what its head says; whoever shows
// it reads its frames with a FilmReader of his own, on whatever thread he likes.
//
//   Ref<Film> film = Assets::Load<Film>("films/lead");
//   FilmReader reader(film->bytes());
//   while (auto frame = reader.Next()) Show(frame->time, frame->pixels);
//   if (!reader.error().empty()) ...                  // it was damaged or broke off
#pragma once

#include "engine/objects/asset.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

using FilmBytes = std::shared_ptr<const std::vector<uint8_t>>;

class FilmReader {
public:
    explicit FilmReader(FilmBytes i_Bytes); // error() tells when this is no film
    ~FilmReader();
    FilmReader(const FilmReader&) = delete;

    struct Frame {
        double time = 0;             // s since the beginning
        std::vector<uint8_t> pixels; // RGBA, the lowest row first, as textures want them
    };
    std::optional<Frame> Next(); // none behind the last one, and none from the first damaged one on
    void Rewind();               // to the first frame, also after an error

    const std::string& error() const { return m_Error; }
    int width() const { return m_Width; }
    int height() const { return m_Height; }
    double frameTime() const { return m_FrameTime; } // s

private:
    struct Stream;
    std::string ReadHead(); // empty, or what is wrong
    std::vector<uint8_t> TakePicture() const;
    std::unique_ptr<Stream> m_Stream;
    std::string m_Error;
    int m_Width = 0, m_Height = 0, m_Frames = 0;
    double m_FrameTime = 0;
};

class Film : public Asset {
public:
    static std::unique_ptr<Film> Open(std::vector<uint8_t> i_Bytes, std::string& o_Error); // none: the error says why
    const FilmBytes& bytes() const { return m_Bytes; }
    int width() const { return m_Width; }
    int height() const { return m_Height; }

private:
    FilmBytes m_Bytes;
    int m_Width = 0, m_Height = 0;
};

} // namespace engine
