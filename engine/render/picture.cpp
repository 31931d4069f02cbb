// The picture of a frame: shadows, then the world in light, then what a screen shows of it, then the widgets.
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/camera_effects.h"
#include "engine/render/camera_output.h"
#include "engine/render/decal.h"
#include "engine/render/environment.h"
#include "engine/render/gl.h"
#include "engine/render/land.h"
#include "engine/render/mesh.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "engine/render/weather.h"
#include "engine/render/window.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine {

// Called at the end of Picture::Draw(Camera&), when the camera's output is bound again, so
// whatever it sets off can draw straight onto the finished picture.
void RaiseAfterCamera(Camera& i_Camera);

namespace {

constexpr int c_ShadowSize = 2048;
constexpr gl::Target::Kind c_ShadowKind{.bColor = false, .bDepth = true, .bShadow = true};
gl::Target s_Shadow, s_Half[2], s_Soft[2];
Canvas s_Screen;
// From the world to the shadow map. DrawShadows() writes it and PrepareProgram() hands it to the
// programs, so it belongs to the camera whose shadows were drawn last.
Matrix4 s_ShadowMatrix;
unsigned s_Seen = 0; // the depth of what is solid, for what is blended over it
Vector2 s_SeenDepth; // depth = x + y / distance ahead
// Grows by one with each view. PrepareProgram() compares it with the number a program saw last, so
// a view that reused an old number would be drawn with stale values.
int64_t s_Number = 0;

struct DebugVertex {
    Vector3 position;
    Color32 color;
};
std::vector<DebugVertex> s_Lines;

Color ToLinear(const Color& c, float i_Power = 1) {
    return {std::pow(c.r, 2.2f) * i_Power, std::pow(c.g, 2.2f) * i_Power, std::pow(c.b, 2.2f) * i_Power, 1};
}
Vector3 Part(const Color& c) {
    return {c.r, c.g, c.b};
}

// Gathers what one camera's drawing needs. The planes come from the plain projection even when
// depth is reversed, because their signs rely on a clip range of -w to w.
View MakeView(const Camera& i_Camera) {
    View view{&i_Camera, i_Camera.transform().position(), {}, {}, ++s_Number};
    Matrix4 plain = i_Camera.projection() * i_Camera.view();
    for (int i = 0; i < 6; ++i) { // left, right, bottom, top, near, far from the rows of the matrix
        int row = i / 2;
        float sign = i % 2 ? -1.f : 1.f;
        // The matrix is indexed by column first, so m[0..3][3] is its last row. For i = 3 the row
        // is 1 and the sign -1: w - y, which is zero on the top plane and positive inside.
        Vector4 p(plain.m[0][3] + sign * plain.m[0][row], plain.m[1][3] + sign * plain.m[1][row],
                  plain.m[2][3] + sign * plain.m[2][row], plain.m[3][3] + sign * plain.m[3][row]);
        // Dividing by the length of the normal turns the plane's result into a true distance,
        // which can be compared with the size of a box.
        view.planes[i] = p * (1 / p.xyz().magnitude());
    }
    // How much larger things look than at a field of view of 60 degrees: 60 gives 1, 30 gives
    // about 2.15.
    if (!i_Camera.bOrthographic)
        view.zoom = std::tan(30 * c_DegToRad) / std::tan(i_Camera.fieldOfView / 2 * c_DegToRad);
    // Only the turn of the camera, without its place: positions must have the eye subtracted
    // before they meet this matrix. That keeps floats exact far from the origin.
    Matrix4 turn = Matrix4::TRS({}, i_Camera.transform().rotation().inverse(), Vector3::One());
    Matrix4 projection = i_Camera.projection();
    view.projectionFromEye = (gl::HasReversedDepth() ? gl::ReverseDepth(projection) : projection) * turn;
    return view;
}

// An environment can demand shadows even where the setting has them off. DrawPicture() and
// PrepareProgram() must both ask here, or a stale map would be used.
bool HasShadows() {
    return Picture::bShadows || (Environment::Current() && Environment::Current()->bAlwaysShadows);
}
// Draws the depth of all casters near the camera as the sun sees them. It changes the bound
// target, the depth test and the clear depth, so it has to run before BindWorld(), Clear() and
// DrawWorld(), which set their own.
void DrawShadows(const Camera& i_Camera) {
    s_Shadow.Resize(c_ShadowSize, c_ShadowSize, c_ShadowKind);
    Environment* environment = Environment::Current();
    Vector3 toSun = environment ? environment->toSun() : Vector3(0, 1, 0);
    constexpr float c_Reach = 28;
    // The map reaches 28 to each side of a point 17 ahead. With the sun square to the view that
    // covers from 11 behind the camera to 45 before it.
    Vector3 middle = i_Camera.transform().position() + i_Camera.transform().forward() * 17;
    Quaternion turn = Quaternion::LookRotation(-toSun);
    // Whole texels only, or the edges crawl when the camera moves.
    Vector3 seen = turn.inverse() * middle;
    // 56 / 2048, about 0.0273. A middle at 10.01 is thus moved down to 366 texels, 10.0078. The
    // third axis stays as it is, for it shifts depth and not texels.
    float texel = 2 * c_Reach / c_ShadowSize;
    seen.x = std::floor(seen.x / texel) * texel;
    seen.y = std::floor(seen.y / texel) * texel;
    middle = turn * seen;
    // The inverse of standing at the middle and looking along the light: turned back first, then
    // moved by the middle as the sun sees it.
    Matrix4 view = Matrix4::TRS(turn.inverse() * -middle, turn.inverse(), Vector3::One());
    s_ShadowMatrix = Matrix4::Orthographic(-c_Reach, c_Reach, -c_Reach, c_Reach, -120, 120) * view;
    s_Shadow.Bind();
    // The shadow map keeps the ordinary depth, near 0 and far 1, even when the world is drawn with
    // reversed depth. The clip range must be set back below, or everything after would be drawn
    // with the wrong one.
    if (gl::HasReversedDepth()) glClipControl(GL_LOWER_LEFT, GL_NEGATIVE_ONE_TO_ONE);
    // Writing has to be on before the clear, since glClear leaves depth alone while its mask is
    // off.
    gl::SetDepth(true, true);
    glDepthFunc(GL_LESS);
    glClearDepth(1);
    glClear(GL_DEPTH_BUFFER_BIT);
    gl::SetCull(false);
    if (gl::Program* program = gl::Program::Load("shadow"); program && program->Use()) {
        program->Set("u_ViewProjection", s_ShadowMatrix);
        // A caster counts when the sphere around its box touches the sphere of 28 around the
        // middle: with a half diagonal of 5, its centre may be up to 33 away.
        for (Renderer* renderer : Picture::renderers())
            if (renderer->bCastsShadow &&
                (renderer->bounds().center - middle).magnitude() < c_Reach + renderer->bounds().extents.magnitude())
                renderer->DrawShadow(*program);
    }
    if (gl::HasReversedDepth()) glClipControl(GL_LOWER_LEFT, GL_ZERO_TO_ONE);
}

void DrawSky(const View& i_View) {
    gl::Program* program = gl::Program::Load("sky");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Matrix4 turned = i_View.camera->view();
    // Without its translation the view only turns, so the sky stays equally far wherever the
    // camera goes.
    turned.m[3][0] = turned.m[3][1] = turned.m[3][2] = 0;
    program->Set("u_ToWorld", (i_View.camera->projection() * turned).inverse());
    // Equal depth has to pass here, because where nothing solid was drawn the buffer still holds
    // the cleared, farthest value. DrawWorld() sets the strict test again afterwards.
    glDepthFunc(gl::HasReversedDepth() ? GL_GEQUAL : GL_LEQUAL);
    gl::SetDepth(true, false);
    gl::DrawFullScreen();
    gl::SetDepth(true, true);
}

// Draws the gathered lines for this view but leaves them in the list, so that each camera that
// draws the world shows them. Picture::Draw() empties it at the end of the frame.
void DrawLines(const View& i_View) {
    if (s_Lines.empty()) return;
    static gl::Buffer* s_Buffer = new gl::Buffer;
    // The points are already in order, two for each line, so the indices merely count: 0 1, 2 3, 4
    // 5.
    std::vector<uint32_t> indices(s_Lines.size());
    for (size_t i = 0; i < indices.size(); ++i) indices[i] = uint32_t(i);
    gl::Program* program = gl::Program::Load("line");
    if (!Picture::PrepareProgram(program, i_View)) return;
    s_Buffer->Fill({{3}, {4, true}}, s_Lines.data(), s_Lines.size() * sizeof(DebugVertex), indices.data(),
                   indices.size(), true);
    s_Buffer->Draw(0, indices.size(), true);
}

// Even passes blur sideways into the helper, odd ones upright back into io_From, so after any
// number of rounds the result lies in io_From. The source is read by the first pass alone and may
// be larger, or io_From's own texture, since that pass writes to the helper. Depth and blending
// must be off already.
void Blur(gl::Target& io_From, gl::Target& io_Helper, unsigned i_Source, float i_Threshold, int i_Rounds,
          float i_Spread = 1) {
    gl::Program* program = gl::Program::Load("blur");
    if (!program || !program->Use()) return;
    for (int i = 0; i < i_Rounds * 2; ++i) {
        gl::Target& to = i % 2 ? io_From : io_Helper;
        to.Bind();
        program->SetTexture("u_Picture", 0, i == 0 ? i_Source : (i % 2 ? io_Helper : io_From).color());
        // The threshold belongs to the first pass only. Applied again, it would cut into what is
        // already blurred.
        program->Set("u_Threshold", i == 0 ? i_Threshold : 0.f);
        // A spread of 1 stays 1 in all rounds; a spread of 2 gives steps of 2, 2, 3, 3 texels over
        // two rounds.
        const float spread = i_Spread == 1 ? 1 : i_Spread + float(i / 2); // each round reaches farther
        program->Set("u_Step",
                     i % 2 ? Vector2(0, spread / float(to.height())) : Vector2(spread / float(to.width()), 0));
        gl::DrawFullScreen();
    }
}

void Clear(const Camera& i_Camera) {
    GLbitfield bits = 0;
    if (i_Camera.clear != ClearMode::Nothing) bits |= GL_DEPTH_BUFFER_BIT;
    if (i_Camera.clear <= ClearMode::Color) bits |= GL_COLOR_BUFFER_BIT;
    Color c = ToLinear(i_Camera.background);
    // A texture may be see-through where nothing is drawn, the screen may not. The colour is
    // multiplied by the alpha: red 1 with alpha 0.25 is cleared to 0.25, 0, 0, 0.25.
    float solid = i_Camera.target && i_Camera.clear == ClearMode::Color ? i_Camera.background.a : 1;
    glClearColor(c.r * solid, c.g * solid, c.b * solid, solid);
    glClearDepth(gl::HasReversedDepth() ? 0 : 1);
    // The depth mask also governs glClear, and the frame before may have ended with writing off.
    gl::SetDepth(true, true);
    if (bits) glClear(bits);
}

// Smoke ends softly where something solid begins, and decals lie on it: both look up how far away it is.
void LetSolidBeSeen(const Camera& i_Camera, Canvas& io_Canvas) {
    // With samples, depth is copied into the plain target and the samples are bound again for the
    // rest of the drawing. Otherwise the world's own depth is read while it is bound, or a copy of
    // it where gl::ReadWhatIsDrawn() refuses. Reading it directly needs depth writing to be off,
    // as DrawWorld() has it by then.
    const gl::Target* seen = &io_Canvas.world;
    if (Picture::bSamples) {
        io_Canvas.samples.CopyDepthTo(io_Canvas.world);
        io_Canvas.samples.Bind();
    } else if (!gl::ReadWhatIsDrawn()) {
        seen = &io_Canvas.seen;
        io_Canvas.seen.Resize(io_Canvas.world.width(), io_Canvas.world.height(), {.bColor = false, .bDepth = true});
        io_Canvas.world.CopyDepthTo(io_Canvas.seen);
        io_Canvas.world.Bind();
    }
    const Matrix4 projection = i_Camera.projection(),
                  drawn = gl::HasReversedDepth() ? gl::ReverseDepth(projection) : projection;
    // Perspective divides z * m22 + m32 by z * m23, which is the distance, leaving m22 / m23 + m32
    // / distance. An orthographic matrix has m23 = 0 and must not come here; Picture::Draw() sends
    // such cameras another way.
    s_SeenDepth = {drawn.m[2][2] / drawn.m[2][3], drawn.m[3][2]};
    // Clip depth from -1 to 1 is stored as 0 to 1. With planes at 1 and 100 this gives about
    // 1.0101 - 1.0101 / distance: 0 at the near plane, 1 at the far one.
    if (!gl::HasReversedDepth()) s_SeenDepth = {s_SeenDepth.x / 2 + 0.5f, s_SeenDepth.y / 2};
    s_Seen = seen->depth();
}

// Solid things first, then the sky in the gaps, then all that is blended. The order matters: the
// sky relies on finished depth, and decals and smoke look up the depth of what is solid.
// BindWorld() and Clear() must have run.
void DrawWorld(const Camera& i_Camera, Canvas& io_Canvas) {
    View view = MakeView(i_Camera);
    glDepthFunc(gl::HasReversedDepth() ? GL_GREATER : GL_LESS);
    gl::SetBlend(gl::Blend::None);
    gl::SetDepth(true, true);
    std::vector<std::pair<float, Renderer*>> solid, blended;
    for (Renderer* renderer : Picture::renderers()) {
        int layer = renderer->object().layer();
        if (!(i_Camera.layerMask & 1u << layer) || !view.IsForThisDistance(*renderer)) continue;
        Bounds bounds = renderer->bounds();
        if (!view.Sees(bounds)) continue;
        float distance = (bounds.center - view.eye).magnitude();
        float reach = i_Camera.cullDistances[size_t(layer)];
        // The distance counts to the near side of the sphere around the box: at 520 with a half
        // diagonal of 30 it is 490, and still drawn with a reach of 500. A reach of 0 sets no
        // limit.
        if (reach > 0 && distance - bounds.extents.magnitude() > reach) continue;
        (renderer->IsTransparent() ? blended : solid).emplace_back(distance, renderer);
    }
    // The sorting order outweighs distance. Within it, solid things go near first, so that hidden
    // pixels fail the depth test early, and blended ones far first, so that nearer ones are laid
    // over them.
    auto order = [](bool i_bFarFirst) {
        return [=](const auto& a, const auto& b) {
            if (a.second->sortingOrder != b.second->sortingOrder)
                return a.second->sortingOrder < b.second->sortingOrder;
            return i_bFarFirst ? a.first > b.first : a.first < b.first;
        };
    };
    std::sort(solid.begin(), solid.end(), order(false));
    for (auto& [distance, renderer] : solid) renderer->Draw(view);
    gl::SetCull(false);
    if (i_Camera.clear == ClearMode::Sky) DrawSky(view);
    glDepthFunc(gl::HasReversedDepth() ? GL_GREATER : GL_LESS);
    std::sort(blended.begin(), blended.end(), order(true));
    gl::SetBlend(gl::Blend::Alpha);
    // Blended things are still hidden by solid ones but write no depth, or a puff of smoke would
    // cut out what is drawn after it.
    gl::SetDepth(true, false);
    // Only now is the depth of everything solid complete. It leaves the same target bound that was
    // being drawn to, so decals can follow at once.
    LetSolidBeSeen(i_Camera, io_Canvas);
    ZoDecalRenderer::Draw(view);
    for (auto& [distance, renderer] : blended) renderer->Draw(view);
    gl::SetCull(false);
    DrawWeather(view);
    DrawLines(view);
    gl::SetBlend(gl::Blend::None);
}

// Where a camera's picture goes: the screen, or a texture.
void BindOutput(const Camera& i_Camera) {
    if (i_Camera.target)
        i_Camera.target->canvas().output.Bind();
    else
        gl::BindScreen();
    int w = i_Camera.target ? i_Camera.target->width() : Window::width(),
        h = i_Camera.target ? i_Camera.target->height() : Window::height();
    const Rect& part = i_Camera.viewport;
    // The viewport is given in shares of the output: x = 0.5 of a width of 1281 begins at pixel
    // 641. CameraOutput::Copy() reads this viewport back to learn which part to copy.
    glViewport(int(std::lround(part.x * float(w))), int(std::lround(part.y * float(h))), i_Camera.pixelWidth(),
               i_Camera.pixelHeight());
}

// Where the world is drawn, before it is turned into what a screen shows.
void BindWorld(Canvas& io_Canvas, int i_Width, int i_Height) {
    // The plain target is needed even with samples, for their depth is copied into it and their
    // colour resolved into it. Floats keep light brighter than 1 until FinishPicture().
    io_Canvas.world.Resize(i_Width, i_Height, {.bFloat = true, .bDepth = true});
    if (Picture::bSamples) io_Canvas.samples.Resize(i_Width, i_Height, {.bFloat = true, .bDepth = true, .samples = 4});
    (Picture::bSamples ? io_Canvas.samples : io_Canvas.world).Bind();
}

// Drivers finish a program when it draws for the first time, which takes long enough to be seen as a jerk: at the first
// shot, the first low pass, the first look into the cockpit. So each draws nothing once, one a frame, as soon as there is
// a first picture to look at.
void PrepareNextProgram() {
    struct First {
        const char* program;
        gl::Blend blend = gl::Blend::None;
    };
    // A program stands here twice when it is drawn with two blends, because a driver may finish it
    // separately for each.
    static constexpr First c_All[] = {{"particle", gl::Blend::Alpha},
                                      {"particle", gl::Blend::Add},
                                      {"terrain_near"},
                                      {"terrain_flat"},
                                      {"trees"},
                                      {"dial"},
                                      {"aircraft"},
                                      {"glass", gl::Blend::Alpha},
                                      {"propeller", gl::Blend::Alpha},
                                      {"lit"},
                                      {"lit", gl::Blend::Alpha},
                                      {"house"},
                                      {"scar", gl::Blend::Alpha},
                                      {"crater", gl::Blend::Premultiplied},
                                      {"rings", gl::Blend::Alpha}};
    static size_t s_Next = 0;
    // Also keeps the canvas and the triangle from being touched once they are deleted: s_Next
    // stays at the end, and statics are not made a second time.
    if (s_Next == std::size(c_All) || !Environment::Current()) return; // it matters which textures there are
    const First& next = c_All[s_Next++];
    static Canvas* s_Canvas = new Canvas;
    static Mesh* s_Triangle = new Mesh;
    // All three corners are alike, so the triangle has no area and colours no pixel, yet the draw
    // call is a real one.
    s_Triangle->vertices.resize(3);
    s_Triangle->indices = {0, 1, 2};
    if (Picture::bShadows) s_Shadow.Resize(c_ShadowSize, c_ShadowSize, c_ShadowKind);
    BindWorld(*s_Canvas, 4, 4);
    gl::SetBlend(next.blend);
    gl::SetDepth(true, next.blend == gl::Blend::None);
    glDepthFunc(gl::HasReversedDepth() ? GL_GREATER : GL_LESS);
    // There is no camera here, but a fresh number, so that PrepareProgram() sets all values
    // instead of taking the program for prepared.
    if (gl::Program* program = gl::Program::Load(next.program);
        Picture::PrepareProgram(program, {nullptr, {}, {}, {}, ++s_Number})) {
        Land::Bind(*program);
        s_Triangle->Draw();
    }
    gl::SetBlend(gl::Blend::None);
    if (s_Next < std::size(c_All)) return;
    delete std::exchange(s_Canvas, nullptr);
    delete std::exchange(s_Triangle, nullptr);
}

// From light to the colours of a screen, with all that lies over the whole picture.
void FinishPicture(const Camera& i_Camera, const Canvas& i_Canvas, const Vector2& i_Size, float i_SoftFrom) {
    // First index: whether samples are used; second: whether any effect is wanted. Pictures
    // without effects thus get the program without them.
    static constexpr const char* c_Finish[2][2] = {{"finish_smooth", "finish_smooth_effects"},
                                                   {"finish", "finish_effects"}};
    static int s_UntilPrepared = 12; // once without need, or the first fringes would come with a jerk
    // True just once, at the twelfth picture for the screen: the count reaches 0 there and the
    // test before it then stops it from falling further. Cameras with a texture don't count.
    const bool bPrepares = !i_Camera.target && s_UntilPrepared > 0 && --s_UntilPrepared == 0;
    const bool bEffects = Picture::bBloom || i_SoftFrom > 0 || i_Camera.fringes > 0 || bPrepares;
    gl::Program* program = gl::Program::Load(c_Finish[Picture::bSamples][bEffects]);
    if (!program || !program->Use()) return;
    const Environment* environment = Environment::Current();
    program->Set("u_SoftFrom", i_SoftFrom);
    program->SetTexture("u_Soft", 2, i_SoftFrom > 0 ? s_Soft[0].color() : 0);
    program->SetTexture("u_Depth", 3, i_SoftFrom > 0 ? i_Canvas.world.depth() : 0);
    // The last number tells the program which way depth runs: -1 when it is reversed.
    program->Set("u_Planes", Vector3(i_Camera.nearPlane, i_Camera.farPlane, gl::HasReversedDepth() ? -1.f : 1.f));
    program->SetTexture("u_Picture", 0, i_Canvas.world.color());
    program->SetTexture("u_Bloom", 1, Picture::bBloom ? i_Canvas.small[0].color() : 0);
    program->Set("u_Pixel", Vector2(1.f / i_Size.x, 1.f / i_Size.y));
    program->Set("u_Exposure", environment ? environment->exposure : 1.f);
    program->Set("u_Vignette", environment && !i_Camera.target ? environment->vignette : 0.f);
    program->Set("u_Blackout", i_Camera.blackout);
    program->Set("u_Fringes", i_Camera.fringes);
    gl::DrawFullScreen();
}

// Shadows, world, resolved samples, blurred copies, then the output. All full-screen steps read
// canvas.world, so it must hold the finished colour before the first of them. The shadow map and
// s_Soft are shared by all cameras, which works because each picture is finished before the next
// begins.
void DrawPicture(const Camera& i_Camera) {
    Canvas& canvas = i_Camera.target ? i_Camera.target->canvas() : s_Screen;
    // The world may have fewer or more pixels than the output: 1920 at a scale of 0.75 is drawn
    // 1440 wide. At least one pixel remains, however small the viewport.
    int w = std::max(1, int(float(i_Camera.pixelWidth()) * Picture::renderScale)),
        h = std::max(1, int(float(i_Camera.pixelHeight()) * Picture::renderScale));
    if (HasShadows()) DrawShadows(i_Camera);
    Environment* environment = Environment::Current();
    // 0 means no softness at a distance. A blur over the whole scene makes it needless, so it is
    // left out then.
    const float softFrom = Picture::bDepthOfField && Picture::sceneBlur == 0 && environment ? environment->softFrom : 0;
    BindWorld(canvas, w, h);
    Clear(i_Camera);
    DrawWorld(i_Camera, canvas);
    gl::SetDepth(false, false);
    gl::SetBlend(gl::Blend::None);
    // Turns the samples into one colour per pixel in canvas.world. Without samples the world was
    // drawn there directly and nothing is to be done.
    if (gl::Program* program = Picture::bSamples ? gl::Program::Load("resolve") : nullptr; program && program->Use()) {
        canvas.world.Bind();
        program->SetTexture("u_Samples", 0, canvas.samples.color(), true);
        gl::DrawFullScreen();
    }
    for (auto& target : canvas.small) target.Resize(std::max(1, w / 6), std::max(1, h / 6), {.bFloat = true});
    if (Picture::bBloom) Blur(canvas.small[0], canvas.small[1], canvas.world.color(), 1.6f, 2);
    if (softFrom > 0) {
        for (auto& target : s_Soft) target.Resize(std::max(1, w / 3), std::max(1, h / 3), {.bFloat = true});
        Blur(s_Soft[0], s_Soft[1], canvas.world.color(), 0, 2);
    }
    BindOutput(i_Camera);
    FinishPicture(i_Camera, canvas, {float(w), float(h)}, softFrom);
}

// What stands on the screen becomes soft; what is drawn later stays sharp. Once a frame: each stage has a sharp camera.
bool s_bBlurred = false;
// Blurs a half-size copy of the output and draws it back over the same part. Strength sets the
// rounds: 0 gives one, 0.5 gives 1 + int(2.5) = 3.
void BlurScreen(const Camera& i_Camera, float i_Strength) {
    CameraOutput::Copy(i_Camera, s_Half[0], 2);
    s_Half[1].Resize(s_Half[0].width(), s_Half[0].height(), {});
    CameraOutput::Blur(s_Half[0], s_Half[1], 1 + int(i_Strength * 5), 1);
    CameraOutput::Draw(i_Camera, s_Half[0]);
}

} // namespace

void CameraOutput::Bind(const Camera& i_Camera) {
    BindOutput(i_Camera);
}
// Copies the camera's part of its output, shrunk by i_Share. Afterwards o_Copy is still bound for
// drawing, so whoever goes on to the screen must bind the output again.
void CameraOutput::Copy(const Camera& i_Camera, gl::Target& o_Copy, int i_Share) {
    BindOutput(i_Camera);
    GLint from, part[4];
    // BindOutput() may have bound the screen or a texture, so GL itself is asked for the name
    // before o_Copy takes its place.
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &from);
    glGetIntegerv(GL_VIEWPORT, part);
    const int w = std::max(1, part[2] / i_Share), h = std::max(1, part[3] / i_Share);
    o_Copy.Resize(w, h, {});
    o_Copy.Bind();
    // Has to follow o_Copy.Bind(), which may move the reading side as well; the blit would then
    // copy the target onto itself.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(from));
    glBlitFramebuffer(part[0], part[1], part[0] + part[2], part[1] + part[3], 0, 0, w, h, GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
}
void CameraOutput::Draw(const Camera& i_Camera, const gl::Target& i_Image) {
    BindOutput(i_Camera);
    gl::Program* program = gl::Program::Load("blur"); // with no step it only draws
    if (!program || !program->Use()) return;
    gl::SetDepth(false, false);
    gl::SetBlend(gl::Blend::None);
    program->SetTexture("u_Picture", 0, i_Image.color());
    program->Set("u_Threshold", 0.f);
    program->Set("u_Step", Vector2());
    gl::DrawFullScreen();
}
void CameraOutput::Blur(gl::Target& io_Image, gl::Target& io_Helper, int i_Rounds, float i_Spread) {
    gl::SetDepth(false, false);
    gl::SetBlend(gl::Blend::None);
    // The namespace is needed, for a bare Blur would find this method itself. The image can be its
    // own source, since the first pass writes to the helper.
    engine::Blur(io_Image, io_Helper, io_Image.color(), 0, i_Rounds, i_Spread);
}
// Starts a mask of the output's size with ordinary depth, even where the world's is reversed:
// whatever is drawn into it needs a projection that is not reversed. Each call needs an EndMask(),
// or later drawing keeps the wrong clip range.
void CameraOutput::BeginMask(const Camera& i_Camera, gl::Target& o_Mask) {
    o_Mask.Resize(i_Camera.pixelWidth(), i_Camera.pixelHeight(), {.bDepth = true});
    o_Mask.Bind();
    gl::SetBlend(gl::Blend::None);
    gl::SetDepth(true, true);
    gl::SetCull(false);
    if (gl::HasReversedDepth()) glClipControl(GL_LOWER_LEFT, GL_NEGATIVE_ONE_TO_ONE);
    glDepthFunc(GL_LESS);
    glClearColor(0, 0, 0, 0);
    glClearDepth(1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

// Sets back the clip range alone. The mask stays bound and the depth test stays GL_LESS.
void CameraOutput::EndMask() {
    if (gl::HasReversedDepth()) glClipControl(GL_LOWER_LEFT, GL_ZERO_TO_ONE);
}

// Makes a program current and gives it what all programs share. False means it can't be used and
// nothing should be drawn. Values stay with a program, so they are set only once per view, while
// Use() is needed each time.
bool Picture::PrepareProgram(gl::Program* i_Program, const View& i_View) {
    if (!i_Program || !i_Program->Use()) return false;
    if (i_Program->frame == i_View.number) return true;
    i_Program->frame = i_View.number;
    static const Environment s_Default;
    const Environment& e = Environment::Current() ? *Environment::Current() : s_Default;
    i_Program->Set("u_ViewProjection", i_View.projectionFromEye);
    i_Program->Set("u_Eye", i_View.eye);
    i_Program->Set("u_Sun", e.toSun());
    i_Program->Set("u_SunColor", Part(ToLinear(e.sun, e.sunPower)));
    i_Program->Set("u_Zenith", Part(ToLinear(e.zenith)));
    i_Program->Set("u_Horizon", Part(ToLinear(e.horizon)));
    i_Program->Set("u_Glow", Part(ToLinear(e.glow, 1.4f)));
    i_Program->Set("u_Ambient", Part(ToLinear(e.ambient, 1.25f)));
    i_Program->Set("u_Haze", e.haze);
    // Degrees become shares of a whole turn: 90 is 0.25.
    i_Program->Set("u_CloudTurn", e.cloudTurn / 360);
    // Full rain leaves 0.6 of the light, half of it 0.8.
    i_Program->Set("u_LandTint", Part(ToLinear(e.landTint, 1 - 0.4f * e.rain))); // wet ground is darker
    i_Program->Set("u_SeaTint", Part(ToLinear(e.seaTint)));
    // Cut to an hour before it becomes a float, whose steps are then at most about 0.00025 s;
    // after days of running they would be coarse enough to see. It jumps back to 0 every hour.
    i_Program->Set("u_Time", float(std::fmod(Clock::time, 3600.0)));
    i_Program->SetTexture("u_Noise", 1, noise());
    i_Program->SetTexture("u_Seen", 14, s_Seen);
    i_Program->Set("u_SeenDepth", s_SeenDepth);
    i_Program->SetTexture("u_ShadowMap", 2, s_Shadow.depth());
    i_Program->SetTexture("u_Clouds", 3, e.clouds ? e.clouds->gpuId() : Texture::Black().gpuId());
    // Without shadows every point is shrunk to zero and then moved to 9, 9, 9, far outside the
    // map's range of -1 to 1.
    i_Program->Set("u_ShadowMatrix", HasShadows() && s_Shadow.depth()
                                         ? s_ShadowMatrix
                                         : Matrix4::Translate({9, 9, 9}) * Matrix4::Scale({0, 0, 0}));
    return true;
}

// A perspective camera that clears its colour gets the whole world; any other only has its output
// bound and perhaps wiped, and leaves the rest to effects and to RaiseAfterCamera().
void Picture::Draw(Camera& i_Camera) {
    if (!gl::IsReady()) return;
    if (i_Camera.clear <= ClearMode::Color && !i_Camera.bOrthographic) {
        DrawPicture(i_Camera);
        if (sceneBlur > 0 && !i_Camera.target) BlurScreen(i_Camera, sceneBlur);
    } else {
        BindOutput(i_Camera);
        const Color& c = i_Camera.background;
        // The colour goes straight to the output, past FinishPicture(), and so isn't turned into
        // linear light as in Clear().
        glClearColor(c.r, c.g, c.b, i_Camera.target ? c.a : 1);
        if (i_Camera.clear <= ClearMode::Color) glClear(GL_COLOR_BUFFER_BIT);
    }
    for (CameraEffect* effect : i_Camera.GetComponents<CameraEffect>())
        if (effect->IsActiveAndEnabled()) effect->Apply(i_Camera);
    // The exchange stands last, so only a camera that passes all other tests uses up the one blur
    // of the frame. What earlier cameras drew becomes soft, and this one's widgets come after it.
    if (blur > 0 && !i_Camera.target && i_Camera.layerMask & 1u << LayerUINoBlur && !std::exchange(s_bBlurred, true))
        BlurScreen(i_Camera, blur);
    // Effects and blurs may leave another target bound.
    BindOutput(i_Camera);
    RaiseAfterCamera(i_Camera);
}

void Picture::Draw() {
    if (!gl::IsReady()) return;
    drawCalls = 0;
    s_bBlurred = false;
    std::vector<Camera*> cameras = Camera::all();
    // Stable, so that cameras keep their order from Camera::all() within both groups.
    std::stable_partition(cameras.begin(), cameras.end(),
                          [](Camera* c) { return bool(c->target); }); // the screen shows them
    // While something covers the screen, perspective cameras that draw to it are left out. Those
    // with a texture still run, as widgets may show it.
    if (covers > 0) std::erase_if(cameras, [](const Camera* c) { return !c->target && !c->bOrthographic; });
    auto first = std::find_if(cameras.begin(), cameras.end(), [](const Camera* c) { return !c->target; });
    if (first != cameras.end() &&
        (*first)->clear > ClearMode::Color) { // widgets alone: nothing else wipes the last one away
        BindOutput(**first);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (Camera* camera : cameras) Draw(*camera);
    // Only after the last camera, so that all of them could draw the lines.
    s_Lines.clear();
    Window::Present();
    // After the picture is shown, so that a slow driver doesn't hold this one back. It changes the
    // bound target and blending, which the next frame sets anew.
    PrepareNextProgram();
}

void Picture::Line(const Vector3& a, const Vector3& b, const Color& i_Color) {
    // Without GL, Picture::Draw() returns before it clears the list, which would otherwise grow
    // without end.
    if (!gl::IsReady()) return;
    s_Lines.push_back({a, i_Color});
    s_Lines.push_back({b, i_Color});
}
void Picture::Box(const Bounds& i_Bounds, const Color& i_Color) {
    Vector3 e = i_Bounds.extents;
    // Four pairs of signs with three lines each make the twelve edges. Each line runs along one
    // axis while x and y pick the side on the other two.
    for (float x : {-1.f, 1.f})
        for (float y : {-1.f, 1.f}) {
            Line(i_Bounds.center + e * Vector3(-1, x, y), i_Bounds.center + e * Vector3(1, x, y), i_Color);
            Line(i_Bounds.center + e * Vector3(x, -1, y), i_Bounds.center + e * Vector3(x, 1, y), i_Color);
            Line(i_Bounds.center + e * Vector3(x, y, -1), i_Bounds.center + e * Vector3(x, y, 1), i_Color);
        }
}
void Picture::Sphere(const Vector3& i_Center, float i_Radius, const Color& i_Color) {
    // Three circles, one around each axis, of 24 pieces of 15 degrees: 72 lines in all. The last
    // piece ends at 360 degrees and closes the circle.
    for (int i = 0; i < 24; ++i) {
        float a = float(i) * c_Pi / 12, b = float(i + 1) * c_Pi / 12;
        Vector2 p(std::cos(a) * i_Radius, std::sin(a) * i_Radius), q(std::cos(b) * i_Radius, std::sin(b) * i_Radius);
        Line(i_Center + Vector3(p.x, p.y, 0), i_Center + Vector3(q.x, q.y, 0), i_Color);
        Line(i_Center + Vector3(p.x, 0, p.y), i_Center + Vector3(q.x, 0, q.y), i_Color);
        Line(i_Center + Vector3(0, p.x, p.y), i_Center + Vector3(0, q.x, q.y), i_Color);
    }
}

} // namespace engine
