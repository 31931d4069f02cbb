// UIBasicSprite is the base of all images: the widget's rectangle as simple, nine-sliced, tiled, partly filled or
// freely composed quads, with colour gradients and a drop shadow.
#pragma once

#include "engine/math/gradient.h"
#include "engine/ui/visual.h"

namespace engine {

// Nearly all setters go through Change, so storing a value that is already there marks nothing.
// The fill methods are const: they get a Geometry to write to and cannot alter the sprite's own
// fields.
class UIBasicSprite : public Visual {
public:
    enum class Type : int32_t { Simple, Sliced, Tiled, Filled, Advanced };
    enum class FillDirection : int32_t { Horizontal, Vertical, Radial90, Radial180, Radial360 };
    enum class AdvancedType : int32_t { Invisible, Sliced, Tiled };
    enum class Flip : int32_t { Nothing, Horizontally, Vertically, Both };
    enum class Gradient : int32_t {
        Legacy,
        Vertical,
        Horizontal,
        Bilinear,
        AngledLine,
        VerticalAdvanced,
        HorizontalAdvanced,
        AngledLineAdvanced
    };
    ENUM_NAMES_FRIEND(Type)
    ENUM_NAMES_FRIEND(FillDirection)
    ENUM_NAMES_FRIEND(AdvancedType)
    ENUM_NAMES_FRIEND(Flip)
    ENUM_NAMES_FRIEND(Gradient)

    Type type() const { return mType; }
    // The true asks for MarkAllChanged; the fill setters below leave it out and get by with
    // MarkChanged.
    void SetType(Type t) { Change(mType, t, true); }
    Flip flip() const { return mFlip; }
    FillDirection fillDirection() const { return mFillDirection; }
    void SetFillDirection(FillDirection d) { Change(mFillDirection, d); }
    bool invert() const { return mInvert; }
    void SetInvert(bool b) { Change(mInvert, b); }
    float fillAmount() const { return mFillAmount; }
    // Clamping comes before the comparison: with the amount at 1, a call with 1.2 is clamped to 1,
    // found equal and marks nothing.
    void SetFillAmount(float f) { Change(mFillAmount, Clamp01(f)); }

    Gradient gradient() const { return m_Gradient; }
    bool applyGradient() const { return mApplyGradient; }
    void SetApplyGradient(bool b) { Change(mApplyGradient, b, true); }
    bool bApplyShadow() const { return m_bApplyShadow; }
    void SetApplyShadow(bool b) { Change(m_bApplyShadow, b, true); }
    // The last argument is the current switch, not a constant: while the gradient is applied a new
    // colour marks everything, otherwise it only calls MarkChanged.
    void SetGradientTop(const Color& c) { Change(mGradientTop, c, mApplyGradient); }
    void SetGradientBottom(const Color& c) { Change(mGradientBottom, c, mApplyGradient); }
    // Unlike the other setters this one compares nothing, so each call marks everything, also with
    // the colour that is already set.
    void SetShadowColor(const Color& c) {
        m_ShadowColor = c;
        MarkAllChanged();
    }

    struct GradientColors { // of the modes other than Legacy
        Color top, bottom{0.7f, 0.7f, 0.7f}, left, right{0.7f, 0.7f, 0.7f};
        Color topLeft, topRight, bottomLeft{0.7f, 0.7f, 0.7f}, bottomRight{0.7f, 0.7f, 0.7f}, start,
            end{0.7f, 0.7f, 0.7f};
        float angle = 0;
        int32_t quadColumns = 3, quadRows = 3;
        // The qualifier is needed, because inside UIBasicSprite the plain name Gradient means the
        // enum above.
        engine::Gradient angledLine, vertical, horizontal;
    };

    // Plain public fields: an assignment does not pass through Change and marks nothing as changed
    // by itself.
    AdvancedType centerType = AdvancedType::Sliced, leftType = AdvancedType::Sliced, rightType = AdvancedType::Sliced,
                 bottomType = AdvancedType::Sliced, topType = AdvancedType::Sliced;

    virtual Vector4 border() const { return {}; } // left, bottom, right, top, in pixels
    virtual Vector4 padding() const { return {}; }
    virtual float pixelSize() const { return 1; }
    virtual bool premultipliedAlpha() const { return false; }
    // Asks the virtual border(), so a derived class's border counts; one side other than zero is
    // enough.
    bool hasBorder() const { return border() != Vector4(); }
    Vector4 drawingUVs() const;
    Color drawingColor() const;
    int minWidth() const override;
    int minHeight() const override;
    void Visit(Fields& v) override;

protected:
    // Outer and inner parts of the texture: x0, y0, x1, y1.
    void FillSprite(Geometry& o_Geometry, const Vector4& i_Outer, const Vector4& i_Inner);

private:
    // Returns before marking when nothing changes, so a caller may set the same value every frame.
    // T is deduced from the field and from the value, which must therefore agree in type.
    template <class T>
    void Change(T& io_Field, const T& i_Value, bool i_bAll = false) {
        if (io_Field == i_Value) return;
        io_Field = i_Value;
        i_bAll ? MarkAllChanged() : MarkChanged();
    }
    // Four points leave three spans on each axis, three columns by three rows, which makes the
    // nine parts.
    struct Slices {
        Vector2 p[4], t[4];
    };
    Slices Slice(const Vector4& i_Rect, const Vector4& i_Border) const;
    Vector4 Flipped(Vector4 i_Sides) const; // left, bottom, right, top, as they come on the screen
    void RadialFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const;
    Color GradientAt(float i_X, float i_Y) const;
    void AddQuad(Geometry& g, const Color& c, const Vector4& v, const Vector4& u, const Vector4& i_Part) const;
    void SimpleFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const;
    void SlicedFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const;
    void TiledFill(Geometry& g, const Vector4& v, const Color& c) const;
    void FilledFill(Geometry& g, Vector4 v, Vector4 u, const Color& c) const;
    void AdvancedFill(Geometry& g, const Vector4& v, const Vector4& u, const Color& c) const;
    void Shadow(Geometry& g, const Vector4& v, const Vector4& u, bool i_bSliced) const;
    Vector2 TileSize() const;

    Type mType = Type::Simple;
    FillDirection mFillDirection = FillDirection::Radial360;
    float mFillAmount = 1;
    bool mInvert = false;
    Flip mFlip = Flip::Nothing;
    bool mApplyGradient = false;
    // The pair that SetGradientTop and SetGradientBottom write; the modes other than Legacy have
    // their colours in m_Colors.
    Color mGradientTop, mGradientBottom{0.7f, 0.7f, 0.7f};
    Gradient m_Gradient = Gradient::Legacy;
    GradientColors m_Colors;
    bool m_bApplyShadow = false;
    Color m_ShadowColor{0, 0, 0, 1};
    Vector4 m_ShadowOffsetRelative{0, 0, 1, 1}, m_ShadowOffset;
    Vector4 mOuterUV, mInnerUV;
};

} // namespace engine
