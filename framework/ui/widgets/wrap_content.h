// Long lists with few objects: the children of this one are the rows, and those that leave the view at one end come back at
// the other for another index. It sits below a scroll area.
//
// A row's real index is its place divided by itemSize: 0, -1, -2 ... downwards, 0, 1, 2 ... to the right.
#pragma once

#include "engine/objects/event.h"
#include "engine/ui/scroll.h"
#include "framework/core/namespace.h"

#include <vector>

namespace framework {

class UIWrapContent : public Component {
public:
    int32_t itemSize = 100;
    int32_t lastItemSize = 0;           // where it differs
    bool cullContent = true;            // rows outside the view are inactive
    int32_t minIndex = 0, maxIndex = 0; // equal ones: no limit
    bool hideInactive = false, inverted = false;
    Event<SceneObject&, int, int> onInitializeItem; // fills a row: its place among the rows, its real index
    EventList onPostWrapContent;

    // Something lies beyond this edge of the view.
    bool contentAbove() const { return m_Beyond[Above]; }
    bool contentBelow() const { return m_Beyond[Below]; }
    bool contentLeft() const { return m_Beyond[Left]; }
    bool contentRight() const { return m_Beyond[Right]; }

    void Reposition(); // all anew; before its start it is only enabled
    bool CacheScrollView();
    virtual void SortBasedOnScrollMovement();
    virtual void SortAlphabetically();
    virtual void ResetChildPositions();
    virtual void WrapContent(bool i_bFirstTime);
    virtual bool UpdateItem(SceneObject& i_Item, int i_Index, bool i_bChanged); // false: no such index
    const std::vector<Ref<Transform>>& children() const { return m_Children; }
    ScrollArea* scroll() const { return m_Scroll.get(); }
    bool IsHorizontal() const { return m_bHorizontal; }
    void Visit(Fields& v) override;

protected:
    enum Edge { Left, Right, Below, Above };
    struct View { // along the way of scrolling, in this object's space
        float low, high, offset;
        float centre() const { return low + (high - low) / 2; }
    };
    void OnStart() override;
    virtual void OnMove(Pane&) { WrapContent(false); }
    void Listen(bool i_bListen); // to the view's movement
    void CollectChildren();
    View GetView() const;
    float PlaceOf(const Transform& i_Item) const {
        return m_bHorizontal ? i_Item.localPosition().x : i_Item.localPosition().y;
    }
    int RealIndexAt(float i_Place) const;
    bool IsIndexAllowed(int i_RealIndex) const {
        return minIndex == maxIndex || (i_RealIndex >= minIndex && i_RealIndex <= maxIndex);
    }
    // Moves one row that has drifted too far, fills it, and says whether it is to be seen.
    void WrapItem(Transform& i_Item, int i_Index, const View& i_View, float i_Lengths, bool i_bFirstTime);
    void Finish(); // indicators, bounds, onPostWrapContent

    Ref<Pane> m_Panel; // authored; none: the nearest above
    Ref<Pane> m_PanelInUse;
    Listening m_WhileItMoves;
    Ref<ScrollArea> m_Scroll;
    Ref<SceneObject> m_Indicators[4];
    std::vector<Ref<Transform>> m_Children;
    bool m_bHorizontal = false, m_bInitDone = false;
    bool m_Beyond[4] = {};
};

// A wrapped list that its owner drives: it sorts and fills nothing by itself, and follows jumps over many lengths of
// the list.
class QUIWrapper : public UIWrapContent {
public:
    void UpdateCachedChildren() { CollectChildren(); }
    void RefreshItems();
    void WrapContent() { WrapContent(false); }
    void WrapContent(bool i_bFirstTime) override;

protected:
    void OnCreated() override;
    void OnStart() override;
    void OnEnabled() override;
    void OnDisabled() override;
};

// Scroll bars for a wrapped list: as long as the whole list, not as its few rows.
class QUIWrapperScrollBar : public Component {
public:
    Ref<ScrollArea> m_ScrollView;
    Ref<QUIWrapper> m_Wrapper;
    Ref<Gauge> m_HorizontalScrollBar, m_VerticalScrollBar;
    bool m_bAutoUpdateScrollBar = true;
    int32_t m_UIElementSize = 0; // of the last row, where it differs
    int totalWrapperBoundSize() const { return m_TotalWrapperBoundSize; }
    void RecalculateBounds();
    void UpdateScrollBar();
    void CheckScrollbars();
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    void UpdateBar(Gauge& io_Bar, bool i_bHorizontal);
    int m_TotalWrapperBoundSize = 0;
    bool m_bStarted = false;
};

// Tells when a scroll area begins and ends to move.
class UIScrollViewEvents : public Component {
public:
    bool bIsMoving() const { return m_bIsMoving; }
    auto& onMovementStartedEvent() { return m_OnMovementStartedEvent.port(); }
    auto& onMovementEndedEvent() { return m_OnMovementEndedEvent.port(); }

protected:
    void OnCreated() override { m_Panel = GetComponent<Pane>(); }
    void OnLateUpdate() override;
    void OnDisabled() override {
        m_bLastClipOffsetValid = m_bIsMoving = false;
        m_LastClipOffset = {};
    }

private:
    Ref<Pane> m_Panel;
    Vector2 m_LastClipOffset;
    bool m_bLastClipOffsetValid = false, m_bIsMoving = false;
    Event<> m_OnMovementStartedEvent, m_OnMovementEndedEvent;
};

// A dot that stands for one page of a scroll view.
class UIElement_ScrollDot : public Component {
public:
    Ref<SceneObject> m_SelectedWidget, m_DeselectedWidget;
    void SetSelected(bool i_bValue);
    void Visit(Fields& v) override;
};

} // namespace framework
