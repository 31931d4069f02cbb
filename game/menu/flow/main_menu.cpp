#include "game/menu/flow/main_menu.h"

#include "game/menu/flow/main_menu_hangar.h"
#include "game/startup/loading_pages.h"

namespace game {

void Menu_MainMenu::OnInitializeState() {
    m_State_Hangar = AddState<MainMenu_Hangar>(s_StateName_Hangar);
    m_State_Hangar->onBattleSelectedEvent().Subscribe(this, &Menu_MainMenu::OnBattleSelected);
}
void Menu_MainMenu::OnEnterState() {
    LoadingPages::CloseAll();
}
void Menu_MainMenu::OnBattleSelected() {
    m_OnMatchRequestedEvent.Raise();
}

} // namespace game
