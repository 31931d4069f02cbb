// A layer of widgets: drawn in the order of its depth, faded as one, and clipped where it says so.
#pragma once

#include "engine/objects/event.h"
#include "engine/ui/box.h"

#include <memory>
#include <vector>

namespace engine {

class Visual;
struct PaneBatches;

class Pane : public Box {
public:
    Pane();
    ~Pane() override;

    int32_t depth = 0;
    bool bClip = false;
    Vector2 clipSoftness;
    // The region lies at its centre plus the offset that scrolling gives it. A change of either raises onClipMoved.
    const Vector2& clipCenter() const { return m_ClipCenter; }
    const Vector2& clipSize() const { return m_ClipSize; }
    const Vector2& clipOffset() const { return m_ClipOffset; }
    void SetClip(const Vector2& i_Center, const Vector2& i_Size);
    void SetClipOffset(const Vector2& i_Offset);

    Vector4 finalClipRegion() const; // center x, y, width, height in its own space
    Rect worldClip() const;          // with those above it, along the axes of the stage; endless without one
    Vector2 viewSize() const;        // of the region, or of the window without one
    Vector2 windowSize() const;      // of the whole virtual screen
    bool IsVisible(const Vector3& i_WorldPoint) const;
    void KeepInside(Transform& i_Child); // moves it by as much as it sticks out

    auto& onClipMoved() { return m_OnClipMoved.port(); }
    static const std::vector<Pane*>& all(); // enabled ones
    // What lies in a pane follows it at once; panes of one parent go by depth, equal ones as the hierarchy has them.
    static const std::vector<Pane*>& inDrawingOrder();
    int place() const { return m_Place; } // in that order, as of the last call
    void BuildNow();                      // geometry, before anybody draws it

    std::array<Vector3, 4> localCorners() const override;
    void SetRect(float i_X, float i_Y, float i_Width, float i_Height) override;
    float alpha() const override { return m_Alpha; }
    void SetAlpha(float i_Alpha) override;
    void Visit(Fields& v) override;

    Pane* pane() const override { return const_cast<Pane*>(this); }

    // The widgets' side: what has happened to them since the last build, added to the signs of their transforms.
    static constexpr uint8_t Changed = 4, Regrouped = 8;
    uint8_t signs = 0;
    void Add(Visual& i_Visual);
    void Remove(Visual& i_Visual);
    const std::vector<Visual*>& visuals(); // in drawing order

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;

private:
    friend class UIRenderer;
    static void FindOrder(const Pane* i_Above, std::vector<Pane*>& o_Ordered);
    float m_Alpha = 1;
    int m_Place = 0;
    int32_t m_SeenDepth = 0;
    const Pane* m_Above = nullptr; // good while the order is found
    Vector2 m_ClipCenter, m_ClipSize{300, 300}, m_ClipOffset;
    Event<Pane&> m_OnClipMoved;
    std::vector<Visual*> m_Visuals; // each knows its place here
    bool m_bHoles = false;
    std::unique_ptr<PaneBatches> m_Batches;
};

} // namespace engine
