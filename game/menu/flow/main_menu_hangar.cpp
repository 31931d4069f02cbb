#include "game/menu/flow/main_menu_hangar.h"

#include "framework/ui/ui_manager.h"
#include "game/menu/home/main_menu_screen.h"

namespace game {

void MainMenu_Hangar::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_MainMenu>();
    if (!screen) return;
    screen->onBattleSelectedEvent().Subscribe(this, &MainMenu_Hangar::OnBattleSelected);
    screen->ShowImmediate();
}
void MainMenu_Hangar::OnExitState() {
    auto* screen = UIManager::GetContentMain<UIContent_MainMenu>(true);
    if (!screen) return;
    screen->onBattleSelectedEvent().Unsubscribe(this, &MainMenu_Hangar::OnBattleSelected);
    screen->HideImmediate();
}

} // namespace game
