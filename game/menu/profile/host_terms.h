// This page comes before the first talk with the host: who asks, what one should know, and the button that begins it.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Avatar;

class UIElement_VipChat_TermsAndConditions : public UIElementBase {
public:
    EventPort<>& onReadConditionsSelectedEvent() { return m_OnReadConditionsSelectedEvent.port(); }
    EventPort<>& onAcceptConditionsSelectedEvent() { return m_OnAcceptConditionsSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Ref<UIElement_Avatar> m_Avatar;
    Ref<ZoNGUIButtonHandle> m_ReadButton, m_AcceptButton;
    Listening m_WhileEnabled;
    Event<> m_OnReadConditionsSelectedEvent, m_OnAcceptConditionsSelectedEvent;
};

} // namespace game
