#include "game/menu/flow/main_menu_hangar.h"

#include "framework/ui/ui_manager.h"
#include "game/menu/home/hangar_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/home/top_bar.h"

namespace game {

void MainMenu_Hangar::OnEnterState() {
    if (auto* hangar = UIManager::GetOrLoadContentByTypeMain<UIContent_Hangar>()) hangar->ShowImmediate();
    if (auto* menu = UIManager::GetOrLoadContentByTypeMain<UIContent_MainMenu>()) {
        menu->onBattleSelectedEvent().Subscribe(this, &MainMenu_Hangar::OnBattleSelected);
        menu->ShowImmediate();
    }
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({.bPlayerProfile = true, .bSettings = true});
        bar->ShowImmediate();
    }
}
void MainMenu_Hangar::OnExitState() {
    if (auto* menu = UIManager::GetContentMain<UIContent_MainMenu>(true)) {
        menu->onBattleSelectedEvent().Unsubscribe(this, &MainMenu_Hangar::OnBattleSelected);
        menu->HideImmediate();
    }
    if (auto* hangar = UIManager::GetContentMain<UIContent_Hangar>(true)) hangar->HideImmediate();
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) bar->HideImmediate();
}

} // namespace game
