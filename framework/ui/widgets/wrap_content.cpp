/*
 * Makes a long scrolling list out of a few child objects by moving rows a whole block length and
 * filling them for a new index. CacheScrollView finds the pane, its scroll area and the direction;
 * a sort collects the children, and ResetChildPositions lays them out and fills them. After that,
 * clip movement of the pane calls WrapContent, which runs WrapItem on the rows, gathers in
 * m_Beyond what lies past the view's edges, and ends in Finish. QUIWrapper leaves collecting and
 * laying out to its owner. The scroll bars are computed from the index range, not from the rows.
 */
#include "framework/ui/widgets/wrap_content.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/layout.h"

#include <algorithm>

namespace framework {

static void SetActiveIfOther(const Ref<SceneObject>& i_Object, bool i_bActive) {
    if (i_Object && i_Object->activeSelf() != i_bActive) i_Object->SetActive(i_bActive);
}

// --- the rows ---

void UIWrapContent::Visit(Fields& v) {
    v("itemSize", itemSize);
    v("lastItemSize", lastItemSize);
    v("cullContent", cullContent);
    v("minIndex", minIndex);
    v("maxIndex", maxIndex);
    v("hideInactive", hideInactive);
    v("inverted", inverted);
    v("panel", m_Panel);
    v("leftIndicator", m_Indicators[Left]);
    v("rightIndicator", m_Indicators[Right]);
    v("belowIndicator", m_Indicators[Below]);
    v("aboveIndicator", m_Indicators[Above]);
}

// An authored m_Panel wins over a pane above, and the scroll area must sit on the pane's own
// object. On false, which also covers an area that scrolls both ways, m_bHorizontal keeps its
// former value.
bool UIWrapContent::CacheScrollView() {
    m_PanelInUse = m_Panel ? m_Panel.get() : GetComponentInParent<Pane>(true);
    m_Scroll = m_PanelInUse ? m_PanelInUse->GetComponent<ScrollArea>() : nullptr;
    if (!m_Scroll || m_Scroll->movement == ScrollArea::Movement::Both) return false;
    m_bHorizontal = m_Scroll->movement == ScrollArea::Movement::Horizontal;
    return true;
}
void UIWrapContent::Listen(bool i_bListen) {
    // Ending the old subscription first keeps repeated calls from adding a second handler.
    m_WhileItMoves.Stop();
    if (i_bListen) m_WhileItMoves.To(m_PanelInUse, &Pane::onClipMoved, this, &UIWrapContent::OnMove);
}

void UIWrapContent::OnStart() {
    // Must be set before Reposition, which otherwise only enables the component and returns.
    m_bInitDone = true;
    Reposition();
}
void UIWrapContent::Reposition() {
    if (!m_bInitDone) return SetEnabled(true);
    // The sort lays out and fills the rows; only then can WrapContent find what reaches past the
    // view, and Listen depends on that result.
    SortBasedOnScrollMovement();
    WrapContent(false);
    Listen(m_Beyond[Left] || m_Beyond[Right] || m_Beyond[Below] || m_Beyond[Above]); // one that fits need not wrap
}

void UIWrapContent::CollectChildren() {
    m_Children.clear();
    for (SceneObject* child : object().children())
        if (!hideInactive || child->activeInHierarchy()) m_Children.push_back(&child->transform());
}
void UIWrapContent::SortBasedOnScrollMovement() {
    if (!CacheScrollView()) return;
    CollectChildren();
    // Vertical lists go by falling y, so the topmost row becomes number 0. Rows at the same place
    // keep their child order.
    std::stable_sort(m_Children.begin(), m_Children.end(), [&](const auto& a, const auto& b) {
        return m_bHorizontal ? PlaceOf(*a) < PlaceOf(*b) : PlaceOf(*a) > PlaceOf(*b);
    });
    ResetChildPositions();
}
void UIWrapContent::SortAlphabetically() {
    if (!CacheScrollView()) return;
    CollectChildren();
    std::stable_sort(m_Children.begin(), m_Children.end(),
                     [](const auto& a, const auto& b) { return a->name() < b->name(); });
    ResetChildPositions();
}
void UIWrapContent::ResetChildPositions() {
    // Row 2 with itemSize 100 lands at y = -200, or at 200 when inverted; horizontally the signs
    // are the other way round. A row that has gone leaves its slot empty, since the others keep
    // their numbers.
    for (size_t i = 0; i < m_Children.size(); ++i) {
        if (!m_Children[i]) continue;
        float place = float(i) * float(itemSize) * (m_bHorizontal == inverted ? -1.f : 1.f);
        m_Children[i]->SetLocalPosition(m_bHorizontal ? Vector3(place, 0, 0) : Vector3(0, place, 0));
        UpdateItem(m_Children[i]->object(), int(i), true);
    }
}

int UIWrapContent::RealIndexAt(float i_Place) const {
    // Rounding absorbs small drift: -2.6 gives -3, and the exact half -2.5 goes to the even -2. An
    // itemSize below 1 counts as 1, so nothing is divided by zero.
    return int(RoundHalfEven(i_Place / float(std::max(1, itemSize))));
}

// The index comes from where the row stands now, so a row must be moved before this call. Only a
// changed row is renamed and handed to onInitializeItem.
bool UIWrapContent::UpdateItem(SceneObject& i_Item, int i_Index, bool i_bChanged) {
    int index = RealIndexAt(PlaceOf(i_Item.transform()));
    if (!IsIndexAllowed(index)) {
        if (i_bChanged) i_Item.SetName("Unused");
        return false;
    }
    if (!i_bChanged) return true;
    i_Item.SetName(std::to_string(i_Index) + " " + std::to_string(index));
    onInitializeItem.Raise(i_Item, i_Index, index);
    return true;
}

UIWrapContent::View UIWrapContent::GetView() const {
    auto corners = m_PanelInUse->worldCorners();
    Vector3 low = transform().InverseTransformPoint(corners[0]), high = transform().InverseTransformPoint(corners[2]);
    Vector2 clip = m_PanelInUse->clipOffset();
    return m_bHorizontal ? View{low.x, high.x, clip.x - transform().localPosition().x}
                         : View{low.y, high.y, clip.y - transform().localPosition().y};
}

// With six rows of 100, all is 600 and a row may lie 300 from the centre. If the centre is at
// -360, the row at 0 is 360 away and goes to -600, index -6. If the centre is at -100, the row at
// -500 would go to 100, index 1; with maxIndex 0 that is refused and the row stays, so the list
// ends there.
void UIWrapContent::WrapItem(Transform& i_Item, int i_Index, const View& i_View, float i_Lengths, bool i_bFirstTime) {
    float all = float(m_Children.size()) * float(itemSize), place = PlaceOf(i_Item), away = place - i_View.centre();
    bool bChanged = i_bFirstTime;
    if (std::fabs(away) > all / 2) {
        float next = place + (away < 0 ? all : -all) * i_Lengths;
        bChanged = IsIndexAllowed(RealIndexAt(next));
        Vector3 at = i_Item.localPosition();
        (m_bHorizontal ? at.x : at.y) = next;
        if (bChanged) i_Item.SetLocalPosition(at);
        away = next - i_View.centre();
    }
    bool bVisible = UpdateItem(i_Item.object(), i_Index, bChanged);
    if (bVisible) {
        // Read again, because the row may have moved above.
        place = PlaceOf(i_Item);
        m_Beyond[m_bHorizontal ? Left : Below] |= place < i_View.low;
        m_Beyond[m_bHorizontal ? Right : Above] |=
            place + float(lastItemSize > 0 ? lastItemSize : itemSize) > i_View.high;
    }
    if (bVisible && cullContent && !Pointer::IsHeld(i_Item.object())) { // one under the finger stays
        float seen = away + i_View.offset;
        bVisible = seen > i_View.low - float(itemSize) && seen < i_View.high + float(itemSize);
    }
    // A row without an allowed index is switched off even when cullContent is false.
    i_Item.object().SetActive(bVisible);
}

void UIWrapContent::WrapContent(bool i_bFirstTime) {
    // WrapItem only adds to these flags, so those of the last pass have to be cleared first.
    std::fill_n(m_Beyond, 4, false);
    if (!m_PanelInUse || !m_Scroll) return;
    View view = GetView();
    for (size_t i = 0; i < m_Children.size(); ++i)
        if (m_Children[i]) WrapItem(*m_Children[i], int(i), view, 1, i_bFirstTime);
    // It springs back only at an end towards which nothing follows.
    float momentum = m_bHorizontal ? m_Scroll->momentum.x : m_Scroll->momentum.y;
    // Negative momentum draws in rows from the right or from above, so the area is restricted only
    // when nothing is left there; positive momentum looks at the other end.
    bool bBefore = m_Beyond[m_bHorizontal ? Left : Below], bAfter = m_Beyond[m_bHorizontal ? Right : Above];
    m_Scroll->bRestrict = momentum < 0 ? !bAfter : momentum > 0 ? !bBefore : true;
    m_Scroll->bNoDragWhenFits = !bBefore && !bAfter;
    Finish();
}

void UIWrapContent::Finish() {
    for (int edge = 0; edge < 4; ++edge) SetActiveIfOther(m_Indicators[edge], m_Beyond[edge]);
    if (m_Scroll) m_Scroll->InvalidateBounds();
    onPostWrapContent.Raise();
}

// --- driven by its owner ---

void QUIWrapper::OnCreated() {
    if (!m_Panel) CacheScrollView();
}
// With an authored panel, OnEnabled and OnDisabled start and stop the listening. Without one it
// starts here, and OnDisabled does not end it.
void QUIWrapper::OnStart() {
    m_bInitDone = true;
    if (m_Panel) return;
    CacheScrollView();
    Listen(true);
}
void QUIWrapper::OnEnabled() {
    if (!m_Panel) return;
    CacheScrollView();
    Listen(true);
}
void QUIWrapper::OnDisabled() {
    if (m_Panel) Listen(false);
}
void QUIWrapper::RefreshItems() {
    for (size_t i = 0; i < m_Children.size(); ++i)
        if (m_Children[i]) UpdateItem(m_Children[i]->object(), int(i), true);
}

void QUIWrapper::WrapContent(bool i_bFirstTime) {
    std::fill_n(m_Beyond, 4, false);
    if (!m_PanelInUse || !m_Scroll) return;
    View view = GetView();
    float all = float(m_Children.size()) * float(itemSize);
    for (size_t i = 0; i < m_Children.size(); ++i) {
        if (!m_Children[i]) continue;
        float away = std::fabs(PlaceOf(*m_Children[i]) - view.centre());
        // With all at 1000, a row 2600 away gets 1 + floor(1600 / 1000) = 2 lengths and ends 600
        // away, so one pass brings it within a single length of the centre. The 0.001 keeps the
        // division valid when itemSize is 0.
        float lengths = 1 + (away > all ? std::floor((away - all) / std::max(all, 0.001f)) : 0);
        WrapItem(*m_Children[i], int(i), view, lengths, i_bFirstTime);
    }
    Vector3 size = WidgetBounds(transform(), transform()).size();
    m_Scroll->bRestrict = m_bHorizontal ? size.x >= m_PanelInUse->viewSize().x : size.y >= m_PanelInUse->viewSize().y;
    Finish();
}

// --- scroll bars ---

void QUIWrapperScrollBar::Visit(Fields& v) {
    v("scrollView", m_ScrollView);
    v("wrapper", m_Wrapper);
    v("horizontalScrollBar", m_HorizontalScrollBar);
    v("verticalScrollBar", m_VerticalScrollBar);
    v("autoUpdate", m_bAutoUpdateScrollBar);
    v("elementSize", m_UIElementSize);
}
void QUIWrapperScrollBar::RecalculateBounds() {
    // Indices 0 to 9 with rows of 100 give 1000; an m_UIElementSize of 160 replaces one row's size
    // and gives 1060. The total is stored, so call this again after changing limits or sizes.
    if (!m_Wrapper) return;
    int size = m_Wrapper->itemSize;
    m_TotalWrapperBoundSize = size * (std::abs(m_Wrapper->maxIndex - m_Wrapper->minIndex) + 1) +
                              (m_UIElementSize >= 1 ? m_UIElementSize - size : 0);
}
void QUIWrapperScrollBar::UpdateScrollBar() {
    // The total is 0 until RecalculateBounds has run, and until then the bars stay as they are.
    if (!m_Wrapper || !m_ScrollView || !m_ScrollView->pane() || m_TotalWrapperBoundSize < 1) return;
    if (m_HorizontalScrollBar) UpdateBar(*m_HorizontalScrollBar, true);
    if (m_VerticalScrollBar) UpdateBar(*m_VerticalScrollBar, false);
}
void QUIWrapperScrollBar::UpdateBar(Gauge& io_Bar, bool i_bHorizontal) {
    const Pane& panel = *m_ScrollView->pane();
    Vector4 clip = panel.finalClipRegion();
    float all = float(m_TotalWrapperBoundSize), centre = i_bHorizontal ? clip.x : clip.y;
    int even = int(RoundHalfEven(i_bHorizontal ? clip.z : clip.w)) & ~1;
    float half = RoundHalfEven(float(even) / 2) - (i_bHorizontal ? panel.clipSoftness.x : panel.clipSoftness.y);
    // Hidden before and behind the view: to the right it runs from 0, downwards to 0.
    float before = centre - half + (i_bHorizontal ? 0 : all), behind = (i_bHorizontal ? all : 0) - (centre + half);
    // For a vertical list of 1000 and a view of 300 centred at -150, without softness, before is
    // 700 and behind is 0. So a is 0.7 and b is 0, the bar is set to 1 - 1 = 0, and its size
    // becomes 0.3.
    bool bLonger = all > 2 * half;
    float a = Clamp01((bLonger ? before : -before) / all), b = Clamp01((bLonger ? behind : -behind) / all),
          hidden = a + b;
    float part = hidden > 0.001f ? a / hidden : 1;
    io_Bar.Set(i_bHorizontal ? part : 1 - part);
    if (!bLonger) hidden = Clamp01(a / all) + Clamp01(b / all);
    if (auto* bar = dynamic_cast<ScrollBar*>(&io_Bar)) bar->SetBarSize(1 - hidden);
}
void QUIWrapperScrollBar::CheckScrollbars() {
    if (!m_ScrollView) return;
    if (m_HorizontalScrollBar) m_HorizontalScrollBar->SetAlpha(m_ScrollView->shouldMoveHorizontally() ? 1.f : 0.f);
    if (m_VerticalScrollBar) m_VerticalScrollBar->SetAlpha(m_ScrollView->shouldMoveVertically() ? 1.f : 0.f);
}
void QUIWrapperScrollBar::OnStart() {
    m_bStarted = true;
    CheckScrollbars();
}
void QUIWrapperScrollBar::OnEnabled() {
    if (m_bStarted) CheckScrollbars();
}
void QUIWrapperScrollBar::OnUpdate() {
    if (m_bAutoUpdateScrollBar) UpdateScrollBar();
}
void QUIWrapperScrollBar::OnLateUpdate() {
    if (!m_ScrollView) return;
    auto fade = [](Gauge* i_Bar, bool i_bMoves) {
        if (!i_Bar) return;
        // Fading in takes a sixth of a second and fading out a third, in unscaled time.
        float alpha = Clamp01(i_Bar->alpha() + Clock::unscaledDeltaTime * (i_bMoves ? 6.f : -3.f));
        if (alpha != i_Bar->alpha()) i_Bar->SetAlpha(alpha);
    };
    fade(m_HorizontalScrollBar.get(), m_ScrollView->shouldMoveHorizontally());
    fade(m_VerticalScrollBar.get(), m_ScrollView->shouldMoveVertically());
}

// --- small ones ---

void UIScrollViewEvents::OnLateUpdate() {
    if (!m_Panel) return OnDisabled();
    constexpr float c_Threshold = 0.001f;
    Vector2 offset = m_Panel->clipOffset();
    // The first frame after a reset only records the offset, as there is nothing to compare it
    // with.
    bool bMoving = m_bLastClipOffsetValid && (offset - m_LastClipOffset).sqrMagnitude() > c_Threshold * c_Threshold;
    m_LastClipOffset = offset;
    m_bLastClipOffsetValid = true;
    // Events go out only when the state flips: offsets 0, 5, 5 raise started at the second and
    // ended at the third. OnDisabled clears the state without raising ended.
    if (std::exchange(m_bIsMoving, bMoving) == bMoving) return;
    (bMoving ? m_OnMovementStartedEvent : m_OnMovementEndedEvent).Raise();
}

void UIElement_ScrollDot::Visit(Fields& v) {
    v("selected", m_SelectedWidget);
    v("deselected", m_DeselectedWidget);
}
void UIElement_ScrollDot::SetSelected(bool i_bValue) {
    if (m_SelectedWidget) m_SelectedWidget->SetActive(i_bValue);
    if (m_DeselectedWidget) m_DeselectedWidget->SetActive(!i_bValue);
}

} // namespace framework

// An explicit instantiation of a template from namespace engine cannot stand inside framework, so
// these follow its closing brace.
template struct engine::Class<framework::UIWrapContent>;
template struct engine::Class<framework::QUIWrapper>;
template struct engine::Class<framework::QUIWrapperScrollBar>;
template struct engine::Class<framework::UIScrollViewEvents>;
template struct engine::Class<framework::UIElement_ScrollDot>;
