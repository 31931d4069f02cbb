// Effects beside a widget: they feed its own material just before it is drawn. Several on one widget go together: first its
// colours (grey, stripes, shine), then what is left of it (corners, the cells of a table).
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

// Draws a band of light over its widget. TweenShine moves it.
class UIGfx_Shine : public UIGfx {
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

// Rounds the corners of pictures, which have none of their own.
class UIGfx_RoundCorners : public UIGfx {
public:
    void SetRadius(float i_Value) { m_Radius = std::max(i_Value, 0.f); } // in units
    void Visit(Fields& v) override;

protected:
    void OnBeforeRender(Material& io_Material) override;

private:
    float m_Radius = 0;
};

// Draws bands over its widget in a colour that may change from top to bottom. Their length is measured in units, so
// that they look alike on a small widget and on a large one.
class UIGfx_Stripes : public UIGfx {
public:
    void SetBackgroundTransparency(bool i_bValue) { m_bBackgroundTransparency = i_bValue; } // nothing between them
    void SetColors(const Color& i_Top, const Color& i_Bottom) {
        m_ColorTop = i_Top;
        m_ColorBottom = i_Bottom;
    }
    void SetThickness(float i_Value) { m_Thickness = Clamp01(i_Value); }     // of the way from one to the next
    void SetFrequency(float i_Value) { m_Frequency = i_Value; }              // stripes in 100 units
    void SetRotation(float i_Value) { m_Rotation = i_Value; }                // degrees; upright without
    void SetHorizontalAlphaEffect(float i_Value, bool i_bInverted = false) { // 1: they fade in from the left
        m_HorizontalAlphaEffect = i_Value;
        m_bInvertedHorizontalAlphaDirection = i_bInverted;
    }
    void Visit(Fields& v) override;

protected:
    void OnBeforeRender(Material& io_Material) override;

private:
    bool m_bBackgroundTransparency = false, m_bInvertedHorizontalAlphaDirection = false;
    Color m_ColorTop, m_ColorBottom;
    float m_Thickness = 0, m_Frequency = 0, m_Rotation = 0, m_HorizontalAlphaEffect = 0;
};

// Cuts the widget into the cells of a table; nothing is left between them. Either so many cells, with borders in units, or cells
// of a size, with borders of another, both as parts of the widget.
class UIGfx_TableMask : public UIGfx {
public:
    void SetFixedColumns(int i_Value) { m_FixedColumns = std::max(i_Value, 0); }
    void SetFixedRows(int i_Value) { m_FixedRows = std::max(i_Value, 0); }
    void Visit(Fields& v) override;

protected:
    void OnBeforeRender(Material& io_Material) override;

private:
    int32_t m_FixedColumns = 0, m_FixedRows = 0, m_BorderFixedColumns = 0, m_BorderFixedRows = 0;
    float m_DynamicColumnsSize = 0, m_DynamicRowsSize = 0;
    float m_BorderDynamicSizeHorizontal = 0, m_BorderDynamicSizeVertical = 0;
};

} // namespace framework
