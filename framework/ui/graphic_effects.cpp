/*
 * Connects effect components to the material of the widget beside them. OnEnabled sees to the
 * right shader and subscribes Render to the widget's draw event. Render writes the widget's
 * corners and then lets the subclass add its own values through OnBeforeRender.
 */
#include "framework/ui/graphic_effects.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace framework {

Visual* UIGfx::Widget() const {
    if (!m_Widget) m_Widget = GetComponent<Visual>();
    return m_Widget.get();
}
void UIGfx::OnEnabled() {
    Visual* widget = Widget();
    if (!widget) return;
    constexpr const char* c_Shader = "ui_effects";
    // A material that already has this shader is kept, so a second effect on the widget writes
    // into the same one.
    if (!widget->material() || widget->material()->shader != c_Shader)
        widget->SetMaterial(std::make_shared<Material>(c_Shader));
    m_WhileEnabled.To(widget->onBeforeDraw(), this, &UIGfx::Render); // what it wrote last stays
}
void UIGfx::Render(Material& io_Material) {
    auto corners = Widget()->worldCorners();
    io_Material.Set("_Widget", std::vector{Vector4(corners[0].x, corners[0].y, corners[2].x, corners[2].y)});
    OnBeforeRender(io_Material);
}

void UIGfx_GrayScale::Visit(Fields& v) {
    v("intensity", m_Intensity);
}
void UIGfx_GrayScale::OnBeforeRender(Material& io_Material) {
    // Clamped here too because Visit reaches the field without the setter: a stored 1.5 arrives as
    // 1.
    io_Material.Set("_GrayScale_Intensity", Clamp01(m_Intensity));
}

void UIGfx_Shine::Visit(Fields& v) {
    v("width", m_Width);
    v("center", m_Center);
    v("intensity", m_Intensity);
    v("softness", m_Softness);
    v("lineAngle", m_LineAngle);
}
void UIGfx_Shine::OnBeforeRender(Material& io_Material) {
    io_Material.Set("_Shine_Width", Clamp01(m_Width));
    io_Material.Set("_Shine_Center", Clamp(m_Center, -2, 2));
    io_Material.Set("_Shine_Intensity", Clamp01(m_Intensity));
    io_Material.Set("_Shine_Softness", Clamp01(m_Softness));
    // Limits and does not wrap: 370 becomes 360, not 10.
    io_Material.Set("_Shine_LineAngle", Clamp(m_LineAngle, 0, 360));
}

} // namespace framework

template struct engine::Class<framework::UIGfx_GrayScale>;
template struct engine::Class<framework::UIGfx_Shine>;
