#include "game/menu/home/main_menu_screen.h"

#include "engine/objects/fields.h"

namespace game {

void UIContent_MainMenu::ContentDidAppear() {
    UIContent::ContentDidAppear();
    if (m_BattleButton)
        m_WhileShown.To(m_BattleButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_MainMenu::OnBattle);
}
void UIContent_MainMenu::Visit(Fields& v) {
    UIContent::Visit(v);
    v("battleButton", m_BattleButton);
}

} // namespace game

template struct engine::Class<game::UIContent_MainMenu>;
