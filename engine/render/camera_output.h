// The finished image of a camera, on the screen or in a texture, for those who change it once more.
#pragma once

namespace engine {

class Camera;
namespace gl {
class Target;
}

namespace CameraOutput {

void Bind(const Camera& i_Camera);                                      // to draw onto it
void Copy(const Camera& i_Camera, gl::Target& o_Copy, int i_Share = 1); // smaller by so much on each side
void Draw(const Camera& i_Camera, const gl::Target& i_Image);           // over all of it
void Blur(gl::Target& io_Image, gl::Target& io_Helper, int i_Rounds, float i_Spread);
void BeginMask(const Camera& i_Camera, gl::Target& o_Mask); // black, with a depth of its own, to be drawn into until
void EndMask();

} // namespace CameraOutput
} // namespace engine
