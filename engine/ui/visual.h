// A widget that is seen: images and labels derive from it.
#pragma once

#include "engine/objects/event.h"
#include "engine/ui/box.h"

#include <memory>
#include <vector>

namespace engine {

class Material;
class Texture;

struct Geometry { // four vertices a quad: bottom left, top left, top right, bottom right
    std::vector<Vector3> verts;
    std::vector<Vector2> uvs;
    std::vector<Color> cols;
    void Clear() { verts.clear(), uvs.clear(), cols.clear(); }
    void Quad(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, const Color& i_Color);
};

enum class Aspect : int32_t { Free, ByWidth, ByHeight };
ENUM_NAMES(Aspect, {Aspect::Free, "Free"}, {Aspect::ByWidth, "ByWidth"}, {Aspect::ByHeight, "ByHeight"})

class Visual : public Box {
public:
    int width() const { return m_Width; }
    int height() const { return m_Height; }
    void SetWidth(int i_Width) { SetSize(i_Width, m_Height); }
    void SetHeight(int i_Height) { SetSize(m_Width, i_Height); }
    void SetSize(int i_Width, int i_Height);
    virtual int minWidth() const { return 2; }
    virtual int minHeight() const { return 2; }
    Pivot pivot() const { return m_Pivot; }
    void SetPivot(Pivot i_Pivot); // stays where it is on the screen
    int depth() const { return m_Depth; }
    void SetDepth(int i_Depth);
    const Color& color() const { return m_Color; }
    void SetColor(const Color& i_Color);
    Vector4 drawRegion{0, 0, 1, 1}; // the part that is drawn: left, bottom, right, top

    bool IsVisible() const; // active, inside its panes' clips, and not faded away
    bool bBoundless = false, bSelectable = true; // left out when contents are measured
    Aspect keepAspect = Aspect::Free;
    float aspectRatio = 1;

    void MarkChanged() { m_bChanged = true; }        // geometry is built anew
    void MarkAllChanged() { m_bChanged = m_bRefresh = true; } // texture or material, too
    std::shared_ptr<Material> material;              // one with its own gets a draw call of its own
    auto& onResized() { return m_OnResized.port(); }
    auto& onBeforeDraw() { return m_OnBeforeDraw.port(); }

    virtual Texture* mainTexture() const { return nullptr; } // none: a plain colour
    virtual void Fill(Geometry& o_Geometry) = 0;
    Vector4 drawingRect() const; // x0, y0, x1, y1 in its own space

    std::array<Vector3, 4> localCorners() const override;
    void SetRect(float i_X, float i_Y, float i_Width, float i_Height) override;
    float alpha() const override { return m_Color.a; }
    void SetAlpha(float i_Alpha) override { SetColor(m_Color.WithAlpha(Clamp01(i_Alpha))); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;
    virtual void OnResized() {}

private:
    friend class Pane;
    friend class UIRenderer;
    int32_t m_Width = 100, m_Height = 100, m_Depth = 0;
    Pivot m_Pivot = Pivot::Center;
    Color m_Color;
    bool m_bChanged = true, m_bRefresh = true;
    Ref<Pane> m_Pane;
    Geometry m_Geometry;
    uint32_t m_SeenPlace = 0;
    float m_SeenAlpha = -1;
    Event<> m_OnResized;
    Event<Material&> m_OnBeforeDraw;
};

} // namespace engine
