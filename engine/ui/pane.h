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
    Vector2 clipCenter, clipSize{300, 300}, clipSoftness;
    const Vector2& clipOffset() const { return m_ClipOffset; }
    void SetClipOffset(const Vector2& i_Offset); // raises onClipMoved

    Vector4 finalClipRegion() const; // center x, y, width, height in its own space
    Rect worldClip() const;          // with those above it, along the axes of the stage; endless without one
    Vector2 viewSize() const;
    bool IsVisible(const Vector3& i_WorldPoint) const;
    void KeepInside(Transform& i_Child); // moves it by as much as it sticks out

    auto& onClipMoved() { return m_OnClipMoved.port(); }
    static const std::vector<Pane*>& all(); // enabled ones
    void BuildNow();                        // geometry, before anybody draws it

    std::array<Vector3, 4> localCorners() const override;
    void SetRect(float i_X, float i_Y, float i_Width, float i_Height) override;
    float alpha() const override { return m_Alpha; }
    void SetAlpha(float i_Alpha) override { m_Alpha = Clamp01(i_Alpha); }
    void Visit(Fields& v) override;

    // The widgets' side.
    void Add(Visual& i_Visual);
    void Remove(Visual& i_Visual);
    const std::vector<Visual*>& visuals() const { return m_Visuals; }
    bool bOrderChanged = true;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class UIRenderer;
    float m_Alpha = 1;
    Vector2 m_ClipOffset;
    Event<Pane&> m_OnClipMoved;
    std::vector<Visual*> m_Visuals;
    std::unique_ptr<PaneBatches> m_Batches;
};

} // namespace engine
