// Stands where an answer will be shown: first a loader, and a button to try again once that takes too long or nothing came.
//
//   m_WhileEnabled.To(m_Answer, &UIElement_AwaitedAnswer::onRetryEvent, [this] { m_Request->Execute(); });
//   m_Answer->Wait();
//   m_Answer->Show();            // it is there
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_AwaitedAnswer : public UIElementBase {
public:
    void Wait();
    void OfferRetry() { Show("retry"); }
    void Show(const char* i_State = "default"); // or another state that the page knows, such as "empty"
    EventPort<>& onRetryEvent() { return m_OnRetryEvent.port(); } // it waits again
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    // Until the game itself gives up, it takes most of a minute. After this time the player may try again, or wait: the question
    // stays under way, and its answer is shown whenever it comes.
    static constexpr double c_Patience = 8; // s
    Ref<UISwitchController> m_Switch;       // layer "answer": loader, retry, default
    Ref<ZoNGUIButtonHandle> m_RetryButton;
    std::optional<double> m_RetryFrom; // while it loads
    Listening m_WhileEnabled;
    Event<> m_OnRetryEvent;
};

} // namespace game
