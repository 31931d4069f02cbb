/*
 * Gives a texture whose pixels are drawn on the GPU. Resize only notes the size; canvas() makes
 * the targets when first asked and hands the noted size to the output on each call, so gpuId and
 * Read go through it. Save writes what Read returns.
 */
#include "engine/render/render_texture.h"

#include <epoxy/gl.h>
#include <stb_image_write.h>

#include <algorithm>

namespace engine {

RenderTexture::RenderTexture(int i_Width, int i_Height) : Texture(1, 1) {
    bColor = false;
    Resize(i_Width, i_Height);
}
void RenderTexture::Resize(int i_Width, int i_Height) {
    m_Width = std::clamp(i_Width, 1, 8192);
    m_Height = std::clamp(i_Height, 1, 8192);
}
void RenderTexture::Release() {
    m_Canvas = nullptr;
}
unsigned RenderTexture::gpuId() {
    return gl::IsReady() ? canvas().output.color() : 0;
}
void RenderTexture::Wait() const {
    if (gl::IsReady()) glFinish();
}
Canvas& RenderTexture::canvas() {
    if (!m_Canvas) m_Canvas = std::make_unique<Canvas>();
    m_Canvas->output.Resize(m_Width, m_Height, {});
    return *m_Canvas;
}
std::vector<uint8_t> RenderTexture::Read() {
    if (!gl::IsReady()) return {};
    std::vector<uint8_t> pixels(size_t(m_Width) * size_t(m_Height) * 4);
    canvas().output.Bind();
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, m_Width, m_Height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}
bool RenderTexture::Save(const std::string& i_Path) {
    const std::vector<uint8_t> pixels = Read();
    // Both sides are at least 1, so no pixels can only mean that GL is not ready.
    if (pixels.empty()) return false;
    int row = m_Width * 4; // the upper row comes first in a file
    // Starts at the last row and steps backwards: of 3 rows it writes 2, 1, 0, which turns the
    // picture upright without a copy.
    return stbi_write_png(i_Path.c_str(), m_Width, m_Height, 4, pixels.data() + size_t(row) * size_t(m_Height - 1),
                          -row) != 0;
}

} // namespace engine
