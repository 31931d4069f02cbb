/*
 * Shows one of two stored texts in a single label, depending on whether the countdown is active or
 * over. The setters only store their value and hand over to RefreshUI, which brings switch, label
 * and table in line with the fields, so calls may come in any order. Enabling aligns the table and
 * its neighbours first, then refreshes.
 */
#include "framework/ui/widgets/timer_display.h"

#include "engine/objects/fields.h"

namespace framework {

void UIElement_TimerDisplay::Visit(Fields& v) {
    v("table", m_Table);
    v("label", m_TimerLabel);
    v("switch", m_UISwitchController);
    v("anchoring", m_Anchoring);
    v("anchorTargets", m_AnchorSwitchTargets);
}
void UIElement_TimerDisplay::OnEnabled() {
    UpdateAnchors();
    RefreshUI();
}
void UIElement_TimerDisplay::UpdateAnchors() {
    const Pivot pivot = m_Anchoring == Anchoring::Left    ? Pivot::Left
                        : m_Anchoring == Anchoring::Right ? Pivot::Right
                                                          : Pivot::Center;
    for (const auto& widget : m_AnchorSwitchTargets)
        if (widget) widget->SetPivot(pivot);
    if (m_Table) m_Table->pivot = m_Table->cellAlignment = pivot;
    // The anchors are updated after the pivots they depend on have changed, and before the table
    // lays out its cells.
    UpdateHierarchyAnchors(&transform(), false);
    if (m_Table) m_Table->Reposition();
}
void UIElement_TimerDisplay::SetTimerText(const std::string& i_Text) {
    m_ActiveTimerText = i_Text;
    RefreshUI();
}
void UIElement_TimerDisplay::SetEndedText(const std::string& i_Text) {
    m_EndedTimerText = i_Text;
    RefreshUI();
}
void UIElement_TimerDisplay::SetLayout(Layout i_Layout) {
    if (std::exchange(m_Layout, i_Layout) != i_Layout) RefreshUI();
}
void UIElement_TimerDisplay::RefreshUI() {
    const bool bEnded = m_Layout == Layout::Ended;
    if (m_UISwitchController) m_UISwitchController->SetLayerState("timerStatus", bEnded ? "ended" : "active");
    const std::string& text = bEnded ? m_EndedTimerText : m_ActiveTimerText;
    // The switch is already set here, so a change of layout takes effect even when both texts are
    // equal.
    if (!m_TimerLabel || m_TimerLabel->text() == text) return;
    m_TimerLabel->SetText(text);
    if (m_Table) m_Table->Reposition(); // a longer time pushes its sign aside
}

} // namespace framework

template struct engine::Class<framework::UIElement_TimerDisplay>;
