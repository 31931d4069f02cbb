/*
 * Keeps a picture as packed bytes, as a function or as pixels, and brings it to the GPU when gpuId
 * is asked for. Unpack turns the first two into m_Pixels on demand; PrepareAhead does that work on
 * another thread and leaves the finished levels in m_Ahead for gpuId to collect. SetPixels makes
 * plain pixels the only source and marks what has to be sent again: m_bChanged for the whole,
 * m_ChangedFrom to m_ChangedTo for rows.
 */
#include "engine/render/texture.h"

#include "engine/render/gl.h"
#include "engine/render/picture_levels.h"
#include "engine/text/log.h"

#include <epoxy/gl.h>

#include <stb_image.h>

#include <algorithm>
#include <iterator>
#include <span>

namespace engine {

Texture::Texture(int i_Width, int i_Height, std::vector<uint8_t> i_Pixels)
    : m_Width(std::max(1, i_Width)), m_Height(std::max(1, i_Height)), m_Pixels(std::move(i_Pixels)) {
    // Missing bytes become 0, so a picture made without pixels starts black and see-through.
    m_Pixels.resize(size_t(m_Width) * size_t(m_Height) * 4);
}
Texture::~Texture() {
    if (m_GpuId && gl::IsReady()) glDeleteTextures(1, &m_GpuId);
}

// Const because Sample needs it: it fills only the mutable m_Pixels and keeps the source, so it
// can run again after gpuId has dropped the pixels.
void Texture::Unpack() const {
    if (!m_Pixels.empty()) return;
    if (m_MakePixels) m_Pixels = m_MakePixels();
    if (m_Packed.empty()) return;
    if (auto picture = Decode(m_Packed.data(), m_Packed.size()))
        m_Pixels = std::move(picture->m_Pixels);
    else
        Log::Error("{} is no picture that can be read", path());
    // After a failed decode this fills the whole picture with 128, a half see-through grey, so
    // that readers can still index it.
    m_Pixels.resize(size_t(m_Width) * size_t(m_Height) * 4, 128);
}

void Texture::SetPixels(std::vector<uint8_t> i_Pixels) {
    m_Ahead = {}; // waits: it reads what goes now
    // With the old source kept, gpuId would drop the new pixels after the upload and the next
    // Unpack would bring back the old picture.
    m_Packed.clear();
    m_MakePixels = nullptr;
    m_Pixels = std::move(i_Pixels);
    m_Pixels.resize(size_t(m_Width) * size_t(m_Height) * 4);
    m_bChanged = true;
}
void Texture::SetPixels(int i_X, int i_Y, int i_Width, int i_Height, const uint8_t* i_Pixels) {
    if (i_X < 0 || i_Y < 0 || i_X + i_Width > m_Width || i_Y + i_Height > m_Height) return;
    // Has to come before the source is dropped: the pixels around the changed part are needed too.
    Unpack();
    m_Ahead = {};
    m_Packed.clear();
    m_MakePixels = nullptr;
    for (int y = 0; y < i_Height; ++y)
        std::copy_n(i_Pixels + size_t(y) * size_t(i_Width) * 4, size_t(i_Width) * 4,
                    &m_Pixels[(size_t(i_Y + y) * size_t(m_Width) + size_t(i_X)) * 4]);
    bool bNone = m_ChangedFrom == m_ChangedTo;
    // Two parts become one span over both: rows 2 to 5, then 10 to 12, are sent as 2 to 12, the
    // end not included.
    m_ChangedFrom = bNone ? i_Y : std::min(m_ChangedFrom, i_Y);
    m_ChangedTo = bNone ? i_Y + i_Height : std::max(m_ChangedTo, i_Y + i_Height);
}

Color Texture::Sample(float i_U, float i_V) const {
    Unpack();
    if (m_Pixels.size() < size_t(m_Width) * size_t(m_Height) * 4) return {}; // only on the GPU
    auto wrap = [&](int i, int size) { return bRepeat ? (i % size + size) % size : std::clamp(i, 0, size - 1); };
    // Pixel centres lie at halves: with a width of 4, i_U = 0.5 gives x = 1.5, so pixels 1 and 2
    // count half each. At i_U = 0, x0 is -1, which wrap turns into 3 if the picture repeats and
    // into 0 if not.
    float x = i_U * float(m_Width) - 0.5f, y = i_V * float(m_Height) - 0.5f;
    int x0 = int(std::floor(x)), y0 = int(std::floor(y));
    auto at = [&](int px, int py) {
        const uint8_t* p = &m_Pixels[(size_t(wrap(py, m_Height)) * size_t(m_Width) + size_t(wrap(px, m_Width))) * 4];
        return Color(Color32(p[0], p[1], p[2], p[3]));
    };
    float fx = x - float(x0), fy = y - float(y0);
    return Lerp(Lerp(at(x0, y0), at(x0 + 1, y0), fx), Lerp(at(x0, y0 + 1), at(x0 + 1, y0 + 1), fx), fy);
}

static bool CanCompress() {
    return epoxy_has_gl_extension("GL_EXT_texture_compression_s3tc") && epoxy_has_gl_extension("GL_EXT_texture_sRGB");
}
void Texture::PrepareAhead() {
    if (!gl::IsReady() || !m_bChanged || (m_Packed.empty() && !m_MakePixels) || !m_Pixels.empty() || m_Ahead.valid())
        return;
    // Asked before the worker starts, because the extension query needs the GL context of this
    // thread.
    const bool bCompress = bCompressed && CanCompress();
    // The flags are copied, but m_Packed and m_MakePixels are read through this and must stay
    // untouched until the future is done. An empty result makes gpuId fall back to Unpack.
    m_Ahead = std::async(std::launch::async, [this, bCompress, bWithSmaller = bMipmaps]() -> std::vector<PictureLevel> {
        int width = m_Width, height = m_Height;
        std::vector<uint8_t> pixels;
        if (m_MakePixels) {
            pixels = m_MakePixels();
        } else if (auto picture = Decode(m_Packed.data(), m_Packed.size())) {
            width = picture->width();
            height = picture->height();
            pixels = std::move(picture->m_Pixels);
        }
        if (pixels.empty()) return {};
        if (bCompress) return CompressPicture(pixels, width, height, bWithSmaller);
        if (bWithSmaller) return ScalePicture(std::move(pixels), width, height);
        return {{width, height, std::move(pixels)}};
    });
}

void Texture::Upload(const std::vector<PictureLevel>& i_Levels) {
    // Compressed levels are told by size alone: DXT1 takes 8 bytes for 4 by 4 pixels, so 256 by
    // 256 needs 32768 bytes against 262144 as RGBA. i_Levels must not be empty.
    const bool bPacked = i_Levels.front().bytes.size() < size_t(m_Width) * size_t(m_Height) * 4;
    const GLenum packed = bColor ? GL_COMPRESSED_SRGB_S3TC_DXT1_EXT : GL_COMPRESSED_RGB_S3TC_DXT1_EXT;
    GLint number = 0;
    for (const PictureLevel& level : i_Levels) {
        if (bPacked)
            glCompressedTexImage2D(GL_TEXTURE_2D, number, packed, level.width, level.height, 0,
                                   GLsizei(level.bytes.size()), level.bytes.data());
        else
            glTexImage2D(GL_TEXTURE_2D, number, bColor ? GL_SRGB8_ALPHA8 : GL_RGBA8, level.width, level.height, 0,
                         GL_RGBA, GL_UNSIGNED_BYTE, level.bytes.data());
        ++number;
    }
}

unsigned Texture::gpuId() {
    if (!gl::IsReady()) return 0;
    if (!m_GpuId) glGenTextures(1, &m_GpuId);
    if (!m_bChanged && m_ChangedFrom == m_ChangedTo) return m_GpuId;
    std::vector<PictureLevel> levels;
    if (m_Ahead.valid()) levels = m_Ahead.get();
    if (levels.empty()) Unpack();
    if (levels.empty() && bCompressed && m_bChanged && CanCompress())
        levels = CompressPicture(m_Pixels, m_Width, m_Height, bMipmaps);
    glActiveTexture(GL_TEXTURE15); // nobody draws with this one
    glBindTexture(GL_TEXTURE_2D, m_GpuId);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    int from = std::exchange(m_ChangedFrom, 0), to = std::exchange(m_ChangedTo, 0);
    // A whole change wins over changed rows, since it sends them too.
    if (!std::exchange(m_bChanged, false)) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, m_Width, to - from, GL_RGBA, GL_UNSIGNED_BYTE,
                        &m_Pixels[size_t(from) * size_t(m_Width) * 4]);
        if (bMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
        return m_GpuId;
    }
    if (!levels.empty()) {
        Upload(levels);
    } else {
        glTexImage2D(GL_TEXTURE_2D, 0, bColor ? GL_SRGB8_ALPHA8 : GL_RGBA8, m_Width, m_Height, 0, GL_RGBA,
                     GL_UNSIGNED_BYTE, m_Pixels.data());
        if (bMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    }
    // Reached only after a whole upload, so a later change of bSmooth or bRepeat waits for the
    // next one.
    GLint filter = bSmooth ? GL_LINEAR : GL_NEAREST, wrap = bRepeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, bMipmaps ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    if (bOnlyDrawn || m_MakePixels || !m_Packed.empty())
        std::vector<uint8_t>().swap(m_Pixels); // the packed ones can be had again
    return m_GpuId;
}

std::unique_ptr<Texture> Texture::Decode(const void* i_Bytes, size_t i_Size) {
    int width = 0, height = 0, parts = 0;
    // The header is read before the pixels, so a picture over 16384 either way is refused before
    // it is unpacked. The cap of 256 MiB also keeps i_Size within an int.
    if (i_Size > 256u << 20 ||
        !stbi_info_from_memory(static_cast<const stbi_uc*>(i_Bytes), int(i_Size), &width, &height, &parts) ||
        width > 16384 || height > 16384)
        return nullptr;
    // The setting holds for one thread, and decoding may run on a worker, so it is made anew here.
    stbi_set_flip_vertically_on_load_thread(1);
    stbi_uc* pixels =
        stbi_load_from_memory(static_cast<const stbi_uc*>(i_Bytes), int(i_Size), &width, &height, &parts, 4);
    if (!pixels) return nullptr;
    auto texture = std::make_unique<Texture>(width, height,
                                             std::vector<uint8_t>(pixels, pixels + size_t(width) * size_t(height) * 4));
    stbi_image_free(pixels);
    return texture;
}

std::unique_ptr<Texture> Texture::DecodeLater(std::vector<uint8_t> i_Bytes) {
    int width = 0, height = 0, parts = 0;
    if (i_Bytes.size() > 256u << 20 ||
        !stbi_info_from_memory(i_Bytes.data(), int(i_Bytes.size()), &width, &height, &parts) || width > 16384 ||
        height > 16384)
        return nullptr;
    // Built as 1 by 1 and enlarged afterwards, as the constructor would fill the full size with
    // zeros: 64 MiB for 4096 by 4096. The pixels are then cleared because Unpack does nothing
    // while there are some.
    auto texture = std::make_unique<Texture>(1, 1);
    texture->m_Width = width;
    texture->m_Height = height;
    texture->m_Pixels.clear();
    texture->m_Packed = std::move(i_Bytes);
    return texture;
}

// The function must give i_Width * i_Height * 4 bytes, and the same ones each time: it runs again
// when pixels dropped after an upload are sampled.
std::unique_ptr<Texture> Texture::MakeLater(int i_Width, int i_Height,
                                            std::function<std::vector<uint8_t>()> i_MakePixels) {
    auto texture = std::make_unique<Texture>(1, 1);
    texture->m_Width = i_Width;
    texture->m_Height = i_Height;
    texture->m_Pixels.clear();
    texture->m_MakePixels = std::move(i_MakePixels);
    return texture;
}

Texture& Texture::White() {
    static auto* white = new Texture(1, 1, {255, 255, 255, 255});
    return *white;
}
Texture& Texture::Black() {
    static auto* black = new Texture(1, 1, {0, 0, 0, 255});
    return *black;
}
Texture& Texture::Missing() {
    static auto* missing = new Texture(2, 2, {200, 60, 160, 255, 40, 40, 40, 255, 40, 40, 40, 255, 200, 60, 160, 255});
    missing->bSmooth = false;
    return *missing;
}

static const Assets::Loader<Texture> s_TextureLoader([](const std::string& path) -> Asset* {
    for (const char* ending : {".png", ".jpg"}) {
        std::string file;
        if (!Assets::ReadFile(path + ending, file)) continue;
        std::vector<uint8_t> bytes(file.begin(), file.end());
        // Only the header has been checked by now; damage further in shows up in Unpack.
        if (auto texture = Texture::DecodeLater(std::move(bytes))) return texture.release();
        Log::Error("{}{} is no picture that can be read", path, ending);
        return new Texture(2, 2, {200, 60, 160, 255, 40, 40, 40, 255, 40, 40, 40, 255, 200, 60, 160, 255});
    }
    return nullptr;
});

} // namespace engine
