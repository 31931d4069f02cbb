/*
 * Shows a tooltip once the pointer has rested on a widget, and hides it on leaving, pressing or
 * disabling. OnHover starts the coroutine Wait and Leave stops it. The flag m_bShown records
 * whether this component has a tooltip up, so that Leave hides only then.
 */
#include "framework/ui/hover_tooltip.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"

namespace framework {

void UIElement_HoverTooltip::Visit(Fields& v) {
    v("text", m_Key);
    v("side", m_Side);
}
void UIElement_HoverTooltip::SetText(std::string i_Text) {
    if (m_Text == i_Text) return;
    m_Text = std::move(i_Text);
    if (m_bShown) OnHover(true); // what it says changes while it is read
}
Routine UIElement_HoverTooltip::Wait() {
    constexpr float c_Rest = 0.35f; // s; who only passes by is not disturbed
    // While the tooltip is up the wait is skipped, so a text changed by SetText appears at once.
    for (float rested = 0; rested < c_Rest && !m_bShown; co_await NextFrame{}) rested += Clock::unscaledDeltaTime;
    const std::string text = !m_Text.empty() || m_Key.empty() ? m_Text : QLocalization::Get(m_Key);
    if (text.empty()) co_return;
    m_bShown = true;
    TooltipUtility::ShowTooltip(this, text, m_Side, 0, false);
}
void UIElement_HoverTooltip::OnHover(bool i_bOver) {
    if (!i_bOver) return Leave();
    StartRoutine(Wait(), m_Waiting);
}
void UIElement_HoverTooltip::OnPress(bool i_bDown) {
    if (i_bDown) Leave();
}
void UIElement_HoverTooltip::Leave() {
    m_Waiting.Stop();
    if (std::exchange(m_bShown, false)) TooltipUtility::HideTooltip();
}

} // namespace framework

template struct engine::Class<framework::UIElement_HoverTooltip>;
