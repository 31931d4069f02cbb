/*
 * Changes how widgets are drawn, in two separate ways. The parameter controller lends its widgets
 * materials that carry its values and remembers what they had before; the tween feeds it new
 * values as it runs, and every change gives back the old materials and lends new ones. The resizer
 * owns a render texture that a camera fills and an image shows, and fits it to the screen after
 * each update.
 */
#include "framework/ui/widgets/widget_materials.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/material.h"
#include "framework/ui/widgets/screen_area.h"

#include <algorithm>

namespace framework {

void UIShaderParameterController::Visit(Fields& v) {
    v("widgets", m_Widgets);
}
void UIShaderParameterController::SetFloatParameter(const std::string& i_Parameter, float i_Value) {
    if (i_Parameter.empty()) return;
    // Before OnCreated the value is only stored; OnCreated then applies all of them together.
    m_Parameters[i_Parameter] = i_Value;
    if (m_bCreated) Apply();
}
void UIShaderParameterController::OnCreated() {
    m_bCreated = true;
    Apply();
}
void UIShaderParameterController::GiveBack() {
    for (const Taken& taken : m_Taken)
        if (taken.widget) taken.widget->SetMaterial(taken.before);
    m_Taken.clear();
}
void UIShaderParameterController::Apply() {
    // Must come first: otherwise the material remembered as the widget's own would be the one lent
    // last time.
    GiveBack();
    // With nothing to say they stay with the common material, and share their draw calls.
    if (std::all_of(m_Parameters.begin(), m_Parameters.end(), [](const auto& p) { return p.second == 0; })) return;
    // Takes the material by value, so the values are set on a copy and the widget's original stays
    // as it was.
    auto with = [this](Material i_Material) {
        for (const auto& [name, value] : m_Parameters) i_Material.Set(name, value);
        return std::make_shared<Material>(std::move(i_Material));
    };
    // One material for all widgets that had none of their own; a widget that had one gets its own
    // altered copy.
    const auto shared = with(Material("ui_effects"));
    auto take = [&](Visual& io_Widget) {
        const auto before = io_Widget.material();
        m_Taken.push_back({&io_Widget, before});
        io_Widget.SetMaterial(before ? with(*before) : shared);
    };
    for (const auto& widget : m_Widgets)
        if (widget) take(*widget);
    if (m_Widgets.empty())
        for (Visual* widget : GetComponentsInChildren<Visual>(true)) take(*widget);
}

void TweenShader::Value::Visit(Fields& v) {
    v("name", name);
    v("from", from);
    v("to", to);
}
void TweenShader::Visit(Fields& v) {
    Tween::Visit(v);
    v("values", values);
}
void TweenShader::Apply(float i_Value, bool) {
    auto* group = GetComponent<UIShaderParameterController>();
    if (!group) return;
    // With from 0.2 and to 0.8, a curve value of 1.1 is clamped to 1 and gives 0.8.
    for (const Value& value : values)
        group->SetFloatParameter(value.name, Lerp(value.from, value.to, Clamp01(i_Value)));
}

void TextureResizer::Visit(Fields& v) {
    v("minWidth", m_MinTextureWidth);
    v("partOfScreen", m_ScreenSizeMultiplier);
    v("image", m_Image);
    v("camera", m_Camera);
}
void TextureResizer::OnCreated() {
    // The size is only a start. Fit resizes this same object, so the pointers given to the camera
    // and the image stay valid.
    m_Texture = std::make_unique<RenderTexture>(1, 1);
    if (m_Camera) m_Camera->target = m_Texture.get();
    if (m_Image) m_Image->SetTexture(m_Texture.get());
    Fit();
}
void TextureResizer::Fit() {
    if (!m_Texture) return;
    int screenWidth = 0, screenHeight = 0;
    ScreenArea::ComputeScreenSize(screenWidth, screenHeight);
    const float aspect = screenHeight < 1 ? 16 / 9.f : float(screenWidth) / float(screenHeight);
    // On a 1920x1080 screen, half is 960, so the minimum of 1024 wins and the height is 576. On
    // 2560x1440 the result is 1280x720.
    const float wanted = std::max(m_MinTextureWidth, Clamp01(m_ScreenSizeMultiplier) * float(screenWidth));
    const int width = std::max(RoundToInt(wanted), 2);
    const int height = std::max(aspect > 0 ? RoundToInt(wanted / aspect) : 2, 2);
    // Fit runs on every late update, so the texture is only resized when the size really differs.
    if (m_Texture->width() == width && m_Texture->height() == height) return;
    m_Texture->Resize(width, height);
    if (m_Image) m_Image->MarkAllChanged();
}
void TextureResizer::OnDestroyed() {
    // The camera and the image hold plain pointers, so they are cleared before the texture is
    // freed.
    if (m_Camera) m_Camera->target = nullptr;
    if (m_Image) m_Image->SetTexture(nullptr);
    m_Texture = nullptr;
}

} // namespace framework

template struct engine::Class<framework::UIShaderParameterController>;
template struct engine::Class<framework::TextureResizer>;
template struct engine::Class<framework::TweenShader>;
