/*
 * Switches between loader, retry button and answer. Wait sets a deadline that OnUpdate checks each
 * frame, and any Show cancels it.
 */
#include "game/menu/base/awaited_answer.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"

namespace game {

void UIElement_AwaitedAnswer::Visit(Fields& v) {
    v("switch", m_Switch);
    v("retryButton", m_RetryButton);
}
void UIElement_AwaitedAnswer::OnEnabled() {
    m_WhileEnabled.To(m_RetryButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // Comes before the event, so a listener that shows an answer at once isn't covered by the
        // loader again.
        Wait();
        m_OnRetryEvent.Raise();
    });
}
void UIElement_AwaitedAnswer::Show(const char* i_State) {
    m_RetryFrom.reset();
    Bind(m_Switch, "answer", i_State);
}
void UIElement_AwaitedAnswer::Wait() {
    Show("loader");
    // Set after Show, which clears it.
    m_RetryFrom = Clock::realtime() + c_Patience;
}
void UIElement_AwaitedAnswer::OnUpdate() {
    if (m_RetryFrom && Clock::realtime() >= *m_RetryFrom) OfferRetry();
}

} // namespace game

template struct engine::Class<game::UIElement_AwaitedAnswer>;
