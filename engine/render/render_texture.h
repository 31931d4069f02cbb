// A texture that cameras draw into: Camera::target. Widgets show it like any other.
#pragma once

#include "engine/render/gl.h"
#include "engine/render/texture.h"

#include <string>
#include <vector>

namespace engine {

struct Canvas { // the steps from light to a picture
    gl::Target world, samples, seen, small[2], output;
};

class RenderTexture : public Texture {
public:
    RenderTexture(int i_Width, int i_Height);
    void Resize(int i_Width, int i_Height);
    void Release();    // its memory; the next drawing takes it again
    void Wait() const; // until what was drawn stands there: to measure
    unsigned gpuId() override;
    Canvas& canvas();
    std::vector<uint8_t> Read();          // four bytes each, the lowest row first; empty without a window
    bool Save(const std::string& i_Path); // as PNG, with what is clear

private:
    std::unique_ptr<Canvas> m_Canvas;
};

} // namespace engine
