// Packs pictures into a film. Only tools and tests do that.
//
//   FilmWriter writer({.width = 480, .height = 270, .framesPerSecond = 20});
//   for (...) writer.Add(pixels);                 // RGBA, the lowest row first, as a RenderTexture reads them
//   std::vector<uint8_t> file = writer.Finish();
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class FilmWriter {
public:
    struct Settings {
        int width = 480, height = 270, framesPerSecond = 20;
        int quality = 40; // 0 to 63
    };
    explicit FilmWriter(const Settings& i_Settings); // throws when there is no film of such a size
    ~FilmWriter();
    void Add(const std::vector<uint8_t>& i_Pixels);
    std::vector<uint8_t> Finish(); // the file; nothing can be added after it

private:
    struct Stream;
    void Encode(bool i_bLast);
    std::unique_ptr<Stream> m_Stream;
};

} // namespace engine
