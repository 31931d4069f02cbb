// Children in order: equal cells, or rows and columns as large as they need. Each works inside the call.
#pragma once

#include "engine/objects/event.h"
#include "engine/ui/visual.h"

namespace engine {

// A box around what is seen below a content, in the space of a frame.
Bounds WidgetBounds(const Transform& i_Frame, const Transform& i_Content, bool i_bInactiveToo = false,
                    bool i_bChildren = true, bool i_bBoundlessToo = true);

class CellGrid : public Component {
public:
    enum class Arrangement : int32_t { Horizontal, Vertical }; // lines to the right, or downwards
    ENUM_NAMES_FRIEND(Arrangement)
    Arrangement arrangement = Arrangement::Horizontal;
    int32_t perLine = 0; // 0: one line
    float cellWidth = 200, cellHeight = 200;
    Pivot pivot = Pivot::TopLeft;
    bool bHideInactive = true;

    // Cells that always fill the grid's own frame, whatever its size: they are tied to parts of it. The distances are parts
    // of it, too.
    bool bFill = false;
    Vector4 margins;                 // left, bottom, right, top
    float spacing = 0;               // between the cells of a line
    float lineSpacing = 0;           // between lines
    bool bEqualDistances = false;    // in units: those along the lines also count across them
    bool bShortLinesStretch = false; // the cells of a line that is not full share all of it

    void Reposition();
    SceneObject* GetChild(int i_Index) const;
    int count() const;
    std::vector<SceneObject*> Cells() const;
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Reposition(); }

private:
    void FillFrame(const std::vector<SceneObject*>& i_Cells);
};

class FlowTable : public Component {
public:
    int32_t columns = 0; // 0: never a new row
    Vector2 padding;     // on both sides of every cell
    Pivot pivot = Pivot::TopLeft, cellAlignment = Pivot::TopLeft;
    bool bHideInactive = true;
    void Reposition();
    std::vector<SceneObject*> Cells() const;
    SceneObject* GetChild(int i_Index) const;
    auto& onReposition() { return m_OnReposition.port(); }
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Reposition(); }

private:
    Event<> m_OnReposition;
};

// A rectangle between two points of its parent (0..1 from the bottom left), larger or smaller by a size of its own.
class AnchorRect : public Visual {
public:
    Vector2 anchorMin() const { return {leftAnchor.relative, bottomAnchor.relative}; }
    Vector2 anchorMax() const { return {rightAnchor.relative, topAnchor.relative}; }
    const Vector2& sizeDelta() const { return m_SizeDelta; }
    void SetSizeDelta(const Vector2& i_Delta);
    Rect rect() const; // in its own space
    void Fill(Geometry&) override {}
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;

private:
    Vector2 m_SizeDelta;
};

// Makes its visual as large as what lies below a root.
class FitToContent : public Component {
public:
    Ref<Transform> root;
    Vector4 padding; // left, bottom, right, top
    void Execute();
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Execute(); }
};

} // namespace engine
