/*
 * Switches the picture to the state named like the avatar id, or to "default" when the switch has
 * no such state.
 */
#include "game/menu/base/avatar.h"

#include "engine/objects/fields.h"

namespace game {

void UIElement_Avatar::Visit(Fields& v) {
    v("pictures", m_Pictures);
}
void UIElement_Avatar::Set(const std::string& i_AvatarId) {
    const UISwitchState chosen(i_AvatarId);
    if (m_Pictures) m_Pictures->SetState(m_Pictures->HasState(chosen) ? chosen : UISwitchState("default"));
}

} // namespace game

template struct engine::Class<game::UIElement_Avatar>;
