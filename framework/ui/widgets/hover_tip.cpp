/*
 * Entering the widget starts a wait of 0.4 real seconds, after which the text is shown, or else
 * the localized key; leaving or disabling ends the wait and takes the tooltip down.
 */
#include "framework/ui/widgets/hover_tip.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"

namespace framework {

void HoverTip::Visit(Fields& v) {
    v("key", m_Key);
    v("text", m_Text);
    v("side", m_Side);
}
void HoverTip::OnHover(bool i_bOver) {
    Hide();
    if (i_bOver && IsActiveAndEnabled()) StartRoutine(ShowAfterRest(), m_Waiting);
}
Routine HoverTip::ShowAfterRest() {
    co_await RealSeconds{0.4};
    const std::string text = !m_Text.empty() ? m_Text : m_Key.empty() ? "" : QLocalization::Get(m_Key);
    if (text.empty()) co_return;
    m_bShown = true;
    TooltipUtility::ShowTooltip(this, text, m_Side, 0, false);
}
void HoverTip::Hide() {
    m_Waiting.Stop();
    // Hides only what this component has put up, so a widget that showed nothing leaves another's
    // tooltip alone.
    if (std::exchange(m_bShown, false)) TooltipUtility::HideTooltip();
}

} // namespace framework

template struct engine::Class<framework::HoverTip>;
