// Contents larger than their pane. Scrolling moves the pane's transform one way and its clip the other, always together.
// Contents begin at the edge of the view that contentPivot names, and go along when the view is placed anew.
#pragma once

#include "engine/objects/scene_object.h"
#include "engine/ui/controls.h"
#include "engine/ui/pane.h"

namespace engine {

// Scrolls the contents of a clipping pane; it stands on the object of that pane.
class ScrollArea : public Component, public PointerHandler {
public:
    enum class Movement : int32_t { Horizontal, Vertical, Both };
    ENUM_NAMES_FRIEND(Movement)
    Movement movement = Movement::Vertical;
    Pivot contentPivot = Pivot::TopLeft;
    bool bRestrict = true; // springs back inside
    bool bNoDragWhenFits = true;
    float momentumAmount = 35, wheelStep = 90;
    Vector2 momentum; // units a second
    Ref<ScrollBar> horizontalBar, verticalBar;

    Pane* pane() const { return m_Pane.get(); }
    const Bounds& bounds() const; // of the contents, in the pane's space; measured when it is stale
    void InvalidateBounds() { m_bMeasured = false; }
    bool canMoveHorizontally() const { return movement != Movement::Vertical; }
    bool canMoveVertically() const { return movement != Movement::Horizontal; }
    bool FitsHorizontally() const;
    bool FitsVertically() const;
    bool shouldMoveHorizontally() const { return canMoveHorizontally() && !(bNoDragWhenFits && FitsHorizontally()); }
    bool shouldMoveVertically() const { return canMoveVertically() && !(bNoDragWhenFits && FitsVertically()); }

    void ResetPosition();                     // to the start
    void MoveRelative(const Vector2& i_Move); // contents go along
    bool RestrictWithinBounds(bool i_bAtOnce, bool i_bHorizontal = true,
                              bool i_bVertical = true); // true when it moved or springs
    void Settle() {
        m_bLoose = false;
        momentum = {}; // stays where it is now, even outside its bounds
    }
    void UpdateScrollbars();
    auto& onDragStarted() { return m_OnDragStarted.port(); }
    auto& onDragFinished() { return m_OnDragFinished.port(); } // the hand let go; it may glide on

    void OnPress(bool i_bDown) override;
    void OnDragStart() override { m_OnDragStarted.Raise(); }
    void OnDrag(Vector2 i_Delta) override;
    void OnDragEnd() override { m_OnDragFinished.Raise(); }
    void OnScroll(float i_Notches) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDisabled() override {
        m_bPressed = false;
        momentum = {};
    }

private:
    void FindPane();
    void FollowView(Pane&);
    Vector2 Corner() const;  // of the view, that the contents keep to
    Vector2 Outside() const; // how far the contents would have to move to be inside
    Ref<Pane> m_Pane;
    Vector2 m_Corner;
    mutable Bounds m_Bounds;
    mutable bool m_bMeasured = false;
    bool m_bPressed = false, m_bFromBar = false, m_bLoose = false; // loose: a hand has moved it, and it may spring back
    Event<> m_OnDragStarted, m_OnDragFinished;
};

// A drag on this object scrolls an area: rows, buttons and cards carry one.
class DragScroll : public Component, public PointerHandler {
public:
    Ref<ScrollArea> area; // none: the nearest above
    void OnPress(bool i_bDown) override;
    void OnDragStart() override;
    void OnDrag(Vector2 i_Delta) override;
    void OnDragEnd() override;
    void Visit(Fields& v) override;

private:
    ScrollArea* Find();
};

// A long list with few objects: those that leave at one end come back at the other for another index. Rows are as wide as
// the view of the scroll area that they lie in.
//
//   m_List->Fill<UIElement_ListRow>(int(friends.size()), [&](UIElement_ListRow& row, int i) { row.Set(friends[i].name); });
class ListView : public Component {
public:
    Ref<SceneObject> row;  // copied as often as the view needs
    Ref<Transform> holder; // of the rows, below a vertical scroll area; none: this object
    float rowHeight = 80;
    int count() const { return m_Count; }
    void SetCount(int i_Count);
    void Refresh();           // all rows anew
    void Show(int i_Index);   // scrolls there
    void Reveal(int i_Index); // scrolls only as far as it takes to see all of the row
    std::function<void(SceneObject& i_Row, int i_Index)> onFill;
    template <class R, class F>
    void Fill(int i_Count, F i_FillRow) { // each row as its component R
        onFill = [fill = std::move(i_FillRow)](SceneObject& object, int index) {
            if (R* found = object.GetComponent<R>()) fill(*found, index);
        };
        SetCount(i_Count);
    }
    auto& onRowClick() { return m_OnRowClick.port(); } // the index of one that was touched
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Refresh(); }

private:
    void Connect();
    void FitRows();
    void Arrange();
    struct Row {
        Ref<SceneObject> object;
        int index = -1;
    };
    void Place(const Row& i_Row);
    void Fill(Row& io_Row, int i_Index);
    std::vector<Row> m_Rows;
    int m_Count = 0;
    float m_Left = 0, m_Width = 0; // of the view, as the rows know it
    Ref<ScrollArea> m_Area;
    Ref<Visual> m_Extent; // tells the area how long the whole list is
    Event<int> m_OnRowClick;
};

} // namespace engine
