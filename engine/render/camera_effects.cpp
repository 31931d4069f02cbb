/*
 * Redraws a camera's finished image with a blur or with lines around marked objects. Each effect
 * first asks IsReady for its programs, then renders into static targets that all effects of its
 * type share, and draws the result back onto the camera's output. Enabled Outlined components
 * enter themselves in a common list, from which OutlineEffect draws a mask.
 */
#include "engine/render/camera_effects.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/camera_output.h"
#include "engine/render/gl.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"

namespace engine {

bool CameraEffect::IsReady(const char* i_Program) {
    gl::Program* program = gl::Program::Load(i_Program);
    // On success the program stays in use, so of several checks in a row the last one decides
    // which is current.
    if (program && program->Use()) return true;
    Log::Warning("The effect on {} does not run here, and is off.", object().name());
    SetEnabled(false);
    return false;
}

void BlurEffect::Visit(Fields& v) {
    v("downSample", downSample);
    v("iterations", iterations);
    v("size", size);
}
void BlurEffect::Apply(const Camera& i_Camera) {
    static gl::Target s_Image, s_Helper; // one camera after the other
    if (!IsReady("blur")) return;
    // The clamp keeps the share between 1 and 256, whatever number was set.
    const int share = 1 << std::clamp(downSample, 0, 8);
    CameraOutput::Copy(i_Camera, s_Image, share);
    s_Helper.Resize(s_Image.width(), s_Image.height(), {});
    // The spread shrinks with the image: downSample 2 gives a share of 4, and a size of 8 is
    // passed on as 2.
    CameraOutput::Blur(s_Image, s_Helper, iterations, size / float(share));
    CameraOutput::Draw(i_Camera, s_Image);
}

static std::vector<Outlined*>& Marked() {
    // Allocated once and not destroyed at exit, so components that are disabled late still find
    // the list.
    static auto* s_All = new std::vector<Outlined*>;
    return *s_All;
}
const std::vector<Outlined*>& Outlined::all() {
    return Marked();
}
void Outlined::OnEnabled() {
    Marked().push_back(this);
}
void Outlined::OnDisabled() {
    std::erase(Marked(), this);
}

void OutlineEffect::Visit(Fields& v) {
    v("lineColor", lineColor);
    v("lineThickness", lineThickness);
}
void OutlineEffect::Apply(const Camera& i_Camera) {
    static gl::Target s_Mask;
    // Both programs are checked before the mask is begun, so an early return leaves no mask open.
    if (Outlined::all().empty() || !IsReady("mask") || !IsReady("outline")) return;
    CameraOutput::BeginMask(i_Camera, s_Mask);
    gl::Program* mask = gl::Program::Load("mask");
    // The check for "outline" came last and left that program in use.
    mask->Use();
    mask->Set("u_ViewProjection", i_Camera.projection() * i_Camera.view());
    for (const Outlined* marked : Outlined::all()) {
        // Erasers write 0 over the 1 of what is outlined, which takes them out of the mask.
        mask->Set("u_Value", marked->IsEraser() ? 0.f : 1.f);
        for (Renderer* renderer : marked->GetComponents<Renderer>()) renderer->DrawShadow(*mask);
    }
    CameraOutput::EndMask();
    CameraOutput::Bind(i_Camera);
    gl::SetDepth(false, false);
    gl::SetBlend(gl::Blend::Alpha);
    gl::Program* outline = gl::Program::Load("outline");
    outline->Use();
    outline->SetTexture("u_Mask", 0, s_Mask.color());
    // A thickness of 1 becomes 0.001 across and 0.002 up.
    outline->Set("u_Thickness", Vector2(lineThickness, lineThickness * 2) / 1000);
    outline->Set("u_Color", lineColor);
    gl::DrawFullScreen();
    gl::SetBlend(gl::Blend::None);
}

} // namespace engine

template struct engine::Class<engine::BlurEffect>;
template struct engine::Class<engine::OutlineEffect>;
template struct engine::Class<engine::Outlined>;
template struct engine::Class<engine::OutlineEraser>;
