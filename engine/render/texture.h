// Pictures. The pixels live in main memory until the first draw wants them on the GPU; without one they stay here, so
// sizes and samples work on a server too.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/asset.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <future>
#include <memory>
#include <vector>

namespace engine {

struct PictureLevel;

class Texture : public Asset {
public:
    // RGBA, 4 bytes a pixel, the bottom row first. Ref and ownership: one made at run time belongs to who made it.
    Texture(int i_Width, int i_Height, std::vector<uint8_t> i_Pixels = {});
    ~Texture() override;

    int width() const { return m_Width; }
    int height() const { return m_Height; }
    bool bSmooth = true, bRepeat = false, bMipmaps = false; // read when it goes to the GPU
    bool bColor = true;                                     // false for normals and other data
    bool bCompressed = false; // an eighth of the memory, for large pictures without hard edges or a see-through part
    bool bOnlyDrawn = false;  // once the GPU has it, main memory forgets it

    void SetPixels(std::vector<uint8_t> i_Pixels);
    void SetPixels(int i_X, int i_Y, int i_Width, int i_Height, const uint8_t* i_Pixels); // a part: glyph atlases
    std::vector<uint8_t> TakePixels() { return std::move(m_Pixels); }
    Color Sample(float i_U, float i_V) const; // bilinear

    virtual unsigned gpuId();      // 0 without a GPU
    void PrepareAhead();           // on other threads, while a scene loads: a large picture takes a second
    bool IsBeingPrepared() const { // whoever draws it now waits for that
        return m_Ahead.valid() && m_Ahead.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    }

    // PNG and JPEG; none when the bytes are no such picture.
    static std::unique_ptr<Texture> Decode(const void* i_Bytes, size_t i_Size);
    // The same, but only the size is read now, and the pixels once somebody wants them: servers never do.
    static std::unique_ptr<Texture> DecodeLater(std::vector<uint8_t> i_Bytes);
    // One that is computed, on another thread if there is time. What it reads has to outlive the picture.
    static std::unique_ptr<Texture> MakeLater(int i_Width, int i_Height,
                                              std::function<std::vector<uint8_t>()> i_MakePixels);
    static Texture& White();
    static Texture& Black();
    static Texture& Missing(); // what shows in place of a damaged picture

protected:
    void Unpack() const;
    void Upload(const std::vector<PictureLevel>& i_Levels);
    int m_Width = 0, m_Height = 0;
    mutable std::vector<uint8_t> m_Pixels;
    std::vector<uint8_t> m_Packed; // a PNG or JPEG
    std::function<std::vector<uint8_t>()> m_MakePixels;
    unsigned m_GpuId = 0;
    bool m_bChanged = true;
    int m_ChangedFrom = 0, m_ChangedTo = 0;         // rows, when only a part changed
    std::future<std::vector<PictureLevel>> m_Ahead; // the last one: it ends before what it reads
};

} // namespace engine
