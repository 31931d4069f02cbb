#include "engine/render/weather.h"

#include "engine/random/random.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/gl.h"
#include "engine/render/renderer.h"
#include "engine/time/clock.h"

#include <cmath>

namespace engine {
namespace {

constexpr int c_Flakes =
    6000; // in a box around the eye, which comes along: who leaves on one side comes in on the other
constexpr int c_Drops = 2600;       // so many of them in the rain
constexpr float c_Box = 30;         // m
constexpr float c_Shutter = 0.022f; // s that a drop draws its streak

struct DropCorner {
    Vector3 place; // in the box
    float along, across;
};
gl::Buffer& Drops() {
    static gl::Buffer* s_Drops = new gl::Buffer;
    if (!s_Drops->IsEmpty()) return *s_Drops;
    Random random(5);
    std::vector<DropCorner> corners;
    std::vector<uint32_t> indices;
    for (uint32_t i = 0; i < c_Flakes; ++i) {
        const Vector3 place(random.Value(), random.Value(), random.Value());
        for (float along : {-1.f, 1.f})
            for (float across : {-1.f, 1.f}) corners.push_back({place, along, across});
        for (uint32_t k : {0u, 1u, 2u, 2u, 1u, 3u}) indices.push_back(i * 4 + k);
    }
    s_Drops->Fill({{3}, {2}}, corners.data(), corners.size() * sizeof(DropCorner), indices.data(), indices.size());
    return *s_Drops;
}

// How fast the eye flies, from where it was in the last picture. One that jumped has no speed.
Vector3 SpeedOf(const View& i_View) {
    static Vector3 s_Eye, s_Speed;
    static double s_Time = 0;
    if (i_View.camera && i_View.camera->target) return {};
    const double passed = Clock::time - s_Time;
    if (passed > 0) {
        const Vector3 speed = (i_View.eye - s_Eye) * float(1 / passed);
        s_Speed = speed.magnitude() < 400 && passed < 0.5 ? Lerp(s_Speed, speed, 0.35f) : Vector3();
        s_Eye = i_View.eye;
        s_Time = Clock::time;
    }
    return s_Speed;
}

} // namespace

void DrawWeather(const View& i_View) {
    const Environment* sky = Environment::Current();
    if (!sky || (sky->rain <= 0 && sky->snow <= 0)) return;
    gl::Program* program = gl::Program::Load("weather");
    if (!Picture::PrepareProgram(program, i_View)) return;
    const bool bSnow = sky->snow > 0;
    const Vector3 fall =
        bSnow ? Vector3(1.4f * sky->wind, -1.6f, 0.6f * sky->wind) : Vector3(2.2f * sky->wind, -9, sky->wind);
    const Vector3 seen = fall - SpeedOf(i_View);
    auto part = [&](float i_Eye, float i_Fall) { // of the box: what came by since the beginning
        const double way = double(i_Fall) * Clock::time - double(i_Eye);
        return float(way / c_Box - std::floor(way / c_Box));
    };
    program->Set("u_Passed",
                 Vector3(part(i_View.eye.x, fall.x), part(i_View.eye.y, fall.y), part(i_View.eye.z, fall.z)));
    program->Set("u_Box", c_Box);
    program->Set("u_Streak", seen * (c_Shutter / 2));
    program->Set("u_Width", bSnow ? 0.022f : 0.006f);
    program->Set("u_Strength", bSnow ? 0.85f : 0.3f);
    gl::SetBlend(gl::Blend::Alpha);
    const float dense = Clamp01(bSnow ? sky->snow : sky->rain);
    Drops().Draw(0, size_t(float(bSnow ? c_Flakes : c_Drops) * dense) * 6);
    ++Picture::drawCalls;
}

} // namespace engine
