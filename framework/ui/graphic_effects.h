// Effects beside a widget: they feed its own material just before it is drawn.
#pragma once

#include "engine/render/material.h"
#include "engine/ui/visual.h"
#include "framework/core/namespace.h"

namespace framework {

class UIGfx : public Component {
public:
    Visual* Widget() const;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    virtual void OnBeforeRender(Material& io_Material) = 0;

private:
    void Render(Material& io_Material);
    Listening m_WhileEnabled;
    mutable Ref<Visual> m_Widget;
};

class UIGfx_GrayScale : public UIGfx {
public:
    float intensity() const { return m_Intensity; }
    void SetIntensity(float i_Value) { m_Intensity = Clamp01(i_Value); }
    void Visit(Fields& v) override;

protected:
    void OnBeforeRender(Material& io_Material) override;

private:
    float m_Intensity = 1;
};

class UIGfx_Shine : public UIGfx { // a band of light over the widget; moved by TweenShine
public:
    float center() const { return m_Center; } // 0 is the middle
    void SetCenter(float i_Value) { m_Center = Clamp(i_Value, -2, 2); }
    void SetIntensity(float i_Value) { m_Intensity = Clamp01(i_Value); }
    void SetWidth(float i_Value) { m_Width = Clamp01(i_Value); }
    void SetSoftness(float i_Value) { m_Softness = Clamp01(i_Value); }
    void SetLineAngle(float i_Value) { m_LineAngle = Clamp(i_Value, 0, 360); }
    void Visit(Fields& v) override;

protected:
    void OnBeforeRender(Material& io_Material) override;

private:
    float m_Width = 0.2f, m_Center = 0, m_Intensity = 1, m_Softness = 0, m_LineAngle = 0;
};

} // namespace framework
