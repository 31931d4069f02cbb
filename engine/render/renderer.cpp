#include "engine/render/renderer.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/random/random.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/gl.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/window.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace engine {

void RaiseBeforeCamera(Camera& i_Camera);
void RaiseAfterCamera(Camera& i_Camera);

// --- environment ---

namespace {
std::vector<Environment*> s_Environments;
std::vector<Renderer*> s_Renderers;
} // namespace

Vector3 Environment::toSun() const { return Quaternion::Euler(-sunHeight, sunHeading, 0) * Vector3::Forward(); }
Environment* Environment::Current() { return s_Environments.empty() ? nullptr : s_Environments.back(); }
void Environment::OnEnabled() { s_Environments.push_back(this); }
void Environment::OnDisabled() { std::erase(s_Environments, this); }
void Environment::Visit(Fields& v) {
    v("sunHeight", sunHeight), v("sunHeading", sunHeading);
    v("sun", sun), v("zenith", zenith), v("horizon", horizon), v("glow", glow), v("ambient", ambient);
    v("sunPower", sunPower), v("haze", haze), v("exposure", exposure), v("vignette", vignette);
    v("clouds", clouds), v("cloudCover", cloudCover), v("cloudSeed", cloudSeed);
}

// --- renderers ---

void Renderer::OnEnabled() { s_Renderers.push_back(this); }
void Renderer::OnDisabled() { std::erase(s_Renderers, this); }
const std::vector<Renderer*>& Picture::renderers() { return s_Renderers; }

bool View::Sees(const Bounds& b) const {
    for (const Vector4& p : planes)
        if (Dot(p.xyz(), b.center) + p.w + std::fabs(p.x) * b.extents.x + std::fabs(p.y) * b.extents.y +
                std::fabs(p.z) * b.extents.z < 0)
            return false;
    return true;
}

Material& MeshRenderer::material() {
    if (!std::exchange(m_bOwnMaterial, true)) m_Material = std::make_shared<Material>(m_Material ? m_Material->Copy() : Material());
    return *m_Material;
}
Bounds MeshRenderer::localBounds() const { return m_Mesh ? m_Mesh->bounds() : Bounds(); }
Bounds MeshRenderer::bounds() const {
    Bounds local = localBounds();
    const Transform& place = transform();
    Vector3 extents;
    for (int axis = 0; axis < 3; ++axis) {
        Vector3 part = place.TransformVector({axis == 0 ? local.extents.x : 0, axis == 1 ? local.extents.y : 0, axis == 2 ? local.extents.z : 0});
        extents += Vector3(std::fabs(part.x), std::fabs(part.y), std::fabs(part.z));
    }
    return {place.TransformPoint(local.center), extents};
}
bool MeshRenderer::IsTransparent() const { return m_Material && m_Material->queue >= 3000; }
void MeshRenderer::Draw(const View& i_View) {
    if (!m_Mesh || !m_Material) return;
    gl::Program* program = gl::Program::Load(m_Material->shader);
    if (!Picture::PrepareProgram(program, i_View)) return;
    program->Set("u_Model", transform().localToWorld());
    if (m_Material->shader == "lit") { // what a material may leave out
        program->Set("_Color", Color());
        program->Set("_Gloss", 0.2f);
        program->Set("_Emission", 0.f);
        program->Set("_Opacity", 1.f);
    }
    m_Material->Apply(*program);
    gl::SetCull(!m_Material->bTwoSided);
    m_Mesh->Draw();
    ++Picture::drawCalls;
}
void MeshRenderer::DrawShadow(gl::Program& i_Program) {
    if (!m_Mesh || IsTransparent()) return;
    i_Program.Set("u_Model", transform().localToWorld());
    m_Mesh->Draw();
}

// --- noise: soft clouds, ridges, and the slope of waves, tiling ---

unsigned Picture::noise() {
    static std::unique_ptr<Texture> s_Noise;
    if (s_Noise) return s_Noise->gpuId();
    constexpr int n = 512;
    auto layer = [](int i_Cells, int i_Seed) { // slopes at the corners of a grid, joined smoothly
        std::vector<Vector2> grid(size_t(i_Cells * i_Cells));
        std::vector<float> out(size_t(n * n));
        Random random(i_Seed);
        for (Vector2& g : grid) {
            float turn = random.Value() * 2 * c_Pi;
            g = {std::cos(turn), std::sin(turn)};
        }
        for (int y = 0; y < n; ++y)
            for (int x = 0; x < n; ++x) {
                float fx = float(x) * float(i_Cells) / n, fy = float(y) * float(i_Cells) / n;
                int x0 = int(fx), y0 = int(fy);
                float tx = fx - float(x0), ty = fy - float(y0);
                auto at = [&](int cx, int cy) {
                    Vector2 g = grid[size_t(((y0 + cy) % i_Cells) * i_Cells + (x0 + cx) % i_Cells)];
                    return g.x * (tx - float(cx)) + g.y * (ty - float(cy));
                };
                float sx = tx * tx * tx * (tx * (tx * 6 - 15) + 10), sy = ty * ty * ty * (ty * (ty * 6 - 15) + 10);
                out[size_t(y * n + x)] = Clamp01(0.5f + 0.85f * Lerp(Lerp(at(0, 0), at(1, 0), sx), Lerp(at(0, 1), at(1, 1), sx), sy));
            }
        return out;
    };
    std::vector<float> soft(size_t(n * n)), ridged(soft);
    float weight = 0.5f;
    for (int octave = 0, cells = 6; octave < 6; ++octave, cells *= 2, weight *= 0.55f) {
        auto a = layer(cells, 11 + octave), b = layer(cells * 2, 51 + octave);
        for (size_t i = 0; i < soft.size(); ++i) {
            soft[i] += (a[i] - 0.5f) * weight * 2;
            ridged[i] += (1 - std::fabs(b[i] * 2 - 1)) * weight;
        }
    }
    // A sea is many waves that mostly run with the wind; whole numbers of them fit into the picture, so it tiles.
    std::vector<Vector2> slopes(size_t(n * n));
    std::vector<float> sine(size_t(n), 0.f);
    for (int i = 0; i < n; ++i) sine[size_t(i)] = std::sin(2 * c_Pi * float(i) / n);
    Random random(5);
    for (int wave = 0; wave < 90; ++wave) {
        float count = 3 * std::pow(30.f, float(wave) / 90), turn = 0.4f + (random.Value() + random.Value() - 1) * 1.5f;
        int kx = int(std::lround(std::cos(turn) * count)), ky = int(std::lround(std::sin(turn) * count)), phase = random.Range(0, n);
        float steep = std::pow(std::max(1.f, Vector2(float(kx), float(ky)).magnitude()), -0.45f);
        Vector2 way = Vector2(float(kx), float(ky)).normalized() * steep;
        for (int y = 0; y < n; ++y)
            for (int x = 0; x < n; ++x) slopes[size_t(y * n + x)] += way * sine[size_t((kx * x + ky * y + phase) & (n - 1))];
    }
    std::vector<uint8_t> pixels(size_t(n * n) * 4);
    for (size_t i = 0; i < soft.size(); ++i) {
        uint8_t* p = &pixels[i * 4];
        p[0] = uint8_t(Clamp01(0.5f + soft[i] * 0.75f) * 255);
        p[1] = uint8_t(Clamp01(ridged[i] * 0.95f) * 255);
        p[2] = uint8_t(Clamp01(0.5f + slopes[i].x * 0.13f) * 255);
        p[3] = uint8_t(Clamp01(0.5f + slopes[i].y * 0.13f) * 255);
    }
    s_Noise = std::make_unique<Texture>(n, n, std::move(pixels));
    s_Noise->bRepeat = s_Noise->bMipmaps = true;
    s_Noise->bColor = false;
    return s_Noise->gpuId();
}

// --- the picture ---

namespace {

gl::Target s_Shadow, s_World, s_Samples, s_Small[2], s_Half[2];
Matrix4 s_ShadowMatrix;
int64_t s_Number = 0;

struct DebugVertex {
    Vector3 position;
    Color32 color;
};
std::vector<DebugVertex> s_Lines;

Color ToLinear(const Color& c, float i_Power = 1) {
    return {std::pow(c.r, 2.2f) * i_Power, std::pow(c.g, 2.2f) * i_Power, std::pow(c.b, 2.2f) * i_Power, 1};
}
Vector3 Part(const Color& c) { return {c.r, c.g, c.b}; }

View MakeView(const Camera& i_Camera) {
    View view{&i_Camera, i_Camera.transform().position(), {}, {}, ++s_Number};
    Matrix4 plain = i_Camera.projection() * i_Camera.view();
    for (int i = 0; i < 6; ++i) { // left, right, bottom, top, near, far from the rows of the matrix
        int row = i / 2;
        float sign = i % 2 ? -1.f : 1.f;
        Vector4 p(plain.m[0][3] + sign * plain.m[0][row], plain.m[1][3] + sign * plain.m[1][row],
                  plain.m[2][3] + sign * plain.m[2][row], plain.m[3][3] + sign * plain.m[3][row]);
        view.planes[i] = p * (1 / p.xyz().magnitude());
    }
    view.viewProjection = gl::HasReversedDepth() ? gl::ReverseDepth(i_Camera.projection()) * i_Camera.view() : plain;
    return view;
}

void DrawShadows(const Camera& i_Camera) {
    s_Shadow.Resize(2048, 2048, {.bColor = false, .bDepth = true, .bShadow = true});
    Environment* environment = Environment::Current();
    Vector3 toSun = environment ? environment->toSun() : Vector3(0, 1, 0);
    constexpr float c_Reach = 28;
    Vector3 middle = i_Camera.transform().position() + i_Camera.transform().forward() * 17;
    Quaternion turn = Quaternion::LookRotation(-toSun);
    // Whole texels only, or the edges crawl when the camera moves.
    Vector3 seen = turn.inverse() * middle;
    float texel = 2 * c_Reach / 2048;
    seen.x = std::floor(seen.x / texel) * texel, seen.y = std::floor(seen.y / texel) * texel;
    middle = turn * seen;
    Matrix4 view = Matrix4::TRS(turn.inverse() * -middle, turn.inverse(), Vector3::One());
    s_ShadowMatrix = Matrix4::Orthographic(-c_Reach, c_Reach, -c_Reach, c_Reach, -120, 120) * view;
    s_Shadow.Bind();
    glClipControl(GL_LOWER_LEFT, GL_NEGATIVE_ONE_TO_ONE);
    gl::SetDepth(true, true);
    glDepthFunc(GL_LESS);
    glClearDepth(1);
    glClear(GL_DEPTH_BUFFER_BIT);
    gl::SetCull(false);
    if (gl::Program* program = gl::Program::Load("shadow"); program && program->Use()) {
        program->Set("u_ViewProjection", s_ShadowMatrix);
        for (Renderer* renderer : s_Renderers)
            if (renderer->bCastsShadow && (renderer->bounds().center - middle).magnitude() < c_Reach + renderer->bounds().extents.magnitude())
                renderer->DrawShadow(*program);
    }
    if (gl::HasReversedDepth()) glClipControl(GL_LOWER_LEFT, GL_ZERO_TO_ONE);
}

void DrawSky(const View& i_View) {
    gl::Program* program = gl::Program::Load("sky");
    if (!Picture::PrepareProgram(program, i_View)) return;
    Matrix4 turned = i_View.camera->view();
    turned.m[3][0] = turned.m[3][1] = turned.m[3][2] = 0;
    program->Set("u_ToWorld", (i_View.camera->projection() * turned).inverse());
    glDepthFunc(gl::HasReversedDepth() ? GL_GEQUAL : GL_LEQUAL);
    gl::SetDepth(true, false);
    gl::DrawFullScreen();
    gl::SetDepth(true, true);
}

void DrawLines(const View& i_View) {
    if (s_Lines.empty()) return;
    static gl::Buffer* s_Buffer = new gl::Buffer;
    std::vector<uint32_t> indices(s_Lines.size());
    for (size_t i = 0; i < indices.size(); ++i) indices[i] = uint32_t(i);
    gl::Program* program = gl::Program::Load("line");
    if (!Picture::PrepareProgram(program, i_View)) return;
    s_Buffer->Fill({{3}, {4, true}}, s_Lines.data(), s_Lines.size() * sizeof(DebugVertex), indices.data(), indices.size(), true);
    s_Buffer->Draw(0, indices.size(), true);
}

void Blur(gl::Target& io_From, gl::Target& io_Helper, unsigned i_Source, float i_Threshold, int i_Rounds) {
    gl::Program* program = gl::Program::Load("blur");
    if (!program || !program->Use()) return;
    for (int i = 0; i < i_Rounds * 2; ++i) {
        gl::Target& to = i % 2 ? io_From : io_Helper;
        to.Bind();
        program->SetTexture("u_Picture", 0, i == 0 ? i_Source : (i % 2 ? io_Helper : io_From).color());
        program->Set("u_Threshold", i == 0 ? i_Threshold : 0.f);
        program->Set("u_Step", i % 2 ? Vector2(0, 1.f / float(to.height())) : Vector2(1.f / float(to.width()), 0));
        gl::DrawFullScreen();
    }
}

void Clear(const Camera& i_Camera) {
    GLbitfield bits = 0;
    if (i_Camera.clear != ClearMode::Nothing) bits |= GL_DEPTH_BUFFER_BIT;
    if (i_Camera.clear <= ClearMode::Color) bits |= GL_COLOR_BUFFER_BIT;
    Color c = ToLinear(i_Camera.background);
    glClearColor(c.r, c.g, c.b, 1);
    glClearDepth(gl::HasReversedDepth() ? 0 : 1);
    gl::SetDepth(true, true);
    if (bits) glClear(bits);
}

void DrawWorld(const Camera& i_Camera) {
    View view = MakeView(i_Camera);
    glDepthFunc(gl::HasReversedDepth() ? GL_GREATER : GL_LESS);
    gl::SetBlend(gl::Blend::None);
    gl::SetDepth(true, true);
    std::vector<std::pair<float, Renderer*>> solid, blended;
    for (Renderer* renderer : s_Renderers) {
        int layer = renderer->object().layer();
        if (!(i_Camera.layerMask & 1u << layer)) continue;
        Bounds bounds = renderer->bounds();
        if (!view.Sees(bounds)) continue;
        float distance = (bounds.center - view.eye).magnitude();
        float reach = i_Camera.cullDistances[size_t(layer)];
        if (reach > 0 && distance - bounds.extents.magnitude() > reach) continue;
        (renderer->IsTransparent() ? blended : solid).emplace_back(distance, renderer);
    }
    auto order = [](bool i_bFarFirst) {
        return [=](const auto& a, const auto& b) {
            if (a.second->sortingOrder != b.second->sortingOrder) return a.second->sortingOrder < b.second->sortingOrder;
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
    gl::SetDepth(true, false);
    for (auto& [distance, renderer] : blended) renderer->Draw(view);
    gl::SetCull(false);
    DrawLines(view);
    gl::SetBlend(gl::Blend::None);
}

void Finish(int i_Width, int i_Height) {
    gl::SetDepth(false, false);
    gl::SetBlend(gl::Blend::None);
    for (auto& target : s_Small) target.Resize(std::max(1, i_Width / 6), std::max(1, i_Height / 6), {.bFloat = true});
    if (Picture::bBloom) Blur(s_Small[0], s_Small[1], s_World.color(), 1.6f, 2);
    gl::BindScreen();
    gl::Program* program = gl::Program::Load(Picture::bSamples ? "finish" : "finish_smooth");
    if (!program || !program->Use()) return;
    Environment* environment = Environment::Current();
    program->SetTexture("u_Picture", 0, s_World.color());
    program->SetTexture("u_Bloom", 1, Picture::bBloom ? s_Small[0].color() : 0);
    program->Set("u_Pixel", Vector2(1.f / float(i_Width), 1.f / float(i_Height)));
    program->Set("u_Exposure", environment ? environment->exposure : 1.f);
    program->Set("u_Vignette", environment ? environment->vignette : 0.f);
    gl::DrawFullScreen();
}

// What stands on the screen becomes soft; what is drawn later stays sharp.
void BlurScreen() {
    int w = Window::width() / 2, h = Window::height() / 2;
    for (auto& target : s_Half) target.Resize(w, h, {});
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    s_Half[0].Bind();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, Window::width(), Window::height(), 0, 0, w, h, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    gl::SetDepth(false, false);
    gl::SetBlend(gl::Blend::None);
    Blur(s_Half[0], s_Half[1], s_Half[0].color(), 0, 1 + int(Picture::blur * 5));
    gl::BindScreen();
    gl::Program* program = gl::Program::Load("blur");
    if (!program || !program->Use()) return;
    program->SetTexture("u_Picture", 0, s_Half[0].color());
    program->Set("u_Threshold", 0.f);
    program->Set("u_Step", Vector2());
    gl::DrawFullScreen();
}

} // namespace

bool Picture::PrepareProgram(gl::Program* i_Program, const View& i_View) {
    if (!i_Program || !i_Program->Use()) return false;
    if (i_Program->frame == i_View.number) return true;
    i_Program->frame = i_View.number;
    static const Environment s_Default;
    const Environment& e = Environment::Current() ? *Environment::Current() : s_Default;
    i_Program->Set("u_ViewProjection", i_View.viewProjection);
    i_Program->Set("u_Eye", i_View.eye);
    i_Program->Set("u_Sun", e.toSun());
    i_Program->Set("u_SunColor", Part(ToLinear(e.sun, e.sunPower)));
    i_Program->Set("u_Zenith", Part(ToLinear(e.zenith)));
    i_Program->Set("u_Horizon", Part(ToLinear(e.horizon)));
    i_Program->Set("u_Glow", Part(ToLinear(e.glow, 1.4f)));
    i_Program->Set("u_Ambient", Part(ToLinear(e.ambient, 1.25f)));
    i_Program->Set("u_Haze", e.haze);
    i_Program->Set("u_Time", float(std::fmod(Clock::time, 3600.0)));
    i_Program->SetTexture("u_Noise", 1, noise());
    i_Program->SetTexture("u_ShadowMap", 2, s_Shadow.depth());
    if (e.clouds && e.clouds->bColor) e.clouds->bColor = false, e.clouds->bMipmaps = e.clouds->bRepeat = true;
    i_Program->SetTexture("u_Clouds", 3, e.clouds ? e.clouds->gpuId() : Texture::Black().gpuId());
    i_Program->Set("u_ShadowMatrix", bShadows && s_Shadow.depth() ? s_ShadowMatrix : Matrix4::Scale({0, 0, 0}) * Matrix4::Translate({9, 9, 9}));
    return true;
}

void Picture::Draw() {
    if (!gl::IsReady()) return;
    drawCalls = 0;
    bool bBlurred = blur <= 0, bCleared = false;
    for (Camera* camera : std::vector(Camera::all())) {
        RaiseBeforeCamera(*camera);
        bool bWorld = camera->clear <= ClearMode::Color && !camera->bOrthographic;
        if (bWorld) {
            if (bShadows) DrawShadows(*camera);
            int w = std::max(1, int(float(camera->pixelWidth()) * renderScale)), h = std::max(1, int(float(camera->pixelHeight()) * renderScale));
            s_World.Resize(w, h, {.bFloat = true, .bDepth = !bSamples});
            if (bSamples) s_Samples.Resize(w, h, {.bFloat = true, .bDepth = true, .samples = 4});
            (bSamples ? s_Samples : s_World).Bind();
            Clear(*camera);
            DrawWorld(*camera);
            if (gl::Program* program = bSamples ? gl::Program::Load("resolve") : nullptr; program && program->Use()) {
                gl::SetDepth(false, false);
                s_World.Bind();
                program->SetTexture("u_Samples", 0, s_Samples.color(), true);
                gl::DrawFullScreen();
            }
            Finish(w, h);
        } else {
            gl::BindScreen();
            if (camera->clear <= ClearMode::Color || !bCleared) {
                Color c = camera->background;
                glClearColor(c.r, c.g, c.b, 1);
                if (camera->clear <= ClearMode::Color) glClear(GL_COLOR_BUFFER_BIT);
            }
        }
        bCleared = true;
        if (!bBlurred && camera->layerMask & 1u << LayerUINoBlur) {
            BlurScreen();
            bBlurred = true;
        }
        gl::BindScreen();
        RaiseAfterCamera(*camera);
    }
    s_Lines.clear();
    Window::Present();
}

void Picture::Line(const Vector3& a, const Vector3& b, const Color& i_Color) {
    if (!gl::IsReady()) return;
    s_Lines.push_back({a, i_Color});
    s_Lines.push_back({b, i_Color});
}
void Picture::Box(const Bounds& i_Bounds, const Color& i_Color) {
    Vector3 e = i_Bounds.extents;
    for (float x : {-1.f, 1.f})
        for (float y : {-1.f, 1.f}) {
            Line(i_Bounds.center + e * Vector3(-1, x, y), i_Bounds.center + e * Vector3(1, x, y), i_Color);
            Line(i_Bounds.center + e * Vector3(x, -1, y), i_Bounds.center + e * Vector3(x, 1, y), i_Color);
            Line(i_Bounds.center + e * Vector3(x, y, -1), i_Bounds.center + e * Vector3(x, y, 1), i_Color);
        }
}
void Picture::Sphere(const Vector3& i_Center, float i_Radius, const Color& i_Color) {
    for (int i = 0; i < 24; ++i) {
        float a = float(i) * c_Pi / 12, b = float(i + 1) * c_Pi / 12;
        Vector2 p(std::cos(a) * i_Radius, std::sin(a) * i_Radius), q(std::cos(b) * i_Radius, std::sin(b) * i_Radius);
        Line(i_Center + Vector3(p.x, p.y, 0), i_Center + Vector3(q.x, q.y, 0), i_Color);
        Line(i_Center + Vector3(p.x, 0, p.y), i_Center + Vector3(q.x, 0, q.y), i_Color);
        Line(i_Center + Vector3(0, p.x, p.y), i_Center + Vector3(0, q.x, q.y), i_Color);
    }
}

} // namespace engine

template struct engine::Class<engine::Environment>;
template struct engine::Class<engine::MeshRenderer>;
