// Lists of data in a scroll view, for rows that are components of their own. A concrete list names both and says how one fills the
// other:
//
//   class SquadronLadder : public UIElement_PooledScrollView<UIElement_LadderEntry, LadderEntry> {
//       void BindData(UIElement_LadderEntry& o_Row, const LadderEntry& i_Entry) override { o_Row.SetData(i_Entry); }
//   };
//   m_Ladder->SetData(entries);
//   m_Ladder->Refresh();
//
// The pooled ones have rows of one length and make only as many as are seen, however long the list is: one ends, the other begins
// anew. The dynamic one makes a row for each entry, so that they may differ in size. Plain rows of text have a ListView.
#pragma once

#include "engine/objects/fields.h"
#include "framework/ui/widgets/ngui_utils.h"
#include "framework/ui/widgets/ui_pools.h"
#include "framework/ui/widgets/wrap_content.h"

namespace framework {

// The fields of a list that its author sets in the template.
class UIElement_ScrollViewBase : public Component {
public:
    enum class AnchoringType : int32_t { None, Vertical, Horizontal }; // rows are as high, or as wide, as the view
    ENUM_NAMES_FRIEND(AnchoringType)
    void ResetScrollViewMomentum() { QNGUIUtils::ResetCurrentMomentum(m_ScrollView.get()); }
    void ResetScrollViewPosition() { QNGUIUtils::ResetScrollPosition(m_ScrollView.get()); }
    void Visit(Fields& v) override;

protected:
    void Anchor(SceneObject& io_Row) const;
    template <class Prefab>
    std::unique_ptr<UIPrefabPool<Prefab>> MakePool() const {
        Prefab* prefab = m_Prefab ? m_Prefab->GetComponent<Prefab>() : nullptr;
        return std::make_unique<UIPrefabPool<Prefab>>(prefab, m_ActiveEntries.get(), m_InactiveEntries.get(),
                                                      prefab ? m_PoolSize : 0);
    }
    Ref<ScrollArea> m_ScrollView;
    Ref<SceneObject> m_Prefab;
    Ref<Transform> m_ActiveEntries, m_InactiveEntries; // where rows are, and where they wait
    int32_t m_PoolSize = 15;
    AnchoringType m_AnchoringType = AnchoringType::None;
};

template <class Prefab, class Data>
class UIElement_PooledScrollViewBase : public UIElement_ScrollViewBase {
public:
    void SetData(std::vector<Data> i_Data) { m_Entries = std::move(i_Data); } // shown by Refresh
    void Refresh() {                                                          // from the start
        if (!m_Pool) return;
        UpdateWrapContent();
        m_Pool->RecycleAll();
        if (!m_ScrollView) return;
        for (int i = 0; i < std::min(int(m_Entries.size()), m_PoolSize); ++i)
            if (Prefab* row = m_Pool->SpawnItem()) Anchor(row->object());
        if (!m_Wrapper) return;
        m_Wrapper->UpdateCachedChildren();
        ResetScrollViewPosition();
        m_Wrapper->SortBasedOnScrollMovement();
        if (m_WrapperScrollBar) m_WrapperScrollBar->RecalculateBounds();
    }
    virtual void CenterOnElement(int i_Index) {
        if (m_ScrollView && m_ScrollView->canMoveVertically())
            QNGUIUtils::CenterVertically(m_ScrollView.get(), m_Wrapper.get(), RowWidget(), i_Index,
                                         QNGUIUtils::CenteringMode::BoundsCenter, true);
    }
    void Visit(Fields& v) override {
        UIElement_ScrollViewBase::Visit(v);
        v("wrapper", m_Wrapper);
        v("wrapperScrollBar", m_WrapperScrollBar);
    }

protected:
    virtual void UpdateWrapContent() = 0;                          // how far it goes
    virtual int RemapIndex(int i_RealIndex) const = 0;             // from a place in the view to an entry
    virtual void BindData(Prefab& o_Row, const Data& i_Entry) = 0; // also with an empty one, for a place behind the end
    void OnCreated() override { m_Pool = MakePool<Prefab>(); }
    void OnEnabled() override {
        if (m_Wrapper)
            m_WhileEnabled.To(m_Wrapper->onInitializeItem.port(), this, &UIElement_PooledScrollViewBase::OnInitialize);
    }
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    Visual* RowWidget() const { return UIPoolUtility::WidgetOf(m_Prefab.get()); }

    Ref<QUIWrapper> m_Wrapper;
    Ref<QUIWrapperScrollBar> m_WrapperScrollBar;
    std::vector<Data> m_Entries;
    Data m_NullData{};

private:
    void OnInitialize(SceneObject& i_Row, int, int i_RealIndex) {
        Prefab* row = i_Row.GetComponent<Prefab>();
        const int index = RemapIndex(i_RealIndex);
        if (row) BindData(*row, index >= 0 && index < int(m_Entries.size()) ? m_Entries[size_t(index)] : m_NullData);
    }
    std::unique_ptr<UIPrefabPool<Prefab>> m_Pool;
    Listening m_WhileEnabled;
};

// A list that runs from its first entry to the last.
template <class Prefab, class Data>
class UIElement_PooledScrollView : public UIElement_PooledScrollViewBase<Prefab, Data> {
protected:
    void UpdateWrapContent() override {
        if (!this->m_Wrapper) return;
        this->m_Wrapper->minIndex = -std::max(int(this->m_Entries.size()) - 1, 1); // equal limits would be none
        this->m_Wrapper->maxIndex = 0;
    }
    int RemapIndex(int i_RealIndex) const override { return std::abs(i_RealIndex); }
};

// A list without end: behind the last entry comes the first.
template <class Prefab, class Data>
class UIElement_CircularScrollView : public UIElement_PooledScrollViewBase<Prefab, Data> {
public:
    static int PositiveModulo(int i_Value, int i_Divisor) {
        return i_Divisor ? (i_Value % i_Divisor + i_Divisor) % i_Divisor : i_Value;
    }
    void CenterOnElement(int i_Index) override { // from where it stands: its rows have no beginning to start from
        Pane* pane = this->m_ScrollView ? this->m_ScrollView->pane() : nullptr;
        const Visual* widget = this->RowWidget();
        if (!pane || !widget || !this->m_Wrapper || !this->m_ScrollView->canMoveVertically()) return;
        const auto corners = pane->worldCorners();
        const float middle = this->m_Wrapper->transform().InverseTransformPoint((corners[0] + corners[2]) * 0.5f).y;
        const float row =
            -float(i_Index) * ComputeElementSize() - (PivotOffset(widget->pivot()).y - 0.5f) * float(widget->height());
        this->m_ScrollView->momentum = {};
        this->m_ScrollView->MoveRelative({0, middle - row});
        this->m_Wrapper->WrapContent();
    }
    // For whoever turns it like a wheel, in units.
    float ComputeElementSize() const { return this->m_Wrapper ? float(this->m_Wrapper->itemSize) : 0; }
    float ComputeContentSize(int i_Elements) const { return ComputeElementSize() * float(i_Elements); }
    float ComputeViewSize() const {
        const Pane* pane = this->m_ScrollView ? this->m_ScrollView->pane() : nullptr;
        const Vector4 clip = pane ? pane->finalClipRegion() : Vector4();
        return pane && this->m_ScrollView->movement == ScrollArea::Movement::Horizontal ? clip.z : clip.w;
    }
    float ComputeElementOffset(int i_Index) const { // at which it stands in the middle
        return ComputeElementSize() * float(-i_Index) + ComputeViewSize() * 0.5f;
    }
    float GetOffset() const {
        return this->m_ScrollView && this->m_ScrollView->pane() ? this->m_ScrollView->pane()->clipOffset().y : 0;
    }
    void SetOffset(float i_Offset) { SetOffsetRelative(i_Offset - GetOffset()); }
    void SetOffsetRelative(float i_Way) {
        if (this->m_ScrollView) this->m_ScrollView->MoveRelative({0, -i_Way});
    }

protected:
    void UpdateWrapContent() override {
        if (this->m_Wrapper) this->m_Wrapper->minIndex = this->m_Wrapper->maxIndex = 0;
    }
    int RemapIndex(int i_RealIndex) const override { return PositiveModulo(-i_RealIndex, int(this->m_Entries.size())); }
};

template <class Prefab, class Data>
class UIElement_DynamicScrollView : public UIElement_ScrollViewBase {
public:
    void SetData(std::vector<Data> i_Data) { m_Entries = std::move(i_Data); } // shown by Refresh
    void Refresh() {
        if (!m_Pool) return;
        m_Pool->RecycleAll();
        if (m_ScrollView)
            for (const Data& entry : m_Entries)
                if (Prefab* row = m_Pool->SpawnItem()) {
                    Anchor(row->object());
                    BindData(*row, entry);
                }
        UpdateHierarchyAnchors(&transform(), false);
        Reposition();
    }
    void Reposition() {
        if (m_Table) m_Table->Reposition();
    }
    void CenterOnElement(int i_Index, QNGUIUtils::CenteringMode i_Mode) {
        Transform* row = QNGUIUtils::ChildOf(m_Table.get(), i_Index);
        if (m_ScrollView && m_ScrollView->canMoveHorizontally())
            QNGUIUtils::CenterHorizontally(m_ScrollView.get(), row, i_Mode);
        if (m_ScrollView && m_ScrollView->canMoveVertically())
            QNGUIUtils::CenterVertically(m_ScrollView.get(), row, i_Mode);
    }
    void AlignElementOnTop(int i_Index) {
        QNGUIUtils::AlignElementOnTop(m_ScrollView.get(), QNGUIUtils::ChildOf(m_Table.get(), i_Index));
    }
    void Visit(Fields& v) override {
        UIElement_ScrollViewBase::Visit(v);
        v("table", m_Table);
    }

protected:
    virtual void BindData(Prefab& o_Row, const Data& i_Entry) = 0;
    void OnCreated() override { m_Pool = MakePool<Prefab>(); }

private:
    Ref<FlowTable> m_Table;
    std::vector<Data> m_Entries;
    std::unique_ptr<UIPrefabPool<Prefab>> m_Pool;
};

} // namespace framework
