/*
 * Shows the agent's avatar from the title data and turns the clicks on the two buttons into
 * events; what reading or accepting leads to is up to the listeners.
 */
#include "game/menu/profile/host_terms.h"

#include "engine/objects/fields.h"
#include "game/menu/base/avatar.h"
#include "game/titledata/profile/vip_chat.h"

namespace game {

void UIElement_VipChat_TermsAndConditions::Visit(Fields& v) {
    v("avatar", m_Avatar);
    v("readButton", m_ReadButton);
    v("acceptButton", m_AcceptButton);
}
void UIElement_VipChat_TermsAndConditions::OnEnabled() {
    // Looked up at each enabling and not kept, so a changed configuration shows the next time.
    if (m_Avatar) m_Avatar->Set(GamePlayFab::Get<PTD_VipChatConfig>()->agentAvatarId);
    m_WhileEnabled.To(m_ReadButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnReadConditionsSelectedEvent.Raise(); });
    m_WhileEnabled.To(m_AcceptButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnAcceptConditionsSelectedEvent.Raise(); });
}

} // namespace game

template struct engine::Class<game::UIElement_VipChat_TermsAndConditions>;
