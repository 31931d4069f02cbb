/*
 * Shows either the running text or the ended text on one label, and puts the switch in the
 * matching state; both texts are kept, so they and the layout can be set in whatever order.
 */
#include "framework/ui/timer_display.h"

#include "engine/objects/fields.h"

namespace framework {

void UIElement_TimerDisplay::Visit(Fields& v) {
    v("label", m_TimerLabel);
    v("switch", m_UISwitchController);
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
    // Setting the same layout again, as a screen may do every frame, costs no redraw.
    if (std::exchange(m_Layout, i_Layout) != i_Layout) RefreshUI();
}
void UIElement_TimerDisplay::RefreshUI() {
    const bool bEnded = m_Layout == Layout::Ended;
    if (m_UISwitchController) m_UISwitchController->SetLayerState("timerStatus", bEnded ? "ended" : "active");
    if (m_TimerLabel) m_TimerLabel->SetText(bEnded ? m_EndedTimerText : m_ActiveTimerText);
}

} // namespace framework

template struct engine::Class<framework::UIElement_TimerDisplay>;
