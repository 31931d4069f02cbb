// A widget that is seen: images and labels derive from it.
#pragma once

#include "engine/objects/event.h"
#include "engine/ui/box.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class Material;
class Texture;

struct Geometry { // four vertices a quad: bottom left, top left, top right, bottom right
    std::vector<Vector3> verts;
    std::vector<Vector2> uvs;
    std::vector<Color> cols;
    void Clear() {
        verts.clear();
        uvs.clear();
        cols.clear();
    }
    void Resize(size_t i_Vertices) {
        verts.resize(i_Vertices);
        uvs.resize(i_Vertices);
        cols.resize(i_Vertices);
    }
    void Put(size_t i_First, float x0, float y0, float x1, float y1, const Vector4& i_UVs, const Color& i_Color) {
        Vector3* p = &verts[i_First];
        Vector2* u = &uvs[i_First];
        Color* c = &cols[i_First];
        p[0] = {x0, y0};
        p[1] = {x0, y1};
        p[2] = {x1, y1};
        p[3] = {x1, y0};
        u[0] = {i_UVs.x, i_UVs.y};
        u[1] = {i_UVs.x, i_UVs.w};
        u[2] = {i_UVs.z, i_UVs.w};
        u[3] = {i_UVs.z, i_UVs.y};
        c[0] = c[1] = c[2] = c[3] = i_Color;
    }
    void Quad(float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, const Color& i_Color) {
        Resize(verts.size() + 4);
        Put(verts.size() - 4, x0, y0, x1, y1, {u0, v0, u1, v1}, i_Color);
    }
};

enum class Aspect : int32_t { Free, ByWidth, ByHeight };
ENUM_NAMES(Aspect)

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
    const Vector4& drawRegion() const { return m_DrawRegion; } // the part that is drawn: left, bottom, right, top
    void SetDrawRegion(const Vector4& i_Region);

    bool IsVisible() const;                      // active, inside its panes' clips, and not faded away
    bool bBoundless = false, bSelectable = true; // left out when contents are measured
    Aspect keepAspect = Aspect::Free;
    float aspectRatio = 1;

    void MarkChanged();                      // geometry is built anew
    void MarkAllChanged() { MarkChanged(); } // texture or material, too
    auto& onResized() { return m_OnResized.port(); }

    // Neighbours with equal material and texture share a draw call. Who listens to the drawing of a widget may write
    // into its material: it gets an instance and a draw call of its own, and keeps them with what was written.
    void SetMaterial(std::shared_ptr<Material> i_Material); // none: the common one
    const std::shared_ptr<Material>& material() const { return m_Material; }
    auto& onBeforeDraw() {
        MarkAllChanged();
        return m_OnBeforeDraw.port();
    }

    virtual Texture* mainTexture() const { return nullptr; } // none: a plain colour
    virtual void Fill(Geometry& o_Geometry) = 0;
    Vector4 drawingRect() const; // x0, y0, x1, y1 in its own space

    std::array<Vector3, 4> localCorners() const override;
    void SetRect(float i_X, float i_Y, float i_Width, float i_Height) override;
    float alpha() const override { return m_Color.a; }
    void SetAlpha(float i_Alpha) override { SetColor(m_Color.WithAlpha(Clamp01(i_Alpha))); }
    Pane* pane() const override;
    uint32_t drawingOrder() const { return m_Order; } // within its pane
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;
    virtual void OnResized() {}

private:
    friend class Pane;
    friend class UIRenderer;
    void FindPane();
    bool Resize(int i_Width, int i_Height); // without telling
    int32_t m_Width = 100, m_Height = 100, m_Depth = 0;
    Pivot m_Pivot = Pivot::Center;
    Color m_Color;
    Vector4 m_DrawRegion{0, 0, 1, 1};
    std::string m_Shader;
    std::shared_ptr<Material> m_Material, m_OwnMaterial;
    Ref<Pane> m_Pane;
    Event<> m_OnResized;
    Event<Material&> m_OnBeforeDraw;

    // The renderer's notes: what it built last, and where in the pane's vertices it lies.
    Geometry m_Geometry;
    bool m_bChanged = true, m_bWrite = true;
    uint32_t m_SeenPlace = 0, m_Order = 0;
    float m_SeenAlpha = -1;
    int m_SeenLayer = 0;
    const Texture* m_SeenTexture = nullptr;
    size_t m_First = 0, m_Count = 0, m_Room = 0;
};

} // namespace engine
