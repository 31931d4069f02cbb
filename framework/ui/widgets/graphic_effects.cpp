/*
 * Hands the settings of graphic effects to a widget's material just before it is drawn. On
 * enabling, the base class sees to it that the material uses the common effects shader and hooks
 * Render to the widget's draw event. Render writes the widget's corners and size, then calls
 * OnBeforeRender, where each effect adds its own values. Every effect uses its own name prefix, so
 * several can write to one material without overwriting each other.
 */
#include "framework/ui/widgets/graphic_effects.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace framework {

Visual* UIGfx::Widget() const {
    // Looked up once and then kept. As long as none is found, each call searches again.
    if (!m_Widget) m_Widget = GetComponent<Visual>();
    return m_Widget.get();
}
void UIGfx::OnEnabled() {
    Visual* widget = Widget();
    if (!widget) return;
    constexpr const char* c_Shader = "ui_effects";
    // A material that already has this shader is kept. A second effect on the same widget thus
    // joins the first one's material instead of replacing it and losing its values.
    if (!widget->material() || widget->material()->shader != c_Shader)
        widget->SetMaterial(std::make_shared<Material>(c_Shader));
    m_WhileEnabled.To(widget->onBeforeDraw(), this, &UIGfx::Render); // what it wrote last stays
}
void UIGfx::Render(Material& io_Material) {
    // The widget is not checked here, because OnEnabled hooks this method only after it has found
    // one.
    auto corners = Widget()->worldCorners();
    // Two corners are packed into one vector: (10, 20) and (110, 70) become (10, 20, 110, 70).
    io_Material.Set("_Widget", std::vector{Vector4(corners[0].x, corners[0].y, corners[2].x, corners[2].y)});
    io_Material.Set("_WidgetSize", std::vector{Vector4(float(Widget()->width()), float(Widget()->height()), 0, 0)});
    // The common values are written first, so an effect finds them already in the material.
    OnBeforeRender(io_Material);
}

void UIGfx_GrayScale::Visit(Fields& v) {
    v("intensity", m_Intensity);
}
void UIGfx_GrayScale::OnBeforeRender(Material& io_Material) {
    // Limited on the way out only: a setting of 1.5 is sent as 1, while the field keeps its value.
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
    // The centre has a wider range than the others: 1.5 passes unchanged here, where a width of
    // 1.5 becomes 1.
    io_Material.Set("_Shine_Center", Clamp(m_Center, -2, 2));
    io_Material.Set("_Shine_Intensity", Clamp01(m_Intensity));
    io_Material.Set("_Shine_Softness", Clamp01(m_Softness));
    // Limited, not wrapped round: 370 becomes 360 and not 10.
    io_Material.Set("_Shine_LineAngle", Clamp(m_LineAngle, 0, 360));
}

void UIGfx_RoundCorners::Visit(Fields& v) {
    v("radius", m_Radius);
}
void UIGfx_RoundCorners::OnBeforeRender(Material& io_Material) {
    // Only negative values are caught, as 0. There is no upper limit here, not even the widget's
    // size.
    io_Material.Set("_RoundCorners_Radius", std::max(m_Radius, 0.f));
}

void UIGfx_Stripes::Visit(Fields& v) {
    v("backgroundTransparency", m_bBackgroundTransparency);
    v("colorTop", m_ColorTop);
    v("colorBottom", m_ColorBottom);
    v("thickness", m_Thickness);
    v("frequency", m_Frequency);
    v("rotation", m_Rotation);
    v("horizontalAlphaEffect", m_HorizontalAlphaEffect);
    v("invertedHorizontalAlphaDirection", m_bInvertedHorizontalAlphaDirection);
}
void UIGfx_Stripes::OnBeforeRender(Material& io_Material) {
    // The four channels go over unchanged, with alpha in the last place.
    auto asSeen = [](const Color& i_Color) { // widgets are coloured as they are seen, not as light adds up
        return std::vector{Vector4(i_Color.r, i_Color.g, i_Color.b, i_Color.a)};
    };
    // The switch is sent as a number, 0 or 1, like the direction further down.
    io_Material.Set("_Stripes_BackgroundTransparency", float(m_bBackgroundTransparency));
    io_Material.Set("_Stripes_ColorTop", asSeen(m_ColorTop));
    io_Material.Set("_Stripes_ColorBottom", asSeen(m_ColorBottom));
    io_Material.Set("_Stripes_Thickness", Clamp01(m_Thickness));
    // Frequency and rotation are passed on without limits, negative values included.
    io_Material.Set("_Stripes_Frequency", m_Frequency);
    io_Material.Set("_Stripes_Rotation", m_Rotation);
    io_Material.Set("_Stripes_HorizontalAlphaDirection", float(m_bInvertedHorizontalAlphaDirection));
    io_Material.Set("_Stripes_HorizontalAlphaEffect", Clamp01(m_HorizontalAlphaEffect));
}

void UIGfx_TableMask::Visit(Fields& v) {
    v("fixedColumns", m_FixedColumns);
    v("fixedRows", m_FixedRows);
    v("dynamicColumnsSize", m_DynamicColumnsSize);
    v("dynamicRowsSize", m_DynamicRowsSize);
    v("borderFixedColumns", m_BorderFixedColumns);
    v("borderFixedRows", m_BorderFixedRows);
    v("borderDynamicSizeHorizontal", m_BorderDynamicSizeHorizontal);
    v("borderDynamicSizeVertical", m_BorderDynamicSizeVertical);
}
void UIGfx_TableMask::OnBeforeRender(Material& io_Material) {
    // Counts are sent as floats and never below zero: -3 becomes 0, and 4 stays 4.
    auto count = [](int32_t i_Value) { return float(std::max(i_Value, 0)); };
    io_Material.Set("_TableMask_FixedColumns", count(m_FixedColumns));
    io_Material.Set("_TableMask_FixedRows", count(m_FixedRows));
    // Unlike the counts, the dynamic sizes are held between 0 and 1, so 1.4 is sent as 1. The
    // borders below follow the same split.
    io_Material.Set("_TableMask_DynamicColumnsSize", Clamp01(m_DynamicColumnsSize));
    io_Material.Set("_TableMask_DynamicRowsSize", Clamp01(m_DynamicRowsSize));
    io_Material.Set("_TableMask_BorderFixedColumns", count(m_BorderFixedColumns));
    io_Material.Set("_TableMask_BorderFixedRows", count(m_BorderFixedRows));
    io_Material.Set("_TableMask_BorderDynamicSizeHorizontal", Clamp01(m_BorderDynamicSizeHorizontal));
    io_Material.Set("_TableMask_BorderDynamicSizeVertical", Clamp01(m_BorderDynamicSizeVertical));
}

} // namespace framework

// Explicit instantiations make the compiler emit the members of engine::Class for these types
// here. A new effect class in this file needs its own line to get the same.
template struct engine::Class<framework::UIGfx_GrayScale>;
template struct engine::Class<framework::UIGfx_Shine>;
template struct engine::Class<framework::UIGfx_RoundCorners>;
template struct engine::Class<framework::UIGfx_Stripes>;
template struct engine::Class<framework::UIGfx_TableMask>;
